#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Services/SharedServices.h"
#include "Src/Orvion/ZelvanPlayerDlg/FileDropTarget.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerLayout.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowMessages.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"

namespace {

constexpr SIZE kFirstMiniSize{900, 507};
constexpr DWORD kActionShown = 393;

}  // namespace

void CZelvanPlayerDlg::Create(const CreateOptions& options) {
    if (m_pWnd) return;
    LogInfo(L"创建播放器界面");
    m_miniModeOnShow = options.miniModeOnShow;
    if (options.miniRect) {
        m_miniRect = *options.miniRect;
        Util::YW::DPI::UnscaleRECT(*m_miniRect);
    }
    if (!CreateFromLayout(nullptr, kPlayerLayout)) return;
    BindFrames();
    SetTitle(L"Zelvan播放器");
    SetMinSize(kNormalMinSize.cx, kNormalMinSize.cy);
    m_modes->SetWindowStyle(false);
    PublishWindow(true);
    m_topBar.Create(m_pWnd);
    m_bottomBar.Create(m_pWnd);
    m_messages->UpdateBarBackgrounds();
    ListenWindowEvents();
    RegisterDragDrop(m_hWnd, MakeCounted<FileDropTarget>(*this));
    business::AddZelvanDlgPopupWindow(m_hWnd);
    m_taskbar = CreateSibling<ITaskbar>();
    if (m_taskbar) m_taskbar->AttachWindow(m_hWnd);

    if (options.delayShow) return;
    Show(true);
    Notify(L"OrvionCreateEnd");
    ReportClickExposure(L"player", L"", L"", L"player_normalmode", kExposureEvent, L"");
}

void CZelvanPlayerDlg::BindFrames() {
    const std::pair<CQJYWFrame*, const wchar_t*> frames[] = {
        {&m_frames.wrapper, L"PlayerDlgWrapper"},
        {&m_frames.mainContainer, L"MainContainer"},
        {&m_frames.topBar, L"TopCtrlContainer"},
        {&m_frames.bottomBar, L"BottomCtrlContainer"},
        {&m_frames.rightPanel, L"RightPanelWrapper"},
        {&m_frames.middlePanel, L"MiddlePanelWrapper"},
        {&m_frames.playerMainContainer, L"PlayerMainContainerWrapper"},
        {&m_frames.playerContainer, L"PlayerContainer"},
        {&m_frames.playerBackground, L"playerBG"},
        {&m_frames.liveLoading, L"frmLiveLoadingContainer"},
        {&m_frames.loading, L"LoadingWrapper"},
        {&m_frames.endPanel, L"EndPanel"},
    };
    for (const auto& [frame, name] : frames) frame->Attach(m_pWnd, name);
    m_frames.largeBackground.Attach(m_pWnd, L"BG_Large");
    m_frames.smallBackground.Attach(m_pWnd, L"BG_Small");
    m_frames.loadingImage.Attach(m_pWnd, L"LoadingImage");
    m_frames.loadingText.Attach(m_pWnd, L"LoadingText");
    m_frames.goHome.Attach(m_pWnd, L"Btn_GoHome", [this] { GoHome(); });
    m_frames.localVideoList.Attach(m_pWnd, L"Btn_LocalVideoList", [this] { m_road->OpenLocalFile(); });
}

void CZelvanPlayerDlg::Show(bool show) {
    if (!m_pWnd) return;
    if (ILiveMedia* liveMedia = GetSharedSibling<ILiveMedia>()) liveMedia->ShowPluginYWWnd(show);
    if (!show) {
        m_bottomBar.ShowSliderBarProgressWnd(false);
        m_geometry->ShowControlBars(false);
        ShowWindow(SW_HIDE);
        return;
    }

    m_messages->ResetRestoreState();
    m_frames.mainContainer.SetHidden(false);
    if (!IsFullScreen() && !IsMiniMode()) PlaceOnScreen();
    if (m_miniModeOnShow) m_modes->SetMiniMode(m_miniRect ? &*m_miniRect : nullptr, kFirstMiniSize);
    ShowWindow(SW_SHOW);
    if (!IsMiniMode()) {
        m_geometry->UpdateRightPanelFrame(true);
        m_geometry->ShowControlBars(true);
        ReportClickExposure(L"player", L"", L"", L"player_right_panel", kExposureEvent, L"");
    }
    BringWindowToTop(m_hWnd);
    SetForegroundWindow(m_hWnd);
    ReportActionId(kActionShown);

    if (IWindowCoordinator* coordinator = GetSharedSibling<IWindowCoordinator>()) {
        if (GetConfigInt(L"Player", L"enableSingle", 0)) coordinator->HandOverWindow(business::GetZelvanDlgIYWWnd());
        coordinator->SetActivation(2);
        coordinator->OnWindowChanged();
    }
}

// In the middle of the screen; with several, of the one where the client's main window is.
void CZelvanPlayerDlg::PlaceOnScreen() {
    RECT screen =
        base::GetMonitorCount() > 1 ? base::GetFullScreenRect(business::GetZelvanDlgHwnd()) : base::GetWindowWorkArea(m_hWnd);
    const RECT rect = m_modes->GetNormalRect();
    SetRect(base::ResizeRect(Util::YW::DPI::UnscaleRECT(screen), {Width(rect), Height(rect)}));
}
