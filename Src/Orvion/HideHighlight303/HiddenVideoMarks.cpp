// Marks on the seek slider where the video hides another one. They appear one by one as the play nears them, and their
// bubble leads to the hidden video.
#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Controls/QJYWSliderBar.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/SeekSlider.h"
#include "Src/Include/Services/HiddenVideosMgr.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/Orvion/HideHighlight303/Highlight303HoverWnd.h"
#include "Src/YWWrapper/QJYWControls.h"

#include <deque>

namespace {

constexpr LONG kMarkSize = 14;
constexpr int64_t kLeastBubbleSeconds = 5, kMostBubbleSeconds = 10;
constexpr std::wstring_view kRefresh = L"refresh_btns$$";

// clang-format off
constexpr ElementLayout kMark{
    .kind = Kind::Button, .name = L"btn_hide_highligt_303", .anchor = Anchor::LeftCenter, .size = {kMarkSize, kMarkSize},
    .images = {L"platformres:progress_slider\\303_played_btn.svg", L"platformres:progress_slider\\303_played_btn_hover.svg",
               L"platformres:progress_slider\\303_played_btn_hover.svg"},
    .cursor = L"hand", .hidden = true};
// clang-format on

class HiddenVideoMarks final : public PlayerFeature, private IHighlight303HoverWndCallback, private BarCompanion {
public:
    explicit HiddenVideoMarks(IPlayerWindow& player) : PlayerFeature(player), BarCompanion(player.Require<IBarPopups>()) {
        m_hub.On(L"VideoProgressChanged", [this](const CString& value) { OnVideoProgressChanged(value); });
        // "1" hides the marks and stops the bubbles that show by themselves. Any other value
        // clears both flags, and the marks come back with the next PlaceMarks.
        m_hub.On(L"303Mode", [this](const CString& on) {
            m_marksOff = m_hiddenVideoPlays = on == L"1";
            if (m_marksOff) HideMarks();
        });
        // The marks stay off until add_btns, or a 303Mode other than "1", allows them again.
        m_hub.On(L"Hide303Btns", [this] {
            m_marksOff = true;
            HideMarks();
        });
        m_hub.On(L"PlayerDlgMoveOrSizeChange", [this] { m_bubble.Hide(); });
    }

private:
    void OnVideoProgressChanged(const CString& value) {
        if (value.CompareNoCase(L"add_btns") == 0) {
            m_marksOff = false;
            return AddMarks();
        }
        if (value.Str().find(kRefresh) == std::wstring::npos) return;
        // The play second follows the prefix: "refresh_btns$$75" gives 75.
        const int second = TextToInt(value.Str().substr(kRefresh.size()).c_str());
        // Several refreshes may name the same second. Each places the marks, but only the first
        // announces. After RemoveMarks m_second is empty, so whatever second comes next counts as
        // new.
        const bool isNew = std::exchange(m_second, second) != second;
        PlaceMarks();
        if (isNew) AnnounceMark();
    }

    std::optional<HideHighlight303Point> GetPoint(int index) const {
        return m_manager ? m_manager->GetPoint(index) : std::nullopt;
    }

    void AddMarks() {
        if (!GetConfigInt(L"hide_highlight_303", L"control_switch", 1, ConfigStore::Delivered)) return;
        RemoveMarks();
        m_manager = GetHideHighlight303Mgr();
        CComPtr<IYWElement> frame;
        // The marks become siblings of the slider, in its parent. Without a slider or a parent the
        // count below is 0 and none are made.
        if (IYWElement* const slider = m_slider.GetControl().Get()) slider->GetParent(&frame);
        const int count = m_manager && frame ? m_manager->GetCount() : 0;
        for (int index = 0; index < count; ++index) {
            // A deque does not move its elements when it grows at the end, so a mark stays where
            // it was when its handlers were set. The handlers keep the index, which is the same
            // for the mark and for the manager's point.
            CQJYWPlainButton& mark = m_marks.emplace_back(BuildLayout(frame, kMark));
            // Leaving the mark does not hide the bubble at once but leaves that to its hover
            // check.
            mark.WhenHovered([this, index](bool inside) { inside ? OnMarkHover(index) : m_bubble.StartHoverCheck(); });
            mark.WhenClicked([this, index] {
                // `start` is in seconds. It is widened before the multiplication, which in 32 bits
                // would overflow for large values.
                if (const auto point = GetPoint(index)) SeekToMark(m_player.GetMediaCtrl(), int64_t{point->start} * 1000);
            });
            mark.ListenToMessage(YWM_MOUSEMOVE, [this, index](const tagBaseArg&) { return OnMarkMove(index), false; });
        }
    }

