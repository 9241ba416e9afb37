// The panel beside the video: the detail page as a script page or a web page, or for a local file the list of its folder.
#include "Client/Dossier/Dossier.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/PlayRequest.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/PlayerRightPanel.h"
#include "Src/Include/Services/LaunchText.h"
#include "Src/Include/Services/LiveDetail.h"
#include "Src/Include/Services/ModuleState.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/YWZelvan/RightPanel/LocalPlayPanel.h"
#include "Src/YWZelvan/RightPanel/RightPanelBrowser.h"
#include "Src/YWZelvan/RightPanel/RightPanelPX.h"
#include "Src/YWZelvan/RightPanel/RightPannelWnd.h"
#include "Windows/Messages.h"

namespace {

constexpr UINT kLivePagePatienceMs = 35'000, kReopenDelayMs = 3000, kProgressEveryMs = 1000;

// clang-format off
constexpr ElementLayout kLayout{.name = L"RightPanel", .fillParent = true, .children = {
    {.name = L"RightPanelBrowserFrameWrapper", .fillParent = true, .hidden = true},
    {.name = L"RightPanelPXFrameWrapper", .fillParent = true, .hidden = true},
    {.name = L"LoacalPlayerPanelWrapper", .fillParent = true, .hidden = true},
}};

// How an on-demand video ends: the hub's name, and the page's function for it.
constexpr std::pair<const wchar_t*, const char*> kEndEvents[] = {
    {L"OnRightPanelVideoEnd", "didCompletePlay"},
    {L"OnRightPanelPreviewLimitVideoEnd", "didOutofExperienceTime"},
    {L"OnRightPanelVideoEndAdStartPlay", "onEndAdDidPlay"},
};
// clang-format on

class CRightPanel final : public PlayerFeature, public IPlayerRightPanel {
public:
    explicit CRightPanel(IPlayerWindow& player) : PlayerFeature(player) {
        m_hub.On(L"OnSingleLoopModeChanged", [this](const CString& inOrder) { m_local.SetSingleLoop(inOrder == L"0"); });
        for (const auto& event : kEndEvents) m_hub.On(event.first, [this, &event] { TellOfEnd(event.second); });
        m_hub.On(L"OnSwitchQuickVideoToFullVideo", [this] { RefreshWebVersion(); });
        m_hub.On(L"SetMatchScoreLiveFlag", [this] { OpenRightSidePage(); });
        m_hub.On(L"RefreshRightPanelCommentTabTopId", [this] {
            const PlayProgram& program = m_player.GetProgram();
            if (program.taskKey != 0 && !program.IsLocal()) ClearPageVersion();
        });
        m_hub.On(L"EnterFullScreenShopMode", [this](const CString& text) { EnterShopMode(text); });
        m_hub.On(L"ExitFullScreenShopMode", [this] { m_player.SetShopMode(false); });
    }

    void OnToggle(bool byUser) override {
        ShowLocalPlayPanel(m_player.GetProgram().IsLocal());
        const bool shows = !m_popup.IsShown();
        HideShop();
        m_player.SetShopMode(false);
        if (m_player.GetView().IsMiniOrFullScreen()) ShowPopup(shows, byUser);
    }
    void OnWindowFitted() override { TellPage("videoBlackBottomRemove"); }
    void HidePopup() override {
        if (m_popup.IsShown()) ShowPopup(false, false);
    }
    void SetPopupAutoHide(bool on) override { m_popup.SetAutoHide(on); }
    void AddLocalFile() override { m_local.AddLocalFile(); }

private:
    // The frame and what shows in it.

    // False once the host has ended the player.
    bool EnsureFrame() {
        IYWWnd* const window = m_player.GetFrameworkWindow();
        if (!window || m_frame.Get()) return window;
        m_dock.Attach(window, L"RightPanelWrapper");
        if (!m_frame.CreateFromLayout(m_dock.Get(), kLayout)) return false;
        m_dock.AddChild(m_frame.Get());  // under the dock's border line
        m_browserWrapper.Attach(m_frame.Get(), L"RightPanelBrowserFrameWrapper");
        m_pageWrapper.Attach(m_frame.Get(), L"RightPanelPXFrameWrapper");
        m_localWrapper.Attach(m_frame.Get(), L"LoacalPlayerPanelWrapper");
        return true;
    }

