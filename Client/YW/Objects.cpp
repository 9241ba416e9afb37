#include "Client/YW/Objects.h"

#include "Client/YW/Framework.h"

#include <cmath>

namespace {

constexpr BYTE kDisabledAlpha = 100;

// The corners keep their size; between them one line of pixels in each direction is stretched.
void DrawStretched(Painter& painter, const Picture& picture, const RECT& rect, BYTE alpha) {
    const LONG left = std::min((picture.width - 1) / 2, Width(rect) / 2), right = std::min(picture.width / 2, Width(rect) - left);
    const LONG top = std::min((picture.height - 1) / 2, Height(rect) / 2),
               bottom = std::min(picture.height / 2, Height(rect) - top);
    const LONG fromX[] = {0, left, picture.width - right, picture.width},
               toX[] = {rect.left, rect.left + left, rect.right - right, rect.right};
    const LONG fromY[] = {0, top, picture.height - bottom, picture.height},
               toY[] = {rect.top, rect.top + top, rect.bottom - bottom, rect.bottom};
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const RECT source{fromX[column], fromY[row], fromX[column + 1], fromY[row + 1]};
            const RECT part{toX[column], toY[row], toX[column + 1], toY[row + 1]};
            if (Width(source) > 0 && Height(source) > 0 && Width(part) > 0 && Height(part) > 0)
                painter.DrawPicture(picture, part, alpha, &source);
        }
    }
}

}  // namespace

SIZE ToLayoutUnits(SIZE pixels) {
    const auto units = [scale = Util::YW::DPI::GetDPIScale()](LONG length) {
        return static_cast<LONG>(std::ceil(length / scale));
    };
    return {units(pixels.cx), units(pixels.cy)};
}

SIZE MeasureLine(IYWFont* font, std::wstring_view text) {
    return ToLayoutUnits(MeasureTextBlock({.font = FontObject::GetSpec(font, Util::YW::DPI::GetDPIScale()), .text = text}));
}

void DrawLine(Painter& painter, const RECT& rect, IYWFont* font, std::wstring_view text, ARGB color, TextAlign align) {
    if (text.empty()) return;
    const RECT place = painter.ToPixels(rect);
    const FontSpec spec = FontObject::GetSpec(font, painter.Scale());
    const TextBlock line{.font = spec, .text = text, .width = Width(place), .endEllipsis = true, .align = align};
    painter.DrawText(line, color, place.left, place.top + (Height(place) - MeasureTextBlock(line).cy) / 2);
}

HRESULT ImageObject::SetPath(const wchar_t* path) {
    m_source = OpenPicture(path);
    return S_OK;
}

HRESULT ImageObject::SetDisabled(BOOL disabled) {
    m_disabled = disabled;
    return S_OK;
}

HRESULT ImageObject::CalcSize(LONG, LONG, SIZE* size) {
    if (!size) return E_POINTER;
    *size = m_source ? m_source->GetSize() : SIZE{};
    return S_OK;
}

HRESULT ImageObject::DrawToTarget(IYWDrawTarget* target, const RECT* rect) {
    const auto painter = dynamic_cast<Painter*>(target);
    if (!painter || !rect) return E_POINTER;
    Draw(*painter, painter->ToPixels(*rect));
    return S_OK;
}

void ImageObject::Draw(Painter& painter, const RECT& pixels) {
    const SIZE size = m_source ? m_source->GetSize() : SIZE{};
    if (size.cx <= 0 || size.cy <= 0 || Width(pixels) <= 0 || Height(pixels) <= 0) return;
    const BYTE alpha = m_disabled ? kDisabledAlpha : 255;
    if (m_source->StretchesMiddle()) {
        const auto scaled = [&](LONG length) { return static_cast<LONG>(std::lround(length * painter.Scale())); };
        DrawStretched(painter, m_source->GetPixels({scaled(size.cx), scaled(size.cy)}), pixels, alpha);
    } else {
        painter.DrawPicture(m_source->GetPixels({Width(pixels), Height(pixels)}), pixels, alpha);
    }
}

HRESULT ColorObject::SetColor(DWORD argb) {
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

HRESULT ColorObject::SetColorSize(LONG cx, LONG cy) {
    m_isEllipse = cx > 0 && cy > 0;
    return S_OK;
}

HRESULT ColorObject::DrawToTarget(IYWDrawTarget* target, const RECT* rect) {
    const auto painter = dynamic_cast<Painter*>(target);
    if (!painter || !rect) return E_POINTER;
    Draw(*painter, painter->ToPixels(*rect));
    return S_OK;
}

void ColorObject::Draw(Painter& painter, const RECT& pixels) {
    const RECT corner = painter.ToPixels({0, 0, m_corners.cx, m_corners.cy});
    const SIZE corners{Width(corner), Height(corner)};
    if (m_isEllipse)
        painter.FillEllipse(pixels, m_top);
    else if (m_top == m_bottom)
        painter.Fill(pixels, m_top, corners);
    else
        painter.FillGradient(pixels, m_top, m_bottom, corners);
}

bool ColorObject::IsOpaque() {
    return m_top >> 24 == 255 && m_bottom >> 24 == 255 && m_corners == SIZE{} && !m_isEllipse;
}

HRESULT FontObject::SetPointSize(double points) {
    m_spec.pixels = static_cast<float>(points * 96 / 72);
    return S_OK;
}

HRESULT FontObject::SetWeight(int weight) {
    m_spec.weight = weight ? weight : 400;
    return S_OK;
}

HRESULT FontObject::SetFace(const wchar_t* face) {
    m_spec.face = face ? face : L"";
    return S_OK;
}

FontSpec FontObject::GetSpec(IYWFont* font, float scale) {
    FontSpec spec = font ? static_cast<FontObject*>(font)->m_spec : FontSpec{};
    spec.pixels *= scale;
    return spec;
}
