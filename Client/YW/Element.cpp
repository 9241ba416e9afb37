/*
 * Keeps the tree of elements and each element's name, data, state, looks and place. A parent holds
 * its children by reference, while a child has only a plain pointer back, which must be cleared
 * whenever the two part. Focus, hover and the pressed mouse belong to the window at the root, so
 * those methods first walk up to it and do without it while the element hangs in none. Most
 * setters go through Change, which refuses a destroyed element and repaints or lays out only for a
 * new value.
 */
#include "Client/YW/Element.h"

#include "Client/YW/Framework.h"
#include "Client/YW/Window.h"

#include <algorithm>

Element::Element() = default;

// Somebody else may still hold a child, whose pointer to this parent would otherwise dangle.
Element::~Element() {
    TellEnd();  // also of an element that was only removed and let go
    for (const auto& child : m_children) child->m_parent = nullptr;
}

// An object that implements the interfaces without being an Element gives null too, so callers
// have to check.
Element* Element::From(IUnknown* object) {
    return dynamic_cast<Element*>(object);
}

// The automation part is asked only for interfaces that the element itself does not know; other
// failures go back unchanged.
HRESULT Element::FindOwnInterface(REFIID iid, void** out) {
    const HRESULT result = FindInterface<IYWFrame, IYWElement, IYWControl, IYWMessageSupporter, IYWEventSupporter,
                                         IYWMessageHandler, IYWCalcSizeSupporter>(this, iid, out);
    return result == E_NOINTERFACE ? m_automation.Find(iid, out) : result;
}

// The tree.

HRESULT Element::Create(IYWElement* parent, IQKData*) {
    if (m_destroyed) return E_FAIL;
    Element* const frame = From(parent);
    // Without a parent the element stays on its own, which counts as success.
    return frame ? frame->AddChild(this, -1) : S_OK;
}

HRESULT Element::AddChild(IYWElement* child, int position) {
    const CComPtr<Element> joining = From(child);
    if (!joining) return E_POINTER;
    if (m_destroyed || joining->m_destroyed) return E_FAIL;
    // An element must not come to lie inside itself: such a ring would keep the walk up to the
    // root from ever ending.
    for (const Element* above = this; above; above = above->m_parent)
        if (above == joining) return E_INVALIDARG;
    // It leaves its old place before the index is worked out, so positions count without it.
    // Moving A in A, B, C to position 2 leaves B, C and gives B, C, A. A negative or too large
    // position appends.
    joining->Remove();
    const size_t index = position < 0 ? m_children.size() : std::min<size_t>(position, m_children.size());
    m_children.insert(m_children.begin() + index, joining);
    joining->m_parent = this;
    joining->Apply(Effect::Layout);
    return S_OK;
}

HRESULT Element::RemoveChild(IYWElement* child) {
    Element* const leaving = From(child);
    return leaving && leaving->m_parent == this ? leaving->Remove() : E_INVALIDARG;
}

HRESULT Element::Remove() {
    if (!m_parent) return S_OK;
    // The parent's list may hold the last reference, which the erase below drops.
    const CComPtr<Element> self = this;
    // This and Forget come before the parent pointer is cleared, because both need the way up to
    // the window.
    Invalidate({0, 0, Size().cx, Size().cy});
    if (WindowElement* const window = Window()) window->Forget(*this);
    if (!m_parent) return S_OK;  // a drag that ended with it has removed it
    Element& parent = *std::exchange(m_parent, nullptr);
    std::erase(parent.m_children, self);
    parent.RequestLayout();
    return S_OK;
}

HRESULT Element::Destroy() {
    // Each child takes itself out of `m_children` through its own Remove, which is what ends the
    // loop below. A second Destroy finds no children, parent or listeners left, so nobody is told
    // twice.
    const CComPtr<Element> self = this;
    m_destroyed = true;  // so that it takes no more children
    while (!m_children.empty()) m_children.back()->Destroy();
    Remove();
    TellEnd();
    m_data.Release();
    return S_OK;
}

// A listener may hold the last reference to somebody who ends this element, its parent or the listeners once more.
void Element::TellEnd() {
    // The members are emptied before anybody is called or released, so a nested call finds empty
    // lists. The two unused copies only delay the release to the end of the function.
    const auto messageListeners = std::exchange(m_messageListeners, {});
    const auto eventListeners = std::exchange(m_eventListeners, {});
    for (const auto& listener : std::exchange(m_destroyListeners, {})) listener->OnElementDestroyed(this);
}

HRESULT Element::GetParent(IYWElement** parent) {
    return parent ? CComPtr<IYWElement>(m_parent).CopyTo(parent) : E_POINTER;
}

Element& Element::Root() {
    Element* root = this;
    while (root->m_parent) root = root->m_parent;
    return *root;
}

