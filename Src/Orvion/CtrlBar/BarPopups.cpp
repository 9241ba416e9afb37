#include "Src/Orvion/CtrlBar/BarPopups.h"

#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Src/YWWrapper/QJYWWindow.h"
#include "Windows/Messages.h"

#include <algorithm>
#include <limits>

namespace {

constexpr LONG kFar = 1'000'000;  // beyond every screen, and safe to add
constexpr LONG kIntoAnchor = 5;   // the way from a button to its popup begins a little inside the button
constexpr UINT kPassingMs = 150;  // over a button, on the way into the open popup of another one
constexpr UINT kWayMs = 350;      // beside an open popup's own button

bool CountsFor(const BarPopupRow& row, BarSide side) {
    return row.side == side || row.ofBothBars;
}

std::optional<RECT> ParseRect(std::wstring text) {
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

}  // namespace

BarPopupAnchor BarPopups::Entry::Anchor() const {
    if (pageRect) return {nullptr, *pageRect};
    BarPopupAnchor anchor{button, {}};
    BOOL shown = FALSE;
    if (button) button->IsShown(&shown);
    if (shown) button->GetScreenRect(&anchor.rect);
    return anchor;
}

BarPopups::BarPopups(CComPtr<ICtrl> mediaCtrl, ProgressTop progressTop)
    : m_mediaCtrl(std::move(mediaCtrl)), m_progressTop(std::move(progressTop)) {
    m_topics.On(L"PlayerProgressReady", [this] {
        if (GetProgressTop()) PlaceOpenPopup();
    });
}

void BarPopups::Add(BarPopup& popup, const BarPopupRow& row) {
    Entry& entry = m_entries.emplace_back(row, &popup);
    if (row.button) ListenToButton(entry);
    ListenToPage(entry);
}

void BarPopups::Remove(BarPopup& popup) {
    if (GetOpenPopup() == &popup) ForgetOpenPopup();
    m_entries.remove_if([&](const Entry& entry) { return entry.popup == &popup; });
}

void BarPopups::ListenToButton(Entry& entry) {
    entry.button = FindElement(m_bars[entry.row.side], entry.row.button);
    entry.events.Listen(entry.button, YWE_MOUSEENTER, [this, &entry](IYWElement*, IQKData*) { AskAtRest(entry, std::nullopt); });
    entry.events.Listen(entry.button, YWE_MOUSELEAVE, [this, &entry](IYWElement*, IQKData*) {
        entry.hover.Stop();
        if (m_open == &entry && entry.row.watchedByBar) Watch();
    });
}

void BarPopups::ListenToPage(Entry& entry) {
    const BarPopupRow::Topics& names = entry.row.topics;
    if (names.open) {
        entry.topics.On(names.open, [this, &entry](const CString& value) {
            if (const std::optional<RECT> rect = ParseRect(value.Str())) AskAtRest(entry, rect);
        });
    }
    if (names.leave) {
        entry.topics.On(names.leave, [this, &entry] {
            if (m_open == &entry) Watch();
        });
    }
    if (names.close) {
        entry.topics.On(names.close, [this, &entry] { m_open == &entry ? CloseOpenPopup() : entry.popup->OnClosedAgain(); });
    }
}

void BarPopups::SetOnScreen(bool onScreen) {
    if (std::exchange(m_onScreen, onScreen) == onScreen || onScreen) return;
    HideAll(BarSide::Top);
    HideAll(BarSide::Bottom);
}

bool BarPopups::KeepsBarShown(BarSide side) const {
    return (m_open && CountsFor(m_open->row, side)) ||
           std::ranges::any_of(m_companions, [side](const BarCompanion* companion) { return companion->KeepsBarShown(side); });
}

void BarPopups::HideAll(BarSide side) {
    for (Entry& entry : m_entries)
        if (entry.row.side == side) entry.hover.Stop();
    TellCompanions([side](BarCompanion& companion) { companion.OnBarPopupsHidden(side); });
    if (m_open && m_open->row.side == side)
        CloseOpenPopup();
    else if (side == BarSide::Bottom && m_mediaCtrl)
        m_mediaCtrl->SetPopupState(kPopupState, FALSE);
}

bool BarPopups::HasInputPopup(bool underCursor) const {
    return std::ranges::any_of(m_companions,
                               [=](const BarCompanion* companion) { return companion->HasInputPopup(underCursor); });
}

bool BarPopups::CloseInputPopup() {
    const bool wasOpen = HasInputPopup(false);
    if (wasOpen) TellCompanions(&BarCompanion::CloseInputPopup);
    return wasOpen;
}

BarPopups::Entry* BarPopups::EntryOf(CommandId command) {
    const auto found = std::ranges::find(m_entries, command, [](const Entry& entry) { return entry.row.command; });
    return found == m_entries.end() ? nullptr : &*found;
}

void BarPopups::OpenIfHovered(BarPopup& popup) {
    Entry& entry = *std::ranges::find(m_entries, &popup, &Entry::popup);
    if (IsCursorIn(entry.Anchor().rect)) Show(entry);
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

void BarPopups::AskAtRest(Entry& entry, std::optional<RECT> pageRect) {
    const bool mayPass = (m_open && m_open != &entry) || HasInputPopup(false);
    const UINT rest = std::max(entry.row.hoverMs, mayPass ? kPassingMs : 0);
    if (!rest) return Ask(entry, pageRect);
    entry.hover.Start(rest, [=, this, &entry] {
        if (!pageRect || IsCursorIn(*pageRect)) Ask(entry, pageRect);
    });
}

void BarPopups::Ask(Entry& entry, std::optional<RECT> pageRect) {
    if (!m_onScreen) return;
    if (std::exchange(entry.pageRect, pageRect) != pageRect) entry.progressTop.reset();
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
    PlaceOpenPopup();
    if (m_open != &entry) return;
    const RECT place = m_window->GetWindowRect();
    m_lastHovered = GetTickCount64();
    m_watch.Repeat(row.watchMs, [this] { Watch(); });
    if (opens) {
        m_window->ShowWindow(SW_SHOWNOACTIVATE);
        if (CountsFor(row, BarSide::Bottom)) TellCompanions(&BarCompanion::OnBarPopupOpened);
        TellState(row, true);
        if (row.actionId) ReportActionId(row.actionId);
        if (row.report) {
            ReportClickExposure(L"player", L"player", row.side == BarSide::Top ? L"top_ctrl" : L"play_control_area", row.report,
                                kClickEvent, L"player");
        }
        entry.popup->OnPopupOpened();
    }
    if (entry.pageRect && row.topics.answer)
        m_topics.Notify(row.topics.answer, FormatText(L"{},{},{},{}", place.left, place.top, place.right, place.bottom).c_str());
}

void BarPopups::CloseOpenPopup() {
    if (!m_open) return;
    CQJYWWindow* const window = m_window;
    Entry* const entry = ForgetOpenPopup();
    window->ShowWindow(SW_HIDE);
    entry->popup->OnPopupClosed();
}

BarPopups::Entry* BarPopups::ForgetOpenPopup() {
    m_watch.Stop();
    m_window = nullptr;
    TellState(m_open->row, false);
    return std::exchange(m_open, nullptr);
}

// When the page gives no answer, the popup stays where it stood.
std::optional<LONG> BarPopups::GetProgressTop() {
    const bool asks =
        m_open && m_open->row.standsOnProgress && m_open->pageRect && m_progressTop && business::UseHighQualityPlayer();
    const std::optional<LONG> top = asks ? m_progressTop() : std::nullopt;
    if (!m_open) return std::nullopt;  // the page may close the popup as it answers
    if (top) m_open->progressTop = top;
    return m_open->progressTop;
}

void BarPopups::PlaceOpenPopup() {
    const std::optional<LONG> progressTop = GetProgressTop();
    if (!m_open) return;
    const RECT anchor = m_open->Anchor().rect, own = m_window->GetWindowRect();
    const LONG gap = Util::YW::DPI::ScaleY(m_open->row.gap), left = (anchor.left + anchor.right) / 2 - Width(own) / 2;
    const LONG top =
        m_open->row.side == BarSide::Top ? anchor.bottom + gap : progressTop.value_or(anchor.top - gap) - Height(own);
    const RECT wanted = m_open->popup->PlacePopup(RectAt({left, top}, {Width(own), Height(own)}), anchor);
    m_window->SetWindowRect(KeepOnScreen(wanted, anchor), ZOrder::Topmost);
}

bool BarPopups::IsHovered() {
    const RECT anchor = m_open->Anchor().rect;
    RECT popup = m_window->GetWindowRect();
    if (Width(anchor) > 0) {
        popup.top = std::min(popup.top, anchor.bottom - kIntoAnchor);
        popup.bottom = std::max(popup.bottom, anchor.top + kIntoAnchor);
    }
    if (IsCursorIn(anchor) || IsCursorIn(popup)) {
        m_lastHovered = GetTickCount64();
        return true;
    }
    const RECT way{popup.left, std::min(popup.top, anchor.top), popup.right, std::max(popup.bottom, anchor.bottom)};
    return IsCursorIn(way) && GetTickCount64() - m_lastHovered < kWayMs;
}

void BarPopups::Watch() {
    const bool pageWatches = m_open->pageRect && m_open->row.topics.close;
    const bool isHeld = GetCapture() == m_window->GetHwnd() || m_open->popup->IsPopupHeld();
    if (!m_window->IsWindowVisible() || !(pageWatches || isHeld || IsHovered()))
        CloseOpenPopup();
    else if (m_open->row.watchedByBar)
        TellState(m_open->row, true);
}

void BarPopups::TellState(const BarPopupRow& row, bool open) {
    if (m_mediaCtrl && row.state) m_mediaCtrl->SetPopupState(row.state, open);
}

// A companion may remove itself or another one.
void BarPopups::TellCompanions(const std::function<void(BarCompanion&)>& tell) {
    for (BarCompanion* companion : std::vector(m_companions))
        if (std::ranges::count(m_companions, companion)) tell(*companion);
}

namespace {

class PlayerBarPopups final : public PlayerFeature, public BarPopups {
public:
    explicit PlayerBarPopups(IPlayerWindow& player)
        : PlayerFeature(player), BarPopups(ZV_GetMainMediaCtrl(), [this] { return AskPageForProgressTop(); }) {
        SetOnScreen(false);
    }

private:
    // A popup does not follow its button.
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        SetOnScreen(view.onScreen);
        if (view.window != before.window || view.video != before.video || view.mode != before.mode) {
            CloseOpenPopup();
            CloseInputPopup();
        }
    }
    void OnNewPlay(const PlayRequest&) override {
        const std::pair kind{m_player.GetProgram().IsLive(), m_player.GetProgram().IsLocal()};
        if (std::exchange(m_kind, kind) != kind) CloseOpenPopup();  // the bars change their buttons
    }

    // The page may agree without giving a number.
    std::optional<LONG> AskPageForProgressTop() const {
        constexpr LONG kUnwritten = std::numeric_limits<LONG>::min();
        LONG top = kUnwritten;
        IPageBottomBar* const page = m_player.Find<IPageBottomBar>();
        return page && page->GetProgressTop(&top) && top != kUnwritten ? std::optional(std::clamp(top, -kFar, kFar))
                                                                       : std::nullopt;
    }

    std::pair<bool, bool> m_kind;  // a live, a file
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeBarPopups(IPlayerWindow& player) {
    return std::make_unique<PlayerBarPopups>(player);
}
