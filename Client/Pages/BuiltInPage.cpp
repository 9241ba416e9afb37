/*
 * Builds a page's elements from its layout table, finds them by name, and ties handlers and
 * delayed tasks to them. Open sets the root before it calls OnOpen, so a derived page can already
 * find and bind its elements there. Close takes back listeners, timers, tasks and elements. While
 * a handler or task runs, a shared pointer keeps the page alive, even if its owner lets go of it.
 */
#include "Client/Pages/BuiltInPage.h"

BuiltInPage::~BuiltInPage() {
    Close();
}

void BuiltInPage::Open(IYWElement* host) {
    const auto self = weak_from_this().lock();
    m_root = BuildLayout(host, m_layout);
    OnOpen();
}

void BuiltInPage::Close() {
    m_events.RemoveAllListeners();
    m_messages.RemoveAllListeners();
    m_timers.Erase(0);
    // With its task gone, a timer that still fires finds nothing to run in OnTimer.
    m_tasks.clear();
    // The root leaves the member first, so code that runs during Destroy finds no elements, and a
    // second Close, as from the destructor, has nothing to destroy.
    if (const CComPtr<IYWElement> root = std::move(m_root)) root->Destroy();
}

// For "list/row/title" this first finds "list/row" by calling itself, then asks that element for
// its child "title". A name without a slash is looked for under the root. A missing parent gives
// null.
CComPtr<IYWElement> BuiltInPage::FindElement(const wchar_t* name) const {
    if (std::wstring_view(name) == m_layout.name) return m_root;
    const CString path = name;
    const int slash = path.ReverseFind(L'/');
    CComPtr<IYWElement> found;
    if (const auto parent = slash < 0 ? m_root : FindElement(path.Left(slash))) parent->FindChild(path.Mid(slash + 1), &found);
    return found;
}

// The new name lets several rows built from one table be told apart, as in "row1/title" and
// "row2/title".
void BuiltInPage::Add(const wchar_t* parent, const ElementLayout& layout, const wchar_t* name) {
    const auto frame = Find(parent);
    if (const auto added = frame ? BuildLayout(frame, layout) : nullptr) added->SetName(name);
}

void BuiltInPage::RemoveChildren(const wchar_t* parent) {
    const auto frame = Find<IYWFrame>(parent);
    int count = 0;
    if (frame) frame->GetChildCount(&count);
    // Goes from the last child to the first, so that a destroyed child does not shift the places
    // of those still to come.
    for (CComPtr<IYWElement> child; count > 0 && frame->GetChildAt(--count, &child) == S_OK;) child->Destroy();
}

void BuiltInPage::SetText(const wchar_t* name, const wchar_t* text) {
    if (const auto label = Find<IYWStatic>(name)) label->SetText(text);
    if (const auto button = Find<IYWButton>(name)) button->SetText(text);
}

void BuiltInPage::SetTextColor(const wchar_t* name, DWORD color) {
    if (const auto label = Find<IYWStatic>(name)) label->SetTextColor(color);
    if (const auto button = Find<IYWButton>(name)) button->SetNormalTextColor(color);
}

void BuiltInPage::SetChecked(const wchar_t* name, bool checked) {
    if (const auto button = Find<IYWButton>(name)) button->SetCheck(checked);
    if (const auto box = Find<IYWCheckBox>(name)) box->SetChecked(checked);
}

void BuiltInPage::SetHidden(const wchar_t* name, bool hidden) {
    if (const auto element = Find(name)) element->SetHidden(hidden);
}

void BuiltInPage::SetEnabled(const wchar_t* name, bool enabled) {
    if (const auto element = Find(name)) element->SetEnabled(enabled);
}

RECT BuiltInPage::RectOf(const wchar_t* name) const {
    RECT rect{};
    if (const auto element = Find(name)) element->GetScreenRect(&rect);
    return rect;
}

void BuiltInPage::OnEvent(const wchar_t* name, LONG event, std::function<void()> handler) {
    m_events.Listen(Find(name), event, [this, handler = std::move(handler)](IYWElement*, IQKData*) {
        const auto self = weak_from_this().lock();
        handler();
    });
}

void BuiltInPage::OnMessage(const wchar_t* name, YWMessage message, std::function<void(const tagBaseArg&)> handler) {
    const auto element = Find(name);
    if (!element) return;
    m_messages.AddElement(element);
    m_messages.AddMessage(element, message, [this, handler = std::move(handler)](IYWElement*, const tagBaseArg& arguments) {
        const auto self = weak_from_this().lock();
        handler(arguments);
        return false;
    });
}

// Ids count up from 1, so each waiting task has its own. Without a root, before Open or after
// Close, the task is dropped.
void BuiltInPage::After(UINT milliseconds, std::function<void()> task) {
    if (!m_root) return;
    m_tasks[++m_lastTask] = std::move(task);
    m_timers.SetTimeout(m_lastTask, milliseconds);
}

void BuiltInPage::OnTimer(UINT id) {
    const auto self = weak_from_this().lock();
    // The task leaves the map before it runs, so it may call After or Close without destroying
    // itself in the middle of its work.
    if (const auto task = m_tasks.extract(id)) task.mapped()();
}
