// The page of the episodes panel below the high-quality player's video. The bottom bar's episodes button unfolds it.
#include "Client/Plexa/ScriptPage.h"
#include "Client/Viduvade/MediaControl.h"
#include "Host/Examples/PageColors.h"
#include "Host/Examples/Pictures.h"
#include "Host/Examples/PopupPages.h"
#include "Host/Examples/Stage.h"
#include "Src/Controls/Images/Pictures.h"

namespace {

// Unfolds a strip of episode cards below the video and keeps it in step with what plays. Hub
// notices toggle it, follow a new video or fold it; Unfold records the wish and AskForHeight
// repeats it to the window until the height fits. FollowPlay adds the cards on first use, colours
// the playing one and scrolls it into view. ScrollTo is the single place that moves cards, and
// m_first, the index of the leftmost card, is always clamped there.
constexpr SIZE kCover{128, 72};
// The 12 beyond the cover are its margins of 6 on either side, so cards can stand edge to edge at
// multiples of 140.
constexpr LONG kHeight = 156, kCardWidth = kCover.cx + 12, kCardHeight = 108;
constexpr int kTinyWindow = 2;
constexpr LONG kRestless = 4;  // by so many pixels a resting hand moves the pointer

// clang-format off
#define ARROW(side) \
    {L"platformres:danmuku\\" side "-icon-normal.svg", L"platformres:danmuku\\" side "-icon-hover.svg", L"platformres:danmuku\\" side "-icon-hover.svg"}

// Its content keeps its size and slides in from below.
constexpr ElementLayout kPage{.name = L"EpisodesPanelPage", .fillParent = true, .background = {.color = 0xFF1F1F24}, .children = {
    {.kind = Kind::StackPanel, .position = {30, 0}, .size = {0, 42}, .autoWidth = true, .orientation = Orientation::Horizontal, .children = {
        {.kind = Kind::Static, .anchor = Anchor::LeftCenter, .autoWidth = true, .autoHeight = true, .text = L"选集", .textColor = kText, .font = {11}},
        {.kind = Kind::Static, .name = L"episodesFacts", .anchor = Anchor::LeftCenter, .margin = {12, 0, 0, 0}, .autoWidth = true, .autoHeight = true,
         .textColor = kQuiet, .font = {9}},
    }},
    {.kind = Kind::Button, .name = L"episodesFold", .anchor = Anchor::TopRight, .size = {60, 24}, .margin = {0, 9, 30, 0},
     .background = {.color = kCard, .corners = {12, 12}}, .text = L"收起", .textColors = {0xFFCCCCD2, kAccent, kAccent}, .font = {9}, .cursor = L"hand"},
    {.kind = Kind::Button, .name = L"episodesBack", .anchor = Anchor::TopLeft,
     .size = {16, 30}, .margin = {6, 67, 0, 0}, .images = ARROW(L"left"), .cursor = L"hand"},
    {.kind = Kind::Button, .name = L"episodesOn", .anchor = Anchor::TopRight, .size = {16, 30},
     .margin = {0, 67, 6, 0}, .images = ARROW(L"right"), .cursor = L"hand"},
    {.name = L"episodesCards", .anchor = Anchor::TopLeftToRight, .size = {0, kCardHeight}, .margin = {24, 40, 24, 0}},
    {.name = L"episodesShield", .fillParent = true, .hidden = true, .takesMouse = true},
}};
#undef ARROW

// The card alone takes the mouse; its parts let it through, so hovering the cover or title still
// lights the plate.
constexpr ElementLayout kEpisodeCard{.size = {kCardWidth, kCardHeight}, .cursor = L"hand", .takesMouse = true, .children = {
    {.name = L"plate", .fillParent = true, .background = {.color = kCard, .corners = {6, 6}}, .hidden = true, .mouseTransparent = true},
    {.kind = Kind::Custom, .classId = IYWUrlImageStatic::ClassId, .name = L"cover", .position = {6, 6}, .size = kCover,
     .background = {.color = 0xFF1C1C20}, .mouseTransparent = true},
    {.kind = Kind::Static, .name = L"title", .position = {6, 82}, .size = {kCover.cx, 20}, .font = {9.5}, .endEllipsis = true, .mouseTransparent = true},
}};
// clang-format on

class EpisodesPanelPage final : public ScriptPage {
public:
    EpisodesPanelPage() : ScriptPage(kPage) {}

private:
    void OnOpen() override {
        Define("show", [this] { Native("show"); });
        // On a maximized or full-screen window the toggle does nothing at all, neither unfolding
        // nor folding.
        Observe(kToggleEpisodes, [this](const CString&) {
            if (HasRoom()) Unfold(!m_unfolded);
        });
        // Put off by After, so that FollowPlay does not run inside the player's notice.
        Observe("OrvionStartPlay", [this](const CString&) { After(0, [this] { FollowPlay(); }); });
        Observe("CloseZelvanPlayerDlgWnd", [this](const CString&) { FoldAtOnce(); });
        OnClick(L"episodesFold", [this] { Unfold(false); });
        // At the screen's lower edge the page unfolds under the pointer. Until that moves, a click still means the bar's button.
        OnMessage(L"episodesShield", YWM_CLICK, [this](const tagBaseArg&) { Unfold(false); });
        OnMessage(L"episodesShield", YWM_MOUSEMOVE, [this](const tagBaseArg&) {
            POINT pointer;
            GetCursorPos(&pointer);
            // Both directions count from the point of the click: a move by 3 and 4 keeps the
            // shield, one by 5 lifts it and lets the cards take clicks.
            if (std::max(std::abs(pointer.x - m_clicked.x), std::abs(pointer.y - m_clicked.y)) > kRestless)
                SetHidden(L"episodesShield", true);
        });
        // Pages by as many cards as fit. ScrollTo clamps the result, so neither arrow checks for
        // the ends.
        OnClick(L"episodesBack", [this] { ScrollTo(m_first - CountFitting()); });
        OnClick(L"episodesOn", [this] { ScrollTo(m_first + CountFitting()); });
        // The wheel's turn is a signed 16-bit value, hence the cast: 65416 means -120, a turn
        // towards the user, and moves on by one card.
        OnMessage(L"EpisodesPanelPage", YWM_MOUSEWHEEL,
                  [this](const tagBaseArg& wheel) { ScrollTo(m_first + (static_cast<short>(wheel.arg[2]) < 0 ? 1 : -1)); });
        // A new width changes how many cards fit, so scrolling to the same card clamps it again
        // and updates the arrows. The tiny window folds the panel instead.
        Observe("PlayerDlgMoveOrSizeChange", [this](const CString&) {
            After(0, [this] { Native("getWindowMode").Int() == kTinyWindow ? FoldAtOnce() : ScrollTo(m_first); });
        });
    }