    void ShowContent() {
        m_browserWrapper.SetHidden(m_showsLocal || m_usesPage);
        m_pageWrapper.SetHidden(m_showsLocal || !m_usesPage);
        m_localWrapper.SetHidden(!m_showsLocal);
    }

    void ShowLocalPlayPanel(bool local) {
        if (!EnsureFrame()) return;
        if (local) m_local.Create(m_localWrapper.Get());
        if (local || !base::GetOnLine()) m_local.ReportPlayListTab();
        m_showsLocal = local;
        ShowContent();
    }

    template <class... Arguments>
    void TellPage(const char* function, const Arguments&... arguments) {
        if (m_page) m_page->CallJsFunction(function, arguments...);
    }

    void ClearPageVersion() {
        if (m_page) m_page->Clear();
        NotifyHub(L"OnRightPanelPXPageClear");
    }

    void RefreshWebVersion() {
        if (!m_usesPage) m_browser.Refresh();
    }

    // Which page a video gets.

    void OnOpenDetail(const dossier::DetailRequest& request) override {
        if (!dossier::UseNewVideoDetail() || VideoInfoHelper::GetCurrentVideoType() != PLAYTYPE_VOD) return;
        if (ICtrl* media = m_player.GetMediaCtrl()) media->BeforeDetailPage();
        TakeRequest(request);
    }

    void OnPlayVideo(const dossier::DetailRequest& request) override {
        if (dossier::UseNewVideoDetail() || (request.cid.IsEmpty() && request.vid.IsEmpty())) return;
        if (VideoInfoHelper::GetCurrentVideoType() == PLAYTYPE_VOD) TakeRequest(request);
    }

    void TakeRequest(const dossier::DetailRequest& request) {
        if (StandsInForLive(request.text)) return;  // it has no page of its own
        BOOL needsPanel = FALSE;                    // it is made whatever the host says, but the host learns of the need
        if (const auto host = GetModelHostObject()) host->NeedsRightPanel(&needsPanel);
        const PlayProgram& program = m_player.GetProgram();
        m_request = {request, FormatText(L"%d", program.taskKey), program.topicId};
        if (!dossier::UseNewVideoDetail()) {
            m_request.pageNumber1 = request.GetPageNumber1(m_request.taskKey, m_request.topicId);
            m_request.pageNumber2 = request.GetPageNumber2(m_request.pageNumber1);
        }
        if (dossier::UseNewVideoDetail() || CanLoad()) ShowDetailPage();
    }

    // Else the page comes with the network.
    bool CanLoad() {
        m_awaitsNetwork = !base::GetOnLine();
        return !m_awaitsNetwork;
    }

    bool ChoosesPageVersion() {
        constexpr int kWantsWebPage = 4;
        if (dossier::UseNewVideoDetail()) return true;
        if (!business::GetRemoteConfigBoolean(L"pc_RightPanel_UsePX", true)) return false;
        ICtrl* const media = m_player.GetMediaCtrl();
        if (media && m_page && m_page->IsInVideoListCache(m_request.vid)) return true;
        LONG forcesWeb = 0;
        if (media) media->GetForceWebFlag(&forcesWeb);
        if (forcesWeb || m_request.pageNumber2 == kWantsWebPage) return false;
        if (media && business::GetCommonInfo(L"nocopyright_" + m_request.cid) == L"true") LimitForMissingRights(*media);
        return true;
    }

    static void LimitForMissingRights(ICtrl& media) {
        media.SetCommandState(CommandId::Episodes, 1);
        LONG enhancement = 0;
        CComBSTR name;
        media.GetDefinition(&enhancement, &name);
        if (CString(name) == L"hdr10" || CString(name) == L"uhd") media.SetDefinition(L"fhd", enhancement, 1);
    }

    void ShowDetailPage() {
        const bool usesPage = ChoosesPageVersion();
        if (!UseVersion(usesPage)) return;
        if (usesPage) {
            m_browser.Clear();
            m_page->OpenDetails(m_request);
        } else {
            ClearPageVersion();
            m_browser.OpenBriefPage(m_request.cid, m_request.vid, m_request.topicId);
        }
    }

