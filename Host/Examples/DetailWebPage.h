#pragma once

// The web page beside the video tells the other pages through the hub that it shows.
constexpr const char* kDetailWebPageShown = "DetailWebPageShown";