// Null while the topmost element is a plain one, as in a tree that is not yet in a window.
WindowElement* Element::Window() const {
    return const_cast<Element*>(this)->Root().AsWindow();
}

HRESULT Element::GetTopFrame(IYWFrame** top) {
    return CComPtr<IYWFrame>(Window()).CopyTo(top);
}

// Searches depth first: a match inside the first child wins over a second child of that name.
// Without a match it answers S_FALSE and null, so a test with SUCCEEDED is not enough.
HRESULT Element::FindChild(const wchar_t* name, IYWElement** child) {
    if (!child) return E_POINTER;
    *child = nullptr;
    if (m_destroyed) return E_FAIL;
    if (!name) return E_INVALIDARG;
    for (const auto& candidate : m_children) {
        if (candidate->m_name == name) return CComPtr<IYWElement>(candidate).CopyTo(child);
        if (candidate->FindChild(name, child) == S_OK) return S_OK;
    }
    return S_FALSE;
}

HRESULT Element::GetChildCount(int* count) {
    return Give(static_cast<int>(m_children.size()), count);
}

HRESULT Element::GetChildAt(int index, IYWElement** child) {
    if (!child) return E_POINTER;
    *child = nullptr;
    if (index < 0 || index >= static_cast<int>(m_children.size())) return E_INVALIDARG;
    return CComPtr<IYWElement>(m_children[index]).CopyTo(child);
}

// One by one, since the order need not be a strict one.
void Element::SortChildren(const IYWStackPanel::StandsBefore& standsBefore) {
    // Each child moves left until the one before it may stand there. With "less or equal", 3, 1, 2
    // becomes 1, 3, 2 and then 1, 2, 3. Equal children keep their order only if the comparison
    // answers true for them. It ends whatever the comparison answers, which std::sort would not
    // promise.
    for (size_t next = 1; next < m_children.size(); ++next)
        for (size_t at = next; at > 0 && !standsBefore(m_children[at - 1], m_children[at]); --at)
            std::swap(m_children[at - 1], m_children[at]);
    Apply(Effect::Layout);
}

HRESULT Element::AddDestroyListener(IYWElementDestroyListener* listener) {
    if (!listener) return E_POINTER;
    if (m_destroyed) return E_FAIL;
    m_destroyListeners.emplace_back(listener);
    return S_OK;
}

HRESULT Element::RemoveDestroyListener(IYWElementDestroyListener* listener) {
    std::erase(m_destroyListeners, CComPtr<IYWElementDestroyListener>(listener));
    return S_OK;
}

// Identity and data.

HRESULT Element::Give(const std::wstring& text, BSTR* out) const {
    // The caller owns the new string and has to free it.
    if (!out) return E_POINTER;
    if (m_destroyed) return E_FAIL;
    *out = CComBSTR(text).Detach();
    return S_OK;
}

HRESULT Element::GetName(BSTR* name) {
    return Give(m_name, name);
}

HRESULT Element::SetName(const wchar_t* name) {
    return Change(m_name, name ? name : L"", Effect::None);
}

HRESULT Element::GetData(IQKData** data) {
    return m_data.CopyTo(data);
}

HRESULT Element::SetData(IQKData* data) {
    return Change(m_data, data, Effect::None);
}

HRESULT Element::ApplyMetadata(IQKData* values) {
    // Only the name is taken from the bag; a bag without one is no failure and leaves the name
    // alone.
    if (!values) return S_FALSE;
    CComBSTR name;
    return values->GetString(L"name", &name) == S_OK ? SetName(name.Text()) : S_OK;
}

// State.

HRESULT Element::Show(int command) {
    return SetHidden(command == 0);
}

HRESULT Element::IsHidden(BOOL* hidden) {
    return Give(m_hidden, hidden);
}

// Any value but 0 means hidden, so it is made a bool before the comparison, and a repeated call
// tells nobody.
HRESULT Element::SetHidden(BOOL hidden) {
    if (m_destroyed) return E_FAIL;
    if (m_hidden != (hidden != FALSE)) ChangeHidden(hidden != FALSE);
    return S_OK;
}

void Element::ChangeHidden(bool hidden) {
    const CComPtr<Element> self = this;
    Invalidate({0, 0, Size().cx, Size().cy});
    m_hidden = hidden;
    Apply(Effect::Layout);
    if (WindowElement* const window = Window()) window->ScheduleHover();
    // The whole subtree hears of the first message, only this element of the second. Their
    // arguments are opposite: the first carries 1 for hidden, the second 1 for shown.
    TellAll(YWM_HIDDENCHANGED, {hidden});
    Send(YWM_SHOWNORHIDDEN, {!hidden, 0});
}

