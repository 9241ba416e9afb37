#include "Src/Orvion/CtrlBar/BarPopups.h"

#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Src/YWWrapper/QJYWWindow.h"

#include <algorithm>

namespace {

enum Timer : UINT { TIMER_HOVER = 1, TIMER_WATCH = 2 };
constexpr LONG kIntoAnchor = 5;  // the way from a button to its popup begins a little inside the button

std::optional<RECT> ParseRect(std::wstring text) {
    constexpr int64_t kFar = 1'000'000;  // beyond every screen, and safe to add
    RECT rect;
    text += L',';
    size_t start = 0;
    for (LONG* edge : {&rect.left, &rect.top, &rect.right, &rect.bottom}) {
        const size_t end = text.find(L',', start);
        if (end == text.npos) return std::nullopt;
        *edge = static_cast<LONG>(std::clamp<int64_t>(TextToInt64(text.substr(start, end - start).c_str()), -kFar, kFar));
        start = end + 1;
    }
    return rect;
}

bool IsCursorIn(const RECT& rect) {
    POINT cursor;
    GetCursorPos(&cursor);
    return PtInRect(&rect, cursor);
}

RECT BringOntoScreen(RECT place, const RECT& anchor) {
    MONITORINFO monitor;
    GetMonitorInfoW(MonitorFromRect(&anchor, MONITOR_DEFAULTTONEAREST), &monitor);
    const RECT& screen = monitor.rcMonitor;
    const LONG left = std::max(screen.left, std::min(place.left, screen.right - Width(place)));
    const LONG top = std::max(screen.top, std::min(place.top, screen.bottom - Height(place)));
    return {left, top, left + Width(place), top + Height(place)};
}

}  // namespace

void BarPopup::ClosePopup() {
    if (m_popups && m_popups->m_open && m_popups->m_open->popup.get() == this) m_popups->CloseOpenPopup();
}

void BarPopup::PlacePopupAgain() {
    if (m_popups && m_popups->m_open && m_popups->m_open->popup.get() == this) m_popups->Place();
}

void BarPopup::OpenPopupIfStillWanted() {
    if (!m_popups) return;
    for (BarPopups::Entry& entry : m_popups->m_entries)
        if (entry.popup.get() == this && IsCursorIn(entry.Anchor().rect)) m_popups->Show(entry);
}

BarPopupAnchor BarPopups::Entry::Anchor() const {
    if (pageRect) return {nullptr, *pageRect};
    BarPopupAnchor anchor{button, {}};
    BOOL shown = FALSE;
    if (button) button->IsShown(&shown);
    if (shown) button->GetScreenRect(&anchor.rect);
    return anchor;
}

BarPopups::BarPopups(std::span<const BarPopupRow> table, CComPtr<ICtrl> mediaCtrl, ProgressTop progressTop)
    : m_mediaCtrl(std::move(mediaCtrl)), m_progressTop(std::move(progressTop)) {
    for (const BarPopupRow& row : table) m_entries.push_back({row, row.make()});
    for (Entry& entry : m_entries) {
        entry.popup->m_popups = this;
        Subscribe(entry);
    }
    m_topics.On(L"PlayerProgressReady", [this] {
        if (m_open && GetProgressTop()) Place();
    });
}

BarPopups::~BarPopups() {
    CloseOpenPopup();
    for (Entry& entry : m_entries) entry.popup->m_popups = nullptr;
}

void BarPopups::Subscribe(Entry& entry) {
    const BarPopupRow::Topics& topics = entry.row.topics;
    if (topics.open) {
        m_topics.On(topics.open, [this, &entry](const CString& value) {
            if (const std::optional<RECT> rect = ParseRect(value.Str())) Ask(entry, rect);
        });
    }
    if (topics.leave) {
        m_topics.On(topics.leave, [this, &entry] {
            if (m_open == &entry) Watch();
        });
    }
    if (topics.close) {
        m_topics.On(topics.close, [this, &entry] {
            if (m_open == &entry) CloseOpenPopup();
        });
    }
}

