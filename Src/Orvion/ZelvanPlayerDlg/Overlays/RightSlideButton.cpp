// The button at the video's right edge that opens and folds the right panel. It comes with the pointer.
#include "Client/Mercato/Mercato.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Player/OverlayWnd.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/PlayerRightPanel.h"
#include "Src/Include/Player/PlayerSlideButton.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/YWWrapper/QJYWControls.h"

namespace {

constexpr UINT kStayMs = 3000;

// clang-format off
constexpr ElementLayout kClassicLayout{
    .kind = Kind::Popup, .name = L"RightSlideButtonWnd", .autoWidth = true, .autoHeight = true, .transparent = true, .children = {
        {.kind = Kind::Button, .name = L"RightSlideButton", .autoWidth = true, .autoHeight = true,
         .images = {L"platformres:side_btn\\right_normal.svg", L"platformres:side_btn\\right_hover.svg", L"platformres:side_btn\\right_click.svg"},
         .checkedImages = {L"platformres:side_btn\\left_normal.svg", L"platformres:side_btn\\left_hover.svg", L"platformres:side_btn\\left_click.svg"},
         .cursor = L"hand"},
    }};

constexpr ElementLayout kHighQualityLayout{
    .kind = Kind::Popup, .name = L"RightSlideButtonWnd", .autoWidth = true, .autoHeight = true, .transparent = true, .children = {
        {.kind = Kind::Button, .name = L"RightSlideButtonNew", .autoWidth = true, .autoHeight = true,
         .images = {L"platformres:side_btn_new\\left_normal.svg", L"platformres:side_btn_new\\left_hover.svg", L"platformres:side_btn_new\\left_click.svg"},
         .checkedImages = {L"platformres:side_btn_new\\right_normal.svg", L"platformres:side_btn_new\\right_hover.svg",
                           L"platformres:side_btn_new\\right_click.svg"},
         .cursor = L"hand"},
    }};
// clang-format on

std::optional<RECT> PlaceRightSlideButton(const PlayerView& view, SIZE own) {
    // No rectangle means that the button has no place in this view, whatever SetWanted asked for.
    if (view.shopMode || view.sizeClass == SizeClass::Small) return std::nullopt;
    // In full screen the popup panel lies over the video, so the button moves left by the panel's
    // width. With the video's right edge at 1920, a popup of 300 and a button 24 wide, it spans
    // 1596 to 1620.
    const LONG right = view.video.right - (view.IsFullScreen() ? view.panelPopupWidth : 0);
    const LONG top = view.video.top + (Height(view.video) - own.cy) / 2;
    return RECT{right - own.cx, top, right, top + own.cy};
}

// The arrow points where the panel's edge will go. In mini mode the panel opens outwards, and so it does from the
// high-quality window, which grows by it unless it fills the screen.
bool PointsLeft(const PlayerView& view) {
    // Docked and popup panels both count as open. A closed panel in the classic window gives false
    // == false, so the arrow points left, to where the edge will move; once docked it points
    // right. In mini mode it is the reverse: closed gives right, open gives left.
    const bool isOpen = view.panelDocked || view.panelPopupWidth > 0;
    const bool opensOutwards = view.IsMini() || (view.highQuality && !view.IsFullScreen() && !view.maximized);
    return isOpen == opensOutwards;
}

// Both bases have an m_player, so the using declaration below picks the feature's. Being wanted is
// decided here by pointer, view and program events, while the overlay base places the window
// through PlaceRightSlideButton.
class RightSlideButton final : public PlayerFeature, public IRightSlideButton, private COverlayWnd {
public:
    explicit RightSlideButton(IPlayerWindow& player)
        : PlayerFeature(player),
          COverlayWnd(player, player.GetView().highQuality ? kHighQualityLayout : kClassicLayout, PlaceRightSlideButton,
                      PlayerSubWindow::RightSlideButton) {}

