/*
 * Holds the pictures, colours, borders and fonts that elements are drawn with, and helpers that
 * measure and draw text. The setters just store values; the work is done when something is drawn.
 * Sizes are kept in layout units and become pixels through the painter's scale at that moment. An
 * image draws from a shared picture source, which it asks for pixels in the size needed; text goes
 * through DrawLine and DrawBlock, with its look from FontObject::GetSpec.
 */
#include "Client/YW/Objects.h"

#include "Client/Fundus/Buffer.h"
#include "Client/YW/Framework.h"

#include <cmath>

namespace {

constexpr BYTE kDisabledAlpha = 100;
constexpr ARGB kShadowColor = 0xB3000000;
constexpr LONG kBorderWidth = 2;
// 12 points are 16 pixels at scale 1.
constexpr double kPixelsInPoint = 96.0 / 72;

// Where a picture and its place are cut in one direction.
struct Cuts {
    // Four cuts bound three parts; part i goes from cut i to cut i + 1.
    LONG from[4], to[4];
};

// `own` is the picture's natural length on the screen.
Cuts CutInThree(LONG pixels, LONG own, LONG start, LONG end) {
    // A picture 20 pixels wide with a natural length of 10, drawn from 0 to 50, keeps 4 before and
    // 5 behind. It is cut at 0, 8, 10, 20 and placed at 0, 4, 45, 50, so the one middle line fills
    // 41. If the place is only 6 long, both ends shrink to 3 and the middle is empty. `own` must
    // not be 0, as it divides.
    const LONG before = std::min((own - 1) / 2, (end - start) / 2), behind = std::min(own / 2, end - start - before);
    return {{0, before * pixels / own, pixels - behind * pixels / own, pixels}, {start, start + before, end - behind, end}};
}

// The corners keep their size; between them one line of pixels in each direction is stretched.
void DrawNineSlices(Painter& painter, const Picture& picture, SIZE own, const RECT& rect, BYTE alpha) {
    const auto [fromX, toX] = CutInThree(picture.width, own.cx, rect.left, rect.right);
    const auto [fromY, toY] = CutInThree(picture.height, own.cy, rect.top, rect.bottom);
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const RECT source{fromX[column], fromY[row], fromX[column + 1], fromY[row + 1]};
            const RECT part{toX[column], toY[row], toX[column + 1], toY[row + 1]};
            // A narrow place or a tiny picture leaves some of the nine parts empty; those are left
            // out.
            if (Width(source) > 0 && Height(source) > 0 && Width(part) > 0 && Height(part) > 0)
                painter.DrawPicture(picture, part, alpha, &source);
        }
    }
}

}  // namespace

SIZE ToLayoutUnits(SIZE pixels) {
    const auto units = [scale = Util::YW::DPI::GetDPIScale()](LONG length) {
        // Rounded up, so that the room is enough after scaling back: 101 pixels at scale 1.5 give
        // 68 units, which are 102 pixels. Rounding down would cut text off.
        return static_cast<LONG>(std::ceil(length / scale));
    };
    return {units(pixels.cx), units(pixels.cy)};
}

void DrawBlock(Painter& painter, const TextBlock& block, IYWFont* font, ARGB color, POINT corner) {
    BOOL hasShadow = FALSE;
    if (font) font->GetShadow(&hasShadow);
    if (hasShadow) {
        // One pixel for every 14 of the font's size, but at least 1: a font of 28 pixels gives 2,
        // one of 12 still 1. The shadow is drawn first so that the text lies over it.
        const int distance = std::max(static_cast<int>(block.font.pixels / 14), 1);
        painter.DrawText(block, kShadowColor, corner.x + distance, corner.y + distance);
    }
    painter.DrawText(block, color, corner.x, corner.y);
}

SIZE MeasureLine(IYWFont* font, std::wstring_view text) {
    // Measured in real pixels at the screen's scale and then converted, since text does not grow
    // evenly with its size.
    return ToLayoutUnits(MeasureTextBlock({.font = FontObject::GetSpec(font, Util::YW::DPI::GetDPIScale()), .text = text}));
}