void BarPopups::BindButtons(BarSide side, IYWElement* bar) {
    for (Entry& entry : m_entries) {
        if (entry.row.side != side || !entry.row.button) continue;
        entry.button = FindElement(bar, entry.row.button);
        m_events.Listen(entry.button, YWE_MOUSEENTER, [this, &entry](IYWElement*, IQKData*) {
            if (!entry.row.hoverMs) return Ask(entry, std::nullopt);
            m_hovered = &entry;
            m_timers.SetTimeout(TIMER_HOVER, entry.row.hoverMs);
        });
        m_events.Listen(entry.button, YWE_MOUSELEAVE, [this, &entry](IYWElement*, IQKData*) {
            if (m_hovered == &entry) m_hovered = nullptr;
            if (m_open == &entry && entry.row.checksOnLeave) Watch();
        });
    }
}

void BarPopups::SetSkin(bool fanCommunity) {
    for (Entry& entry : m_entries) entry.popup->SetPopupSkin(fanCommunity);
}

void BarPopups::SetOnScreen(bool onScreen) {
    if (std::exchange(m_onScreen, onScreen) == onScreen || onScreen) return;
    HideAll(BarSide::Top);
    HideAll(BarSide::Bottom);
}

bool BarPopups::KeepsBarShown(BarSide side) const {
    return (m_open && m_open->row.side == side) ||
           std::ranges::any_of(m_companions, [side](const BarCompanion* companion) { return companion->KeepsBarShown(side); });
}

void BarPopups::HideAll(BarSide side) {
    if (m_hovered && m_hovered->row.side == side) m_hovered = nullptr;
    if (m_open && m_open->row.side == side) CloseOpenPopup();
    TellCompanions([side](BarCompanion& companion) { companion.OnBarPopupsHidden(side); });
}

BarPopups::Entry* BarPopups::EntryOf(CommandId command) {
    const auto found = std::ranges::find(m_entries, command, [](const Entry& entry) { return entry.row.command; });
    return found == m_entries.end() ? nullptr : &*found;
}

BarPopup* BarPopups::FindIf(bool (*matches)(BarPopup*)) const {
    for (const Entry& entry : m_entries)
        if (matches(entry.popup.get())) return entry.popup.get();
    return nullptr;
}

void BarPopups::Open(CommandId popup) {
    if (Entry* entry = EntryOf(popup)) Ask(*entry, std::nullopt);
}

void BarPopups::OpenAt(CommandId popup, const RECT& anchor) {
    if (Entry* entry = EntryOf(popup)) Ask(*entry, anchor);
}

void BarPopups::Close(CommandId popup) {
    if (IsOpen(popup)) CloseOpenPopup();
}

void BarPopups::CloseUnlessHovered(CommandId popup) {
    if (IsOpen(popup)) Watch();
}

bool BarPopups::IsOpen(CommandId popup) const {
    return m_open && m_open->row.command == popup;
}

void BarPopups::Ask(Entry& entry, std::optional<RECT> pageRect) {
    if (!m_onScreen) return;
    entry.pageRect = pageRect;
    entry.popup->OnPopupWanted(entry.Anchor());
    Show(entry);
}