    bool HasRoom() { return !Native("isWindowMaxSize").Bool() && !IsFullScreen(); }
    bool IsFullScreen() {
        HWND window = nullptr;
        RECT rect;
        MONITORINFO monitor;
        GetRoot()->GetHwnd(&window);
        GetWindowRect(window, &rect);
        GetMonitorInfoW(MonitorFromRect(&rect, MONITOR_DEFAULTTONEAREST), &monitor);
        return rect.top == monitor.rcMonitor.top && rect.bottom == monitor.rcMonitor.bottom;  // beside the shop it is narrower
    }

    static CString CardOf(const Episode& episode, const wchar_t* part = L"") { return L"card-" + episode.vid + part; }

    // Asks the media control each time instead of remembering. Without a control, or with a video
    // outside the series, the result is null.
    static const Episode* FindPlaying() {
        CComBSTR vid;
        if (const CComPtr<ICtrl> media = ZV_GetMainMediaCtrl()) media->GetVid(&vid);
        const auto found = std::ranges::find(GetEpisodes(), vid.Text(), &Episode::vid);
        return found == GetEpisodes().end() ? nullptr : &*found;
    }

    // The window drops a height that comes while it moves, so the wish is repeated until it is met.
    void Unfold(bool unfold) {
        // Without a playing episode there is nothing to unfold for, but folding always goes
        // through.
        if (unfold && !FindPlaying()) return;
        // Must come first: FollowPlay does nothing while folded, and AskForHeight takes the wanted
        // height from this state.
        SetUnfolded(unfold);
        SetHidden(L"episodesShield", !unfold);
        GetCursorPos(&m_clicked);
        if (unfold) FollowPlay();
        // The new turn ends any older chain of tries, which sees that its number is no longer
        // current.
        AskForHeight(++m_turn, 8);
    }

    // Stops as soon as the height is met or a newer wish exists. Eight requests 200 ms apart give
    // the window about 1.6 seconds before the panel gives up.
    void AskForHeight(int turn, int tries) {
        const int height = m_unfolded ? kHeight : 0;
        if (turn != m_turn || Native("getWindowHeight").Int() == height) return;
        if (tries == 0) return FoldAtOnce();  // the screen has no room
        Native("updateWindowHeight", height);
        After(200, [=, this] { AskForHeight(turn, tries - 1); });
    }

