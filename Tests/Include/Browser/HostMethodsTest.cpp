#include "Client/Corva/Corva.h"
#include "Client/Keyway/Control.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Client/Mercato/Mercato.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Services/CurrentUser.h"
#include "Src/Include/Services/ProcessObjectRegistry.h"
#include "Tests/Include/Browser/BrowserTest.h"
#include "Windows/Neighbours.h"

using Standin::SetAnswer;

namespace {

class HostMethodsTest : public BothBrowsersTest {
protected:
    void SetUp() override { Open(); }
};
IN_BOTH_BROWSERS(HostMethodsTest);

TEST_P(HostMethodsTest, AnswerWhatTheClientKnows) {
    // The client's source is answered with value, and the method must print reply. Several rows
    // change the value on the way: the face path gets "Face\" appended, and "a=1&b" comes back
    // percent-encoded as "a%3D1%26b".
    const struct {
        const wchar_t *method, *source, *value, *reply;
    } cases[] = {
        {L"GetVersion", L"GetVersion", L"1203", L"#1203"},
        {L"GetVersionDescription", L"GetVersionDescription", L"12.3", L"12.3"},
        {L"GetProtocalVersion", L"GetProtocolVersion", L"9", L"#9"},
        {L"GetDownloadCount", L"GetDownloadCount", L"4", L"#4"},
        {L"GetXJFacePath", L"GetAppDataPath", L"d\\", L"d\\Face\\"},
        {L"GetZelvanWebTemplPath", L"GetAppDataPath", L"d\\", L"d\\WebTemplate\\"},
        {L"GetServerGuid", L"XJ_GetServerGuid", L"server", L"server"},
        {L"GetStatisicBasicInfo", L"XJ_GetStaisicBasicInfo", L"a=1&b", L"a%3D1%26b"},
        {L"GetReelboxTab", L"XJ_GetReelboxTab", L"home", L"home"},
        {L"IsBarPri", L"ZV_GetIsPrivilegeOfNetBar", L"1", L"#1"},
        {L"IsAppStoreVersion", L"IsPortingAppPack", L"1", L"#1"},
        {L"GetBucketId", L"GetBucketId", L"17", L"#17"},
        {L"GetChannelInfo", L"GetChannelInfo", L"shop", L"shop"},
        {L"GetChannelId", L"GetChannelInfo", L"disk", L"disk"},
        {L"GetA3", L"GetA3", L"设备", L"设备"},
        {L"GetAppVr", L"GetZelvanFriendlyVersion", L"12", L"12"},
        {L"GetDevBrand", L"GetDevBrand", L"brand", L"brand"},
        {L"GetDevModel", L"GetDevModel", L"model", L"model"},
    };
    for (const auto& test : cases) {
        // Set right before its call, because two rows use the same source, GetChannelInfo, with
        // different values.
        SetAnswer(test.source, test.value);
        EXPECT_EQ(Call(test.method), test.reply) << ToUtf8(test.method);
    }
    EXPECT_EQ(Call(L"GetGUID"), GetUserGuid().Str());
    EXPECT_EQ(Call(L"GetKzUsid"), L"") << "without the data-report object";
    // One argument too many gives no reply, although the same method has just answered without it.
    EXPECT_EQ(Call(L"GetVersion", L"surplus"), L"none");

    EXPECT_EQ(Call(L"GetContainer"), L"");
    // The container is named only once the test's window is registered as the player's.
    business::SetZelvanPlayerDlgHwnd(m_handle);
    EXPECT_EQ(Call(L"GetContainer"), L"player");
}

// Answers each text with the number of the ReportText asked for, so that a reply shows which one a
// method requests.
struct SessionReport final : IUnknownImpl<IDataReport> {
    HRESULT SetElementReport(IYWElement*, const ElementReport&) override { return S_OK; }
    HRESULT SetPageId(IYWElement*, const wchar_t*) override { return S_OK; }
    HRESULT SetPageParameter(IYWElement*, const wchar_t*, const wchar_t*) override { return S_OK; }
    HRESULT AddReportWindow(IYWElement*, int) override { return S_OK; }
    HRESULT Refresh() override { return S_OK; }
    CString GetText(ReportText text) override { return FormatText(L"%d", text); }
};

TEST_P(HostMethodsTest, AnswerWhatTheDataReportKnows) {
    const auto report = MakeCounted<SessionReport>();
    // The cast stores the pointer as the interface, not as the test's own type.
    GetProcessObjectRegistry()[1] = static_cast<IDataReport*>(report);
    Texts replies;
    for (const wchar_t* method :
         {L"GetKzUsid", L"GetKzAppStarttime", L"GetCtime", L"GetOqtaExperimentId", L"GetWifiMac", L"GetWifiSSid"})
        replies.push_back(Call(method));
    // The six methods must ask for the texts 0 to 5 in this order; two swapped requests would show
    // as swapped numbers.
    EXPECT_EQ(replies, (Texts{L"0", L"1", L"2", L"3", L"4", L"5"}));
}

TEST_P(HostMethodsTest, OpenAddressesInTheClient) {
    // A null opened means that nothing may be opened, whatever the reply: OpenMiniPay with an
    // empty address still prints "succeeded". The "%s" in "u%s" must arrive unchanged, so
    // arguments may not be used as a format. OpenPortal is silent until a third argument of 1
    // turns that into silent=0, and a negative width opens no dialog.
    const struct {
        const wchar_t* method;
        std::vector<CComVariant> arguments;
        const wchar_t *reply, *opened;
    } cases[] = {
        {L"OpenZelvan", {L"zelvan://sso/login=1"}, L"#0", L"zelvan://sso/login=1"},
        {L"OpenZelvan", {L"zelvan://sso/login=1", L""}, L"#2", nullptr},
        {L"OpenMiniPay", {L"u%s"}, L"succeeded", L"zelvanex://sso/minipayurl=u%s"},
        {L"OpenMiniPay", {L""}, L"succeeded", nullptr},
        {L"OpenPortal", {L"u", true}, L"succeeded", L"zelvanex://openportal/silent=1&portalurl=u"},
        {L"OpenPortal", {L"u", true, 1}, L"succeeded", L"zelvanex://openportal/silent=0&portalurl=u"},
        {L"AddOutsideSourcePlay",
         {L"n", L"i", L"p", L"u", 3, 4},
         L"succeeded",
         L"zelvanex://openportal/name=n&id=i&picurl=p&portalurl=u&copyrightowner=3&type=4"},
        {L"AddOutsideSourcePlay", {L"n", L"", L"p", L"u", 3, 4}, L"succeeded", nullptr},
        {L"HintBrowseDlg",
         {L"u", 30, 20, L"t", 5},
         L"none",
         L"zelvanex://openhintbrowsedlg/width=30&height=20&title=t&domodal=1&noborder=1&hintbrowseurl=u"},
        {L"HintBrowseDlgEx",
         {L"u", 30, 20, L"t", 0, 0},
         L"none",
         L"zelvanex://openhintbrowsedlg/width=30&height=20&title=t&domodal=0&noborder=0&hintbrowseurl=u"},
        {L"HintBrowseDlg", {L"u", -1, 20, L"t", 0}, L"none", nullptr},
        {L"openVipPaymask", {L"u"}, L"none", L"zelvanex://openVipPaymask/vippaymaskurl=u"},
        {L"CompleteUnlock", {}, L"none", nullptr},
    };
    for (const auto& test : cases) {
        EXPECT_EQ(Printed(Page()->CallWith(test.method, test.arguments)), test.reply) << ToUtf8(test.method);
        // Taking the records after each row keeps one row's address out of the next.
        EXPECT_EQ(Take(L"OpenZelvan"), test.opened ? Texts{test.opened} : Texts{});
    }

    Call(L"OpenZelvan", L"zelvan://opengame/portalurl=g");
    // Only the Framework browser notes the link for this address; with WebView2 the value stays
    // empty.
    EXPECT_EQ(business::GetCommonInfo(L"reklLinkReportClick").IsEmpty(), m_useWebView2);
    // Drops the game's address, so that the last check sees CompleteUnlock's alone.
    Take(L"OpenZelvan");

    // The table called CompleteUnlock without a video and nothing opened; now the ids of the
    // current one go into the address.
    SetCurrentVideo(PlayerStack::Old, {.cid = L"c1", .vid = L"v1", .playType = 1});
    Call(L"CompleteUnlock");
    EXPECT_EQ(Take(L"OpenZelvan"), Texts{L"zelvan://sso/kloopid=c1&videoid=v1&defsrc=0&stoplast=1"});
}

TEST_P(HostMethodsTest, HandOnlyWebAddressesToTheUsersBrowser) {
    const std::pair<const wchar_t*, const wchar_t*> cases[] = {
        {L"https%3A%2F%2Fa.example%2F", L"https://a.example/"},
        {L"a.example:8080/x?y=c:", L"http://a.example:8080/x?y=c:"},
        {L"http://a.example/\" --run x", L"http://a.example/%22%20--run%20x"},
        {L"c:\\windows\\calc.exe", nullptr},
        {L"c:1", nullptr},
        {L"%5C%5Chost%5Cshare", nullptr},
        {L"..\\calc.exe", nullptr},
        {L"/etc/passwd", nullptr},
        {L"--run", nullptr},
        {L" --run", nullptr},
        {L"file:///c:/x", nullptr},
        {L"", nullptr},
    };
    for (const auto& [text, opened] : cases) {
        EXPECT_EQ(Call(L"OpenURLUsingIE", text), opened ? L"succeeded" : L"failed") << ToUtf8(text);
        EXPECT_EQ(Take(L"OpenURLUsingIEW"), opened ? Texts{opened} : Texts{});
    }
}

TEST_P(HostMethodsTest, KnowTheUserAndTheLaunch) {
    // Looks at the text itself, because Printed() gives "none" for a missing reply too.
    EXPECT_STREQ(Page()->Call(L"GetKzMainlogin").bstrVal, L"none");
    Standin::LogIn({.vuid = L"7", .loginType = L"xj", .openId = L"open", .myData = L"mine"});
    EXPECT_EQ(Call(L"GetKzMainlogin"), L"xj");
    EXPECT_EQ(Call(L"GetKzXJOpenid"), L"open");
    // The login is of the other kind, so this id stays empty.
    EXPECT_EQ(Call(L"GetKzCzOpenid"), L"");
    EXPECT_EQ(Call(L"GetMyData"), L"mine");
    Call(L"LogoutZelvan");
    EXPECT_FALSE(IsUserLoggedIn());
    Call(L"LoginZelvan");
    EXPECT_EQ(Take(L"LogIn").size(), 1u);
    for (const auto& [method, record] : {std::pair{L"LoginZelvanWithPay", L"LogInWithPay"},
                                         {L"LoginWithChirpaPay", L"LogInWithChirpaPay"},
                                         {L"openHintBrowser", L"OpenHintBrowser"}}) {
        // Empty text must leave no record; the check below finds only the second call's.
        Call(method, L"");
        Call(method, L"text");
        EXPECT_EQ(Take(record), Texts{L"text"});
    }

    // Replaces the command line, whose first item is the program, and asks for the type, the
    // source and the rest of the launch.
    const auto launch = [&](Texts items) {
        Standin::SetCommandLineItems(items);
        return Texts{Call(L"GetCallType"), Call(L"GetCallFrom"), Call(L"GetCallExtra")};
    };
    EXPECT_EQ(launch({L"app"}), (Texts{L"0", L"desktop", L""}));
    // The source is what stands between "atag=" and the next "&", here "ad", and the extra is the
    // items after the program joined by a space. The address makes the type 1; without it, as in
    // the next line, it is 2.
    EXPECT_EQ(launch({L"app", L"zelvan://openminitips", L"atag=ad&b"}), (Texts{L"1", L"ad", L"zelvan://openminitips atag=ad&b"}));
    EXPECT_EQ(launch({L"app", L"atag="}), (Texts{L"2", L"", L"atag="}));
}

TEST_P(HostMethodsTest, KeepValuesAndReport) {
    EXPECT_EQ(Call(L"SetInfo", L"key", L"value"), L"succeeded");
    // The value is not there at once: it can be read only after the pending work has run.
    EXPECT_EQ(Call(L"GetInfo", L"key"), L"");
    Advance(0);
    EXPECT_EQ(Call(L"GetInfo", L"key"), L"value");

    Call(L"saveJsonValueToPXStorage", L"键", L"{\"a\":\"值\"}");
    EXPECT_EQ(Call(L"getJsonValueToPXStorage", L"键"), L"{\"a\":\"值\"}");
    EXPECT_EQ(Call(L"getJsonValueToPXStorage", L"other"), L"");

    EXPECT_EQ(Call(L"StatReport", L"p", L"s", L"m", L"e", 1, L"x"), L"succeeded");
    Call(L"StatReport", L"p", L"s", L"m", L"e", 2, L"x");
    EXPECT_EQ(Call(L"StatReport", L"p", L"s", L"m", L"e", 0), L"succeeded");
    // Three calls leave two records: 1 is reported as an exposure, 2 with an empty event, and the
    // call with 0 and no last text leaves nothing although it prints "succeeded".
    EXPECT_EQ(Take(L"ReportClickExposure"), (Texts{L"p|s|m|e|exposure|x", L"p|s|m|e||x"}));
    EXPECT_EQ(Call(L"triggerClickInCurrentPage", L"id", 1), L"{\"code\":0}");
    EXPECT_EQ(Call(L"triggerEventInCurrentPage", L"id"), L"none");
}

TEST_P(HostMethodsTest, StartTheClientWithWindows) {
    // Static, because a window procedure is a plain function pointer and its lambda can capture
    // nothing.
    static std::string received;
    const WNDCLASSEXW notifyClass{.lpfnWndProc =
                                      [](HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
                                          const auto* const data = reinterpret_cast<COPYDATASTRUCT*>(lParam);
                                          // lParam points to a COPYDATASTRUCT only in this
                                          // message, so it may not be read through in others. The
                                          // length is given, since the data contains zero bytes.
                                          if (message == WM_COPYDATA)
                                              received.assign(static_cast<char*>(data->lpData), data->cbData);
                                          return DefWindowProcW(window, message, wParam, lParam);
                                      },
                                  .lpszClassName = L"NOTIFY_MSG{F809C224-EB27-48ba-AA7F-EF465B073B73}"};
    RegisterClassExW(&notifyClass);
    CreateWindowExW(0, notifyClass.lpszClassName, L"", WS_POPUP, 0, 0, 0, 0);

    Call(L"SetAutoRun", true);
    ASSERT_EQ(received.size(), 608u);
    // Three UTF-16 characters are six bytes, every second one zero; without the explicit 6 the
    // expected string would end after "z".
    EXPECT_EQ(received.substr(508, 6), std::string("z\0e\0l\0", 6));
    // Still the old state: the change shows only after the 500 ms below, both for switching on and
    // for switching off.
    EXPECT_EQ(Call(L"IsAutoRun"), L"#0");
    Advance(500);
    EXPECT_EQ(Call(L"IsAutoRun"), L"#1");
    Call(L"SetAutoRun", false);
    Advance(500);
    EXPECT_EQ(Call(L"IsAutoRun"), L"#0");

    SetAnswer(L"IsPortingAppPack", true);
    // Empties the buffer, so that a message sent for the earlier calls cannot pass for a new one.
    received.clear();
    Call(L"SetAutoRun", true);
    EXPECT_EQ(received, "");
    EXPECT_EQ(Call(L"IsAutoRun"), L"none");
}

TEST_P(HostMethodsTest, KeepWhatAPageSetsJustBeforeItCloses) {
    Call(L"SetInfo", L"key", L"value");
    Call(L"SetAutoRun", true);
    // No time passes between setting and closing, so both values are still pending here. Open does
    // not wait the 500 ms either, so closing itself must store them.
    m_browser.reset();
    Open();
    EXPECT_EQ(Call(L"GetInfo", L"key"), L"value");
    EXPECT_EQ(Call(L"IsAutoRun"), L"#1");
}

TEST_P(HostMethodsTest, AskTheUserInAMessageBox) {
    // Declared before the hub, whose callbacks refer to it, so it outlives them.
    Texts modal;
    HubTopics hub;
    for (const wchar_t* name : {L"NewModalWindow", L"CloseModalWindow"})
        hub.On(name, [&](const CString& value) { modal.push_back(value.Str()); });
    // Runs while HintDlg waits in its box. It destroys the browser in the middle of the page's
    // call and then presses a button, and the call must still return that button's answer.
    Standin::PostTask([&] {
        EXPECT_EQ(TextOf(L"staticContent"), L"继续吗");
        m_browser.reset();
        Click(L"button3");
    });
    EXPECT_EQ(Call(L"HintDlg", L"title", L"%E7%BB%A7%E7%BB%AD%E5%90%97", L"", L"YesNo"), L"no");
    // One entry for the opening and one for the closing.
    EXPECT_EQ(modal, (Texts{L"HintDlg", L"HintDlg"}));

    Open();
    const std::wstring endless(200'000, L'a');
    // Even a text of 200,000 characters must leave a box that Escape can close, and a box with
    // only Ok then answers "cancel".
    Standin::PostTask([&] { Press(VK_ESCAPE); });
    EXPECT_EQ(Call(L"HintDlg", L"title", endless.c_str(), L"", L"Ok"), L"cancel");
}

TEST_P(HostMethodsTest, ReachTheHandlers) {
    // Drops the notices of opening, so that the last check sees only those from the calls below.
    Heard();
    EXPECT_EQ(Call(L"CallHandler", L"getCookies", L"{}"), L"{\"code\":-1,\"msg\":\"not implement\"}");
    EXPECT_EQ(Call(L"CallHandler"), L"none");
    EXPECT_EQ(Call(L"CallHandler", 1), L"none");
    const std::wstring notFound = L"{\"code\":-1,\"msg\":\"not found\"}";
    EXPECT_EQ(Call(L"GetObject"), m_useWebView2 ? notFound : L"none");
    // CallHandler cannot be reached through itself in either browser.
    EXPECT_EQ(Call(L"CallHandler", L"CallHandler", L"GetVersion"), notFound);
    // Only WebView2 reaches host methods through CallHandler; the Framework browser knows them by
    // direct call alone.
    EXPECT_EQ(Call(L"CallHandler", L"GetVersion"), m_useWebView2 ? L"#1100" : notFound);
    EXPECT_EQ(Call(L"CallHandler", L"OnReady"), m_useWebView2 ? L"none" : L"{\"code\":0}");
    Call(L"Close");
    // Both owners hear of the page being ready, but only WebView2's hears the close.
    EXPECT_EQ(Heard(), m_useWebView2 ? (Texts{L"ready", L"close"}) : Texts{L"ready"});
}

// Has no SetUp that opens a page, because the libraries must be gone before the browser is
// created.
class HostMethodsWithoutClientTest : public BothBrowsersTest {};
IN_BOTH_BROWSERS(HostMethodsWithoutClientTest);

TEST_P(HostMethodsWithoutClientTest, AnswerNothingOrTheirFlag) {
    for (const wchar_t* library : {L"Nexa.dll", L"Userbox.dll", L"Larder.dll"}) Standin::UnregisterModule(library);
    Open();
    // Methods that need the client's answer give no reply at all, while those below still print a
    // flag or a number. OpenMiniPay even prints "succeeded", though the last check finds nothing
    // opened.
    for (const wchar_t* method : {L"GetVersion", L"GetMyData", L"LoginZelvan", L"OpenZelvan"}) EXPECT_EQ(Call(method), L"none");
    EXPECT_EQ(Call(L"OpenMiniPay", L"u"), L"succeeded");
    EXPECT_EQ(Call(L"AddObserver", L"news"), L"failed");
    EXPECT_EQ(Call(L"NotifyObservers", L"news", L""), L"failed");
    EXPECT_EQ(Call(L"GetBucketId"), L"#0");
    EXPECT_EQ(Take(L"OpenZelvan"), Texts{});
}

}  // namespace
