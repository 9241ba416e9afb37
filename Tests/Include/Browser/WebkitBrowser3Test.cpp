/*
 * Exercises the WebView2 control on its own: choice and restart of the runtime, cache folder,
 * proxy, certificates, child frames, focus, and the page shown as a child, in its own window or
 * offscreen. Settings that act at the start have to be in place before Create or Open, which is
 * why several tests call Create again after changing an answer. Advance moves time on, and Take
 * and Heard empty what they return, so a later check sees new entries alone.
 */
#include "Client/Larder/WidgetCaches.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Browser/WebkitBrowser3.h"
#include "Src/Include/Browser/WebkitBrowser3CloseBtn.h"
#include "Src/Include/Events/HubTopics.h"
#include "Tests/Include/Browser/BrowserTest.h"
#include "Windows/Direct3D.h"
#include "Windows/Files.h"
#include "Windows/Neighbours.h"

#include <filesystem>

using Standin::SetAnswer;

namespace {

class WebkitBrowser3Test : public BrowserTest {
protected:
    WebkitBrowser3Test() : BrowserTest(true) {}
    ~WebkitBrowser3Test() override { std::filesystem::remove_all(NativePath(m_folder)); }

    // The cast is unchecked and holds because the constructor asks the base for this engine.
    CWebkitBrowser3& Browser() { return static_cast<CWebkitBrowser3&>(*m_browser); }
    static HWND MakeWindow(HWND parent = nullptr) {
        const WNDCLASSEXW plain{.lpfnWndProc = DefWindowProcW, .lpszClassName = L"Plain"};
        RegisterClassExW(&plain);
        return CreateWindowExW(0, L"Plain", L"", parent ? WS_CHILD | WS_VISIBLE : WS_POPUP, 0, 0, 1, 1, parent);
    }

