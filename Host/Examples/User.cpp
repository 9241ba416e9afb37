/*
 * Finds elements by name across the windows, reads their state and sends mouse and key input to
 * them. Search ranks what it finds by how well it can be seen; FindElement then drops what lies in
 * a hidden window, while ElementToRead accepts it and reports a missing name through Fail. Places
 * on the screen build on the first, reads of state on the second. Input ends by pumping the
 * messages, so that what it sets off is handled before a scene or test looks again.
 */
#include "Host/Examples/User.h"

#include "Client/YW/Framework.h"
#include "Windows/Text.h"

namespace {

// Search compares these with <, so they must stay in order from best seen to worst.
enum class Sight { Shown, Hidden, InHiddenWindow };

struct Found {
    CComPtr<IYWElement> element;
    // What is not found counts as the worst case, so IsAbsent and FindElement need no check of
    // their own for a missing element.
    Sight sight = Sight::InHiddenWindow;
};

// Null when the handle is no window of the framework or has no such element. The name of the
// window itself is compared first, so a scene can name a whole window too.
CComPtr<IYWElement> FindIn(HWND handle, const wchar_t* name) {
    const CComPtr<IYWWnd> window = Util::YW::WindowFromHandle(handle);
    if (!window) return nullptr;
    CComBSTR own;
    window->GetName(&own);
    if (own == CComBSTR(name)) return window;
    CComPtr<IYWElement> element;
    window->FindChild(name, &element);
    return element;
}

// Of the elements with that name the one that is seen best; among equals that of the upper window.
Found Search(const wchar_t* name) {
    Found best;
    for (const HWND window : Standin::GetWindowOrder()) {
        const CComPtr<IYWElement> element = FindIn(window, name);
        if (!element) continue;
        BOOL shown = FALSE;
        element->IsShown(&shown);
        const Sight sight = !IsWindowVisible(window) ? Sight::InHiddenWindow : shown ? Sight::Shown : Sight::Hidden;
        // A hidden element in the top window gives way to a shown one further down, but an equal
        // one does not replace it.
        if (!best.element || sight < best.sight) best = {element, sight};
    }
    return best;
}

}  // namespace

CComPtr<IYWElement> User::FindElement(const wchar_t* name) {
    const Found found = Search(name);
    return found.sight == Sight::InHiddenWindow ? nullptr : found.element;
}

CComPtr<IYWElement> User::ElementToRead(Name name) {
    const CComPtr<IYWElement> element = Search(name.text).element;
    // Fail may return, so callers have to be ready for the null that follows.
    if (!element) Fail("no window has an element " + ToUtf8(name.text), name.where);
    return element;
}

bool User::IsAbsent(const wchar_t* name) {
    return Search(name).sight != Sight::Shown;
}

bool User::IsShown(Name name) {
    // ElementToRead comes first so that a misspelt name is reported and not just taken for hidden.
    return ElementToRead(name) && !IsAbsent(name.text);
}

bool User::IsEnabled(Name name) {
    BOOL enabled = FALSE;
    if (const auto element = ElementToRead(name)) element->IsEnabled(&enabled);
    return enabled;
}

bool User::IsChecked(Name name) {
    const auto element = ElementToRead(name);
    BOOL checked = FALSE;
    if (const auto button = QueryFor<IYWButton>(element))
        button->GetCheck(&checked);
    else if (const auto box = QueryFor<IYWCheckBox>(element))
        box->GetChecked(&checked);
    else if (element)
        Fail(ToUtf8(name.text) + " cannot be checked", name.where);
    return checked;
}

std::wstring User::TextOf(Name name) {
    const auto element = ElementToRead(name);
    CComBSTR text;
    if (const auto label = QueryFor<IYWStatic>(element))
        label->GetText(&text);
    else if (const auto button = QueryFor<IYWButton>(element))
        button->GetText(&text);
    else if (const auto edit = QueryFor<IYWRichEdit>(element))
        edit->GetText(&text);
    else if (element)
        Fail(ToUtf8(name.text) + " has no text", name.where);
    return text.Text();
}

RECT User::RectOf(Name name) {
    RECT rect;
    const CComPtr<IYWElement> element = FindElement(name.text);
    if (element)
        element->GetScreenRect(&rect);
    else
        Fail("no shown window has an element " + ToUtf8(name.text), name.where);
    return rect;
}

POINT User::CenterOf(Name name) {
    const RECT rect = RectOf(name);
    return {(rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2};
}

void User::Mouse(Target target, std::initializer_list<UINT> presses) {
    // The point is found once, before the move, so the presses land there even if the element
    // shifts under the mouse.
    const POINT point = PointOf(target);
    Standin::SendMouse(WM_MOUSEMOVE, point);
    for (const UINT message : presses) Standin::SendMouse(message, point);
    Standin::PumpMessages();
}

void User::Wheel(Target target, int notches) {
    Hover(target);
    // The place is asked for again, because hovering may have moved the element. Windows counts
    // 120 for one notch, so -2 sends -240.
    Standin::SendMouse(WM_MOUSEWHEEL, PointOf(target), notches * 120);
    Standin::PumpMessages();
}

void User::Press(int key) {
    Standin::SendKey(WM_KEYDOWN, key);
    Standin::SendKey(WM_KEYUP, key);
    Standin::PumpMessages();
}

void User::PressWith(int modifier, int key) {
    Standin::SendKey(WM_KEYDOWN, modifier);
    // Press pumps the messages while the modifier is still down, so the key is handled as a
    // combination.
    Press(key);
    Standin::SendKey(WM_KEYUP, modifier);
}

void User::Type(const wchar_t* text) {
    Standin::SendText(text);
    Standin::PumpMessages();
}

std::wstring User::NameOf(HWND window) {
    CComBSTR name;
    if (const auto root = Util::YW::WindowFromHandle(window)) root->GetName(&name);
    return name.Text();
}
