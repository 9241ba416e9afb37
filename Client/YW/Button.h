// Buttons and toggle buttons.
#pragma once

#include "Client/YW/Element.h"
#include "Client/YW/Objects.h"

#include <array>

// What looks different under the pointer, while pressed and while checked.
class FacedElement : public Element {
public:
    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override;

protected:
    enum State { Normal, Hover, Pressed };
    using Faces = std::array<CComPtr<IYWImage>, 6>;  // by state, then the same while checked

    bool HasOwnInput() const override { return true; }
    State GetState() const;
    // The nearest one that there is.
    static IYWImage* FindFace(const Faces& faces, State state, bool checked);

private:
    bool m_pressedHere = false;  // the pointer that pressed the element is still over it
};

class ButtonElement : public FacedElement, public virtual IYWButton {
public:
    HRESULT FindOwnInterface(REFIID iid, void** out) override;
    HRESULT SetStyleName(const wchar_t* style) override;

    HRESULT GetText(BSTR* text) override { return Give(m_text, text); }
    HRESULT SetText(const wchar_t* text, BOOL redraw) override;
    HRESULT SetCheckedText(const wchar_t* text) override;
    HRESULT SetFont(IYWFont* font) override { return ChangeObject(m_font, font, Effect::Layout); }
    HRESULT SetNormalTextColor(DWORD argb) override { return Change(m_textColors[0], argb, Effect::Repaint); }
    HRESULT SetHoverTextColor(DWORD argb) override { return Change(m_textColors[1], argb, Effect::Repaint); }
    HRESULT SetPressedTextColor(DWORD argb) override { return Change(m_textColors[2], argb, Effect::Repaint); }
    HRESULT SetCheckedTooltip(const wchar_t* text) override;
    HRESULT SetContentOffset(LONG x, LONG y) override { return Change(m_contentOffset, {x, y}, Effect::Repaint); }
    HRESULT SetIconImage(int face, IYWImage* image) override;
    HRESULT SetNormalImage(IYWImage* image) override { return SetImage(0, image); }
    HRESULT SetHoverImage(IYWImage* image) override { return SetImage(1, image); }
    HRESULT SetPressedImage(IYWImage* image) override { return SetImage(2, image); }
    HRESULT SetCheckedNormalImage(IYWImage* image) override { return SetImage(3, image); }
    HRESULT SetCheckedHoverImage(IYWImage* image) override { return SetImage(4, image); }
    HRESULT SetCheckedPressedImage(IYWImage* image) override { return SetImage(5, image); }
    HRESULT GetCheck(BOOL* checked) override { return Give(m_checked, checked); }
    HRESULT SetCheck(BOOL checked) override { return ChangeContent(m_checked, checked != FALSE); }
    HRESULT SetButtonKind(int kind) override { return Change(m_kind, kind, Effect::None); }
    HRESULT IsHovered(BOOL* hovered) override { return Give(IsPointerInside(), hovered); }
    HRESULT SetHotState(BOOL hot) override { return Change(m_hot, hot != FALSE, Effect::Repaint); }

    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override;

protected:
    SIZE MeasureContent(LONG cx, LONG cy) override;
    void Paint(Painter& painter) override;
    std::wstring GetTooltip() const override;

private:
    HRESULT SetImage(int face, IYWImage* image) { return ChangeObject(m_images[face], image, Effect::Layout); }
    bool IsToggle() const { return m_kind == kToggle || m_images[3] || m_images[4] || m_images[5]; }
    const std::wstring& GetCaption() const;
    SIZE MeasureLabel() const;  // icon and text

    static constexpr int kToggle = 2;

    std::wstring m_text, m_checkedText, m_checkedTooltip;
    CComPtr<IYWFont> m_font;
    std::array<ARGB, 3> m_textColors{kDefaultTextColor};
    POINT m_contentOffset;
    Faces m_images, m_icons;
    SIZE m_imageSize;  // 0: the picture's own
    int m_kind = 0;
    bool m_checked = false;
    bool m_hot = false;
};
