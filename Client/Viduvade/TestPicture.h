// What every video shows here: a landscape that passes by, the title and the play time. It follows from the moment alone.
// User-interface thread only.
#pragma once

#include "Windows/Graphics.h"

#include <functional>

namespace Standin {

struct TestPicture {
    std::wstring title{};  // also chooses the landscape
    double seconds = 0;
    std::wstring definition = L"fhd";  // lower ones are coarser
    std::wstring note{};               // beside the time
};
void DrawTestPicture(cairo_t* context, SIZE size, const TestPicture& picture);
Picture MakeTestPicture(SIZE size, const TestPicture& picture);

// Draws over every frame of a play; `area` is the whole place of the video in pixels, with its black borders.
using VideoOverlay = std::function<void(cairo_t* context, SIZE area, double playSeconds)>;
void SetVideoOverlay(VideoOverlay overlay);
void RepaintVideo();

}  // namespace Standin

std::wstring FormatPlayTime(double seconds);  // "00:01:05"
