// The drawing target while one element paints. Places are pixels from the element's corner; nothing lands outside it.
//
// The helpers apply the opacity of the element and its parents.
#pragma once

#include "Client/YW/Interfaces.h"
#include "Windows/Graphics.h"

using cairo_region_t = struct _cairo_region;

// From layout units to pixels. Edges that are one in layout units are one in pixels, at every scale.
struct PixelGrid {
    float scale = 1;
    SIZE units{}, pixels{};  // of the whole window, so that its last units end at its last pixels

    RECT ToPixels(const RECT& rect) const;
};

class Painter final : public IYWDrawTarget {
public:
    Painter(cairo_t* context, const PixelGrid& grid, const RECT& clip);

    // For shapes that the helpers lack: the origin and the clip are set. Multiply what you draw with GetOpacity().
    cairo_t* Context();
    void UseColor(ARGB color);

    float Scale() const { return m_grid.scale; }
    SIZE Size() const { return {Width(m_place.area), Height(m_place.area)}; }
    RECT Area() const { return {0, 0, Width(m_place.area), Height(m_place.area)}; }
    // From layout units in the element.
    RECT ToPixels(const RECT& rect) const;

    void Fill(const RECT& rect, ARGB color, SIZE corners = {});
    void FillGradient(const RECT& rect, ARGB top, ARGB bottom, SIZE corners = {});
    void FillEllipse(const RECT& rect, ARGB color);
    // Scales the picture, or the part of it that `source` names, into the rectangle.
    void DrawPicture(const Picture& picture, const RECT& rect, BYTE alpha = 255, const RECT* source = nullptr,
                     Sampling sampling = Sampling::Smooth);
    void DrawText(const TextBlock& block, ARGB color, int x, int y);

    int RenderKind() override;
    HRESULT GetNative(REFIID iid, void** object) override;
    HRESULT DrawTexture(const RECT* rect, HGTEXTURE texture, BYTE alpha) override;
    float GetOpacity() override { return m_place.opacity; }

    // It lives on the stack of the painting window, so counting has no effect.
    HRESULT QueryInterface(REFIID iid, void** out) override;
    ULONG AddRef() override { return 1; }
    ULONG Release() override { return 1; }

private:
    friend class Element;
    friend class WindowElement;

    // Where the painting element is.
    struct Place {
        POINT origin;  // in the window, layout units
        RECT area;     // pixels of the window
        RECT clip;
        float opacity = 1;
    };

    // Steps into a child of the place; false when nothing of it can be seen.
    bool Enter(Place& place, const RECT& child, int opacity) const;
    void Finish();
    // Replaces what is there.
    void Clear(const cairo_region_t* part, ARGB color);

    cairo_t* m_context;
    PixelGrid m_grid;
    Place m_place;
    bool m_allowsDirect2D = false;
    const cairo_region_t* m_visible = nullptr;  // what nothing opaque covers of the element
    bool m_prepared = false;                    // whether the context has the element's origin and clip
};

// What an element can have behind its content. Colour and image objects answer it.
struct IYWBackground : virtual IUnknown {
    static constexpr IID Iid = "{6E0D5B0A-93E4-4C0F-8C0B-6B8E2A1D7F35}"_guid;
    virtual void PaintBackground(Painter& painter) = 0;
    // Whether it covers the whole element, so that nothing behind it has to be painted.
    virtual bool IsOpaque() = 0;
};