    const CString m_folder = FromUtf8(testing::TempDir() + "webview\\");
};

TEST_F(WebkitBrowser3Test, IsNotMadeWhenTheClientForbidsIt) {
    SetAnswer(L"IsUseWebView2", false);
    Open();
    EXPECT_FALSE(m_browser->IsCreated());
}

TEST_F(WebkitBrowser3Test, TheSwitchForDevelopersOpensAndServesEverything) {
    // Of the two values only 1 lets a file address open; with 2 it stays refused.
    SetAnswer(L"WebView2/allowAllUrl", 2);
    Open(L"file:///page.html");
    EXPECT_TRUE(IsAbsent(L"WebAddress"));
    SetAnswer(L"WebView2/allowAllUrl", 1);
    Open(L"file:///page.html");
    EXPECT_EQ(Call(L"GetVersion"), L"#1100");
}

TEST_F(WebkitBrowser3Test, GoesBackAndForthAndTellsOfNewCookies) {
    Open();
    Open(kUnlisted);
    Browser().Backward();
    Advance(0);
    EXPECT_EQ(TextOf(L"WebAddress"), kListed);
    Browser().Forward();
    Advance(0);
    EXPECT_EQ(TextOf(L"WebAddress"), kUnlisted);
    Heard();
    NotifyHub(L"OnWebkit3CookieUpdate");
    EXPECT_EQ(Heard(), Texts{L"refresh"});
}

TEST_F(WebkitBrowser3Test, TheOwnerDecidesOnDownloadsAndPlaces) {
    Open();
    EXPECT_TRUE(Fire(WK3E_DOWNLOADSTARTING, {{L"URL", kUnlisted}}));
    EXPECT_TRUE(Fire(WK3E_DOWNLOADSTARTING, {{L"URL", kListed}}, L"bsHandle"));
    EXPECT_FALSE(Fire(WK3E_DOWNLOADSTARTING, {{L"URL", kUnreachable}}));
    EXPECT_TRUE(Fire(WK3E_RECTCHANGING, {{L"Right", 10}}));
    EXPECT_FALSE(Fire(WK3E_RECTCHANGING, {{L"Right", 10}, {L"Bottom", 10}}));
    // The listed page was allowed this same download, so the refusal comes from the page shown,
    // not from the address.
    Open(kUnlisted);
    EXPECT_TRUE(Fire(WK3E_DOWNLOADSTARTING, {{L"URL", kUnreachable}})) << "a foreign page downloads nothing";
}

TEST_F(WebkitBrowser3Test, ReportsTheLoadsOfChildFrames) {
    SetAnswer(L"RestirctRedirectInWhiteList", true);
    Open();
    Heard();
    Take(L"ReportH5OpenUrlStatus");
    const int64_t first = int64_t{1} << 40, second = 2;
    EXPECT_TRUE(Fire(WK3E_CHILDBEFORENAVIGATE, {{L"URL", L"app:x"}, {L"bFrameID", first}}));
    EXPECT_FALSE(Fire(WK3E_CHILDBEFORENAVIGATE, {{L"URL", L"http://a/"}, {L"bFrameID", first}}));
    Fire(WK3E_CHILDBEFORENAVIGATE, {{L"URL", L"http://b/"}, {L"bFrameID", second}});
    Advance(40);
    Fire(WK3E_CHILDNAVIGATEERROR, {{L"bFrameID", second}, {L"ErrCode", 9}});
    for (int again = 0; again < 2; ++again) Fire(WK3E_CHILDNAVIGATECOMPLETE, {{L"bFrameID", first}});
    EXPECT_EQ(Take(L"ReportH5OpenUrlStatus"), (Texts{L"2|42|http://b/|9|0", L"3|42|http://a/|0|40"}));
    EXPECT_EQ(Heard(), Texts{});
    EXPECT_TRUE(IsShown(L"WebAddress"));
}

TEST_F(WebkitBrowser3Test, ATrustedRootMakesUpOnlyForAnUnknownIssuer) {
    SetAnswer(L"TrustedRootCertificate", L"root");
    // -202 is forgiven only when the root equals the TrustedRootCertificate answer; the same root
    // does not excuse -200, -201 or -206. In the last row the debug switch lets -200 load in spite
    // of another root.
    const struct {
        int error;
        const wchar_t* root;
        int debugSwitch;
        bool loads;
    } cases[] = {{-202, L"root", 0, true},  {-202, L"other", 0, false}, {-200, L"root", 0, false},
                 {-201, L"root", 0, false}, {-206, L"root", 0, false},  {-200, L"other", 1, true}};
    for (const auto& test : cases) {
        SetAnswer(L"WebCertificateError", test.error);
        SetAnswer(L"WebCertificateRoot", test.root);
        SetAnswer(L"WebView2/allowCertError", test.debugSwitch);
        Open();
        EXPECT_EQ(IsShown(L"frmErrorText"), !test.loads) << test.error;
        EXPECT_THAT(Take(L"H5OpenUrlDetails").back(),
                    testing::StartsWith(FormatText(L"0|0|%d|2|120.0|", test.loads ? 0 : test.error)));
    }
}

TEST_F(WebkitBrowser3Test, QuickCrashesTurnTheSandboxOffAndThenEndOnTheFailurePage) {
    Open();
    // The record is emptied first, so the result is true just when the crash is the one thing the
    // owner hears.
    const auto crash = [&](uint32_t after) {
        Advance(after);
        Heard();
        Page()->Crash(2);
        return Heard() == Texts{L"crash 2 1"};
    };
    // Gaps of 500 ms do not add up. After the gap of 499 the sandbox is still on, the crash 100 ms
    // later turns it off, and one more after another 100 ms brings the failure page.
    for (const uint32_t after : {0, 500, 500, 499}) EXPECT_TRUE(crash(after));
    EXPECT_FALSE(business::IsDisableSanboxWebView2());
    EXPECT_TRUE(crash(100));
    EXPECT_EQ(Take(L"SetWebDisableSandbox"), (Texts{L"0", L"1"}));
    EXPECT_FALSE(crash(100));
    Click(L"frmNetRepairBtn");
    EXPECT_EQ(Take(L"OpenZelvan"), Texts{L"zelvan://repaircomplain/repairAndFeedbackDlgTabIndex=1"});
    EXPECT_EQ(Take(L"StartInstallWebView2"), Texts{});
}

TEST_F(WebkitBrowser3Test, AFailedStartTriesTheOtherRuntime) {
    base::CreateAllDirectory(m_folder);
    SetAnswer(L"IsInstalledGreenWebView2", true);
    SetAnswer(L"GetGreenWebView2InstalledExecPath", m_folder);
    for (const bool clientSearches : {true, false}) {
        SetAnswer(L"FindNoFailedWebView2Type", clientSearches);
        // Both states are reset so that a failure noted in the first round does not carry over to
        // the second. One start fails, and the next one runs from m_folder.
        SetAnswer(L"OfficialWebView2Status", 0);
        SetAnswer(L"GreenWebView2Status", 0);
        SetAnswer(L"WebView2FailingStarts", 1);
        Create();
        Open();
        EXPECT_TRUE(IsShown(L"WebAddress"));
        EXPECT_EQ(Take(L"SetWebkit3BrowserExecutableFolder"), Texts{m_folder.Str()});
        EXPECT_THAT(Take(L"H5OpenUrlDetails").back(), testing::HasSubstr(L"|3|109.0|"));
    }
}

TEST_F(WebkitBrowser3Test, WithoutARuntimeItOffersTheRepair) {
    SetAnswer(L"WebView2FailingStarts", 1);
    Open();
    EXPECT_EQ(Heard(), Texts{L"start failed"});
    EXPECT_EQ(Take(L"ReportH5OpenUrlStatus"), Texts{L"1|42|https://v.listed.example/page|0|0"});
    Click(L"frmNetRepairBtn");
    EXPECT_EQ(Take(L"StartInstallWebView2"), Texts{L"1"});
    Click(L"frmErrorRetryBtn");
    Advance(0);
    EXPECT_TRUE(IsShown(L"WebAddress"));
}

TEST_F(WebkitBrowser3Test, AnOwnerMayDoWithoutTheFailurePage) {
    m_options.webView2.showErrorPage = false;
    Open(kUnreachable);
    EXPECT_FALSE(IsShown(L"frmLoadingStack"));
}

TEST_F(WebkitBrowser3Test, UsesTheLocalProxyAndThePreloadOfTheClientsOwnProcess) {
    const HWND daemon = MakeWindow();
    SetAnswer(L"GetZelvanDaemonWnd", daemon);
    SetAnswer(L"IsAllowRunSocks5ProxyServer", true);
    SetAnswer(L"IsEnablePreloadWebView2CacheAbility", true);
    Create();
    // The configured port changes nothing while preloading is enabled: the list keeps its two
    // fixed ports and ends in a direct connection. The third Create finds the daemon's window in
    // another process, so the server check is skipped and the preload record becomes 0|1.
    SetAnswer(L"Socks5Server/Port", 1080);
    Create();
    Standin::SetWindowProcessId(daemon, 1);
    Create();
    EXPECT_EQ(Take(L"SetWebProxy"), Texts(3, L"\"socks5://127.0.0.1:41080,socks5://127.0.0.1:41081,direct://\""));
    EXPECT_EQ(Take(L"CheckStartSocks5ProxyServerProcess").size(), 2u);
    EXPECT_EQ(Take(L"SetWebPreload"), (Texts{L"1|2", L"1|2", L"0|1"}));
}

TEST_F(WebkitBrowser3Test, AConfiguredPortHasNoWayAround) {
    SetAnswer(L"GetZelvanDaemonWnd", MakeWindow());
    SetAnswer(L"IsAllowRunSocks5ProxyServer", true);
    SetAnswer(L"Socks5Server/Port", 1080);
    // Here preloading is not enabled, and the port stands alone with no direct connection behind
    // it.
    Create();
    EXPECT_EQ(Take(L"SetWebProxy"), Texts{L"\"socks5://127.0.0.1:1080\""});
}

TEST_F(WebkitBrowser3Test, TheCacheLiesWithTheUserWhoIsLoggedOn) {
    SetAnswer(L"GetAppDataPath", m_folder + L"Users\\admin\\data");
    SetAnswer(L"IsEnableUAC", true);
    SetAnswer(L"GetCurSessionUserName", L"guest of the house");
    Create();
    // The part of the path naming the user, admin, gives way to the name of the session's user,
    // spaces and all.
    const CString cache = m_folder + L"Users\\guest of the house\\data\\Webkit3\\Cache";
    EXPECT_EQ(Take(L"SetWebkit3CachePath"), Texts{cache.Str()});
    EXPECT_TRUE(base::IsDirectoryExist(cache));
}

TEST_F(WebkitBrowser3Test, OlderSystemsGetTheirLoader) {
    base::CreateAllDirectory(m_folder);
    Standin::SetProgramPath(m_folder + L"Player");
    // WriteFileToString writes its second argument to the file. The loader is replaced under its
    // usual name, and only once the version is the older one, 6.2.
    base::WriteFileToString(m_folder + L"Viewloader7.dll", "older");
    base::WriteFileToString(m_folder + L"WebView2Loader.dll", "usual");
    Create();
    EXPECT_EQ(ReadWholeFile(m_folder + L"WebView2Loader.dll"), "usual");
    Standin::SetWindowsVersion(6, 2, 9200);
    Create();
    EXPECT_EQ(ReadWholeFile(m_folder + L"WebView2Loader.dll"), "older");
}

TEST_F(WebkitBrowser3Test, OnOlderSystemsTheKeyboardFollowsTheMouse) {
    // Both windows are given to the browser's process. Focus goes to the outer one, and returns to
    // m_handle when the mouse is at 105, left of the page's edge at 120.
    const HWND outer = MakeWindow(m_handle);
    for (const HWND window : {outer, MakeWindow(outer)}) Standin::SetWindowProcessId(window, 1);
    SetAnswer(L"GetBrowserProcessId", 1);
    m_options.webView2.autoFocus = WebBrowserOptions::AutoFocus::InForeground;
    const auto focusAt = [&](POINT point) {
        Hover(point);
        Advance(200);
        return GetFocus();
    };
    Open();
    SetFocus(m_handle);
    EXPECT_EQ(focusAt({300, 200}), m_handle);
    Standin::SetWindowsVersion(6, 1, 7601);
    Create();
    EXPECT_EQ(focusAt({300, 201}), outer);
    EXPECT_EQ(focusAt({105, 200}), m_handle);
}

TEST_F(WebkitBrowser3Test, InAWindowOfItsOwnItLiesOverItsFrame) {
    m_options.webView2.ownWindow = true;
    Open();
    const HWND window = m_browser->GetSingleWnd();
    EXPECT_FALSE(IsWindowVisible(window));
    m_browser->ShowWebkit3SingleWnd();
    EXPECT_EQ(RectOf(L"WebAddressCard"), (RECT{120, 70, 520, 370}));
    EXPECT_EQ(GetWindow(window, GW_HWNDNEXT), m_handle);
    EXPECT_TRUE(Standin::GetDirect2DCacheOf(window).isAdded);
    m_window->SetPosition(200, 50);
    // A separate window does not move with its owner, so this call has to follow a move; the left
    // edge goes from 120 to 220.
    m_browser->UpdateWindowPos();
    EXPECT_EQ(RectOf(L"WebAddressCard"), (RECT{220, 70, 620, 370}));
    SetAnswer(L"GetZelvanPlayerDlgHwnd", m_handle);
    EXPECT_EQ(Call(L"GetContainer"), L"player");
    m_browser->HideWebkit3SingleWnd();
    EXPECT_FALSE(IsWindowVisible(window));
    m_browser.reset();
    EXPECT_FALSE(IsWindow(window));
    EXPECT_FALSE(Standin::GetDirect2DCacheOf(window).isAdded);
}

TEST_F(WebkitBrowser3Test, TheCloseButtonKeepsToThePagesCorner) {
    const wchar_t* const button = L"WebkitBrowser3CloseBtnDlg";
    Open();
    Heard();
    Browser().ShowCloseBtn(true);
    Advance(0);
    // The button is 16 by 16 in the page's upper right corner: 520 - 16 = 504. After the move it
    // follows by itself within 100 ms, with no call to UpdateWindowPos.
    EXPECT_EQ(RectOf(button), (RECT{504, 70, 520, 86}));
    m_window->SetPosition(200, 50);
    Advance(100);
    EXPECT_EQ(RectOf(button).left, 604);
    Click(button);
    EXPECT_EQ(Heard(), Texts{L"close button"});
    for (const int command : {SW_HIDE, SW_SHOW}) {
        m_browser->ShowWebkit(command);
        EXPECT_EQ(IsShown(button), command == SW_SHOW);
    }
    Browser().ShowCloseBtn(false);
    EXPECT_TRUE(IsAbsent(button));
}

TEST_F(WebkitBrowser3Test, TheCloseButtonIsTopmostOnlyOverItsOwnPage) {
    WebkitBrowser3CloseBtn button(Find(L"frame"), [] {});
    const auto isTopmost = [&] { return (GetWindowLongW(button.GetHwnd(), GWL_EXSTYLE) & WS_EX_TOPMOST) != 0; };
    button.SetZOrderCheck(true);
    button.ShowAndTrack();
    EXPECT_TRUE(isTopmost());
    // A larger topmost window now covers the frame, and the check that SetZOrderCheck turned on
    // must make the button give up its place within 100 ms.
    SetWindowPos(MakeWindow(), HWND_TOPMOST, 0, 0, 900, 900, SWP_SHOWWINDOW);
    Advance(100);
    EXPECT_FALSE(isTopmost());
}

constexpr ElementLayout kRedPage{
    .fillParent = true,
    .background = {.color = 0xFFFF0000},
    .children = {
        {.kind = Kind::Button, .name = L"blue", .position = {100, 100}, .size = {80, 30}, .background = {.color = 0xFF0000FF}}}};

struct RedPage final : WebPage {
    RedPage() : WebPage(kRedPage) {}
    void OnOpen() override {
        OnClick(L"blue", [this] { Call(L"Clicked"); });
    }
};

TEST_F(WebkitBrowser3Test, OffscreenItShowsFramesAndTakesTheMouse) {
    Standin::RegisterWebPage<RedPage>(kListed);
    // The browser is destroyed from within the page's click, and the Advance(100) afterwards gives
    // a pending frame the chance to arrive too late.
    m_methods = {{L"Clicked", [this] { m_browser.reset(); }}};
    m_options.webView2.offscreen = true;
    Create();
    EXPECT_FALSE(m_browser->IsCreated()) << "until the client allows it";
    SetAnswer(L"IsAllowOffScreenWebView2", true);
    Create();
    Open();
    // The picture comes with the first frame, within 40 ms. With the page at 120, 70 the point
    // 230, 180 is 110, 110 in it, inside the button that starts at 100, 100.
    EXPECT_NE(PixelAt({130, 80}), 0xFFFF0000);
    Advance(40);
    EXPECT_EQ(PixelAt({130, 80}), 0xFFFF0000);
    EXPECT_EQ(PixelAt({230, 180}), 0xFF0000FF);

    RightClick(POINT{130, 80});
    EXPECT_EQ(Take(L"WebRightButton"), (Texts{L"10|10|1", L"10|10|0"}));
    Hover(POINT{230, 180});
    EXPECT_EQ(GetCursor(), LoadCursorW(nullptr, IDC_HAND));
    Click(POINT{230, 180});
    EXPECT_FALSE(m_browser);
    Advance(100);

    // Version 6.1 rules offscreen out even though the client still allows it.
    Standin::SetWindowsVersion(6, 1, 7601);
    Create();
    EXPECT_FALSE(m_browser->IsCreated());
}

TEST_F(WebkitBrowser3Test, OffscreenItShowsASharedTextureAsItChangesAndGrows) {
    Standin::InstallDirect3D();
    Standin::RegisterWebPage<RedPage>(kListed);
    SetAnswer(L"IsAllowOffScreenWebView2", true);
    m_options.webView2.offscreen = true;
    Open();
    Advance(40);
    EXPECT_EQ(PixelAt({230, 180}), 0xFF0000FF);

    // Hiding changes the page and not the picture already shown, so blue remains until the next
    // frame.
    Find(L"blue")->SetHidden(TRUE);
    EXPECT_EQ(PixelAt({230, 180}), 0xFF0000FF) << "until the next frame";
    Advance(40);
    EXPECT_EQ(PixelAt({230, 180}), 0xFFFF0000);

    Find(L"blue")->SetHidden(FALSE);
    m_window->SetSize(840, 640);
    Advance(40);
    EXPECT_EQ(PixelAt({230, 180}), 0xFF0000FF);
    // This point lies outside the old page, which ended at 520, 370, so red here shows that the
    // picture has grown with the window.
    EXPECT_EQ(PixelAt({900, 650}), 0xFFFF0000);
}

}  // namespace