    bool UseVersion(bool page) {
        if (!EnsureFrame()) return false;
        m_usesPage = page;
        if (!page)
            m_browser.Create(m_browserWrapper.Get());
        else if (!m_page)
            m_page = std::make_unique<CRightPanelPX>(m_player, m_pageWrapper.Get());
        ShowContent();
        return true;
    }

    // The page of whatever plays. A live that has not begun has no video information.
    void OpenBriefPage() {
        const int type = m_player.GetProgram().IsLive() ? PLAYTYPE_LIVE : VideoInfoHelper::GetCurrentVideoType();
        if (type == PLAYTYPE_VOD) return ShowDetailPage();
        if (type == PLAYTYPE_LIVE && UseVersion(false)) {
            m_browser.OpenBriefPage();
            m_retry.Start(kLivePagePatienceMs, [this] { RetryBriefPage(); });
        }
        ClearPageVersion();
    }

    void RetryBriefPage() {
        if (m_browser.IsPageLoaded()) return;
        LogInfo(L"retry time 1");
        m_usesPage ? m_page->OpenBriefPage() : m_browser.OpenBriefPage();
    }

    // The panel opens by itself once, and again after each close.
    void OpenRightSidePage() {
        if (m_player.GetProgram().IsLocal()) {
            OpenBriefPage();
            return ShowLocalPlayPanel(true);
        }
        if (!CanLoad()) return;
        OpenBriefPage();
        const bool isDue = std::exchange(m_closedSinceLastPage, false) || (!m_openedByItself && m_player.GetMediaCtrl());
        if (!isDue || m_player.GetView().IsMini()) return;
        m_openedByItself = true;
        m_player.ShowRightPanel();
    }

    // The play.

    void OnPlayRequested(const PlayRequest&) override { HideShop(); }
    void OnHoldReleased() override { HideShop(); }

    void OnNewPlay(const PlayRequest& request) override {
        const PlayProgram& program = m_player.GetProgram();
        if (request.param.openType != OpenType::None) ShowLocalPlayPanel(program.IsLocal());
        if (!program.IsLocal()) return;
        m_local.SetCurLocalProgramName(program.localFile.IsEmpty() ? request.param.localLnk : program.localFile);
        ClearPageVersion();
    }

    void OnZelvanPlayerGetLiveDetailInfo(const CString& pid) override {
        constexpr int kRunning = 2;  // its video information follows
        if (const auto live = QueryLiveDetail(pid); !live || live->status != kRunning) OpenRightSidePage();
    }

    void OnZelvanPlayerGetVInfo() override {
        const auto video = business::GetCurrentVideo();
        const int type = GetCurrentPlayType();
        if (type == PLAYTYPE_LIVE)
            OpenRightSidePage();
        else if (video && video->needsRefresh)
            RefreshWebVersion();
        if (type == PLAYTYPE_LOCAL) ShowLocalPlayPanel(true);
    }

    void OnPlays(bool) override { RefreshLocal(); }
    void OnStopped() override {
        m_lastProgress.Stop();
        RefreshLocal();
    }
    void OnWindowMessage(IYWElement*, const tagBaseArg& message) override {
        if (message.id == YWM_ACTIVATED && message.arg[0]) RefreshLocal();  // a file may be gone since
    }
    void RefreshLocal() {
        if (m_player.GetProgram().IsLocal()) m_local.Refresh();
    }

    // What comes too soon is told later, unless more follows: after a seek in a pause nothing does.
    void OnProgress(int second, int secondBefore) override {
        if (second == 0 || !m_page) return;
        if (GetTickCount() - m_progressTold < kProgressEveryMs)
            return m_lastProgress.Start(kProgressEveryMs, [=, this] { OnProgress(second, secondBefore); });
        m_lastProgress.Stop();
        m_progressTold = GetTickCount();
        m_page->CallWhenReady("onProgressDidChange", second);
    }

    void TellOfEnd(const char* function) {
        LONG type = PLAYTYPE_NONE;
        if (ICtrl* media = m_player.GetMediaCtrl()) media->GetPlayType(&type);
        if (m_page && type == PLAYTYPE_VOD) m_page->CallWhenReady(function);
    }

    void OnVideoTypeResult(const CString& firstId, const CString& secondId, LONG type) override {
        if (m_page) m_page->OnVideoTypeResult(firstId, secondId, type);
    }

