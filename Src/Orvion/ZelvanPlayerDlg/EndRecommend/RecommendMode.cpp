// Recommend mode: the video plays on in the top left corner, and recommendations fill the rest. Its button comes with the
// pointer as soon as the client has had them fetched for the video.
#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Src/Include/Player/BarPopup.h"
#include "Src/Include/Player/OverlayWnd.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/ModuleState.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/InternalInclude/Helpers/ClientEntry.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/Orvion/ZelvanPlayerDlg/EndRecommend/EndRecomendMgr.h"
#include "Src/YWWrapper/QJYWControls.h"

using namespace Util::YW;

namespace {

constexpr UINT kStayMs = 3000;
constexpr int kKindsWithRecommendations[] = {1, 2, 3, 9, 10, 106};
constexpr SIZE kSmallVideo{380, 198}, kEnterButton{112, 32}, kLeaveButton{78, 32};
constexpr LONG kButtonMargin = 10;

// clang-format off
#define PICTURE(name) L"platformres:player_wnd\\" name ".svg"
constexpr ElementLayout kButtonLayout{
    .kind = Kind::Popup, .name = L"CommendModeBtnWnd", .size = kEnterButton, .transparent = true, .children = {
        {.kind = Kind::Button, .name = L"CommendModeBtn", .fillParent = true, .text = L"推荐模式", .checkedText = L"还原",
         .textColors = {0xFFFFFFFF, 0xFFFFFFFF, 0xFFFFFFFF},
         .images = {PICTURE("btn_recommend_normal"), PICTURE("btn_recommend_normal"), PICTURE("btn_recommend_click")},
         .checkedImages = {PICTURE("btn_reback"), PICTURE("btn_reback"), PICTURE("btn_reback_click")},
         .icons = {PICTURE("icon_recommend"), PICTURE("icon_recommend"), PICTURE("icon_recommend")},
         .checkedIcons = {PICTURE("icon_reback"), PICTURE("icon_reback"), PICTURE("icon_reback")},
         .tooltip = L"推荐模式", .checkedTooltip = L"还原", .cursor = L"hand"},
    }};
// clang-format on

// In the bottom right corner of the video, above a bar that floats there, and never on a page that covers the player.
std::optional<RECT> PlaceRecommendModeBtn(const PlayerView& view, SIZE own, bool isVideoSmall) {
    if (IsCoveredByPage(view) || view.covers.hiddenVideos) return std::nullopt;
    LONG right = view.video.right, bottom = view.video.bottom - DPI::ScaleY(view.barOverVideo);
    if (isVideoSmall) {
        right = std::min(right, view.video.left + DPI::ScaleX(kSmallVideo.cx));
        bottom = std::min(bottom, view.video.top + DPI::ScaleY(kSmallVideo.cy));
    }
    const LONG margin = DPI::ScaleX(kButtonMargin);
    right -= margin;
    bottom = std::max(bottom - margin, view.video.top + own.cy);
    return RECT{right - own.cx, bottom - own.cy, right, bottom};
}

void PutBelow(HWND window, HWND above) {
    if (window && above) SetWindowPos(window, above, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
}

// It comes and goes with the pointer, and stays while it is checked.
class CommendModeBtnWnd final : public COverlayWnd {
public:
    CommendModeBtnWnd(IPlayerWindow& player, std::function<void()> onClick)
        : COverlayWnd(
              player, kButtonLayout,
              [this](const PlayerView& view, SIZE own) { return PlaceRecommendModeBtn(view, own, m_button.GetCheck()); },
              PlayerSubWindow::RecommendModeButton),
          m_onClick(std::move(onClick)) {}

    void SetCheck(bool checked) {
        m_button.SetCheck(checked);
        const SIZE size = checked ? kLeaveButton : kEnterButton;
        SetSize(size.cx, size.cy);
        FollowView();
        HideLater();
    }

    void Show() {
        if (!IsWanted()) SetWanted(true);
        HideLater();
    }
    void Hide() {
        if (!m_button.GetCheck() && !m_button.IsUnderCursor()) SetWanted(false);
    }

private:
    void OnCreate() override {
        m_button.Attach(m_pWnd, L"CommendModeBtn", m_onClick);
        m_button.WhenHovered([this](bool) { HideLater(); });
    }

    void FollowView() override {
        COverlayWnd::FollowView();
        if (!IsWindowVisible()) return;
        if (m_player.GetView().IsMini()) PutBelow(m_hWnd, ZV_GetPlayerSubWindow(PlayerSubWindow::BottomBar));
        PutBelow(ZV_GetPlayerSubWindow(PlayerSubWindow::UnderRecommendModeButton), m_hWnd);
    }

    void HideLater() {
        m_hideTimer.Start(kStayMs, [this] { Hide(); });
    }

    const std::function<void()> m_onClick;
    CQJYWButton m_button;
    Helpers::Timer m_hideTimer;
};

class RecommendMode final : public PlayerFeature, private BarCompanion {
public:
    explicit RecommendMode(IPlayerWindow& player)
        : PlayerFeature(player), BarCompanion(player.Require<IBarPopups>()), m_button(player, [this] { OnButtonClicked(); }) {}

private:
    void OnFrameCommand(FrameCommand command, WPARAM, LPARAM) override {
        if (command != FrameCommand::PreloadRecommendations ||
            !std::ranges::count(kKindsWithRecommendations, VideoInfoHelper::GetCurrentVideoKind()))
            return;
        if (!m_manager) {
            m_bloopers.Attach(m_player.GetFrameworkWindow(), L"BlooperWrapper");
            m_recommendations.Attach(m_player.GetFrameworkWindow(), L"RecommendContainer");
            m_manager = std::make_unique<ENDRECOMEND::CEndRecomendMgr>(m_bloopers.Get(), m_recommendations.Get());
        }
        m_manager->RequestVideoRecInfo(business::ZV_GetIDFromIAllVideoInfo(L"vid"), business::ZV_GetIDFromIAllVideoInfo(L"cid"));
    }

    void OnNewPlay(const PlayRequest&) override {
        const PlayProgram& program = m_player.GetProgram();
        if (program.changed)
            LeaveRecommendMode();
        else if (m_manager)
            m_manager->ChangeVideo(program.programId, program.cid);
    }
    void OnUserClose() override { LeaveRecommendMode(); }

    void LeaveRecommendMode() {
        if (m_on) Switch();
        m_button.SetWanted(false);
        if (m_manager) m_manager->ClearRecData();
    }

    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        if (m_on && view.onScreen && (view.video != before.video || !before.onScreen)) ShrinkVideo();
    }

    void Switch() {
        m_on = !m_on && m_manager->HasVideos();
        LogInfo(L"处理结束推荐状态为{}", m_on);
        ILiveMedia* const liveMedia = GetSharedSibling<ILiveMedia>();
        if (liveMedia) liveMedia->ShowPluginYWWnd(FALSE);
        SetRecommendOfEndShowStatus(m_on);
        if (IPlayerCtrl* control = m_player.GetPlayCtrl()) control->SetEndRecommendShown(m_on);
        m_bloopers.SetHidden(!m_on);
        m_recommendations.SetHidden(!m_on);
        if (m_on) ShrinkVideo();
        m_manager->ShowRecFramePage(m_on);
        m_button.SetCheck(m_on);
        if (liveMedia) liveMedia->UpdatePluginLayout();
    }

    void ShrinkVideo() {
        const PlayerView& view = m_player.GetView();
        RECT area = view.video;
        DPI::UnscaleRECT(area);
        m_recommendations.SetSize(0, std::max<LONG>(Height(area) - kSmallVideo.cy, 1));
        m_bloopers.SetSize(std::max<LONG>(Width(area) - kSmallVideo.cx, 1), 0);
        m_manager->AdjustRecFramePage(view.highQuality || view.IsMiniOrFullScreen());
    }

    bool KeepsBarShown(BarSide) const override { return m_on && m_manager->IsCursorInRecFramePage(); }

    void OnButtonClicked() {
        const bool wasOn = m_on;
        Switch();
        ENDRECOMEND::ReportRecommendModeClick(wasOn ? L"还原按钮" : L"推荐模式按钮");
    }
    void OnVideoMouseMove() override {
        if (m_manager && m_manager->HasVideos()) m_button.Show();
    }
    void OnVideoClicked() override { OnVideoMouseMove(); }
    void OnVideoMouseLeave() override { m_button.Hide(); }

    CQJYWFrame m_bloopers, m_recommendations;
    std::unique_ptr<ENDRECOMEND::CEndRecomendMgr> m_manager;
    CommendModeBtnWnd m_button;
    bool m_on = false;
    const ClientEntry m_status{[this] {  // the client goes on without this player
        if (!m_on) return;
        SetRecommendOfEndShowStatus(0);
        m_manager->ShowRecFramePage(false);
    }};
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeRecommendMode(IPlayerWindow& player) {
    return std::make_unique<RecommendMode>(player);
}
