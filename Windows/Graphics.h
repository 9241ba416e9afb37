// Text and pictures, for everything that draws: one text engine and one decoder, so that all sizes agree. Text functions
// are called from the user-interface thread only.
//
// Pixels are 32-bit BGRA, premultiplied, rows top down, width x 4 bytes per row: Cairo's ARGB32. Colours are 0xAARRGGBB,
// not premultiplied.
#pragma once

#include "Windows/Types.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

using cairo_t = struct _cairo;
using OwnContext = std::unique_ptr<cairo_t, void (*)(cairo_t*)>;

// Draws into the caller's pixels. What is drawn is there at once.
OwnContext OpenContext(void* pixels, SIZE size);

struct FontSpec {
    std::wstring face{};  // every face becomes our Chinese one
    float pixels = 12;    // points x 96 / 72 x scale
    int weight = 400;
    bool italic = false;
    bool operator==(const FontSpec&) const = default;
};

// What is longer is cut before it is laid out, whose time grows faster than the text.
constexpr size_t kMostLetters = 3000;

// Rounded up; an empty text still has a line height.
SIZE MeasureText(const FontSpec& font, const wchar_t* text, int length);

enum class TextAlign { Left, Center, Right };

struct TextBlock {
    FontSpec font{};
    std::wstring_view text{};
    int width = -1;            // where lines wrap or are cut; -1: no limit
    int height = -1;           // where wrapped lines end in an ellipsis; -1: no limit
    bool singleLine = true;    // else lines wrap
    bool endEllipsis = false;  // else the text is cut
    TextAlign align = TextAlign::Left;
    std::vector<int> objects{};  // widths of the object characters, which leave their place free
};

SIZE MeasureTextBlock(const TextBlock& block);
// (x, y) is the left top corner. Alignment needs a width.
void DrawTextBlock(cairo_t* context, const TextBlock& block, ARGB color, double x, double y);

// Where a character of a text stands, in pixels from the text's corner. Several can make one letter, such as a base with its
// accents or the parts of a flag: they share its place, and the caret never stands between them.
struct CharacterPlace {
    RECT letter{};
    POINT caret{};             // before it
    bool beginsLetter = true;  // else it belongs to the letter that has begun
    size_t erased = 1;         // characters that Backspace takes away here
};
// One for each character, and an empty place behind the last one.
std::vector<CharacterPlace> PlaceCharacters(const TextBlock& block);

struct RectF {
    float x{}, y{}, width{}, height{};
};

constexpr RectF ToRectF(const RECT& rect) {
    return {static_cast<float>(rect.left), static_cast<float>(rect.top), static_cast<float>(Width(rect)),
            static_cast<float>(Height(rect))};
}

constexpr RectF WholeArea(SIZE size) {
    return ToRectF({0, 0, size.cx, size.cy});
}

// Colours from one point to another; the end colours go on beyond them.
struct LinearGradient {
    float x0{}, y0{}, x1{}, y1{};
    std::vector<ARGB> colors{};
    std::vector<float> positions{};  // 0 to 1, one for each colour; empty: even steps
};

void SetSourceColor(cairo_t* context, ARGB color);
void SetSourceGradient(cairo_t* context, const LinearGradient& gradient);
// An outline with elliptic corners; the radii are cut to half a side.
void AddRoundRect(cairo_t* context, const RectF& rect, float radiusX, float radiusY);
enum class Sampling { Smooth, NearestPixel };
// Scales a part of the pixels into a place of the context. What lies beyond the pixels leaves its part of the place
// untouched.
void DrawPixels(cairo_t* context, const uint32_t* pixels, SIZE size, const RectF& part, const RectF& place, double alpha = 1,
                Sampling sampling = Sampling::Smooth);

// Without our face texts show as boxes.
bool IsFontInstalled();
// Bitmaps, textures and pictures, which often come from the network: sides from 1 to 32767 and at most 256 MB.
constexpr bool IsBitmapSize(int64_t width, int64_t height) {
    return width >= 1 && height >= 1 && width <= 32767 && height <= 32767 && width * height * 4 <= int64_t{256} << 20;
}

struct Picture {
    int width = 0, height = 0;
    std::vector<uint32_t> pixels;
};

// A drawing (SVG) can cost any time and memory, so only our own resources may be one.
enum class PictureOrigin { Outside, Resource };

// Goes by content, never by name: PNG, JPEG, WebP, BMP, a drawing (at its size x scale). Short, broken or huge data gives
// false. Any thread.
bool DecodePicture(const void* data, size_t size, float scale, Picture* out, PictureOrigin origin = PictureOrigin::Outside);
// The same for a place of this size: a drawing fills it exactly, and a photo comes smaller by the reduction below.
bool DecodePicture(const void* data, size_t size, SIZE place, Picture* out, PictureOrigin origin = PictureOrigin::Outside);
// Keeps a photo of any size from costing much more than what is seen of it: 1, 2, 4 or 8; 1 for every ordinary photo. What is
// left still covers the place.
int ChooseReduction(SIZE photo, SIZE place);

// The size alone, without decoding the pixels.
bool ReadPictureSize(const void* data, size_t size, float scale, SIZE* out, PictureOrigin origin = PictureOrigin::Outside);

// The bytes of a file; none when the picture is empty. Any thread.
enum class Transparency { Keep, Drop };
std::string EncodePng(const Picture& picture, Transparency transparency = Transparency::Keep);
std::string EncodeJpeg(const Picture& picture, int quality);  // always drops it
