// Windows: the root of an element tree with a native window that it lays out, paints and takes input from.
#pragma once

#include "Client/YW/Element.h"
#include "Windows/Desktop.h"

#include <optional>

class WindowElement : public Element, public virtual IYWWnd {
public:
    explicit WindowElement(DWORD style = WS_CAPTION | WS_SYSMENU | WS_THICKFRAME | WS_MINIMIZEBOX | WS_MAXIMIZEBOX,
                           DWORD exStyle = 0);

    static WindowElement* FromHandle(HWND handle);
    HWND Handle() const { return m_handle; }

    HRESULT FindOwnInterface(REFIID iid, void** out) override;

    HRESULT Create(IYWElement* parent, IQKData* attributes) override;
    HRESULT Destroy() override;
    HRESULT Show(int command) override;
    HRESULT SetHidden(BOOL hidden) override;
    HRESULT SetSize(LONG cx, LONG cy) override;
    HRESULT SetPosition(LONG x, LONG y) override;
    HRESULT SetOpacity(int alpha) override;
    HRESULT GetOpacity(int* alpha) override;
    HRESULT SetStyleName(const wchar_t* style) override;

    HRESULT Close(LONG* closed) override;
    HRESULT GetClientRect(RECT* rect) override;
    HRESULT GetWindowRect(RECT* rect) override;
    HRESULT SetWindowRect(LONG left, LONG top, LONG right, LONG bottom) override;
    HRESULT IsVisible(BOOL* visible) override;
    HRESULT SetTitle(const wchar_t* title) override;
    HRESULT SetIcon(int kind, HICON icon) override;
    HRESULT SetTransparent(BOOL on) override;
    HRESULT EnableD2D(BOOL on) override { return Change(m_allowsDirect2D, on != FALSE, Effect::Repaint); }
    HRESULT GetMinSize(SIZE* size) override;
    HRESULT SetMinSize(LONG cx, LONG cy) override;
    HRESULT GetMaxSize(SIZE* size) override;
    HRESULT SetMaxSize(LONG cx, LONG cy) override;
    BOOL ModifyStyle(DWORD remove, DWORD add, UINT flags) override;
    BOOL ModifyStyleEx(DWORD remove, DWORD add, UINT flags) override;
    HRESULT GetFocusedElement(IYWElement** element) override;
    HRESULT GetMouseElement(IYWElement** element) override;

    PixelGrid Grid() const;
    RECT ToScreen(const RECT& rect) const;  // from layout units in the window to pixels on the screen
    Element* ElementAt(POINT point);        // the top-most one, pixels on the screen
    void InvalidateArea(const RECT& rect);  // layout units
    void ScheduleHover();                   // looks again what is under the resting pointer
    void FocusElement(Element* element);
    bool IsCaptured(const Element& element) const { return m_captured == &element; }
    void PassPress(Element& next);
    void Forget(Element& leaving);

    void TellPlace();

    // The native window's messages.
    virtual LRESULT HandleNative(UINT message, WPARAM wParam, LPARAM lParam);

protected:
    CComPtr<Element> MouseTarget(POINT point);  // pixels on the screen
    bool IsEnding() const { return m_ending; }  // or has ended

private:
    // A drag of the whole window or of its border.
    struct Drag {
        int edges;  // none: the window moves
        POINT start;
        RECT rect;
        bool begun = false;
    };

    RECT GetRootRect() override;
    void ScheduleLayout() override;
    WindowElement* AsWindow() override { return this; }

    static SIZE Limit(SIZE size, SIZE least, SIZE most);  // 0 = none
    void TellShown(bool shown);
    void End();
    void PaintInvalid();
    BOOL ModifyBits(int index, DWORD remove, DWORD add);

    static bool IsWithin(const Element& whole, const Element* part);
    Element* KeyTarget();
    void UpdateHover();
    void EnterElements(Element* innermost);
    void HandleMouse(UINT message, WPARAM wParam);
    void HandlePress(POINT point, bool isSecond);
    void HandleRelease(POINT point);
    void HandleMove(POINT point);
    void HandleKey(UINT message, int key, bool repeats);
    void EndPress();
    void OnCaptureLost();
    bool IsCaption(Element& target, POINT point);
    int EdgesAt(POINT point);
    void ContinueDrag(POINT point);
    void EndDrag();
    void ShowCursorOf(Element& target, POINT point);
    Element* TooltipSource(POINT point);
    void AwaitTooltip(POINT point);  // until the pointer rests
    void ShowTooltip();
    void HideTooltip();

    HWND m_handle = nullptr;
    SIZE m_minSize, m_maxSize;
    SIZE m_units;  // of the client area
    std::optional<POINT> m_wantedCorner;
    std::optional<int> m_sizedAs;  // not told yet: 0 restored, 1 minimised, 2 maximised
    bool m_moved = false;          // not told yet
    bool m_placing = false;
    int m_windowOpacity = 255;
    bool m_transparent = false;
    bool m_allowsDirect2D = true;
    bool m_thickFrame = false;
    bool m_wasShown = false;
    bool m_closing = false;
    bool m_ending = false;
    bool m_layoutScheduled = false;
    bool m_hoverScheduled = false;

    std::vector<CComPtr<Element>> m_inside;  // whose area the pointer is in, the window first
    CComPtr<Element> m_captured;
    const Element* m_lastPressed = nullptr;
    CComPtr<Element> m_focused;
    std::optional<Drag> m_drag;
    CComPtr<IYWWnd> m_tooltip;  // while it is shown
    CComPtr<Element> m_tooltipSource;
    std::wstring m_tooltipText;
};

class PopupElement : public WindowElement, public virtual IYWPopupWnd {
public:
    PopupElement() : WindowElement(WS_POPUP, WS_EX_TOOLWINDOW) {}

    HRESULT FindOwnInterface(REFIID iid, void** out) override;
    HRESULT DoModal(int flag) override;
    LRESULT HandleNative(UINT message, WPARAM wParam, LPARAM lParam) override;

protected:
    void ShowUntilHidden();  // runs messages meanwhile

private:
    bool LeavesActivation();
    void EndModal();

    HWND m_disabledOwner = nullptr;  // by the modal loop
    bool m_modal = false;
};
