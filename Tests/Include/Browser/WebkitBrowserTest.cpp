/*
 * Drives a browser control through simulated page events, mouse, keys and time, and checks what it
 * shows, records and tells its owner. Take and Heard hand over what has gathered since their last
 * call, so a test drains them first where earlier events would get in the way. An open menu or
 * sheet holds up the call that opened it, so the actions for it are queued beforehand and run from
 * inside that call.
 */
#include "Tests/Include/Browser/BrowserTest.h"
#include "Windows/Messages.h"
#include "Windows/Ole.h"

using Standin::SetAnswer;

namespace {

class WebkitBrowserTest : public BrowserTest {
protected:
    // Does something while the page's menu is open.
    void InMenu(EventValues click, std::function<void()> act) {
        // Queued before the event, because Fire does not come back until the menu is closed. The
        // actions capture their callers' locals by reference and the callers read the results
        // right afterwards, so an action has to run, and end the menu, within this call.
        Standin::PostTask(std::move(act));
        Page()->Fire(WKE_CONTEXTMENU, click);
    }

    // All of a box that cannot be changed.
    std::wstring CopyFrom(Target box) {
        Click(box);
        // A box that took input would now contain the x, and the caller's comparison with the
        // expected text would fail.
        Type(L"x");
        PressWith(VK_CONTROL, 'A');
        PressWith(VK_CONTROL, 'C');
        return GetDataText(GetClipboardObject());
    }

    // Chooses an item that opens a sheet, reads its boxes and closes it with the key, or else with its button.
    Texts ReadSheet(EventValues click, Name item, std::vector<int> boxes, int key = 0) {
        Texts texts;
        InMenu(click, [&] {
            for (const UINT message : {WM_MOUSEMOVE, WM_LBUTTONDOWN, WM_LBUTTONUP}) Standin::SendMouse(message, CenterOf(item));
            m_timer = SetTimer(nullptr, 0, 50, [&](UINT_PTR) {
                // Windows timers repeat until they are killed, so this one is stopped before the
                // steps below can run a second time.
                KillTimer(nullptr, m_timer);
                for (const int id : boxes) texts.push_back(CopyFrom({FormatText(L"control%d", id).c_str(), item.where}));
                // CopyFrom has just clicked into a box, so the key arrives while that box has the
                // keyboard and must close the sheet even so. If it does not, the expectation
                // fails, but the button still ends the sheet and the test can go on.
                if (key) Press(key);
                if (!IsAbsent(L"SheetOk")) {
                    EXPECT_FALSE(key) << "leaves the sheet open while a box has the keyboard";
                    Click(L"SheetOk");
                }
            });
        });
        return texts;
    }

