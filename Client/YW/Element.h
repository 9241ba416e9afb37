// The element that all others build on: its place in the tree, its size rules, listeners, looks and state.
//
// A new kind of control derives from it and overrides what it does itself, mostly MeasureContent, Paint and HandleMessage.
// Its interface derives virtually from IYWControl, and it adds that to FindOwnInterface. `CComPtr<Element>(new Kind)` makes one.
#pragma once

#include "Client/YW/Automation.h"
#include "Client/YW/Interfaces.h"
#include "Client/YW/Painter.h"
#include "Client/YW/Placement.h"
#include "Windows/ComObject.h"

#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

class WindowElement;

// What became of a message: listeners and own handling fill it through the arguments of their calls.
struct MessageAnswer {
    BOOL handled = FALSE;
    LONG extra = 0;
    LRESULT result = 0;
    bool handledEarly = false;  // by a PreMessage
};

class Element : public CComObjectRoot, public virtual IYWControl {
public:
    Element();
    ~Element() override;

    // The element behind an interface; null for null.
    static Element* From(IUnknown* object);

    HRESULT FindOwnInterface(REFIID iid, void** out) override;

    HRESULT AddMessageListener(IYWMessageListener* listener) override;
    HRESULT RemoveMessageListener(IYWMessageListener* listener) override;
    HRESULT AddPreMessageListener(IYWMessageListener* listener) override;
    HRESULT AddEventListener(LONG event, IYWEventListener* listener) override;
    HRESULT RemoveEventListener(LONG event, IYWEventListener* listener) override;
    HRESULT FireEvent(LONG event, IQKData* data) override;
    HRESULT CalcSize(LONG cx, LONG cy, SIZE* size) override;

    HRESULT Create(IYWElement* parent, IQKData* attributes) override;
    HRESULT Remove() override;
    HRESULT Destroy() override;
    HRESULT GetParent(IYWElement** parent) override;
    HRESULT GetTopFrame(IYWFrame** top) override;
    HRESULT FindChild(const wchar_t* name, IYWElement** child) override;
    HRESULT AddDestroyListener(IYWElementDestroyListener* listener) override;
    HRESULT RemoveDestroyListener(IYWElementDestroyListener* listener) override;
    HRESULT GetName(BSTR* name) override;
    HRESULT SetName(const wchar_t* name) override;
    HRESULT GetData(IQKData** data) override;
    HRESULT SetData(IQKData* data) override;
    HRESULT ApplyMetadata(IQKData* values) override;
    HRESULT BeginUpdate() override;
    HRESULT EndUpdate() override;
    HRESULT Repaint(const RECT* area = nullptr) override;
    HRESULT Show(int command) override;
    HRESULT IsHidden(BOOL* hidden) override;
    HRESULT SetHidden(BOOL hidden) override;
    HRESULT IsShown(BOOL* shown) override;
    HRESULT SetEnabled(BOOL enabled) override;
    HRESULT IsEnabled(BOOL* enabled) override;
    HRESULT SetFocus() override;
    HRESULT GetSize(SIZE* size) override;
    HRESULT SetSize(LONG cx, LONG cy) override;
    HRESULT SetSizeBound(LONG cx, LONG cy) override;
    HRESULT SetPosition(LONG x, LONG y) override;
    HRESULT GetMargin(RECT* margin) override;
    HRESULT SetMargin(LONG left, LONG top, LONG right, LONG bottom) override;
    HRESULT SetPadding(LONG left, LONG top, LONG right, LONG bottom) override;
    HRESULT SetAnchor(const wchar_t* anchor) override;
    HRESULT SetFillParent(LONG on) override;
    HRESULT GetAutoWidth(LONG* on) override;
    HRESULT SetAutoWidth(LONG on) override;
    HRESULT GetAutoHeight(LONG* on) override;
    HRESULT SetAutoHeight(LONG on) override;
    HRESULT SizeToContent() override;
    HRESULT SetZOrder(LONG order) override;
    HRESULT GetScreenRect(RECT* rect) override;
    HRESULT GetHwnd(HWND* handle) override;
    HRESULT SetStyleName(const wchar_t* style) override;
    HRESULT SetBackground(IUnknown* background) override;
    HRESULT SetTooltip(const wchar_t* text) override;
    HRESULT SetCursor(const wchar_t* cursor) override;
    HRESULT SetTakesMouse(LONG on) override;
    HRESULT SetMouseTransparent(LONG on) override;
    HRESULT SetOpacity(int alpha) override;
    HRESULT GetOpacity(int* alpha) override;