void Element::TellAll(YWMessage id, std::initializer_list<INT_PTR> arguments) {
    const CComPtr<Element> self = this;
    Send(id, arguments);
    // The copy keeps the children alive and the loop valid when a handler adds or removes some.
    for (const auto& child : std::vector(m_children)) child->TellAll(id, arguments);
}

// One hidden ancestor is enough for false, and so is a tree without a window.
bool Element::IsShownInTree() const {
    const Element* element = this;
    while (!element->m_hidden && element->m_parent) element = element->m_parent;
    return !element->m_hidden && Window();
}

HRESULT Element::IsShown(BOOL* shown) {
    return Give(IsShownInTree(), shown);
}

HRESULT Element::SetEnabled(BOOL enabled) {
    if (WindowElement* const window = Window()) window->ScheduleHover();
    return Change(m_disabled, !enabled, Effect::Repaint);
}

HRESULT Element::IsEnabled(BOOL* enabled) {
    return Give(!m_disabled, enabled);
}

// The walk stops at the first disabled element; running past the root means that there was none.
bool Element::IsEnabledInTree() const {
    const Element* element = this;
    while (element && !element->m_disabled) element = element->m_parent;
    return !element;
}

HRESULT Element::SetFocus() {
    WindowElement* const window = Window();
    if (m_destroyed || !window) return E_FAIL;
    window->FocusElement(this);
    return S_OK;
}

bool Element::IsPressed() const {
    const WindowElement* const window = Window();
    return window && window->IsCaptured(*this);
}

void Element::TakePress() {
    if (WindowElement* const window = Window()) window->PassPress(*this);
}

// Looks and the mouse.

HRESULT Element::SetStyleName(const wchar_t*) {
    return m_destroyed ? E_FAIL : S_OK;
}

HRESULT Element::SetBackground(IUnknown* background) {
    if (m_destroyed) return E_FAIL;
    m_background = QueryFor<IYWBackground>(background);  // the same object again makes its changes show
    Apply(Effect::Repaint);
    return S_OK;
}

HRESULT Element::SetTooltip(const wchar_t* text) {
    return Change(m_tooltip, text ? text : L"", Effect::Repaint);
}

std::wstring Element::GetTooltip() const {
    return m_tooltip;
}

HRESULT Element::SetCursor(const wchar_t* cursor) {
    return Change(m_cursor, cursor ? cursor : L"", Effect::None);
}

HRESULT Element::SetTakesMouse(LONG on) {
    return Change(m_takesMouse, on != 0, Effect::None);
}

HRESULT Element::SetMouseTransparent(LONG on) {
    return Change(m_mouseTransparent, on != 0, Effect::None);
}

HRESULT Element::SetOpacity(int alpha) {
    // Clamped before the comparison, so 300 on an element that already has 255 changes nothing.
    return Change(m_opacity, std::clamp(alpha, 0, 255), Effect::Repaint);
}

HRESULT Element::GetOpacity(int* alpha) {
    return Give(m_opacity, alpha);
}

HRESULT Element::SetZOrder(LONG order) {
    return Change(m_zOrder, order, Effect::Repaint);
}

bool Element::HasOwnInput() const {
    return false;
}

// A listener for any event makes the element a target, even if the event has nothing to do with
// the mouse. GetTooltip is virtual, so a tooltip that a control supplies itself counts too.
bool Element::TakesMouse() const {
    return m_takesMouse || !m_cursor.empty() || !m_messageListeners.empty() || !m_eventListeners.empty() || HasOwnInput() ||
           !GetTooltip().empty();
}

void Element::HandleKeyboard(UINT, WPARAM) {}

// Where it is.

HRESULT Element::GetHwnd(HWND* handle) {
    WindowElement* const window = Window();
    return Give(window ? window->Handle() : nullptr, handle);
}

HRESULT Element::GetHostHwnd(HWND* handle) {
    return GetHwnd(handle);
}

POINT Element::OriginInWindow() const {
    POINT origin;
    // Each `m_rect` is relative to the parent, so the offsets are added up along the way, the
    // root's own included.
    for (const Element* element = this; element; element = element->m_parent) {
        origin.x += element->m_rect.left;
        origin.y += element->m_rect.top;
    }
    return origin;
}

// The message has screen coordinates in layout units, the rectangle comes in pixels and is
// converted first. At a scale of 1.5 a left edge at pixel 300 lies at 200, so an x of 210 gives
// 10.
POINT Element::PointFrom(const tagBaseArg& message) const {
    RECT rect;
    const_cast<Element*>(this)->GetScreenRect(&rect);
    Util::YW::DPI::UnscaleRECT(rect);
    return {static_cast<LONG>(message.arg[0]) - rect.left, static_cast<LONG>(message.arg[1]) - rect.top};
}