    void OnNetworkChanged(bool connected) override {
        if (!connected) return;
        if (std::exchange(m_awaitsNetwork, false)) return OpenBriefPage();  // in a panel that the user may have folded
        m_usesPage ? m_page->ReopenLastBriefPage() : m_browser.ReopenBriefPage(kReopenDelayMs);
    }

    bool OnLaunchCommand(const CString& text) override {
        if (IsLaunchCommand(text, L"closePlayListImageViewer")) {
            TellPage("closeImageViewer");
            return true;
        }
        if (!IsLaunchCommand(text, L"openPlayListImageViewer")) return false;
        const CString images = GetCommandValue(text, L"images=");
        if (images.IsEmpty())
            LogInfo(L"failed sso[{}]", text);
        else
            TellPage("openImageViewer", images, TextToInt(GetCommandValue(text, L"index=")));
        return true;
    }

    void OnUserClose() override {
        m_closedSinceLastPage = true;
        m_awaitsNetwork = false;
        m_retry.Stop();
        m_request.text = m_request.detail = L"";
        ClearPageVersion();
        m_browser.Clear();
        m_local.OnPlayerClosed();
    }

    // The window's modes and the popup.

    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        if (view.highQuality && view.IsLaidOutSince(before)) TellPage("setWindowButtonHidden", !view.panelDocked);
        const bool leavesFullScreen = before.IsFullScreen() && !view.IsFullScreen();
        if (before.shopMode && (leavesFullScreen || (view.minimized && !before.minimized))) TellPage("hideShop");

        if (view.mode != before.mode) {
            const bool leavesMiniMode = before.IsMini() && !view.IsFullScreen();
            if (m_popup.IsShown() || leavesMiniMode) ShowPopup(false, before.IsMini());
            MoveFrame(view.IsFullScreen());
        } else if (view.IsMini() && view.maximized && !before.maximized && m_popup.IsShown()) {
            ShowPopup(false, true);
        }

        const bool showsShop = view.shopMode && view.onScreen;
        if (showsShop != (before.shopMode && before.onScreen) && (showsShop || m_popup.IsShown()))
            ShowPopup(showsShop, false);
        else if (view.window != before.window || !view.onScreen)
            m_popup.UpdatePosition();
    }

    void MoveFrame(bool toPopup) {
        if (!m_frame.Get() || (toPopup && !m_popup.Create())) return;
        const HWND host = toPopup ? m_popup.GetHwnd() : m_player.GetHwnd();
        if (m_frame.GetHostHwnd() == host) return;
        (toPopup ? m_popup.GetWrapper() : m_dock).AddChild(m_frame.Get());
        m_local.SetHostWnd(host);
        m_browser.SetHostWnd(host);
        if (m_page) m_page->ResetHost(host);
    }

    void ShowPopup(bool show, bool byUser) {
        if (show && EnsureFrame()) MoveFrame(true);
        m_popup.Show(show);
        TellPage("showWindow");
        if (byUser) TellPage("userClickShowButton", show);
    }

    void EnterShopMode(const CString& text) {
        if (m_player.GetView().shopMode) return;
        m_player.SetShopMode(true);
        if (m_player.GetView().shopMode) TellPage("showShop", text);
    }

    // The page answers by leaving shop mode.
    void HideShop() {
        if (m_player.GetView().shopMode) TellPage("hideShop");
    }

    CRightPannelWnd m_popup{m_player, [this] { ShowPopup(false, true); }, [this] { return m_browser.ReachesBeyondPanel(); }};
    CQJYWFrame m_dock, m_frame, m_browserWrapper, m_pageWrapper, m_localWrapper;
    CRightPanelBrowser m_browser{m_player};
    std::unique_ptr<CRightPanelPX> m_page;  // there whenever it is in use
    CLocalPlayPanel m_local{m_player};

    DetailPageRequest m_request;  // the last one
    bool m_usesPage = false, m_showsLocal = false;
    bool m_awaitsNetwork = false;  // the page of what plays
    bool m_openedByItself = false, m_closedSinceLastPage = false;
    DWORD m_progressTold = 0;
    Helpers::Timer m_retry, m_lastProgress;
    HubTopics m_hub;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeRightPanel(IPlayerWindow& player) {
    return std::make_unique<CRightPanel>(player);
}
