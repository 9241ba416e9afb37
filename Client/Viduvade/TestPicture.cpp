/*
 * Paints a moving landscape with cairo: a striped sky, a warm disc and four ridges, then the title
 * and the play time above them. DrawTestPicture computes all of it from the size and the
 * TestPicture and keeps nothing between calls, so any moment can be drawn in any order.
 * MakeTestPicture runs the same drawing on a pixel buffer of its own.
 */
#include "Client/Viduvade/TestPicture.h"

#include "Windows/Text.h"

#include <cairo.h>

#include <cmath>

namespace {

struct Color {
    double red, green, blue;
};
struct Mood {
    Color zenith, horizon, ground;
};
constexpr Mood kMoods[] = {
    {{0.10, 0.14, 0.30}, {0.85, 0.52, 0.38}, {0.06, 0.07, 0.14}},
    {{0.08, 0.22, 0.42}, {0.52, 0.72, 0.80}, {0.04, 0.13, 0.15}},
    {{0.17, 0.11, 0.30}, {0.76, 0.43, 0.54}, {0.08, 0.05, 0.14}},
    {{0.07, 0.22, 0.28}, {0.78, 0.68, 0.44}, {0.05, 0.11, 0.09}},
};

void UseMix(cairo_t* context, const Color& from, const Color& to, double share) {
    cairo_set_source_rgb(context, std::lerp(from.red, to.red, share), std::lerp(from.green, to.green, share),
                         std::lerp(from.blue, to.blue, share));
}

// Stripes of the sky and corners of a ridge.
int StepsOf(const std::wstring& definition) {
    // Any other name, "fhd" included, gets the finest 120.
    return definition == L"sd" ? 12 : definition == L"hd" ? 28 : definition == L"shd" ? 72 : 120;
}

}  // namespace

std::wstring FormatPlayTime(double seconds) {
    // Fractions are cut off, not rounded: 65.9 gives 00:01:05, and 3725 gives 01:02:05.
    const int whole = static_cast<int>(seconds);
    return FormatText(L"%02d:%02d:%02d", whole / 3600, whole / 60 % 60, whole % 60);
}

void Standin::DrawTestPicture(cairo_t* context, SIZE size, const TestPicture& picture) {
    constexpr int kRidges = 4;
    constexpr double kHorizon = 0.72;
    unsigned seed = 0;
    // The sum picks the mood and also shifts the ridges. "AB" gives 65 + 66 = 131, and 131 % 4 = 3
    // picks the last mood; an empty title gets the first.
    for (const wchar_t character : picture.title) seed += static_cast<unsigned>(character);
    const Mood& mood = kMoods[seed % std::size(kMoods)];
    const double width = size.cx, height = size.cy, time = picture.seconds;
    const int steps = StepsOf(picture.definition);

    for (int i = 0; i < steps; ++i) {
        // Edges fall on whole pixels, the top rounded down and the bottom up, so neighbours
        // overlap rather than leave a seam. At height 90 with 12 steps the first stripe ends at 6
        // and the second begins at 5.
        const double top = std::floor(height * kHorizon * i / steps), share = (i + 1.0) / steps;
        UseMix(context, mood.zenith, mood.horizon, share * share);
        cairo_rectangle(context, 0, top, width, std::ceil(height * kHorizon * share) - top);
        cairo_fill(context);
    }
    cairo_set_source_rgb(context, 1, 0.88, 0.66);
    cairo_arc(context, width * (0.5 + 0.32 * std::cos(time / 20)), height * (0.52 + 0.03 * std::sin(time / 9)), height / 16, 0,
              2 * M_PI);
    cairo_fill(context);

    // Nearer ridges are darker and pass faster. Each reaches down only as far as the next one can leave it bare.
    for (int ridge = 0; ridge < kRidges; ++ridge) {
        const double middle = height * (0.58 + 0.1 * ridge), swing = height * 0.045, spacing = width / steps;
        // The next ridge's middle lies 0.1 of the height lower and its sines reach at most 0.045 *
        // 1.85 = 0.083 below that, so 0.19 leaves no gap.
        const double bottom = ridge + 1 < kRidges ? std::min(height, std::ceil(middle + height * 0.19)) : height;
        // The steps cancel out against the spacing, so the speed is the same in every definition:
        // the farthest ridge crosses the width in 120 seconds, the nearest in 30.
        const double way = time * (ridge + 1) * steps / 120;  // in corners
        const double first = std::floor(way);
        cairo_move_to(context, width, bottom);
        cairo_line_to(context, 0, bottom);
        // Starts at or left of the left edge and ends beyond the right one. The phase follows the
        // corner's absolute number, so the outline moves along without changing shape.
        for (double corner = first; corner <= first + steps + 1; ++corner) {
            const double phase = 12.0 * corner / steps + seed + 17 * ridge;
            cairo_line_to(context, (corner - way) * spacing,
                          middle + swing * (std::sin(phase) + 0.6 * std::sin(phase * 2.3) + 0.25 * std::sin(phase * 5.9)));
        }
        UseMix(context, mood.horizon, mood.ground, 0.45 + 0.55 * ridge / (kRidges - 1));
        cairo_fill(context);
    }

    const auto write = [&](const std::wstring& text, double share, ARGB color, double y) {
        // Follows the shorter side: at 1280x720 the title is 40 pixels high and the time 24.
        const FontSpec font{.pixels = static_cast<float>(std::min(width, height) * share)};
        DrawTextBlock(context, {.font = font, .text = text, .width = size.cx, .endEllipsis = true, .align = TextAlign::Center},
                      color, 0, height * y);
    };
    write(picture.title, 1.0 / 18, 0xF0FFFFFF, 0.27);
    write(FormatPlayTime(time) + picture.note, 1.0 / 30, 0xB0FFFFFF, 0.36);
}

Picture Standin::MakeTestPicture(SIZE size, const TestPicture& picture) {
    // A size that no bitmap can have gives an empty picture.
    if (!IsBitmapSize(size.cx, size.cy)) return {};
    Picture result{size.cx, size.cy, std::vector<uint32_t>(static_cast<size_t>(size.cx) * size.cy, 0xFF000000)};
    DrawTestPicture(OpenContext(result.pixels.data(), size).get(), size, picture);
    return result;
}