    HRESULT AddChild(IYWElement* child, int position) override;
    HRESULT RemoveChild(IYWElement* child) override;
    HRESULT GetChildCount(int* count) override;
    HRESULT GetChildAt(int index, IYWElement** child) override;
    HRESULT GetLayoutRect(RECT* rect) override;
    HRESULT GetRectInWindow(RECT* rect) override;
    HRESULT GetHostHwnd(HWND* handle) override;
    HRESULT UpdateLayout() override;
    HRESULT LayoutNow() override;

    // The element's own handling, after all listeners. `a` points to the handled flag (BOOL); keys and the wheel go on to the
    // parents until it is set. The base turns a click (109) and the pointer's coming and going (102, 103) into events and a
    // paint message (901) into Paint; call it for what the control does not use up.
    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override;

    // Takes a message along its road: listeners from the window down, listeners back up, own handling.
    MessageAnswer Send(tagBaseArg message);
    MessageAnswer Send(YWMessage id, std::initializer_list<INT_PTR> arguments = {});

    // Paints it with its children into a new texture, also while it is hidden.
    HGTEXTURE Print();

protected:
    // What a control overrides. Sizes are layout units.

    // Natural size of what the element itself shows, without padding and children; below 0 = not given.
    virtual SIZE MeasureContent(LONG cx, LONG cy);
    // Draws between the background and the children.
    virtual void Paint(Painter& painter);
    // Whether Paint is sure to cover all of this size, so that nothing behind the element has to be painted.
    virtual bool PaintsOpaquely(SIZE pixels) const;
    // Whether it is a target of the mouse without cursor, tooltip and listeners. Presses then end at it.
    virtual bool HasOwnInput() const;
    // Typed characters while it has the focus (WM_CHAR), and the focus itself (WM_SETFOCUS, WM_KILLFOCUS).
    virtual void HandleKeyboard(UINT message, WPARAM key);
    virtual std::wstring GetTooltip() const;

    // What a panel overrides: the room that the shown children take, and their places in `area`. A plain frame places each
    // child alone.
    virtual SIZE MeasureChildren(LONG cx, LONG cy);
    virtual void PlaceChildren(const RECT& area);

    // What a control uses.

    enum class Effect { None, Repaint, Layout };  // Layout: the natural size may be another, and it repaints
    // Setters and getters in a line each: `return Change(m_pos, pos, Effect::Repaint)`, `return Give(m_pos, pos)`.
    // A value that is there already has no effect; a destroyed element answers E_FAIL.
    template <class T>
    HRESULT Change(T& member, std::type_identity_t<T> value, Effect effect) {
        if (m_destroyed) return E_FAIL;
        if (member == value) return S_OK;
        member = std::move(value);
        Apply(effect);
        return S_OK;
    }
    // For what the element shows: lays out only when its natural size becomes another.
    template <class T>
    HRESULT ChangeContent(T& member, std::type_identity_t<T> value) {
        const SIZE before = MeasureContent(kOwnLength, kOwnLength);
        const HRESULT result = Change(member, std::move(value), Effect::Repaint);
        if (MeasureContent(kOwnLength, kOwnLength) != before) Apply(Effect::Layout);
        return result;
    }
    template <class T>
    HRESULT Give(const std::type_identity_t<T>& value, T* out) const {
        if (!out) return E_POINTER;
        if (m_destroyed) return E_FAIL;
        *out = value;
        return S_OK;
    }
    HRESULT Give(const std::wstring& text, BSTR* out) const;
    // For pictures, colours and fonts: the same object again makes its changes show.
    template <class T>
    HRESULT ChangeObject(CComPtr<T>& member, std::type_identity_t<T>* object, Effect effect) {
        if (m_destroyed) return E_FAIL;
        member = object;
        Apply(effect);
        return S_OK;
    }
    void Apply(Effect effect);

