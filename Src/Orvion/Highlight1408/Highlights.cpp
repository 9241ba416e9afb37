// The highlights of a video: dots on the seek slider, each with a preview. A page bar draws the dots and asks for the preview.
#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/Controls/QJYWSliderBar.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/SeekSlider.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/Orvion/Highlight1408/Highlight1408HoverWnd.h"

namespace {

// How long the pointer may take from a dot to its bubble before the bubble goes.
constexpr UINT kWayToBubbleMs = 300;

// Turns a time into a slider position from 0 to kScale: 30000 of 120000 lands at a quarter of the
// scale, and a time past the end lands at the end. The product is formed in 64 bits, since it
// could overflow 32, and an unknown duration of 0 gives the start.
int PlaceOfDot(const HighlightPoint& point) {
    if (point.duration == 0) return 0;
    return static_cast<int>(uint64_t{std::min(point.time, point.duration)} * ISeekSlider::kScale / point.duration);
}

// Owns the one bubble that the slider's dots and the page bars share. For its own dots it is the
// bubble's callback itself, while a page bar passes its own through ShowBubble. The slider is held
// expanded from a dot's hover until Release.
class Highlights final : public PlayerFeature,
                         public IHighlightBubble,
                         private IHighlight1408HoverWndCallback,
                         private BarCompanion {
public:
    explicit Highlights(IPlayerWindow& player)
        : PlayerFeature(player),
          BarCompanion(player.Require<IBarPopups>()),
          m_slider(player.Require<IPlayerBars>().GetSeekSlider()) {
        m_hub.On(L"UpdateHideHighlight1408Btn", [this] { LoadPoints(); });
    }

    void ShowBubble(const HighlightPoint& point, POINT dot, const RECT& bounds,
                    IHighlight1408HoverWndCallback& callback) override {
        if (!m_player.GetView().onScreen || !m_bubble.Create(m_player.GetHwnd())) return;
        m_bubble.SetHighlightInfo(point, dot, bounds);
        m_bubble.Show(callback);
    }
    void HideBubble() override { m_bubble.Hide(); }
    bool IsBubbleShown() const override { return m_bubble.IsWindowVisible(); }

private:
    // Rebuilds the dots from scratch at each update. Dismiss goes first, so no bubble is left over
    // a dot that is about to vanish.
    void LoadPoints() {
        if (!business::GetRemoteConfigBoolean(L"pc_Highlight1408", true) || !EnsureManager()) return;
        Dismiss();
        m_slider.GetControl().ClearDotButtons();
        std::vector<HighlightPoint> points;
        // The count so far is the next index to ask for, and the first missing point ends the
        // list. Dots are added in the same order, which lets PointOf use a dot's index to find its
        // point.
        while (const auto point = m_manager->GetPoint(static_cast<int>(points.size()))) {
            m_slider.GetControl().AddDotButton(PlaceOfDot(*point));
            points.push_back(*point);
        }
        if (auto* page = m_player.Find<IPageBottomBar>()) page->UpdateTimePoints(points);
    }

    // Fails without harm while the export is missing, and the next update tries again. The
    // listeners are added once, after the manager is known, so the handlers can use it unchecked.
    bool EnsureManager() {
        if (m_manager) return true;
        const auto getManager = FindExport<GetHighlight1408MgrExport>(L"Streamhost.dll", "GetHighlight1408Mgr");
        m_manager = getManager ? getManager() : nullptr;
        if (!m_manager) return false;
        IYWElement* const slider = m_slider.GetControl().Get();
        m_events.Listen(slider, SLIDERBAR_DOTENTER, [this](IYWElement*, IQKData* dot) { OnDotHover(dot); });
        m_events.Listen(slider, SLIDERBAR_DOTCLICK, [this](IYWElement*, IQKData* dot) { OnDotClick(dot); });
        m_events.Listen(slider, SLIDERBAR_DOTLEAVE, [this](IYWElement*, IQKData*) { OnDotLeave(); });
        m_events.Listen(slider, SLIDERBAR_HOVER, [this](IYWElement*, IQKData* place) {
            if (place) Release();  // the time tip takes over
        });
        return true;
    }

    std::optional<HighlightPoint> PointOf(IQKData* dot) const {
        return m_manager->GetPoint(GetEventInt(dot, L"SliderBar_DotBtnIndex", -1));
    }

    void OnDotHover(IQKData* dot) {
        const auto point = m_manager->IsEnabled() ? PointOf(dot) : std::nullopt;
        if (!point) return;
        // The slider expands for a dot even when previews are off; the bubble needs both settings.
        m_slider.SetHoldExpanded(true);
        m_slider.Expand();
        if (!m_manager->IsPreviewEnabled()) return;
        m_slider.HideTips();
        const RECT bounds = m_slider.GetControl().GetScreenRect();
        // The slider's corner is in pixels and the dot's centre in layout units: at a scale of
        // 1.5, a left edge of 300 becomes 200, and a centre at 40 gives 240. The bounds are passed
        // on in pixels.
        ShowBubble(*point,
                   {Util::YW::DPI::UnscaleX(bounds.left) + GetEventInt(dot, L"SliderBar_DotBtnCenterX"),
                    Util::YW::DPI::UnscaleY(bounds.top) + GetEventInt(dot, L"SliderBar_DotBtnCenterY")},
                   bounds, *this);
        m_bubble.ReportClicks();  // those of a page's preview are not reported
    }

    void OnDotClick(IQKData* dot) {
        if (const auto point = PointOf(dot)) SeekToMark(m_player.GetMediaCtrl(), point->time);
        // The click is reported even when no point was found to seek to.
        business::VideoReportEventSafety("dt_clck", {{"dt_pgid", "ZelvanPlayerDlg_Sliderbar"}, {"dt_eid", "1408point"}});
    }

    void OnDotLeave() {
        // With the feature on, the pointer gets time to reach the bubble; with it off, the check
        // runs at once.
        if (m_manager->IsEnabled())
            m_leaving.Start(kWayToBubbleMs, [this] { DismissUnlessHovered(); });
        else
            DismissUnlessHovered();
    }

    // The bubble's own tracking takes over from the wait, and OnBubbleLeft then ends the preview.
    void OnBubbleEntered() override { m_leaving.Stop(); }
    void OnBubbleLeft() override { DismissUnlessHovered(); }
    void OnBubbleClicked(unsigned time) override {
        SeekToMark(m_player.GetMediaCtrl(), time);
        DismissUnlessHovered();
    }

    // Keeps the preview while the pointer is on the bubble or back on a dot. The hover state is
    // refreshed first, because the slider may not have noticed the pointer coming from under the
    // bubble.
    void DismissUnlessHovered() {
        if (m_bubble.IsUnderCursor()) return;
        m_slider.GetControl().RefreshDotButtonHover();
        if (!m_slider.GetControl().HasHoveredDotButton()) Dismiss();
    }

    void Dismiss() {
        // With neither manager nor bubble window there is nothing shown or held, so the slider is
        // left alone.
        if (!m_manager && !m_bubble.GetHwnd()) return;
        Release();
        m_slider.Collapse();
    }

    // Lets go of the slider without collapsing it, as the time tip needs when the pointer moves
    // along the bar; Dismiss adds the collapse.
    void Release() {
        m_slider.SetHoldExpanded(false);
        m_bubble.Hide();
    }

    // The bubble is a window of its own, so the bottom bar has to be told that a pointer on it
    // still counts.
    bool KeepsBarShown(BarSide side) const override { return side == BarSide::Bottom && m_bubble.IsUnderCursor(); }
    void OnBarPopupsHidden(BarSide side) override {
        if (side == BarSide::Bottom) Dismiss();
    }
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        // A preview belongs to the video it was opened for and must not outlast a switch to
        // another.
        if (view.video != before.video && IsBubbleShown()) Dismiss();
    }
    void OnVideoLeft() override { Dismiss(); }
    void OnStopped() override { Dismiss(); }

    ISeekSlider& m_slider;
    IHighlight1408Mgr* m_manager = nullptr;
    CHighlight1408HoverWnd m_bubble;
    Helpers::Timer m_leaving;
    CYWEventListenerHelper m_events;
    HubTopics m_hub;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeHighlights(IPlayerWindow& player) {
    return std::make_unique<Highlights>(player);
}
