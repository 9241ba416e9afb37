// A button that shows a colour to choose: a pill with a gradient or a coloured ring. The module's danmu settings use it.
#pragma once

#include "Client/YW/Button.h"

class SkiaGraphics;

// Decides what Paint draws. Gradient fills the pill and has no outline at rest, Ring strokes just
// the border, and Empty draws nothing at all, not even the marks for pointer and selection.
enum class SwatchStyle { Gradient, Ring, Empty };

// Widths are pixels. Only a change of the selection repaints; colours and widths show with the next painting.
struct IYWColorControl : virtual IYWButton {
    // Iid is what callers ask for and ClassId what they create. As with any COM interface,
    // separately built callers also rely on the order of the methods below, so it has to stay as
    // it is.
    static constexpr IID Iid = "{5AADFB49-22E7-4697-96CB-92CDA80831A1}"_guid;
    static constexpr CLSID ClassId = "{BC57D68E-A6E9-4320-9EE4-79BA03D5BE53}"_guid;
    virtual HRESULT GetDrawStyle(SwatchStyle* style) = 0;
    virtual HRESULT SetDrawStyle(SwatchStyle style) = 0;
    virtual HRESULT GetGradientStartColor(ARGB* color) = 0;
    virtual HRESULT SetGradientStartColor(ARGB color) = 0;  // left
    virtual HRESULT GetGradientEndColor(ARGB* color) = 0;
    virtual HRESULT SetGradientEndColor(ARGB color) = 0;
    virtual HRESULT GetBorderColor(ARGB* color) = 0;
    virtual HRESULT SetBorderColor(ARGB color) = 0;  // of the ring
    virtual HRESULT GetBorderWidth(int* width) = 0;
    virtual HRESULT SetBorderWidth(int width) = 0;  // of the ring, and of a gradient's outline under the pointer
    virtual HRESULT GetSelectedBorderColor(ARGB* color) = 0;
    virtual HRESULT SetSelectedBorderColor(ARGB color) = 0;
    virtual HRESULT GetSelectedBorderWidth(int* width) = 0;
    // This outline is drawn for both visible styles while the swatch is selected, over the one for
    // the pointer.
    virtual HRESULT SetSelectedBorderWidth(int width) = 0;
    virtual HRESULT GetSelected(BOOL* selected) = 0;
    virtual HRESULT SetSelected(BOOL selected) = 0;
};

// Adds only stored values and their drawing to the button; the pointer state that Paint needs
// comes from the base through IsHovered.
class CYWColorControl final : public ButtonElement, public virtual IYWColorControl {
public:
    // Looks for the colour interface first and turns to the button only on E_NOINTERFACE, so
    // another error reaches the caller unchanged.
    HRESULT FindOwnInterface(REFIID iid, void** out) override;
    HRESULT ApplyMetadata(IQKData*) override { return S_OK; }  // a swatch takes none, not even its name

    HRESULT GetDrawStyle(SwatchStyle* style) override { return Give(m_style, style); }
    // Effect::None suits a caller that sets several values in a row. To make them visible at once,
    // something else has to cause a painting, such as a changed selection.
    HRESULT SetDrawStyle(SwatchStyle style) override { return Change(m_style, style, Effect::None); }
    HRESULT GetGradientStartColor(ARGB* color) override { return Give(m_startColor, color); }
    HRESULT SetGradientStartColor(ARGB color) override { return Change(m_startColor, color, Effect::None); }
    HRESULT GetGradientEndColor(ARGB* color) override { return Give(m_endColor, color); }
    HRESULT SetGradientEndColor(ARGB color) override { return Change(m_endColor, color, Effect::None); }
    HRESULT GetBorderColor(ARGB* color) override { return Give(m_borderColor, color); }
    HRESULT SetBorderColor(ARGB color) override { return Change(m_borderColor, color, Effect::None); }
    HRESULT GetBorderWidth(int* width) override { return Give(m_borderWidth, width); }
    HRESULT SetBorderWidth(int width) override { return Change(m_borderWidth, width, Effect::None); }
    HRESULT GetSelectedBorderColor(ARGB* color) override { return Give(m_selectedBorderColor, color); }
    HRESULT SetSelectedBorderColor(ARGB color) override { return Change(m_selectedBorderColor, color, Effect::None); }
    HRESULT GetSelectedBorderWidth(int* width) override { return Give(m_selectedBorderWidth, width); }
    HRESULT SetSelectedBorderWidth(int width) override { return Change(m_selectedBorderWidth, width, Effect::None); }
    HRESULT GetSelected(BOOL* selected) override { return Give(m_selected, selected); }
    // A BOOL may hold any number. The comparison turns 1 and 2 alike into true, so going from one
    // to the other is no change of the selection.
    HRESULT SetSelected(BOOL selected) override { return Change(m_selected, selected != FALSE, Effect::Repaint); }

protected:
    void Paint(Painter& painter) override;

private:
    void DrawSwatch(SkiaGraphics& graphics, SIZE size);

    // A new swatch stays invisible until a style is set. Colours start fully transparent and
    // widths at zero, so these need values as well.
    SwatchStyle m_style = SwatchStyle::Empty;
    ARGB m_startColor = 0, m_endColor = 0, m_borderColor = 0, m_selectedBorderColor = 0;
    int m_borderWidth = 0, m_selectedBorderWidth = 0;
    bool m_selected = false;
};