    // Raises an event whose bag holds the values.
    void RaiseEvent(LONG event, std::initializer_list<std::pair<const wchar_t*, int>> values = {});

    SIZE Size() const { return {Width(m_rect), Height(m_rect)}; }  // as laid out last
    RECT ContentArea() const;                                      // without the padding
    POINT PointFrom(const tagBaseArg& message) const;              // of a mouse message, in the element
    bool IsPointerInside() const { return m_pointerInside; }       // also over a child
    bool IsPressed() const;                                        // holds the mouse since a press
    void TakePress();                                              // from the element of its window that holds it
    bool IsEnabledInTree() const;
    bool IsDestroyed() const { return m_destroyed; }
    WindowElement* Window() const;
    const std::vector<CComPtr<Element>>& Children() const { return m_children; }

    // What a panel uses.

    static const Placement& PlacementOf(const Element& child) { return child.m_placement; }
    static bool TakesRoom(const Element& child) { return !child.m_hidden; }
    static void DockChild(Element& child, Dock side) { child.Change(child.m_placement.dock, side, Effect::Layout); }
    // Size plus margins. A given length is that of the room.
    static SIZE RoomOf(Element& child, LONG cx, LONG cy);
    static void PlaceChild(Element& child, const RECT& room, Holds holds);
    void SortChildren(const IYWStackPanel::StandsBefore& standsBefore);

private:
    friend class WindowElement;

    struct MessageListener {
        CComPtr<IYWMessageListener> listener;
        bool onlyPre;
        bool operator==(const MessageListener&) const = default;
    };
    struct EventListener {
        LONG event;
        CComPtr<IYWEventListener> listener;
        bool operator==(const EventListener&) const = default;
    };
    struct Measured {
        LONG cx = 0, cy = 0;
        SIZE size{-1, -1};  // below 0: nothing measured
    };

    Element& Root();
    bool IsHeld() const;  // inside an update
    bool IsShownInTree() const;
    bool TakesMouse() const;
    void ChangeHidden(bool hidden);
    void TellAll(YWMessage id, std::initializer_list<INT_PTR> arguments);
    void TellEnd();

    SIZE Measure(LONG cx, LONG cy);
    SIZE MeasureInside(LONG cx, LONG cy);
    void RequestLayout();
    void FinishLayout();
    void MoveTo(const RECT& rect);
    void PlaceInside();
    virtual RECT GetRootRect();  // for the topmost element
    virtual void ScheduleLayout() {}
    virtual WindowElement* AsWindow() { return nullptr; }

    POINT OriginInWindow() const;
    void Invalidate(const RECT& area);  // in the element
    void PaintTree(Painter& painter);
    float ContentOpacity() const;
    void Cover(cairo_region_t* visible, const Painter& painter, Painter::Place place) const;
    std::vector<Element*> InPaintOrder() const;

    ElementAutomation m_automation{*this};

    Element* m_parent = nullptr;
    std::vector<CComPtr<Element>> m_children;
    std::wstring m_name;
    CComPtr<IQKData> m_data;

    std::vector<MessageListener> m_messageListeners;
    std::vector<EventListener> m_eventListeners;
    std::vector<CComPtr<IYWElementDestroyListener>> m_destroyListeners;

    Placement m_placement;
    RECT m_rect;  // in the parent
    Measured m_measured[2];
    int m_updates = 0;
    bool m_layoutPending = true;    // of the children
    bool m_sizeSet = false;         // since the last layout
    bool m_sizedToContent = false;  // likewise
    bool m_justPlaced = false;

    CComPtr<IYWBackground> m_background;
    std::wstring m_tooltip;
    std::wstring m_cursor;
    LONG m_zOrder = 0;
    int m_opacity = 255;
    bool m_hidden = false;
    bool m_disabled = false;
    bool m_takesMouse = false;
    bool m_mouseTransparent = false;
    bool m_pointerInside = false;
    bool m_destroyed = false;
};