void BarPopups::Show(Entry& entry) {
    const BarPopupRow& row = entry.row;
    const BarPopupAnchor anchor = entry.Anchor();
    if (!m_onScreen || (!entry.pageRect && Width(anchor.rect) == 0)) return;
    if (m_open && !m_window->IsWindowVisible()) CloseOpenPopup();  // it has ended its window itself
    const bool opens = m_open != &entry;
    if (opens) {
        CQJYWWindow* const window = entry.popup->PreparePopup(anchor);
        if (!window || !window->GetHwnd()) return;
        CloseOpenPopup();
        m_open = &entry;
        m_window = window;
        window->ModifyStyleEx(0, WS_EX_TOOLWINDOW);
    }
    Place();
    const RECT place = m_window->GetWindowRect();
    m_timers.SetInterval(TIMER_WATCH, row.watchMs);
    if (opens) {
        m_window->ShowWindow(SW_SHOWNOACTIVATE);
        TellState(row, true);
        if (row.actionId) ReportActionId(row.actionId);
        if (row.report) {
            ReportClickExposure(L"player", L"player", row.side == BarSide::Top ? L"top_ctrl" : L"play_control_area", row.report,
                                kClickEvent, L"player");
        }
        entry.popup->OnPopupOpened();
        TellCompanions([](BarCompanion& companion) { companion.OnBarPopupOpened(); });
    }
    if (entry.pageRect && row.topics.answer)
        m_topics.Notify(row.topics.answer, FormatText(L"{},{},{},{}", place.left, place.top, place.right, place.bottom).c_str());
}

void BarPopups::CloseOpenPopup() {
    Entry* const entry = std::exchange(m_open, nullptr);
    if (!entry) return;
    m_timers.Erase(TIMER_WATCH);
    std::exchange(m_window, nullptr)->ShowWindow(SW_HIDE);
    TellState(entry->row, false);
    entry->popup->OnPopupClosed();
}

std::optional<LONG> BarPopups::GetProgressTop() const {
    const bool asks = m_open->row.standsOnProgress && m_open->pageRect && m_progressTop && business::UseHighQualityPlayer();
    return asks ? m_progressTop() : std::nullopt;
}

void BarPopups::Place() {
    const RECT anchor = m_open->Anchor().rect, own = m_window->GetWindowRect();
    const LONG gap = Util::YW::DPI::ScaleY(m_open->row.gap), left = (anchor.left + anchor.right) / 2 - Width(own) / 2;
    const LONG top =
        m_open->row.side == BarSide::Top ? anchor.bottom + gap : GetProgressTop().value_or(anchor.top - gap) - Height(own);
    const RECT place =
        BringOntoScreen(m_open->popup->PlacePopup({left, top, left + Width(own), top + Height(own)}, anchor), anchor);
    SetWindowPos(m_window->GetHwnd(), HWND_TOPMOST, place.left, place.top, Width(place), Height(place),
                 SWP_NOACTIVATE | SWP_NOOWNERZORDER);
}

bool BarPopups::IsHovered() const {
    const RECT anchor = m_open->Anchor().rect;
    RECT popup = m_window->GetWindowRect();
    if (Width(anchor) > 0) {
        popup.top = std::min(popup.top, anchor.bottom - kIntoAnchor);
        popup.bottom = std::max(popup.bottom, anchor.top + kIntoAnchor);
    }
    return IsCursorIn(anchor) || IsCursorIn(popup);
}

void BarPopups::Watch() {
    const bool pageWatches = m_open->pageRect && m_open->row.topics.close;
    const bool isHeld = GetCapture() == m_window->GetHwnd() || m_open->popup->IsPopupHeld();
    if (m_window->IsWindowVisible() && (pageWatches || isHeld || IsHovered()))
        TellState(m_open->row, true);
    else
        CloseOpenPopup();
}

void BarPopups::TellState(const BarPopupRow& row, bool open) {
    if (m_mediaCtrl && row.state) m_mediaCtrl->SetPopupState(row.state, open);
}

// A companion may remove itself or another one.
void BarPopups::TellCompanions(const std::function<void(BarCompanion&)>& tell) {
    for (BarCompanion* companion : std::vector(m_companions))
        if (std::ranges::count(m_companions, companion)) tell(*companion);
}

HRESULT BarPopups::OnTimer(UINT id) {
    if (id == TIMER_WATCH)
        Watch();
    else if (Entry* const entry = std::exchange(m_hovered, nullptr))
        Ask(*entry, std::nullopt);
    return S_OK;
}
