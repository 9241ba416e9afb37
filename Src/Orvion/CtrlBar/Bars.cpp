// The two control bars as they follow the player: part of a normal classic window, else floating over the video.
#include "Client/Larder/LiveDetail.h"
#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/Orvion/CtrlBar/CtrlWndBottomController.h"
#include "Src/Orvion/CtrlBar/CtrlWndTopController.h"
#include "Src/Orvion/ZelvanPlayerDlg/Features/DesktopPendant.h"

namespace {

constexpr DWORD kBarColor = 0xFF2E2E36, kSolid = 0xFF000000, kClear = 0x00000000;
constexpr UINT kHideMs = 3000, kHighQualityHideMs = 5000;
constexpr LONG kLeastMouseWay = 6;

void SetGradient(IYWElement* element, DWORD top, DWORD bottom) {
    const auto color = Util::YW::Make<IYWColor>();
    if (!element || !color) return;
    color->SetColor(top);
    color->SetGradient(top != bottom, top, bottom);
    element->SetBackground(color);
}

bool HasBars(const PlayerView& view) {
    return view.onScreen && !view.barsOff && !view.covers.payMask && !view.covers.matchScore;
}

class Bars final : public PlayerFeature, public IPlayerBars {
public:
    explicit Bars(IPlayerWindow& player) : PlayerFeature(player) {
        m_top.Create(player.GetFrameworkWindow());
        m_bottom.Create(player.GetFrameworkWindow());
        if (BarPopups* popups = m_bottom.GetPopups()) m_top.UsePopups(*popups);
        m_hub.On(L"ShowPlayerBottomCtrl", [this] { m_bottom.ShowBar(true); });
        m_hub.On(L"AutoHidePlayerBottomCtrl", [this] { m_bottom.RestartAutoHideTimer(); });
        m_hub.On(L"ShowPlayerTitleLiveRotationLogo", [this](const CString& on) { m_top.SetTitleLogoState(on == L"1"); });
        m_hub.On(L"UpdatePlayerTitleLiveCorner", [this](const CString& pid) { UpdatePlayerTitleLiveCorner(pid); });
        m_hub.On(L"SetOrvionTopMostFace", [this](const CString& on) {
            if (on == L"0") m_top.CancelTopmost();
        });
    }
    ~Bars() override { m_top.Destroy(); }

    LONG GetControlBarType() const override { return m_bottom.GetControlBarType(); }

    bool IsCursorOverControlBars(bool bottomOnly) const override {
        return m_bottom.IsMouseOnBarControl() || (bottomOnly ? m_bottom.IsCursorInBar() : m_top.IsCursorInBar());
    }

    void ClickMiniModeButton() override { m_top.Buttons().Click(L"Btn_MiniMode"); }

private:
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        if (view.mode != before.mode || IsRectEmpty(&before.window)) UpdateModes();
        m_top.SetMaxBtnCheck(view.maximized);
        m_top.SetTopmostBtnCheck(view.topmost);
        m_top.SetMiniModeBtnCheck(view.IsMini() || view.mode == WindowMode::Tiny);
        if (view.window != before.window || view.video != before.video) {
            m_top.OnPlayerMoveOrSize();
            m_bottom.Relayout();
        }
        m_bottom.ShowSliderBarProgressWnd(HasBars(view) && !view.covers.hiddenVideos);
        if (view.mode != before.mode || view.shopMode != before.shopMode)
            ShowControlBars(view.highQuality ? !view.IsFullScreen() : before.IsFullScreen());
        else if (HasBars(view) != HasBars(before))
            ShowControlBars(HasBars(view));
    }

    void UpdateModes() {
        const PlayerView& view = m_player.GetView();
        const bool onPage =
            business::UseMiniPlayerAsLongVideoPlayer() && !m_player.GetProgram().IsLive() && !m_player.GetProgram().IsLocal();
        const CtrlBarMode mode = view.highQuality ? CtrlBarMode::PageInDialog
                                 : !view.IsMini() ? CtrlBarMode::FrameInDialog
                                 : onPage         ? CtrlBarMode::PageWindow
                                                  : CtrlBarMode::FrameWindow;
        for (CCtrlWndController* bar : std::array<CCtrlWndController*, 2>{&m_top, &m_bottom}) {
            if (view.IsFullScreen()) {
                bar->EnterFullScreenBarMode();
            } else {
                bar->SetBarMode(mode);
                bar->LeaveFullScreenBarMode();
            }
        }
        const bool floating = m_top.IsFloating();
        SetGradient(m_top.GetBarRoot(), floating ? kSolid : kBarColor, floating ? kClear : kBarColor);
        SetGradient(m_bottom.GetBarRoot(), floating ? kClear : kBarColor, floating ? kSolid : kBarColor);
    }