    // Skips the repeated requests and closes directly. A try still waiting from before finds the
    // panel folded and asks for a height of 0, so it cannot unfold it again.
    void FoldAtOnce() {
        SetUnfolded(false);
        Native("onCloseWindow");
    }

    // Each change of the state passes through here, so that the observers hear of it.
    void SetUnfolded(bool unfolded) {
        m_unfolded = unfolded;
        Native("notifyObservers", kEpisodesUnfolded, unfolded ? "1" : "0");
    }

    void AddCards() {
        SetText(L"episodesFacts", FormatText(L"{} · 全{}集", kSeriesTitle, GetEpisodes().size()).c_str());
        for (int number = 1; const Episode& episode : GetEpisodes()) {
            const CString card = CardOf(episode);
            Add(L"episodesCards", kEpisodeCard, card);
            SetText(card + L"/title", FormatText(L"第%d集 %s", number++, episode.subtitle).c_str());
            if (const auto cover = Find<IYWUrlImageStatic>(card + L"/cover"))
                cover->SetUrl(CoverUrl(episode.subtitle, {kCover.cx * 2, kCover.cy * 2}).c_str());
            // Holds a reference into the episode list, which must outlive the card.
            OnMessage(card, YWM_CLICK, [&episode](const tagBaseArg&) { ChooseVideo(kSeriesId, episode.vid); });
            OnEvent(card, YWE_MOUSEENTER, [this, card] { SetHidden(card + L"/plate", false); });
            OnEvent(card, YWE_MOUSELEAVE, [this, card] { SetHidden(card + L"/plate", true); });
        }
    }

    void FollowPlay() {
        if (!m_unfolded) return;
        const Episode* const playing = FindPlaying();
        // Another video has taken over that is no episode, so the panel folds.
        if (!playing) return Unfold(false);
        if (!Find(CardOf(*playing))) AddCards();
        for (const Episode& episode : GetEpisodes())
            SetTextColor(CardOf(episode, L"/title"), &episode == playing ? kAccent : kText);
        const auto index = static_cast<int>(playing - GetEpisodes().data());
        // Moves only as far as needed to show the playing card. If 5 fit and index 7 plays, the
        // first card may be 3 to 7: from 0 it moves to 3, from 9 back to 7, and 4 stays.
        ScrollTo(std::clamp(m_first, index - CountFitting() + 1, index));
    }

    int CountFitting() const {
        SIZE size;
        if (const auto cards = Find(L"episodesCards")) cards->GetSize(&size);
        // A width of 900 fits 900 / 140 = 6 whole cards. At least 1 is returned, so that the
        // arrows still move in a very narrow panel.
        return std::max(1, size.cx / kCardWidth);
    }

    void ScrollTo(int first) {
        // Of 12 cards with 5 fitting, the last start is 7. When all fit it is 0, and both arrows
        // are hidden.
        const int last = std::max(0, static_cast<int>(GetEpisodes().size()) - CountFitting());
        m_first = std::clamp(first, 0, last);
        // Counting from -m_first puts the first card at 0 and earlier ones left of it: with
        // m_first at 2 they stand at -280, -140 and 0. Before the cards are added nothing is found
        // and nothing moves.
        for (int index = -m_first; const Episode& episode : GetEpisodes())
            if (const auto card = Find(CardOf(episode))) card->SetPosition(index++ * kCardWidth, 0);
        SetHidden(L"episodesBack", m_first == 0);
        SetHidden(L"episodesOn", m_first == last);
    }

    bool m_unfolded = false;
    POINT m_clicked;  // where the pointer was when it last folded or unfolded
    // The turn is the number of the latest wish to fold or unfold; AskForHeight compares it with
    // its own.
    int m_first = 0, m_turn = 0;
};

const AddToWorld world([] {
    Standin::SetAnswer(L"IsOrvionEnableWindowlessMode", true);
    Standin::RegisterScriptPage<EpisodesPanelPage>("video-episodes");
});

const AddScenes scenes{
    {"episodes-panel", "the episodes below the video, with another one chosen",
     [](Stage& stage) {
         PlayWithBar(stage);
         stage.Click(L"btnVideoBrief");
         // Leaves time for several of the height requests, which come 200 ms apart, before a card
         // is clicked.
         stage.Advance(800);
         stage.Click(L"card-a0014");
         stage.Advance(1000);
         stage.WaitFor(L"card-a0014");
     },
     Variants::HighQuality},
};

}  // namespace