void DrawLine(Painter& painter, const RECT& rect, IYWFont* font, std::wstring_view text, ARGB color, TextAlign align) {
    if (text.empty()) return;
    const RECT place = painter.ToPixels(rect);
    const FontSpec look = FontObject::GetSpec(font, painter.Scale());
    const TextBlock line{.font = look, .text = text, .width = Width(place), .endEllipsis = true, .align = align};
    // The block that is measured is the one that is drawn, so the line sits in the middle of the
    // rectangle's height. Text that is too wide ends in an ellipsis.
    DrawBlock(painter, line, font, color, {place.left, place.top + (Height(place) - MeasureTextBlock(line).cy) / 2});
}

HRESULT ImageObject::SetPath(const wchar_t* path) {
    // The result does not tell whether a picture was found; without a source nothing is drawn.
    m_source = OpenPicture(path);
    return S_OK;
}

HRESULT ImageObject::SetDisabled(BOOL disabled) {
    m_disabled = disabled;
    return S_OK;
}

HRESULT ImageObject::SetImage(IUnknown* picture) {
    const auto* const other = dynamic_cast<ImageObject*>(picture);
    const auto encoded = QueryFor<IQKBuffer>(picture);
    // Another image shares its source but not its mode, density or disabled state. A null picture
    // clears the image and succeeds; an object of an unknown kind clears it too but gives
    // E_INVALIDARG.
    m_source = other ? other->m_source : encoded ? std::make_shared<PictureSource>(std::string(encoded->GetContent())) : nullptr;
    return m_source || other || !picture ? S_OK : E_INVALIDARG;
}

HRESULT ImageObject::SetTexture(HGTEXTURE texture) {
    TextureLock lock;
    if (!LockTextureBitsEx(texture, &lock, 0)) return E_INVALIDARG;
    const auto* const pixels = static_cast<const uint32_t*>(lock.bmBits);
    // The pixels are copied while the lock holds, so the image does not depend on the texture
    // afterwards.
    Picture picture{lock.bmWidth, lock.bmHeight, {pixels, pixels + lock.bmWidth * lock.bmHeight}};
    m_source = std::make_shared<PictureSource>(std::move(picture), ToLayoutUnits({lock.bmWidth, lock.bmHeight}));
    UnlockTextureBits(texture, 0, 0);
    // Reached only on success: then the texture is released here, while after E_INVALIDARG it
    // stays with the caller.
    ReleaseTexture(texture);
    return S_OK;
}

HRESULT ImageObject::SetDensity(double density) {
    // Written this way round so that NaN is refused as well. GetSize divides by the density.
    if (!(density > 0)) return E_INVALIDARG;
    m_density = density;
    return S_OK;
}

HRESULT ImageObject::SetDrawMode(DrawMode mode) {
    m_mode = mode;
    return S_OK;
}

HRESULT ImageObject::DrawToCanvas(float scale, Picture* canvas) {
    if (!canvas) return E_POINTER;
    return m_source && m_source->Decode(scale, canvas) ? S_OK : E_FAIL;
}

SIZE ImageObject::GetSize() const {
    const SIZE size = m_source ? m_source->GetSize() : SIZE{};
    // With density 2 a picture of 64 by 64 takes 32 by 32 units.
    return {static_cast<LONG>(std::lround(size.cx / m_density)), static_cast<LONG>(std::lround(size.cy / m_density))};
}

HRESULT ImageObject::CalcSize(LONG, LONG, SIZE* size) {
    if (!size) return E_POINTER;
    *size = GetSize();
    return S_OK;
}

HRESULT ImageObject::DrawToTarget(IYWDrawTarget* target, const RECT* rect) {
    const auto painter = dynamic_cast<Painter*>(target);
    if (!painter || !rect) return E_POINTER;
    Draw(*painter, painter->ToPixels(*rect));
    return S_OK;
}

