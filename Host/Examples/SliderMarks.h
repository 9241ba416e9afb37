// A film with all that may lie on the seek slider: highlights, hidden videos and the scenes of its stars.
#pragma once

#include "Host/Examples/User.h"

constexpr int kMarkedFilmSeconds = 1800;
// Launch texts.
constexpr const wchar_t* kMarkedFilm = L"zelvan://sso/cid=summit&vid=summit_full";
constexpr const wchar_t* kHiddenVideo = L"zelvan://sso/vid=summit_view1";

// Where the seek slider stands for this second of the film.
POINT PointOnSlider(User& user, int second);