    // The floating bars.
    void ShowControlBars(bool show) {
        show &= HasBars(m_player.GetView());
        m_bottom.ShowBar(show);
        m_top.ShowBar(show);
        if (!show) m_bottom.HideAllPopups();
    }

    void OnPlayRequested(const PlayRequest&) override {
        m_top.CreateMediaCtrl();
        m_bottom.CreateMediaCtrl();
    }

    void OnNewPlay(const PlayRequest& request) override {
        m_bottom.SetOnlineVideoMode(!m_player.GetProgram().IsLocal());
        if (m_player.GetView().IsMini()) UpdateModes();
        if (m_player.GetView().IsMiniOrFullScreen()) ShowControlBars(true);
        m_top.SetTitleLogoState(0);
        m_top.UpdateMiniModeBtnTip(false);
        if (request.text.Find(L"stag=liveBeforeVideo") < 0 && request.text.Find(L"stag=liveEndVideo") < 0)
            UpdatePlayerTitleLiveCorner(request.param.pid);
    }

    void OnVideoReady() override { m_top.EnableMiniModeBtn(); }
    void OnGetKloopInfo() override { m_top.UpdateMiniModeBtnTip(IsMiniModeJumpToPendant(m_player)); }
    void OnZelvanPlayerGetLiveDetailInfo(const CString& pid) override { UpdatePlayerTitleLiveCorner(pid); }

    void UpdatePlayerTitleLiveCorner(const CString& pid) {
        const auto detail = QueryLiveDetail(pid);
        m_top.SetTailLogo(detail ? detail->cornerPicture : CString(), detail ? detail->cornerRatio : 0);
    }

    void OnControlBarState(ULONG request) override {
        constexpr ULONG kShow = 1, kHide = 2, kShowForAWhile = 3;
        if (request == kShow || request == kShowForAWhile)
            m_player.GetMediaCtrl()->SetBarHeights(m_top.GetBarSize().cy, m_bottom.GetBarSize().cy);
        if (request == kHide) m_player.GetMediaCtrl()->SetBarHeights(0, 0);
    }

    void OnVideoMouseMove() override {
        if (m_player.GetView().IsFullScreen() || m_player.GetView().highQuality) FollowActivity();
    }
    void OnVideoClicked() override {
        if (!m_player.GetView().panelDocked) FollowActivity();
    }

    void FollowActivity() {
        if (POINT cursor; GetCursorPos(&cursor) && std::exchange(m_lastCursor, cursor) != cursor) ShowControlBars(true);
        HideWhenUnused();
    }

    void HideWhenUnused() {
        m_hide.Start(m_player.GetView().highQuality ? kHighQualityHideMs : kHideMs, [this] {
            if (!m_bottom.IsFloating()) return;
            if (IsCursorOverControlBars(true) || IsCursorOverControlBars(false))
                HideWhenUnused();
            else
                ShowControlBars(false);
        });
    }

    void OnWindowMessage(IYWElement* source, const tagBaseArg& message) override {
        const PlayerView& view = m_player.GetView();
        switch (message.id) {
            case YWM_MOUSEMOVE:
                if (view.IsMini() && ++m_miniMoves % 4 == 0) OnMiniMouseMove({LONG(message.arg[0]), LONG(message.arg[1])});
                break;
            case YWM_CAPTIONDOWN:
                if (source == m_top.GetBarRoot() || source == m_bottom.GetBarRoot()) m_player.GetFrameworkWindow()->SetFocus();
                break;
            case YWM_POINTERDRAG:
            case YWM_POINTERDOWN:
            case YWM_POINTERUP:
                if (view.highQuality) m_top.ShowBar(true);
                break;
            default: break;
        }
    }

    void OnMiniMouseMove(POINT point) {
        if (std::abs(point.x - m_lastMouse.x) < kLeastMouseWay && std::abs(point.y - m_lastMouse.y) < kLeastMouseWay) return;
        m_lastMouse = point;
        ShowControlBars(true);
    }

    bool OwnsWindow(HWND focus) const override {
        return focus == m_top.GetBarWindowHwnd() || focus == m_bottom.GetBarWindowHwnd();
    }
    bool KeepsMessage(UINT, WPARAM wParam) const override {
        return m_bottom.IsFloating() && m_bottom.IsMouseOnBarControl() && wParam != VK_ESCAPE;
    }

    CCtrlWndTopController m_top;
    CCtrlWndBottomController m_bottom;
    HubTopics m_hub;
    Helpers::Timer m_hide;
    POINT m_lastCursor, m_lastMouse;
    unsigned m_miniMoves = 0;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeBars(IPlayerWindow& player) {
    return std::make_unique<Bars>(player);
}