    void RemoveMarks() {
        if (m_bubble.IsWindowVisible()) OnHighlight303MouseOut();  // a mark that is gone tells of no leaving
        m_bubble.Hide();
        for (CQJYWPlainButton& mark : m_marks) mark.Remove();
        m_marks.clear();
        // Until the next refresh names a second, PlaceMarks has nothing to go by and returns.
        m_second.reset();
    }

    void HideMarks() {
        for (CQJYWPlainButton& mark : m_marks) mark.SetHidden(true);
    }

    // Those that the play has reached show, and the next one.
    void PlaceMarks() {
        if (m_marks.empty() || m_marksOff || !m_second) return;
        // The range is the bar's width plus one mark. With a bar 986 wide it is 1000, so a scene
        // at 300 of 1200 seconds gets a left margin of 250.
        const LONG width = CQJYWElement<IYWElement>(m_bars.GetBarRoot(BarSide::Bottom)).GetSize().cx + kMarkSize;
        std::vector<HideHighlight303Point> points;
        size_t next = 0;
        while (points.size() < m_marks.size()) {
            const auto point = GetPoint(static_cast<int>(points.size()));
            if (!point) break;
            points.push_back(*point);
            // `next` is the number of points up to the last one reached, and so also the index of
            // the one after it. With starts at 10, 60 and 120 and the play at 70 it is 2, and
            // marks 0, 1 and 2 show. Before 10 it is 0 and the first mark shows alone.
            if (*m_second >= point->start) next = points.size();
        }
        for (size_t i = 0; i < m_marks.size(); ++i) {
            // The manager may now have fewer points than there are marks, and a mark without a
            // point stays hidden.
            m_marks[i].SetHidden(i > next || i >= points.size());
            // Without a positive total there is no share to compute, and the division below would
            // fail on zero, so the mark keeps its margin.
            if (i >= points.size() || points[i].total <= 0) continue;
            // A start outside the video is held at its ends. As 64 bits it also keeps `width *
            // start` from overflowing.
            const int64_t start = std::clamp(points[i].start, 0, points[i].total);
            m_marks[i].SetMargin({static_cast<LONG>(width * start / points[i].total), 0, 0, 0});
        }
    }

    void OnMarkHover(int index) {
        // A bubble that showed by itself must not expire while the pointer is on a mark.
        m_expiry.Stop();
        m_slider.Expand();
        const auto point = GetPoint(index);
        // The slider is held only if the bubble really shows, because the hold is released by the
        // bubble's OnHighlight303MouseOut. Without a bubble nothing would call that.
        if (point && !point->items.empty() && ShowBubble(index, *point)) m_slider.SetHoldExpanded(true);
    }

    // A mark may cover the thumb, so a press on it that leaves it drags the thumb.
    void OnMarkMove(int index) {
        if (!m_marks[index].IsUnderCursor()) m_slider.GetControl().TakeDrag();
    }

    // The point needs at least one item, since its first text is read here. Both callers check
    // that.
    bool ShowBubble(int index, const HideHighlight303Point& point) {
        if (!m_slider.GetControl().IsShown() || !m_bubble.Create(m_player.GetHwnd())) return false;
        m_bubble.ShowAt(m_marks[index].GetScreenRect(), index, point.items.front().text);
        return true;
    }

    // The bubble of a scene that begins now shows by itself for a while.
    void AnnounceMark() {
        const bool barFloats = m_player.GetView().IsMiniOrFullScreen();
        if (m_hiddenVideoPlays || !m_slider.GetControl().GetHostHwnd()) return;
        if (barFloats && !business::GetRemoteConfigInt32(L"pc_mini_full_show_303_hover_wnd_switch", 1)) return;
        for (int index = 0; index < std::ssize(m_marks); ++index) {
            const auto point = GetPoint(index);
            // The second must match exactly. A seek from 50 to 65 passes a scene at 60 without a
            // bubble.
            if (!point || point->start != m_second || point->items.empty()) continue;
            // This bubble is already up, perhaps under the pointer, so it is neither shown again
            // nor given a new term.
            if (m_bubble.IsWindowVisible() && index == m_announced) continue;
            if (barFloats) m_hub.Notify(L"ShowPlayerBottomCtrl");
            // Handlers of the topic told above may have removed marks, so the index is checked
            // again before it is used.
            if (index >= std::ssize(m_marks) || !ShowBubble(index, *point)) return;
            m_announced = index;
            // A scene from 100 to 103 keeps its bubble for 5 seconds, one to 107 for 7 and one to
            // 130 for 10.
            const int64_t seconds = std::clamp(int64_t{point->end} - point->start, kLeastBubbleSeconds, kMostBubbleSeconds);
            return m_expiry.Start(static_cast<UINT>(seconds * 1000), [this] { ExpireBubble(); });
        }
    }

