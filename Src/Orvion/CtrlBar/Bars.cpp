// The two control bars as they follow the player: part of a normal classic window, else floating over the video.
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/DesktopPendant.h"
#include "Src/Include/Player/PlayRequest.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerDanmu.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/LaunchText.h"
#include "Src/Include/Services/LiveDetail.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/Orvion/CtrlBar/BarPopups.h"
#include "Src/Orvion/CtrlBar/CtrlWndBottomController.h"
#include "Src/Orvion/CtrlBar/CtrlWndTopController.h"
#include "Src/Orvion/IOrvionModel.h"

namespace {

// Holds the controllers of both bars and turns what reaches the player into calls on them: view
// changes, play requests, hub topics and mouse messages. Hub topics and play events reach a page
// bar through GetPageBar, so they are dropped while there is none. Time points and danmu data go
// through EnsurePageBar instead, which makes the bottom page bar if it can.
class Bars final : public PlayerFeature, public IPlayerBars, public IPageBottomBar, public IBulletCurtainFrameCallback {
public:
    Bars(IPlayerWindow& player, BarPopups& popups)
        : PlayerFeature(player),
          m_top(player, popups),
          m_bottom(player, popups),
          m_endPanel(player.GetFrameworkWindow(), L"EndPanel") {
        m_hub.On(L"ShowPlayerBottomCtrl", [this] { m_bottom.ShowBar(true); });
        m_hub.On(L"AutoHidePlayerBottomCtrl", [this] { m_bottom.RestartAutoHideTimer(); });
        m_hub.On(L"ShowPlayerTitleLiveRotationLogo", [this](const CString& on) { m_top.Title().ShowRotationLogo(on == L"1"); });
        m_hub.On(L"UpdatePlayerTitleLiveCorner", [this](const CString& pid) { TakeLiveDetail(pid); });
        // Text other than "0" changes nothing here.
        m_hub.On(L"SetOrvionTopMostFace", [this](const CString& on) {
            if (on == L"0") m_top.CancelTopmost();
        });
        // Only "1" enables the button; any other text disables it.
        m_hub.On(L"SetMultiCameraBtnEnable", [this](const CString& on) {
            if (auto* page = m_bottom.GetPageBar()) page->SetMultiCameraEnable(on == L"1");
        });
        m_hub.On(L"SetMultiCameraBtnHidden", [this](const CString& on) {
            if (auto* page = m_bottom.GetPageBar()) page->SetMultiCameraHidden(on == L"1");
        });
    }

    // The order of the tests decides: PageInDialog answers BARS_NONE before full screen is looked
    // at, and a floating bar in full screen answers BARS_FULLSCREEN, not BARS_MINIMODE.
    LONG GetControlBarType() const override {
        if (m_bottom.GetBarMode() == CtrlBarMode::PageInDialog) return BARS_NONE;
        return m_player.GetView().IsFullScreen() ? BARS_FULLSCREEN : m_bottom.IsFloating() ? BARS_MINIMODE : BARS_WINDOW;
    }

    bool IsPageWindow() const override { return m_top.GetBarMode() == CtrlBarMode::PageWindow; }

    bool IsUserInBar(BarSide side) const override {
        // The cast gives both branches the common base type. Neither controller derives from the
        // other, so the conditional would not compile without it.
        const CCtrlWndController& bar = side == BarSide::Top ? static_cast<const CCtrlWndController&>(m_top) : m_bottom;
        // While the player says it is being written in, both sides count as in use, even with the
        // bar hidden or the cursor elsewhere.
        return m_player.IsWriting() || (bar.IsBarShown() && bar.IsCursorInBar());
    }

    IYWElement* GetBarRoot(BarSide side) const override {
        return side == BarSide::Top ? m_top.GetBarRoot() : m_bottom.GetBarRoot();
    }
    IYWElement* GetShownBottomBar() const override { return m_bottom.GetShownBar(); }
    ISeekSlider& GetSeekSlider() override { return m_bottom.Frame().GetSeekSlider(); }
    void ClickMiniModeButton() override { m_top.Buttons().Click(L"Btn_MiniMode"); }
    void RaiseTopBar() override {
        m_top.ShowBar(true);
        base::BringBehindTopMostWindow(m_top.GetBarWindowHwnd());
    }

    // Without a page bar the answer is true and *top stays as the caller set it, so a caller needs
    // a value in it beforehand.
    bool GetProgressTop(LONG* top) override { return !m_bottom.GetPageBar() || m_bottom.GetPageBar()->GetProgressTop(top); }
    void UpdateTimePoints(std::span<const HighlightPoint> points) override {
        if (auto* page = m_bottom.EnsurePageBar()) page->UpdateTimePoints(points);
    }

    void OnDanmuEmojiData(const std::shared_ptr<Danmuku::InterAction::EmojiData>& emoji) override {
        if (auto* page = m_bottom.EnsurePageBar()) page->UpdateDanmuEmoji(emoji.get());
    }
    // Only raw pointers go on to the page bar, so this call does nothing to keep the data alive
    // after the caller lets go of it.
    void OnDanmuEffectData(const std::shared_ptr<Danmuku::InterAction::ColorData>& colors,
                           const std::shared_ptr<Danmuku::InterAction::RoleData>& roles) override {
        if (auto* page = m_bottom.EnsurePageBar()) page->UpdateDanmuEffect(colors.get(), roles.get());
    }

private:
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        m_top.FollowView(view, before);
        m_bottom.FollowView(view, before);
        // Meant for a mini player that stops being maximized; going from a normal window to mini
        // does not meet the test. Both controllers have taken the new view before their bars are
        // shown.
        if (view.IsMini() && before.IsMini() && before.maximized && !view.maximized) ShowControlBars();
    }

