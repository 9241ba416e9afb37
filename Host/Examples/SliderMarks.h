// A film with all that may lie on the seek slider: highlights, hidden videos and the scenes of its stars.
#pragma once

constexpr int kMarkedFilmSeconds = 1800;
// Launch texts.
constexpr const wchar_t* kMarkedFilm = L"zelvan://sso/cid=summit&vid=summit_full";
constexpr const wchar_t* kHiddenVideo = L"zelvan://sso/vid=summit_view1";
