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

TEST_P(WebBrowserTest, ServesOnlyPagesOfTheWhiteList) {
    m_methods = {{L"Own", [] { return 7; }}};
    const auto isServed = [&] {
        EXPECT_EQ(Call(L"Own") == L"#7", Call(L"GetVersion") != L"none");
        return Call(L"Own") == L"#7";
    };
    Open(kUnlisted);
    EXPECT_EQ(TextOf(L"WebAddress"), kUnlisted);
    EXPECT_FALSE(isServed());
    Open();
    EXPECT_TRUE(isServed());

    Page()->GoTo(kUnlisted);
    EXPECT_FALSE(isServed());
    Fire(m_useWebView2 ? LONG{WK3E_NAVIGATECOMPLETE} : WKE_NAVIGATECOMPLETE, {{L"URL", kListed}, {L"bMain", 1}});
    Advance(0);
    EXPECT_FALSE(isServed()) << "the listed page was complete only after it had moved on";
    Page()->GoTo(kListed);
    EXPECT_FALSE(isServed()) << "the unlisted page still runs";
    Advance(0);
    EXPECT_TRUE(isServed());

    m_options.skipWhiteList = true;
    Create();
    Open(kUnlisted);
    EXPECT_TRUE(isServed());
    EXPECT_EQ(Call(L"GetMyData"), L"none");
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
    EXPECT_TRUE(Page()->GoTo(L"zelvanx:other"));
    EXPECT_EQ(Take(L"OpenZelvan"), (Texts{L"ZELVAN://sso/login=1", L"zelvanex://openportal/a"}));

    EXPECT_TRUE(Page()->OpenWindow(kListed));
    EXPECT_FALSE(Page()->OpenWindow(kUnlisted));
}

TEST_P(WebBrowserTest, TheOwnersMethodsComeFirstAndRunOnlyForTheirArguments) {
    SIZE size;
    m_methods = {{L"ChangeSize",
                  [&](int width, int height) {
                      size = {width, height};
                  }},
                 {L"GetVersion", [] { return L"own"; }, L"wrong"},
                 {L"Echo", [](DecodedText text, HostCall&) { return text; }},
                 {L"GetDownloadCount", [](HostCall& call) { call.PassOn(); }}};
    Open();
    EXPECT_EQ(Call(L"ChangeSize", 300, 200), L"none");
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
    m_methods = {{L"Close", [this](HostCall& call) {
                      m_browser.reset();
                      call.PassOn();
                  }}};
    const std::function<void()> ways[] = {[&] { Click(L"leave"); }, [] { NotifyHub(L"leave"); }};
    for (const auto& leave : ways) {
        Open();
        Heard();
        leave();
        Advance(1000);
        EXPECT_FALSE(m_browser);
        EXPECT_TRUE(IsAbsent(L"leave"));
        EXPECT_EQ(Heard(), Texts{});
    }
}

TEST_P(WebBrowserTest, WithoutItsFrameItDoesNothing) {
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