    void ShowControlBars() {
        m_bottom.ShowBar(true);
        m_top.ShowBar(true);
    }

    void OnPlayRequested(const PlayRequest& request) override {
        // Both media controls are asked for before either page bar gets the text of the request.
        m_top.CreateMediaCtrl();
        m_bottom.CreateMediaCtrl();
        if (auto* page = m_top.GetPageBar()) page->PlayVideo(request.text);
        if (auto* page = m_bottom.GetPageBar()) page->PlayVideo(request.text);
        if (m_player.GetView().IsMiniOrFullScreen()) ShowControlBars();
    }

    void OnNewPlay(const PlayRequest& request) override {
        m_bottom.Frame().SetOnlineVideoMode(!m_player.GetProgram().IsLocal());
        // A mini player settles the mode of each bar first, so that ShowControlBars works with the
        // mode that fits the new program.
        if (m_player.GetView().IsMini()) {
            m_top.UpdateBarMode();
            m_bottom.UpdateBarMode();
        }
        ShowControlBars();
        m_top.Title().ShowRotationLogo(false);
        // Back to the plain tooltip until OnGetKloopInfo finds out whether the button jumps to the
        // pendant; otherwise the last video's tooltip would stay.
        UpdateMiniModeBtnTip(false);
        if (!StandsInForLive(request.text)) UpdatePlayerTitleLiveCorner(request.param.pid);
    }

    void OnShowRequested() override {
        if (auto* page = m_top.GetPageBar()) page->EnsurePage();
        if (auto* page = m_bottom.GetPageBar()) page->EnsurePage();
    }
    void OnUserClose() override {
        m_top.OnUserClose();
        if (auto* page = m_bottom.GetPageBar()) page->PlayerClose();
    }
    void OnPlaySpeedChanged(float rate) override {
        if (auto* page = m_bottom.GetPageBar()) page->UpdateSpeed(rate);
    }
    void OnGetKloopInfo() override { UpdateMiniModeBtnTip(IsMiniModeJumpToPendant(m_player)); }
    void OnZelvanPlayerGetLiveDetailInfo(const CString& pid) override { UpdatePlayerTitleLiveCorner(pid); }

    void UpdateMiniModeBtnTip(bool jumpsToPendant) {
        m_top.Buttons()[L"Btn_MiniMode"].SetTooltip(jumpsToPendant ? L"迷你模式" : L"精简模式");
    }

    void UpdatePlayerTitleLiveCorner(const CString& pid) {
        const auto detail = QueryLiveDetail(pid);
        // Without a detail an empty picture and a ratio of 0 are set, so the corner of the video
        // before does not stay in the title.
        m_top.Title().SetTailLogo(detail ? detail->cornerPicture : CString(), detail ? detail->cornerRatio : 0);
    }

    void OnControlBarState(ULONG request) override {
        // Both ways of showing pass on the heights from GetBarSize and hiding passes on 0 for both
        // bars; any other request leaves the last heights standing.
        if (request == BARS_SHOW || request == BARS_SHOW_FOR_A_WHILE)
            m_player.GetMediaCtrl()->SetBarHeights(m_top.GetBarSize().cy, m_bottom.GetBarSize().cy);
        if (request == BARS_HIDE) m_player.GetMediaCtrl()->SetBarHeights(0, 0);
    }

    // Outside full screen the media control brings the bars for the pointer over the video.
    void OnVideoClicked() override { OnVideoMouseMove(); }
    void OnVideoMouseMove() override {
        if (!m_player.GetView().IsFullScreen() && !m_endPanel.IsUnderCursor()) return;
        // Windows also sends mouse moves while the pointer stands still, for instance when a
        // window under it changes. The bars are therefore shown only when the point differs from
        // the last one, while the auto-hide timers restart either way. A click without a move thus
        // only restarts the timers.
        if (const POINT cursor = GetCursorPoint(); std::exchange(m_lastCursor, cursor) != cursor) ShowControlBars();
        m_top.RestartAutoHideTimer();
        m_bottom.RestartAutoHideTimer();
    }

    void OnWindowMessage(IYWElement*, const tagBaseArg& message) override {
        const PlayerView& view = m_player.GetView();
        switch (message.id) {
            case YWM_MOUSEMOVE:
                // Only every fourth move of a mini player is looked at: the 4th, the 8th and so
                // on. The count stands still outside mini, because the increment comes after the
                // test. Its wrap to 0 keeps the rhythm, since the range of an unsigned is a
                // multiple of 4.
                if (view.IsMini() && ++m_miniMoves % 4 == 0) OnMiniMouseMove(GetMessagePoint(message));
                break;
            case YWM_POINTERDRAG:
            case YWM_POINTERDOWN:
            case YWM_POINTERUP:
                if (view.highQuality) m_top.ShowBar(true);
                break;
            default: break;
        }
    }

    void OnWindowMouse(const tagBaseArg& message) override {
        // A move carries the page's drag on; every other message that comes here ends it.
        if (auto* page = m_top.GetPageBar()) message.id == YWM_MOUSEMOVE ? page->DragMove() : page->DragEnd();
    }

    void OnMiniMouseMove(POINT point) {
        if (HasMovedFar(point, m_lastMouse)) ShowControlBars();
    }

    CCtrlWndTopController m_top;
    CCtrlWndBottomController m_bottom;
    CQJYWFrame m_endPanel;
    // Declared after both controllers, so it is destroyed before the objects that its handlers
    // call.
    HubTopics m_hub;
    POINT m_lastCursor, m_lastMouse;
    unsigned m_miniMoves = 0;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeBars(IPlayerWindow& player) {
    // The popups are taken by reference and handed to both controllers, so they have to outlive
    // the returned object.
    return std::make_unique<Bars>(player, player.Require<BarPopups>());
}
