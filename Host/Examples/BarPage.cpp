/*
 * Times the hiding of a control bar and watches the popups that its buttons open under the
 * pointer. Showing the bar starts a wait; near its end a bar in use notifies a topic that every
 * such page observes, which starts the waits afresh. Waits are not cancelled: each one carries the
 * turn it was started with and does nothing if the counter has moved on. An open popup counts as
 * use, so the bar stays until WatchPopup lets it go.
 */
#include "Host/Examples/BarPage.h"

#include "Client/YW/Framework.h"
#include "Windows/Desktop.h"

namespace {

constexpr UINT kClassicShownMs = 3000, kShownMs = 5000, kWarningMs = 200, kWatchMs = 200;
constexpr const char* kInUse = "PageBarInUse";

}  // namespace

void BarPage::OnOpen() {
    Define("onShow", [this] {
        Native("show");
        Refresh();
        HideLater();
    });
    Define("onHide", [this] { Hide(); });
    Define("setMode", [this](const ScriptValue& arguments) {
        m_mode = arguments[0].Int();
        Refresh();
    });
    Define("changeParent", [this] { Refresh(); });
    CComBSTR root;
    GetRoot()->GetName(&root);
    OnMessage(root, YWM_SIZECHANGED, [this](const tagBaseArg&) {
        After(0, [this] {
            Refresh();
            KeepBarsShown();
        });
    });
    Observe(kInUse, [this](const CString&) { HideLater(); });
}

void BarPage::OnNativeReady() {
    ScriptPage::OnNativeReady();
    HideLater();
}

// Shortly before its time a bar that is in use says so, and both stay.
void BarPage::HideLater() {
    // The check comes after 4800 ms, or 2800 for the classic player, and the hiding 200 ms later.
    // In that gap a notice from the other bar can raise m_hideTurn and so void the pending hide.
    After((m_classic ? kClassicShownMs : kShownMs) - kWarningMs, [this, turn = ++m_hideTurn] {
        if (turn != m_hideTurn || !IsBarShown() || !Ask("enabledAutoHide")) return;
        if (IsInUse()) return KeepBarsShown();
        After(kWarningMs, [this, turn] {
            if (turn == m_hideTurn) Hide();
        });
    });
}

void BarPage::KeepBarsShown() {
    Notify(kInUse);
}

void BarPage::Hide() {
    if (!IsBarShown()) return;
    // Use may have begun in the last 200 ms, so it is asked again and the wait starts over.
    if (IsInUse()) return HideLater();
    Native("hide");
}

bool BarPage::IsInUse() {
    return m_popup || Ask("isHoveringWindow");
}

void BarPage::OnPress(const wchar_t* button, std::function<void()> handler) {
    const auto press = [this, handler = std::move(handler)] {
        handler();
        // The handler may leave the page without a root, and then there is nothing to refresh.
        if (GetRoot()) Refresh();
    };
    OnClick(button, press);
    OnEvent(button, YWE_TOGGLE, [=, this] {
        BOOL checked = FALSE;
        Find<IYWButton>(button)->GetCheck(&checked);
        // Undoes the change the button made by itself, so that the refresh in press decides what
        // it shows.
        SetChecked(button, !checked);
        press();
    });
}

void BarPage::OpenAt(const wchar_t* button, const char* open) {
    const RECT rect = RectOf(button);
    Notify(open, ToUtf8(FormatText(L"{},{},{},{}", rect.left, rect.top, rect.right, rect.bottom)));
}

void BarPage::OpenOnHover(const wchar_t* button, const char* open, const char* placed, const char* close) {
    OnEvent(button, YWE_MOUSEENTER, [=, this] { OpenAt(button, open); });
    Observe(placed, [=, this](const CString& text) {
        RECT place;
        if (!IsBarShown() || swscanf(text, L"%d,%d,%d,%d", &place.left, &place.top, &place.right, &place.bottom) != 4) return;
        // This compares pointers, not texts. The observer of one button keeps the same pointer, so
        // a new place for its own popup does not close it.
        if (m_popup && m_popup->button != button) Notify(m_popup->close);
        m_popup = HoverPopup{button, close, place};
        WatchPopup(++m_popupTurn);
    });
}

// The pointer may cross the gap between the button and its popup, pass the buttons beside it on a straight way, and leave all
// with a slider in its hand, or while a text is written there.
void BarPage::WatchPopup(int turn, bool passes) {
    After(kWatchMs, [=, this] {
        if (turn != m_popupTurn) return;
        const RECT button = RectOf(m_popup->button), &place = m_popup->place;
        // For a button from 500 to 530 and a popup from 300 to 480 above it, the way runs from 300
        // to 500: the popup and the gap.
        const RECT way{place.left, std::min(place.top, button.bottom), place.right, std::max(place.bottom, button.top)};
        const RECT beside{place.left, button.top, place.right, button.bottom};
        const bool isHeld = PtInRect(&button, GetPointer()) || PtInRect(&way, GetPointer()) || GetCapture() || HasCaretIn(place);
        // A pointer on the neighbouring buttons is let through for one check; if it is still there
        // at the next, 200 ms later, the popup closes.
        if (IsBarShown() && (isHeld || (!passes && PtInRect(&beside, GetPointer())))) return WatchPopup(turn, !isHeld);
        // m_popup is emptied before the notice goes out, so the bar no longer counts as in use by
        // then.
        Notify(std::exchange(m_popup, std::nullopt)->close);
    });
}

bool BarPage::HasCaretIn(const RECT& place) {
    CComPtr<IYWElement> focused;
    if (const auto window = Util::YW::WindowFromHandle(GetFocus())) window->GetFocusedElement(&focused);
    RECT popup;  // it may also lie over another window's text
    return QueryFor<IYWRichEdit>(focused) && GetWindowRect(GetFocus(), &popup) && popup == place;
}

bool BarPage::IsBarShown() const {
    BOOL shown = FALSE;
    if (IYWElement* root = GetRoot()) root->IsShown(&shown);
    return shown;
}

LONG BarPage::GetWidth() const {
    SIZE size;
    if (IYWElement* root = GetRoot()) root->GetSize(&size);
    return size.cx;
}

POINT BarPage::GetPointer() {
    POINT pointer;
    GetCursorPos(&pointer);
    return pointer;
}
