// The window's beginning and end, and the host's wish to see it.
#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Player/PlayerRightPanel.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/InternalInclude/Helpers/StackCheck.h"
#include "Src/InternalInclude/Helpers/Tasks.h"
#include "Src/Orvion/Features.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerLayout.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"
#include "Src/YWWrapper/ModalScope.h"
#include "Windows/Messages.h"

namespace {

constexpr SIZE kFirstMiniSize{900, 507};
constexpr DWORD kActionShown = 393;
const wchar_t* const kIcon = reinterpret_cast<const wchar_t*>(127);

void ReportLater(const wchar_t* element) {
    zv_async::PostTask([element] { ReportExposure(element); });
}

}  // namespace

void CZelvanPlayerDlg::Create(const CreateOptions& options) {
    if (m_pWnd) return;
    LogInfo(L"创建播放器界面");
    m_miniModeOnShow = options.miniModeOnShow;
    if (const auto updateProfile = FindExport<void()>(L"LQDataPlugin.dll", "UpdateProfileUseHighQualityPlayer")) updateProfile();
    const bool highQuality = business::UseHighQualityPlayer();
    if (!CreateFromLayout(nullptr, highQuality ? kHighQualityPlayerLayout : kPlayerLayout)) return;
    if (options.miniRect) m_miniRect = *options.miniRect;
    {
        const ViewChange change(*this);
        m_geometry->Bind(highQuality);
        m_modes->SetWindowStyle(false);
        SetTitle(L"Zelvan播放器");
        m_pWnd->EnableD2D(TRUE);  // whatever other windows are told
        SetIcon(LoadIconW(nullptr, kIcon));
        PublishWindow(true);
        business::AddZelvanDlgPopupWindow(m_hWnd);
        ListenWindowEvents();
        ListenToHub();
        m_view.highQuality = highQuality;
        for (FeatureMaker* make : GetFeatureMakers()) m_features.push_back(make(*this));
        m_road->AdviseFeatures();
        m_modes->PlaceFirst(!options.miniModeOnShow);  // features fit their windows once, and a play may show it first
    }

    if (options.delayShow) return;
    Show(true);
    NotifyHub(L"OrvionCreateEnd");
    ReportLater(L"player_normalmode");
}

// Other modules find the framework's objects at the window too.
void CZelvanPlayerDlg::PublishWindow(bool on) {
    const std::pair<const wchar_t*, void*> properties[] = {
        {kPlayerWindowProperty, static_cast<IPlayerWindow*>(this)},
        {L"ZELVANPLAYER_DLG_IYWWIN", m_pWnd.Get()},
        {L"ZELVANPLAYER_CONTAINER", FindElement<IYWFrame>(m_pWnd, L"PlayerContainer").Get()},
        {L"ZELVANPLAYER_MainContainerWrapper", FindElement<IYWFrame>(m_pWnd, L"PlayerMainContainerWrapper").Get()},
    };
    for (const auto& [name, value] : properties) {
        if (on)
            SetPropW(m_hWnd, name, value);
        else
            RemovePropW(m_hWnd, name);
    }
    business::SetZelvanPlayerDlgHwnd(on ? m_hWnd : nullptr);
}

void CZelvanPlayerDlg::ListenToHub() {
    // There is one player at a time; the others close.
    m_hub.On(L"RequireUniquePlayer", [this](const CString& player) {
        if (player != L"Orvion" && m_road->HoldsMediaCtrl()) Execute(CommandId::ClosePlayer);
    });
    m_hub.On(L"LegalAgreementConfirmDlgWillAppear", [this] {
        ExitFullWindow();
        m_agreement.emplace(/*owner=*/nullptr);
    });
    m_hub.On(L"LegalAgreementConfirmDlgWillDisappear", [this] { m_agreement.reset(); });
    m_hub.On(L"OnPowerBroadCast", [this](const CString& event) {
        if (event == L"PBT_APMSUSPEND") m_geometry->HandOverWindow();
    });
    m_hub.On(L"ShowRightPanel", [this](const CString& show) {
        const bool shown = m_view.IsMiniOrFullScreen() ? m_view.panelPopupWidth > 0 : m_view.panelDocked;
        if (shown != (show == L"1")) ToggleRightPanel(/*byUser=*/false);
    });
    m_hub.On(L"VideoScaleChange", [this](const CString& size) {
        if (!m_modes->FitWindowToVideoScale(size)) return;
        if (IPlayerRightPanel* panel = Find<IPlayerRightPanel>()) panel->OnWindowFitted();
    });
}

void CZelvanPlayerDlg::Show(bool show) {
    if (!m_pWnd) return;
    ILiveMedia* const liveMedia = GetSharedSibling<ILiveMedia>();
    if (!show) {
        if (liveMedia) liveMedia->ShowPluginYWWnd(FALSE);
        m_modes->Hide();
        return;
    }

    {
        const ViewChange change(*this);
        m_modes->PrepareToShow(m_miniModeOnShow ? std::optional(kFirstMiniSize) : std::nullopt, m_miniRect);
        ShowWindow(SW_SHOW);
        if (IsIconic(m_hWnd)) SendMessageW(m_hWnd, WM_SYSCOMMAND, SC_RESTORE, 0);
    }
    if (!m_miniModeOnShow) ReportLater(L"player_right_panel");
    BringWindowToTop(m_hWnd);
    SetForegroundWindow(m_hWnd);
    zv_async::PostTask([] { ReportActionId(kActionShown); });
    if (liveMedia) liveMedia->ShowPluginYWWnd(TRUE);
    Tell(&PlayerFeature::OnShowRequested);
}

void CZelvanPlayerDlg::OnSwitchDisplayOfZelvanPlayerDlg(bool show) {
    if (show && GetPlayStatus().phase == PlayPhase::Stopped) return;
    if (!show) MinimizeWindow();
    const ViewChange change(*this);
    show ? ShowWindow(SW_SHOWNOACTIVATE) : m_modes->Hide();
    if (ILiveMedia* liveMedia = GetSharedSibling<ILiveMedia>()) liveMedia->ShowPluginYWWnd(show);
}

void CZelvanPlayerDlg::OnDestroy() {
    ++m_openChanges;  // there is no further view
    m_view.onScreen = false;
    m_hub.Clear();
    if (IMainModuleService* mainModule = GetSharedSibling<IMainModuleService>()) mainModule->ForgetPlayerWindow(m_hWnd);
    business::RemoveZelvanDlgPopupWindow(m_hWnd);
    m_road->End();
    if (IsModuleOnStack()) {  // the features end later
        CModalScope::DestroyWindows();
        ClientTie::CutAll();
    } else {
        EndFeatures();
    }
    SetMiniModeGStatus(false);
    WithdrawFromClient();
    m_callback = nullptr;
    PublishWindow(false);
}
