// The modal page in which the user logs in or pays for a live.
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Browser/WebBrowser.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/CurrentUser.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/Orvion/paymask/LaunchCommand.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWWindow.h"

namespace {

constexpr UINT kCloseTimer = 1;
constexpr WebBrowserOptions kBrowser{.frame = L"BrowserFrame",
                                     .framework = {.embedType = 7, .background = 0xFFFFFFFF, .contextMenu = false}};

class CPayLiveDlg final : public CQJYWWindow, private IWebkitCallBack {
public:
    ~CPayLiveDlg() override { DestroyWindow(); }

    void Run(HWND owner, const CString& url) {
        if (!CreateFromXml(owner, L"platformxtml:ZelvanControlWnd.xml|PayOrLoginDlg")) return;
        ModifyStyleEx(0, WS_EX_TOOLWINDOW);
        SetTitle(L"Zelvan");
        if (FindElement(m_pWnd, L"close") && m_closeButton.Attach(m_pWnd, L"close"))
            m_closeButton.WhenClicked([this] { Close(); });
        m_browser = CreateWebBrowser(m_pWnd, kBrowser, false,
                                     {{L"Close", [this](HostCall&) { OnPageClose(); }},
                                      {L"ChangeSize", [this](int width, int height) { ChangeSize(width, height); }}},
                                     this);
        m_browser->ShowWebkit(SW_SHOW);
        m_reopened = false;
        ChangeSize(GetSize().cx, GetSize().cy);
        m_browser->OpenUrl(url);
        DoModal();
        DestroyWindow();
    }

private:
    // Layout units. All of it stays on the screen, since the player cannot be moved meanwhile.
    void ChangeSize(int width, int height) {
        RECT owner;
        if (width <= 0 || height <= 0 || !::GetWindowRect(GetWindow(m_hWnd, GW_OWNER), &owner)) return;
        const RECT screen = GetNearestMonitorRect(owner);
        const SIZE size{Util::YW::DPI::ScaleX(std::min<int>(width, Width(screen))),
                        Util::YW::DPI::ScaleX(std::min<int>(height, Height(screen)))};
        SetWindowRect(FitInto(base::ResizeRect(owner, size), screen));
    }

    // The window ends after the page's call has returned.
    void OnPageClose() {
        LogInfo(L"页面调用了Close");
        SetTimeout(kCloseTimer, 0);
        if (IsUserLoggedIn()) NotifyHub(L"OnPayInfoChanged");
    }

    void OnTimer(UINT) override { Close(); }
    void OnDestroy() override { m_browser.reset(); }
    void OnWebkitCrash(const CString& url, int, bool) override {
        if (std::exchange(m_reopened, true)) return OnNavigateError(nullptr);
        m_browser->OpenUrl(url);
    }
    void OnNavigateError(IQKData*) override {
        if (const auto element = QueryFor<IYWWebkit>(m_browser->GetElement())) element->ShowFailurePage();
    }

    CQJYWPlainButton m_closeButton;
    std::unique_ptr<CWebBrowser> m_browser;
    bool m_reopened = false;  // after a crash, which may come again at once
};

class LivePayPrompt final : public PlayerFeature {
public:
    using PlayerFeature::PlayerFeature;

private:
    bool OnLaunchCommand(const CString& text) override {
        if (!IsLaunchCommand(text, L"openLivePayPrompt")) return false;
        if (IsStoreEdition())
            OpenStoreHint(m_player.GetHwnd());
        else if (const CString url = GetCommandUrl(text, L"url="); !url.IsEmpty())
            Prompt(url);
        return true;
    }

    void Prompt(const CString& url) {
        const HWND player = m_player.GetHwnd();
        if (!IsWindowEnabled(player) || !IsWindowVisible(player)) return LogInfo(L"播放器窗口被domodal住了,或者已经被隐藏");
        if (IsIconic(player)) ShowWindow(player, SW_SHOWNOACTIVATE);
        m_programId = m_player.GetProgram().programId;
        m_dialog.Run(player, url);
    }

    // After a login the client opens the same live again, while the user goes on to pay.
    void OnNewPlay(const PlayRequest&) override {
        if (m_player.GetProgram().programId != m_programId) m_dialog.DestroyWindow();
    }

    CPayLiveDlg m_dialog;
    CString m_programId;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeLivePayPrompt(IPlayerWindow& player) {
    return std::make_unique<LivePayPrompt>(player);
}
