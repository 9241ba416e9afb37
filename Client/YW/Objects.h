// Pictures, colours and fonts as objects that elements take.
#pragma once

#include "Client/YW/Painter.h"
#include "Client/YW/Resources.h"
#include "Windows/ComObject.h"

// The top byte is alpha, so this colour is fully opaque.
constexpr ARGB kDefaultTextColor = 0xFFEEEEEE;

// The layout units that such a text or picture needs, rounded up.
SIZE ToLayoutUnits(SIZE pixels);

// With the shadow that the font asks for. Pixels.
void DrawBlock(Painter& painter, const TextBlock& block, IYWFont* font, ARGB color, POINT corner);

// One line of text in the middle of the height; one that is too long ends in an ellipsis. Layout units.
SIZE MeasureLine(IYWFont* font, std::wstring_view text);
void DrawLine(Painter& painter, const RECT& rect, IYWFont* font, std::wstring_view text, ARGB color, TextAlign align);

// One object answers both as the picture that callers set up and as an element's background. Both
// views read the same fields, so a setting made through one shows in the other.
class ImageObject final : public CComObjectRoot, public IYWImage, public IYWBackground {
public:
    HRESULT FindOwnInterface(REFIID iid, void** out) override {
        return FindInterface<IYWImage, IYWCalcSizeSupporter, IYWBackground>(this, iid, out);
    }

    HRESULT SetPath(const wchar_t* path) override;
    HRESULT SetDisabled(BOOL disabled) override;
    HRESULT SetImage(IUnknown* picture) override;
    HRESULT SetTexture(HGTEXTURE texture) override;
    HRESULT SetDensity(double density) override;
    HRESULT SetDrawMode(DrawMode mode) override;
    HRESULT DrawToCanvas(float scale, Picture* canvas) override;
    HRESULT CalcSize(LONG cx, LONG cy, SIZE* size) override;
    HRESULT DrawToTarget(IYWDrawTarget* target, const RECT* rect) override;

    // The painter's area starts at 0, 0, because its context already has the element's corner as
    // origin.
    void PaintBackground(Painter& painter) override { Draw(painter, painter.Area()); }
    // With false, what lies behind the element is painted as well, so see-through parts of a
    // picture show it.
    bool IsOpaque() override { return false; }

private:
    SIZE GetSize() const;  // layout units
    void Draw(Painter& painter, RECT pixels);

    // Starts as null, and measuring or painting can be asked for before any picture is set.
    std::shared_ptr<PictureSource> m_source;
    double m_density = 1;
    DrawMode m_mode = DrawMode::Scaled;
    bool m_disabled = false;
};

// There is no flag for a gradient. The state is two colours, so only a difference between them
// tells a gradient from a plain colour. Both start with alpha 0, which is fully transparent.
class ColorObject final : public CComObjectRoot, public IYWColor, public IYWBackground {
public:
    HRESULT FindOwnInterface(REFIID iid, void** out) override { return FindInterface<IYWColor, IYWBackground>(this, iid, out); }

    HRESULT SetColor(DWORD argb) override;
    HRESULT SetGradient(BOOL on, DWORD top, DWORD bottom) override;
    HRESULT SetCorners(LONG rx, LONG ry) override;

    void PaintBackground(Painter& painter) override;
    // Unlike the other backgrounds here, this one has no fixed answer: an alpha below 0xFF at
    // either end, or rounded corners, lets what is behind show through.
    bool IsOpaque() override;

private:
    ARGB m_top = 0, m_bottom = 0;
    SIZE m_corners;
};

class BorderObject final : public CComObjectRoot, public IYWBorder, public IYWBackground {
public:
    HRESULT FindOwnInterface(REFIID iid, void** out) override { return FindInterface<IYWBorder, IYWBackground>(this, iid, out); }

    HRESULT SetColor(DWORD argb) override;

    void PaintBackground(Painter& painter) override;
    // False whatever the alpha of the colour, so what lies behind is painted too.
    bool IsOpaque() override { return false; }

private:
    ARGB m_color = 0;
};

class FontObject final : public CComObjectRoot, public IYWFont {
public:
    HRESULT FindOwnInterface(REFIID iid, void** out) override { return FindInterface<IYWFont>(this, iid, out); }

    HRESULT SetPointSize(double points) override;
    HRESULT GetPointSize(double* points) override;
    HRESULT SetWeight(int weight) override;
    HRESULT SetFace(const wchar_t* face) override;
    HRESULT SetShadow(BOOL on) override;
    HRESULT GetShadow(BOOL* on) override;

    // Null: the default font.
    static FontSpec GetSpec(IYWFont* font, float scale);

private:
    // Holds no window's scale. GetSpec takes that as an argument, so one font can serve windows of
    // different scales.
    FontSpec m_spec;  // at 96 dots per inch
    // Kept apart from m_spec. DrawBlock takes the font beside the laid-out text and can ask for
    // this through GetShadow.
    bool m_shadow = false;
};