void ImageObject::Draw(Painter& painter, RECT pixels) {
    const SIZE size = GetSize();
    // This also covers an image without a source, whose size is 0, so m_source can be used freely
    // below.
    if (size.cx <= 0 || size.cy <= 0 || Width(pixels) <= 0 || Height(pixels) <= 0) return;
    const BYTE alpha = m_disabled ? kDisabledAlpha : 255;
    const auto scaled = [&](LONG length) { return static_cast<LONG>(std::lround(length * painter.Scale())); };
    const SIZE own{scaled(size.cx), scaled(size.cy)};
    // The source itself can ask for nine slices, and then the draw mode does not matter. Its
    // pixels are fetched in natural size, as the corners must not be scaled to the place.
    if (m_mode == DrawMode::NineSlice || m_source->StretchesMiddle())
        return DrawNineSlices(painter, m_source->GetPixels(own), own, pixels, alpha);
    if (m_mode == DrawMode::Centered) {
        // Keeps the natural size, even beyond the rectangle: 100 pixels in a width of 60 begin 20
        // to the left of it.
        const LONG left = pixels.left + (Width(pixels) - own.cx) / 2, top = pixels.top + (Height(pixels) - own.cy) / 2;
        pixels = {left, top, left + own.cx, top + own.cy};
    }
    painter.DrawPicture(m_source->GetPixels({Width(pixels), Height(pixels)}), pixels, alpha, nullptr,
                        m_mode == DrawMode::NearestPixel ? Sampling::NearestPixel : Sampling::Smooth);
}

HRESULT ColorObject::SetColor(DWORD argb) {
    // Equal ends mean a plain colour, so this also ends a gradient.
    m_top = m_bottom = argb;
    return S_OK;
}

HRESULT ColorObject::SetGradient(BOOL on, DWORD top, DWORD bottom) {
    if (on)
        m_top = top, m_bottom = bottom;
    else
        m_bottom = m_top;
    return S_OK;
}

HRESULT ColorObject::SetCorners(LONG rx, LONG ry) {
    m_corners = {rx, ry};
    return S_OK;
}

void ColorObject::PaintBackground(Painter& painter) {
    const RECT pixels = painter.Area();
    // Converting a rectangle at the origin turns the two radii into pixels.
    const RECT corner = painter.ToPixels({0, 0, m_corners.cx, m_corners.cy});
    const SIZE corners{Width(corner), Height(corner)};
    if (m_top == m_bottom)
        painter.Fill(pixels, m_top, corners);
    else
        painter.FillGradient(pixels, m_top, m_bottom, corners);
}

bool ColorObject::IsOpaque() {
    // The alpha value is in the top byte. Rounded corners leave something uncovered even with
    // solid colours.
    return m_top >> 24 == 255 && m_bottom >> 24 == 255 && m_corners == SIZE{};
}

HRESULT BorderObject::SetColor(DWORD argb) {
    m_color = argb;
    return S_OK;
}

void BorderObject::PaintBackground(Painter& painter) {
    const auto [width, height] = painter.Size();
    // The fraction is cut off: scale 1.5 gives 3 pixels, 1.25 gives 2.
    const LONG line = static_cast<LONG>(kBorderWidth * painter.Scale());
    // The upright sides run between the other two, so no corner is filled twice, which would show
    // with a translucent colour.
    for (const RECT& side : {RECT{0, 0, width, line}, RECT{0, height - line, width, height}, RECT{0, line, line, height - line},
                             RECT{width - line, line, width, height - line}})
        painter.Fill(side, m_color);
}

HRESULT FontObject::SetPointSize(double points) {
    m_spec.pixels = static_cast<float>(points * kPixelsInPoint);
    return S_OK;
}

// Rounded to hundredths, because the size is stored as a float in pixels and would not come back
// exactly.
HRESULT FontObject::GetPointSize(double* points) {
    if (!points) return E_POINTER;
    *points = std::round(m_spec.pixels / kPixelsInPoint * 100) / 100;
    return S_OK;
}

HRESULT FontObject::SetShadow(BOOL on) {
    m_shadow = on;
    return S_OK;
}

HRESULT FontObject::GetShadow(BOOL* on) {
    if (!on) return E_POINTER;
    *on = m_shadow;
    return S_OK;
}

HRESULT FontObject::SetWeight(int weight) {
    // 0 stands for the normal weight.
    m_spec.weight = weight ? weight : 400;
    return S_OK;
}

HRESULT FontObject::SetFace(const wchar_t* face) {
    m_spec.face = face ? face : L"";
    return S_OK;
}

FontSpec FontObject::GetSpec(IYWFont* font, float scale) {
    // The cast is unchecked: a font passed in has to be a FontObject. Null gives the default look.
    // The scale is applied to a copy, so the font itself stays at scale 1.
    FontSpec look = font ? static_cast<FontObject*>(font)->m_spec : FontSpec{};
    look.pixels *= scale;
    return look;
}
