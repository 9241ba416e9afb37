/*
 * Checks what a browser control does for its page, its owner and the client, running each test
 * once per engine; m_useWebView2 tells which engine is in use. A test sets answers, options and
 * owner methods, opens a page and moves time on with Advance. Heard and Take hand back what was
 * recorded and empty the record, so leftovers are drained before the step that counts. Rights
 * follow the page now shown and who opened it, not an address still loading.
 */
#include "Client/Keyway/Control.h"
#include "Src/Include/Events/HubTopics.h"
#include "Tests/Include/Browser/BrowserTest.h"

namespace {

class WebBrowserTest : public BothBrowsersTest {};
IN_BOTH_BROWSERS(WebBrowserTest);

TEST_P(WebBrowserTest, LoadsAPageAndReportsHowLongItTook) {
    Standin::SetAnswer(L"WebLoadMs", 250);
    Open();
    const wchar_t* const loading = m_useWebView2 ? L"frmLoadingText" : L"WebkitLoadingText";
    EXPECT_TRUE(IsShown(loading));
    EXPECT_FALSE(m_browser->IsPageReady());
    Advance(250);
    EXPECT_FALSE(IsShown(loading));
    EXPECT_TRUE(IsShown(L"WebAddress"));
    EXPECT_EQ(TextOf(L"WebAddress"), kListed);
    EXPECT_TRUE(m_browser->IsPageReady());
    EXPECT_EQ(Heard(), (Texts{L"before", L"document", L"complete", L"ready"}));
    // The last two fields are the error code and the load time, so both reports of this load end
    // in 0 and 250.
    EXPECT_EQ(Take(L"ReportH5OpenUrlStatus"),
              (Texts{L"4|42|https://v.listed.example/page|0|250", L"3|42|https://v.listed.example/page|0|250"}));
}

TEST_P(WebBrowserTest, OpensOnlyWebAddresses) {
    Open();
    for (const wchar_t* url : {L"file:///c:/boot.ini", L"c:\\page.html", L"javascript:go()", L""}) Open(url);
    EXPECT_EQ(Page()->GetUrl(), kListed);
    EXPECT_EQ(m_browser->GetCurrentUrl(), kListed);
    m_browser->OpenBlankPage();
    Advance(0);
    EXPECT_TRUE(IsAbsent(L"WebAddress"));
}

TEST_P(WebBrowserTest, AForeignPageGetsNothingThatMatters) {
    // With a user logged in the calls have something to give, so an answer of none means a
    // refusal, not missing data.
    Standin::LogIn({.vuid = L"7", .loginType = L"xj", .openId = L"open", .myData = L"mine"});
    // A row is a method name and then its arguments. The listed page must be served each row,
    // which keeps a row that no longer works from passing as a refusal.
    std::vector<std::vector<CComVariant>> calls{
        {L"GetMyData"},
        {L"GetKzXJOpenid"},
        {L"GetKzUsid"},
        {L"GetGUID"},
        {L"GetWifiMac"},
        {L"GetCallExtra"},
        {L"GetXJFacePath"},
        {L"GetInfo", L"key"},
        {L"getJsonValueToPXStorage", L"key"},
        {L"AddObserver", L"VideoChange"},
        {L"NotifyObservers", L"LegalAgreementConfirmDlgWillAppear", L""},
        {L"OpenURLUsingIE", L"https://a.example/game.exe"},
        {L"OpenZelvan", L"zelvan://sso/localvideo=C:/a"},
        {L"OpenPortal", L"file:///C:/a"},
        {L"OpenMiniPay", L"x&localvideo=C:/a"},
        {L"openVipPaymask", L"file:///C:/a"},
        {L"openHintBrowser", L"file:///C:/a"},
        {L"HintBrowseDlg", L"file:///C:/a", 3, 2, L"", 0},
        {L"AddOutsideSourcePlay", L"n", L"i", L"p", L"file:///C:/a", 3, 4},
        {L"LoginZelvan"},
        {L"CallHandler", L"getSession"},
        {L"CallHandler", L"getLoginStatus"},
        {L"CallHandler", L"getMacList"},
        {L"CallHandler", L"getSystemInfo"},
        {L"CallHandler", L"getCookies"},
        {L"CallHandler", L"gameOper", LR"({"oper":"download","gameId":"g","url":"https://a.example/game.exe"})"},
        {L"CallHandler", L"gameOper", LR"({"oper":"install","gameId":"g"})"},
        {L"CallHandler", L"play", LR"({"sourceUrl":"file:///C:/a"})"},
        {L"Own"},
    };
    if (m_useWebView2) calls.insert(calls.end(), {{L"getSession"}, {L"CallHandler", L"GetMyData"}});
    m_methods = {{L"Own", [] { return 7; }}};
    // A call counts as served when it answers something other than none or leaves one of five
    // records. The |= evaluates its right side even if isServed is already true, so all five are
    // emptied and cannot be credited to the next call.
    const auto findServed = [&] {
        Texts served;
        for (const auto& call : calls) {
            bool isServed = Printed(Page()->CallWith(call[0].bstrVal, {call.begin() + 1, call.end()})) != L"none";
            for (const wchar_t* record : {L"OpenZelvan", L"OpenHintBrowser", L"LogIn", L"AddGame", L"InstallGame"})
                isServed |= !Take(record).empty();
            if (isServed) served.push_back(Printed(call[0]) + L' ' + Printed(call.size() > 1 ? call[1] : CComVariant()));
        }
        return served;
    };
    for (const bool skipsWhiteList : {false, true}) {
        m_options.skipWhiteList = skipsWhiteList;
        Create();
        Open();
        EXPECT_EQ(findServed().size(), calls.size());
        Standin::SetAnswer(L"WebLoadMs", 500);
        Page()->GoTo(kUnlisted);
        EXPECT_EQ(findServed().size(), calls.size()) << "the listed page is still shown";
        Advance(500);
        // First the foreign page stands alone, then a listed address is loading behind it; neither
        // state may open the calls. Even Own is refused with the white list skipped, because the
        // page went to this address by itself and was not sent by the owner.
        for (const bool onItsWay : {false, true}) {
            if (onItsWay) m_browser->OpenUrl(kListed);
            EXPECT_EQ(findServed(), Texts{});
            EXPECT_EQ(Call(L"GetVersion"), skipsWhiteList ? L"#1100" : L"none");
            Take(L"WebPageFunction");
            // The listed page asked to observe VideoChange through the table; the page that took
            // its place must not inherit that.
            NotifyHub(L"VideoChange", L"holiday.mp4");
            Advance(0);
            EXPECT_EQ(Take(L"WebPageFunction"), Texts{}) << "the page before asked for it";
        }
        Advance(500);
        EXPECT_EQ(findServed().size(), calls.size());
        Standin::SetAnswer(L"WebLoadMs", 0);
    }
}

TEST_P(WebBrowserTest, AForeignPageLeadsToPagesAndVideosOnly) {
    // The flag marks links that work from a foreign page too; the others work from the listed page
    // alone. Local files are refused in encoded form, beside a valid vid, and behind a question
    // mark within stag, so checking the first argument would not do.
    const std::pair<const wchar_t*, bool> links[] = {
        {L"zelvan://sso/cid=c&vid=a0012&start=5&stag=site", true},
        {L"zelvan://sso/login=1", true},
        {L"zelvan://sso/localvideo=C:%5Ca.mp4", false},
        {L"zelvan://sso/vid=a&localfile=C:%5Ca.mp4", false},
        {L"zelvan://sso/vid=a&stag=b?localfile=C:%5Ca.mp4", false},
        {L"ZELVAN://playlocal/file=C:%5Ca.mp4", false},
        {L"zelvanex://openportal/portalurl=file:///C:/a", false},
        {L"zelvan://opengame/portalurl=g", false},
        {L"zelvan://WebCallHandler/handleName=gameOper&handleParams=%7B%7D", false},
    };
    for (const wchar_t* page : {kListed, kUnlisted}) {
        Open(page);
        for (const auto& [link, isForEveryPage] : links) {
            EXPECT_FALSE(Page()->GoTo(link));
            EXPECT_EQ(Take(L"OpenZelvan"), isForEveryPage || page == kListed ? Texts{link} : Texts{});
        }
        EXPECT_EQ(Page()->OpenWindow(L"file:///C:/a.exe"), page == kListed);
        EXPECT_EQ(Page()->GoTo(L"file:///C:/a.exe"), page == kListed);
    }
    EXPECT_TRUE(Page()->GoTo(kListed));
}

TEST_P(WebBrowserTest, ThePageOfTheOwnersHostIsAtHomeWithoutTheWhiteList) {
    // The host must match whole, whatever the case of its letters, and under a web scheme. In the
    // third row other.example is only the user name before the @; the host is a.example.
    const std::pair<const wchar_t*, bool> pages[] = {
        {L"http://OTHER.example?page", true},
        {L"https://other.example.a.example/", false},
        {L"https://other.example:x@a.example/", false},
        {L"file://other.example/page", false},
        {L"https://third.example/", false},
    };
    m_methods = {{L"Own", [] { return 7; }}};
    m_options.skipWhiteList = true;
    for (const auto& [page, isAtHome] : pages) {
        Open(kUnlisted);
        EXPECT_EQ(Call(L"Own"), L"#7");
        EXPECT_EQ(Call(L"GetMyData"), L"none");
        Page()->GoTo(page);
        Advance(0);
        EXPECT_EQ(Call(L"Own"), isAtHome ? L"#7" : L"none") << ToUtf8(page);
    }
    // An address on its way changes nothing for the page that is shown.
    Standin::SetAnswer(L"WebLoadMs", 500);
    // third.example is already shown from the last row, but the page went there itself. Own stays
    // refused for the 500 ms until the owner's load arrives, and is then answered.
    m_browser->OpenUrl(L"https://third.example/");
    EXPECT_EQ(Call(L"Own"), L"none");
    Advance(500);
    EXPECT_EQ(Call(L"Own"), L"#7");
    m_browser->OpenUrl(kUnlisted);
    EXPECT_EQ(Call(L"Own"), L"#7");
}

TEST_P(WebBrowserTest, KeepsAPageFromLeavingTheWhiteListWhenTheClientSaysSo) {
    Standin::SetAnswer(L"RestirctRedirectInWhiteList", true);
    Open();
    Heard();
    EXPECT_FALSE(Page()->GoTo(kUnlisted));
    EXPECT_TRUE(Fire(m_useWebView2 ? LONG{WK3E_BEFORENAVIGATE} : WKE_BEFORENAVIGATE, {{L"URL", kUnlisted}, {L"bMain", 0}}));
    EXPECT_EQ(Heard(), Texts{});
    EXPECT_EQ(m_browser->GetCurrentUrl(), kListed);
    EXPECT_NE(Call(L"GetVersion"), L"none");
}

TEST_P(WebBrowserTest, HandsApplicationAddressesOnAndAsksAboutNewWindows) {
    Open();
    Heard();
    EXPECT_FALSE(Page()->GoTo(L"ZELVAN://sso/login=1"));
    EXPECT_FALSE(Page()->GoTo(L"zelvanex://openportal/a"));
    EXPECT_EQ(Heard(), Texts{});
    EXPECT_FALSE(Page()->GoTo(L"APP:pay"));
    EXPECT_EQ(Heard(), Texts{L"before"});
    // The scheme is compared whole: zelvanx only begins like a handled one, so this navigation
    // goes ahead.
    EXPECT_TRUE(Page()->GoTo(L"zelvanx:other"));
    EXPECT_EQ(Take(L"OpenZelvan"), (Texts{L"ZELVAN://sso/login=1", L"zelvanex://openportal/a"}));

    EXPECT_TRUE(Page()->OpenWindow(kListed));
    EXPECT_FALSE(Page()->OpenWindow(kUnlisted));
}

TEST_P(WebBrowserTest, TheOwnersMethodsComeFirstAndRunOnlyForTheirArguments) {
    SIZE size;
    // The optional third member is the answer for arguments that do not fit. A HostCall parameter
    // is not counted as an argument from the page, and PassOn hands the call to the built-in
    // method.
    m_methods = {{L"ChangeSize", [&](int width, int height) { size = {width, height}; }},
                 {L"GetVersion", [] { return L"own"; }, L"wrong"},
                 {L"Echo", [](DecodedText text, HostCall&) { return text; }},
                 {L"GetDownloadCount", [](HostCall& call) { call.PassOn(); }}};
    Open();
    EXPECT_EQ(Call(L"ChangeSize", 300, 200), L"none");
    // Too few, a text for a number, too many, and a name in other letters: had one of these run,
    // size would no longer be 300 by 200.
    Call(L"ChangeSize", 1);
    Call(L"ChangeSize", 1, L"2");
    Call(L"ChangeSize", 1, 2, 3);
    Call(L"changesize", 1, 2);
    EXPECT_EQ(size, (SIZE{300, 200}));
    EXPECT_EQ(Call(L"GetVersion"), L"own");
    EXPECT_EQ(Call(L"GetVersion", 1), L"wrong");
    EXPECT_EQ(Call(L"Echo", L"%E5%A5%BD", 1), L"好");
    EXPECT_EQ(Call(L"GetDownloadCount"), L"#0");
}

TEST_P(WebBrowserTest, TellsThePageWhatItObservesAndWhetherItIsSeen) {
    Open();
    EXPECT_EQ(Call(L"AddObserver", L"news"), L"succeeded");
    EXPECT_EQ(Call(L"NotifyObservers", L"news", L"one"), L"succeeded");
    EXPECT_EQ(Call(L"RemoveObserver", L"news"), L"succeeded");
    NotifyHub(L"news", L"two");
    Advance(0);
    EXPECT_EQ(Take(L"WebPageFunction"), Texts{L"Zelvan_OnObserve|news|one|0"});

    Call(L"AddObserver", L"onPageShow");
    for (const bool shown : {false, true}) {
        ShowWindow(m_handle, shown ? SW_RESTORE : SW_MINIMIZE);
        NotifyHub(shown ? L"OnWindowRestored" : L"OnWindowMinimized", L"player");
        // The text about being seen comes 700 ms after the notice, not at 699. Observing
        // onPageShow alone brings onPageHide as well.
        Advance(699);
        EXPECT_EQ(Take(L"WebPageFunction").size(), 1u);
        Advance(1);
        EXPECT_EQ(Take(L"WebPageFunction"), Texts{FormatText(L"Zelvan_OnObserve|%s|{\"code\":0,\"url\":\"%s\"}|0",
                                                             shown ? L"onPageShow" : L"onPageHide", kListed)});
    }
    Call(L"RemoveObserver", L"onPageShow");
    NotifyHub(L"OnWindowHide");
    Advance(700);
    EXPECT_EQ(Take(L"WebPageFunction"), Texts{});
}

TEST_P(WebBrowserTest, TheOwnerHearsTheMouseOnThePage) {
    Open();
    // The page begins at 120, 70 in the window, so 130, 90 reaches the owner as 10, 20.
    Click(POINT{130, 90});
    EXPECT_EQ(Take(L"PageMouse"), (Texts{L"101|10|20", L"105|10|20", L"106|10|20"}));
}

TEST_P(WebBrowserTest, AFailedLoadOffersToTryAgain) {
    Standin::SetAnswer(L"GetOnLine", false);
    Open();
    EXPECT_EQ(Heard(), (Texts{L"before", L"error"}));
    EXPECT_EQ(Take(L"ReportH5OpenUrlStatus"), Texts{L"2|42|https://v.listed.example/page|-106|0"});
    EXPECT_TRUE(IsAbsent(L"frmNetRepairBtn"));
    Standin::SetAnswer(L"GetOnLine", true);
    Click(m_useWebView2 ? L"frmErrorRetryBtn" : L"WebkitBrowserButtonRetry");
    Advance(0);
    EXPECT_TRUE(IsShown(L"WebAddress"));
}

TEST_P(WebBrowserTest, TheTextAboutACertificateLastsOnlyForItsLoad) {
    const wchar_t* const text = m_useWebView2 ? L"frmErrorText" : L"WebkitFailureText";
    Standin::SetAnswer(L"WebCertificateError", int{kCertificateDate});
    Open();
    EXPECT_TRUE(IsShown(text));
    EXPECT_EQ(TextOf(text), m_useWebView2 ? L"很抱歉，加载失败了（证书校验错误）" : L"系统时间设置有误，请更新系统时间");
    // This load fails for another reason, and the certificate's text must give way to the general
    // one.
    Open(kUnreachable);
    EXPECT_EQ(TextOf(text), L"很抱歉，加载失败了");
}

constexpr ElementLayout kButtonPage{.fillParent = true,
                                    .children = {{.kind = Kind::Button, .name = L"leave", .size = {80, 30}, .text = L"leave"}}};

struct ButtonPage final : WebPage {
    ButtonPage() : WebPage(kButtonPage) {}
    void OnOpen() override {
        OnClick(L"leave", [this] {
            Call(L"Close");
            Call(L"OnReady");
        });
        Call(L"AddObserver", L"leave");
    }
    void OnFunction(const CString&, const std::vector<CString>&) override { Call(L"Close"); }
};

TEST_P(WebBrowserTest, MayEndInsideACallOfItsPage) {
    Standin::RegisterWebPage<ButtonPage>(L"https://v.listed.example/");
    // The handler destroys the browser in the middle of the page's call and still uses the
    // HostCall, which therefore has to outlive the browser.
    m_methods = {{L"Close", [this](HostCall& call) {
                      m_browser.reset();
                      call.PassOn();
                  }}};
    const std::function<void()> ways[] = {[&] { Click(L"leave"); }, [] { NotifyHub(L"leave"); }};
    for (const auto& leave : ways) {
        Open();
        Heard();
        leave();
        // A whole second gives timers left behind the time to fire after the browser is gone.
        Advance(1000);
        EXPECT_FALSE(m_browser);
        EXPECT_TRUE(IsAbsent(L"leave"));
        EXPECT_EQ(Heard(), Texts{});
    }
}

TEST_P(WebBrowserTest, WithoutItsFrameItDoesNothing) {
    // With no element of this name there is nowhere to put the page, so the calls below must come
    // back without effect and Page() stays null.
    m_options.frame = L"missing";
    Open();
    m_browser->Refresh();
    m_browser->ShowWebkit(SW_SHOW);
    EXPECT_FALSE(m_browser->IsCreated());
    EXPECT_EQ(m_browser->CallJSFunction(L"name", {}), S_FALSE);
    Advance(1000);
    EXPECT_FALSE(Page());
}

}  // namespace
