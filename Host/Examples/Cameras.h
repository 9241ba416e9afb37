// A live of the example world that is filmed from five places.
#pragma once

constexpr const wchar_t* kLiveWithCameras = L"zelvan://sso/pid=summit";