    // The end of the term does not close the bubble outright: its hover check decides, and the bar
    // is told that it may hide again.
    void ExpireBubble() {
        m_bubble.StartHoverCheck();
        m_hub.Notify(L"AutoHidePlayerBottomCtrl");
    }

    void OnHighlight303MouseOut() override {
        m_slider.SetHoldExpanded(false);
        m_slider.Collapse();
    }

    void OnHighlight303Click(int index) override {
        ReportPlayControlClick(L"彩蛋打点");
        const auto point = GetPoint(index);
        if (!point || point->items.empty()) return;
        if (ICtrl* const media = m_player.GetMediaCtrl()) {
            CComBSTR cid, vid;
            media->GetCid(&cid);
            media->GetVid(&vid);
            // The address back holds the present video and second, so it is put together before
            // OpenZelvan leads away. A point was found above, which means that m_manager is set.
            m_manager->SetReturnUrl(FormatText(L"zelvan://sso/cid=%s&vid=%s&startpos=%d&videoDetailTask=hide303",
                                               EncodeId(cid.Text()), EncodeId(vid.Text()), m_second.value_or(0))
                                        .c_str());
        }
        CString statistic = L"scene=player&pagename=播控区&columnname=彩蛋打点";
        // The statistic has its own "=" and "&", which would split the outer address if they were
        // not encoded first.
        base::FormUrlEncode(statistic);
        OpenZelvan(
            FormatText(L"zelvan://sso/videoid=%s&startpos=0&playstatisic=%s&forceUpdatePlayerTitle=1&videoDetailTask=hide303",
                       EncodeId(point->items.front().vid), statistic)
                .c_str());
    }

    // The bubble stands at a mark on the bottom bar, which therefore must not hide beneath it.
    bool KeepsBarShown(BarSide side) const override { return side == BarSide::Bottom && m_bubble.IsWindowVisible(); }
    void OnBarPopupOpened() override {
        if (m_player.Require<IBarPopups>().IsOpen(CommandId::More)) m_bubble.Hide();
    }
    void OnBarPopupsHidden(BarSide side) override {
        if (side == BarSide::Bottom && m_bubble.GetHwnd()) ExpireBubble();
    }

    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        // The bubble was placed by the mark's position on the screen, which a changed video
        // rectangle makes out of date.
        if (!view.onScreen || view.video != before.video) m_bubble.Hide();
        if (view.video != before.video) PlaceMarks();  // a paused play tells no seconds
    }
    void OnVideoLeft() override { RemoveMarks(); }
    void OnZelvanPlayerStatus(LONG status) override {
        if (status == PLAYSTATE_STOPPED) m_bubble.Hide();
    }

    IPlayerBars& m_bars = m_player.Require<IPlayerBars>();
    // Taken from m_bars, so it has to be declared after it.
    ISeekSlider& m_slider = m_bars.GetSeekSlider();
    // Not owned. It is null until AddMarks fetches it, and GetPoint then finds no point.
    IHideHighlight303Mgr* m_manager = nullptr;
    std::deque<CQJYWPlainButton> m_marks;
    CHighlight303HoverWnd m_bubble{*this};
    Helpers::Timer m_expiry;
    HubTopics m_hub;
    std::optional<int> m_second;
    // The mark whose bubble last showed by itself; AnnounceMark uses it to avoid repeating that
    // bubble.
    int m_announced = -1;
    // The first flag keeps PlaceMarks from showing marks, the second keeps AnnounceMark from
    // showing bubbles.
    bool m_marksOff = false, m_hiddenVideoPlays = false;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeHiddenVideoMarks(IPlayerWindow& player) {
    return std::make_unique<HiddenVideoMarks>(player);
}
