/*
 * Gives the launch text of the film with the fan board.
 */
#pragma once

constexpr const wchar_t* kFilmWithFanBoard = L"zelvan://sso/vid=snowline";