    // Without a window SetTimer ignores the ID it is given and returns a new one, which the
    // callback reads from here to stop its timer.
    UINT_PTR m_timer = 0;
};

TEST_F(WebkitBrowserTest, NamesTheClientAndCountsLoadsAndFailures) {
    SetAnswer(L"Delivered/UserAgent/CommonUserAgent56", L"Extra");
    SetAnswer(L"GetAppDataPath", L"d\\");
    SetAnswer(L"WebLoadMs", 30);
    Open(L"http://a.example/?b");
    Advance(30);
    EXPECT_EQ(Take(L"WebkitProperties"), Texts{L" Zelvan/1100/3 Extra|d\\webkit_cache\\"});
    Heard();
    Fire(WKE_NAVIGATEERROR, {{L"URL", kUnreachable}, {L"bMain", 0}});
    Page()->Crash(1);
    const std::wstring url = L"url=http%3A%2F%2Fa.example%2F%3Fb";
    EXPECT_EQ(Take(L"ReportItem"), (Texts{L"5|int_1=42&cmd=295&" + url, L"5|int_1=42&int_2=30&cmd=297&" + url,
                                          L"3|cmd=240&" + url + L"&webkittype=42", L"5|int_1=42&cmd=296&" + url}));
    // The error came from a frame inside the page (bMain 0), so the owner hears of the crash
    // alone.
    EXPECT_EQ(Heard(), Texts{L"crash 1 0"});
    EXPECT_FALSE(m_browser->IsPageReady());

    // The error page itself completes as a main navigation. The owner hears the error before the
    // completion, and the page must not count as ready.
    Fire(WKE_NAVIGATECOMPLETE, {{L"URL", L"res://error"}, {L"bMain", 1}});
    EXPECT_EQ(Heard(), (Texts{L"error", L"complete"}));
    EXPECT_FALSE(m_browser->IsPageReady());
}

TEST_F(WebkitBrowserTest, APageThatLoadsWithoutEndIsReportedOnce) {
    SetAnswer(L"Delivered/AutoLog/WebkitLoadCountException", 0);
    Create();
    for (int load = 1; load <= 110; ++load) {
        m_browser->OpenUrl(kListed);
        // Take empties the log each time, which pins the report to load 102: none at 101, and none
        // again from 103 to 110.
        EXPECT_EQ(Take(L"UploadLog"), load == 102 ? Texts{L"-7001"} : Texts{}) << load;
    }
    EXPECT_THAT(Take(L"ReportItem"), testing::Contains(testing::HasSubstr(L"cmd=282")).Times(1));
}

TEST_F(WebkitBrowserTest, ReloadsForTheFirstPluginOnly) {
    Open();
    Heard();
    // Both events reach the owner, but the second must not reload the page again.
    for (int plugin = 0; plugin < 2; ++plugin) m_browser->GetElement()->FireEvent(WKE_PLUGINDOWNLOADED, nullptr);
    EXPECT_EQ(Take(L"WebkitCommand"), Texts{L"ReloadIgnoreCache"});
    EXPECT_EQ(Heard(), (Texts{L"plugin", L"plugin"}));
}

TEST_F(WebkitBrowserTest, SomeOwnersAreTheSourceOfALinkOrExplainCertificatesThemselves) {
    for (const int embedType : {32, 11, 42, 33}) {
        m_options.framework.embedType = embedType;
        Create();
        Page()->GoTo(L"zelvan://sso/vid=a");
        Fire(WKE_CERTIFICATEERROR, {{L"ErrCode", int{kCertificateDate}}});
        // With embedType 33 the control shows no text of its own; the owner hears of the
        // certificate instead, once in the four rounds.
        EXPECT_EQ(IsShown(L"WebkitFailureText"), embedType != 33);
    }
    EXPECT_EQ(Take(L"SetLastOpenOrvionSource"), (Texts{L"6", L"14"}));
    EXPECT_EQ(Heard(), Texts{L"certificate"});
}

TEST_F(WebkitBrowserTest, ALowFrameHasNoFailurePicture) {
    m_window->SetSize(440, 89);
    Open(kUnreachable);
    EXPECT_FALSE(IsShown(L"WebkitFailureImage"));
    // The limit lies between 89 and 90 pixels of height. Advance(0) lets the control catch up with
    // the new size without any time passing.
    m_window->SetSize(440, 90);
    Advance(0);
    EXPECT_TRUE(IsShown(L"WebkitFailureImage"));
}

TEST_F(WebkitBrowserTest, OnlyInTheMainWindowACoveredPageCountsAsHidden) {
    Open();
    const auto isVisible = [&] { return Call(L"CallHandler", L"getViewVisibility") == L"{\"code\":0,\"visible\":\"true\"}"; };
    const auto cover = BuildLayout(m_window, {.fillParent = true});
    EXPECT_TRUE(isVisible());
    // From here on the test's own window passes for the main window, so the same cover now hides
    // the page.
    SetAnswer(L"GetZelvanDlgHwnd", m_handle);
    EXPECT_FALSE(isVisible());
    cover->Destroy();
    EXPECT_TRUE(isVisible());

    m_browser->ShowWebkit(SW_HIDE);
    Advance(700);
    EXPECT_THAT(Take(L"WebPageFunction"), testing::ElementsAre(testing::HasSubstr(L"|onPageHide|")));
}

TEST_F(WebkitBrowserTest, APageFillsItsMonitorAndComesBack) {
    const std::function<void()> ways[] = {[&] { Page()->SetFullScreen(false); }, [&] { Press(VK_ESCAPE); },
                                          [&] { Page()->Crash(1); }, [&] { Open(kUnlisted); }};
    for (const auto& leave : ways) {
        // Opened anew in each round, since the ways of leaving include a crash and a move to
        // another page.
        Open();
        Page()->SetFullScreen(true);
        EXPECT_EQ(RectOf(L"WebAddressCard"), (RECT{0, 0, 1920, 1080}));
        Advance(100);
        leave();
        Advance(1000);
        EXPECT_TRUE(IsAbsent(L"WebkitFullscreenDlg"));
        // Closing the full screen window is not enough: the page's element has to be back exactly
        // where the frame is.
        RECT rect;
        m_browser->GetElement()->GetScreenRect(&rect);
        EXPECT_EQ(rect, RectOf(L"frame"));
    }
    for (const int away : {SW_HIDE, SW_MINIMIZE}) {
        Page()->SetFullScreen(true);
        ShowWindow(m_handle, away);
        Advance(1000);
        EXPECT_TRUE(IsAbsent(L"WebkitFullscreenDlg")) << "it goes with the window of its page: " << away;
        ShowWindow(m_handle, SW_SHOWNORMAL);
    }

    Page()->SetFullScreen(true);
    // Destroying the browser has to take the full screen window along at once, so no time is
    // advanced here.
    m_browser.reset();
    EXPECT_TRUE(IsAbsent(L"WebkitFullscreenDlg"));
}

TEST_F(WebkitBrowserTest, TheMenuFitsWhatWasClicked) {
    Open();
    const auto offered = [&](EventValues click) {
        Texts items;
        InMenu(click, [&] {
            // An item that is present but disabled counts as not offered.
            for (const wchar_t* item :
                 {L"Cut", L"Copy", L"Paste", L"SelectAll", L"Reload", L"ShowDevTools", L"ImageUrl", L"LinkUrl"})
                if (!IsAbsent(item) && IsEnabled(item)) items.push_back(item);
            Press(VK_ESCAPE);
        });
        return items;
    };
    // In an edit box the edit flags decide: 0x14 is 0x10 and 0x4 together, and it enables exactly
    // two commands, Cut and Paste.
    EXPECT_EQ(offered({{L"typeFlags", 0x20}, {L"editStateFlags", 0x14}}), (Texts{L"Cut", L"Paste"}));
    EXPECT_EQ(offered({{L"typeFlags", 0x10}}), Texts{L"Copy"});
    // 0xC joins the picture flag 8 and the link flag 4. The picture wins if it has an address;
    // without one the link item appears, and about:blank does not count as a link.
    EXPECT_EQ(offered({{L"typeFlags", 0xC}, {L"sourceUrl", kListed}, {L"linkUrl", kListed}}), (Texts{L"Reload", L"ImageUrl"}));
    EXPECT_EQ(offered({{L"typeFlags", 0xC}, {L"linkUrl", kListed}}), (Texts{L"Reload", L"LinkUrl"}));
    EXPECT_EQ(offered({{L"typeFlags", 0x4}, {L"linkUrl", L"about:blank"}}), Texts{L"Reload"});
}

TEST_F(WebkitBrowserTest, TheMenuCarriesOutItsChoiceUnlessThePageSwitchedItOff) {
    Open();
    Heard();
    Hover(L"frame");
    // Queued first for the same reason as in InMenu: the button message opens the menu and returns
    // only after the choice.
    Standin::PostTask([&] { Click(L"Reload"); });
    Standin::SendMouse(WM_RBUTTONUP, CenterOf(L"frame"));
    Advance(1000);
    EXPECT_THAT(Heard(), testing::Contains(L"ready"));
    InMenu({}, [&] { Click(L"CleanCache"); });
    InMenu({{L"typeFlags", 0x10}}, [&] { Click(L"Copy"); });
    EXPECT_EQ(Take(L"WebkitCommand"), (Texts{L"ClearCache", L"Copy"}));

    Call(L"ShowMenu", false);
    // Nothing is queued this time, because no menu should open and hold up the click.
    RightClick(L"frame");
    EXPECT_TRUE(IsAbsent(L"Reload"));
}

TEST_F(WebkitBrowserTest, TheSheetsDescribePagesPicturesAndLinks) {
    Open();
    EXPECT_EQ(ReadSheet({}, L"PageInfo", {409}, VK_RETURN), Texts{kListed});
    EXPECT_EQ(ReadSheet({{L"typeFlags", 8}, {L"sourceUrl", L"http://a.example/img/pic.png"}}, L"ImageUrl", {420, 422}, VK_ESCAPE),
              (Texts{L"pic.png", L"PNG 图像"}));
    // The first text comes from the scheme, the second from the file extension. The query is left
    // out, so b.html?c.d is an HTML document and not a file of type d. Only http and https in
    // small letters get the long name; others give the scheme in capitals plus 协议, which leaves a
    // lone blank in front for "plain".
    const std::pair<const wchar_t*, Texts> links[] = {
        {L"https://a.example/b.html?c.d", {L"HyperText Transfer Protocol", L"Chrome HTML Document"}},
        {L"ftp://a.example/b.zip", {L"FTP 协议", L"ZIP 文件"}},
        {L"HTTP://site.com", {L"HTTP 协议", L"Chrome HTML Document"}},
        {L"http://a.example/b/c", {L"HyperText Transfer Protocol", L"文件"}},
        {L"plain", {L" 协议", L"文件"}},
    };
    for (const auto& [link, texts] : links)
        EXPECT_EQ(ReadSheet({{L"typeFlags", 4}, {L"linkUrl", link}}, L"LinkUrl", {431, 432}), texts);
}

}  // namespace
