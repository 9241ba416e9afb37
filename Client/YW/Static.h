// Texts and pictures.
#pragma once

#include "Client/Fundus/Timer.h"
#include "Client/YW/Element.h"
#include "Client/YW/Objects.h"

// Three elements that build on each other: a text, a picture that inherits the text to keep its
// path in, and a picture that turns. Setters pass the effect of a change along with it: font, wrap
// width, single line and ellipsis ask for a new layout, while the text colour asks only for a
// repaint. The picture classes replace what is measured or painted and leave the rest to their
// base.
class StaticElement : public Element, public virtual IYWStatic {
public:
    HRESULT FindOwnInterface(REFIID iid, void** out) override;
    HRESULT SetStyleName(const wchar_t* style) override;

    HRESULT GetText(BSTR* text) override { return Give(m_text, text); }
    HRESULT SetText(const wchar_t* text, BOOL redraw) override;
    HRESULT SetTextColor(DWORD argb) override { return Change(m_color, argb, Effect::Repaint); }
    HRESULT SetFont(IYWFont* font) override { return ChangeObject(m_font, font, Effect::Layout); }
    HRESULT SetTextAlign(int align) override;
    HRESULT SetWrapWidth(int width) override { return Change(m_wrapWidth, width, Effect::Layout); }
    HRESULT SetSingleLine(LONG on) override { return Change(m_singleLine, on != 0, Effect::Layout); }
    HRESULT SetEndEllipsis(LONG on) override { return Change(m_endEllipsis, on != 0, Effect::Layout); }
    HRESULT GetTextColor(DWORD* argb) override { return Give(m_color, argb); }
    HRESULT GetFont(IYWFont** font) override { return m_font.CopyTo(font); }
    HRESULT GetTextAlign(int* align) override { return Give(static_cast<int>(m_align), align); }

protected:
    SIZE MeasureContent(LONG cx, LONG cy) override;
    void Paint(Painter& painter) override;

private:
    // With lines up to `width` pixels; -1 = no limit.
    TextBlock GetBlock(float scale, LONG width) const;

    std::wstring m_text;
    CComPtr<IYWFont> m_font;
    ARGB m_color = kDefaultTextColor;
    TextAlign m_align = TextAlign::Left;
    // In layout units; 0 or less sets no limit.
    int m_wrapWidth = 0;
    bool m_singleLine = true;
    bool m_endEllipsis = false;
};

// Its text is the picture's path.
class ImageStaticElement : public StaticElement, public virtual IYWImageStatic {
public:
    HRESULT FindOwnInterface(REFIID iid, void** out) override;

    HRESULT SetText(const wchar_t* path, BOOL redraw) override;
    HRESULT GetNaturalSize(SIZE* size) override;
    HRESULT SetDrawMode(DrawMode mode) override;
    HRESULT SetScaling(BOOL on, double factor) override;
    HRESULT SetPictureBuffer(IQKBuffer* encoded) override;
    // Gives the element's own image object, so the caller shares it with Paint.
    HRESULT GetImageObject(IYWImage** image) override { return CComPtr<IYWImage>(m_image).CopyTo(image); }
    HRESULT SetImageObject(IYWImage* image) override { return ShowPicture(image); }

protected:
    SIZE MeasureContent(LONG cx, LONG cy) override;
    void Paint(Painter& painter) override;

private:
    HRESULT ShowPicture(IUnknown* picture);

    // Made with the element and never replaced: a new path or picture is set into it, so a pointer
    // from GetImageObject still belongs to this element after the picture has changed.
    const CComPtr<ImageObject> m_image = new ImageObject;
};

// Turns its picture while it is shown: all moving pictures of the client are loading rings.
class TurningPictureElement final : public ImageStaticElement {
public:
    HRESULT OnTimer(UINT id);

protected:
    void Paint(Painter& painter) override;

private:
    CQKTimerCallbackPtr<TurningPictureElement> m_timers{this};
    // Stays within 0 to 29. It keeps its value while nothing is painted, so the turning goes on
    // where it stopped.
    int m_step = 0;
};