    void RaiseSlideButton() override {
        Show();
        base::BringBehindTopMostWindow(m_hWnd);
    }

private:
    using PlayerFeature::m_player;

    void OnCreate() override {
        // The name must match the layout that the constructor chose by the same flag, as each
        // layout names its button differently.
        m_button.Attach(m_pWnd, m_player.GetView().highQuality ? L"RightSlideButtonNew" : L"RightSlideButton",
                        [this] { m_player.ToggleRightPanel(/*byUser=*/true); });
        m_button.WhenHovered([this](bool inside) {
            // Beside a full-screen popup, the pointer on the button keeps the popup from hiding
            // itself, and leaving allows it again. The panel is looked up each time and may be
            // absent.
            IPlayerRightPanel* const panel = m_player.Find<IPlayerRightPanel>();
            if (panel && IsBesideFullScreenPopup()) panel->SetPopupAutoHide(!inside);
            if (!inside) HideLater();
        });
        UpdateArrow();
    }

    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        // The arrow depends on mode, size and panel, so it is brought up to date whichever branch
        // follows.
        UpdateArrow();
        // A change of mode or leaving the screen hides the button. If it stayed on screen, docking
        // or undocking the panel shows it; if it has just come back, it shows only if it was
        // hidden before. A mere change of the popup's width just starts the countdown.
        if (view.mode != before.mode || !view.onScreen)
            SetWanted(false);
        else if (before.onScreen ? view.panelDocked != before.panelDocked : before.hidden)
            Show();
        else if (view.panelPopupWidth != before.panelPopupWidth)
            HideLater();
    }

    // A visible button only gets a new countdown; the check for a panel in Show is needed just
    // when it appears.
    void OnVideoMouseMove() override { IsWindowVisible() ? HideLater() : Show(); }
    void OnVideoClicked() override { OnVideoMouseMove(); }
    void OnVideoMouseLeave() override { Hide(); }
    void OnZelvanPlayerGetVInfo() override {
        // A live does not bring up the button by itself; there it waits for the pointer or another
        // event.
        if (GetCurrentPlayType() != PLAYTYPE_LIVE) Show();
    }
    void OnWindowMessage(IYWElement*, const tagBaseArg& message) override {
        if (message.id == YWM_APPACTIVATED && !message.arg[0]) Hide();
    }

    // A mini player for long videos has no panel.
    void Show() {
        // Outside mini mode there is always a panel. In mini mode with the long video player in
        // use, only live and local programs keep theirs; for others the button goes and an open
        // popup is closed with it.
        const PlayProgram& program = m_player.GetProgram();
        const bool hasPanel =
            !m_player.GetView().IsMini() || !business::UseMiniPlayerAsLongVideoPlayer() || program.IsLive() || program.IsLocal();
        if (IPlayerRightPanel* panel = m_player.Find<IPlayerRightPanel>(); panel && !hasPanel) panel->HidePopup();
        SetWanted(hasPanel);
        HideLater();
    }

    void Hide() {
        // Under the pointer nothing happens here. When the pointer leaves, the hover handler
        // starts a new countdown, so the button still goes.
        if (!m_button.IsUnderCursor()) SetWanted(false);
    }

    void HideLater() {
        // Next to an open full-screen popup the countdown ends without effect, so the button stays
        // for folding the panel. When the popup closes, its width changes and OnViewChanged starts
        // another countdown.
        m_timer.Start(kStayMs, [this] {
            if (!IsBesideFullScreenPopup()) Hide();
        });
    }

    bool IsBesideFullScreenPopup() const { return m_player.GetView().IsFullScreen() && m_player.GetView().panelPopupWidth > 0; }
    // The two variants have their faces the other way round.
    void UpdateArrow() { m_button.SetCheck(PointsLeft(m_player.GetView()) != m_player.GetView().highQuality); }

    CQJYWButton m_button;
    Helpers::Timer m_timer;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeRightSlideButton(IPlayerWindow& player) {
    return std::make_unique<RightSlideButton>(player);
}
