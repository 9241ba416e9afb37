// The window of the web service's quote page.
#include "Client/Mercato/Mercato.h"
#include "Client/Pages/WebPage.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/HubTopics.h"
#include "Tests/Orvion/ZelvanPlayerDlg/DialogueEdit/QuoteTest.h"
#include "Windows/Process.h"

namespace {

using Standin::TakeRecords;

class QuotePageTest : public QuoteTest {
protected:
    static constexpr const wchar_t* kWindow = L"DialogueWebBrowserWnd";

    QuotePageTest() {
        Standin::SetAnswer(L"UrlWhiteList", L"q.test");
        for (const wchar_t* name : {L"onDialogueDownloadResult", L"OnMainProcessTopWindowChange", L"NewModalWindow"})
            m_hub.On(name, [this](const CString& value) { m_heard.push_back(value.Str()); });
    }
    void OpenPage() {
        if (!IsPlaying()) Play(kVideo);
        NotifyHub(L"OnOpenDialogueWebBrowser", L"https://q.test/page");
        Advance(500);
        m_page = Standin::FindWebView(L"q.test/page");
        ASSERT_TRUE(m_page);
        m_page->Call(L"OnReady");
        Advance(1);
    }
    HWND Handle() {
        HWND handle{};
        Find(kWindow)->GetHwnd(&handle);
        return handle;
    }
    SIZE Size() { return {Width(RectOf(kWindow)), Height(RectOf(kWindow))}; }

    CComPtr<WebView> m_page;
    Texts m_heard;
    HubTopics m_hub;
};

TEST_IN_BOTH_PLAYERS(QuotePageTest, ThePlayRestsWhileThePageIsOpen) {
    const std::pair<const wchar_t*, std::function<void()>> closings[] = {
        {L"2|cmd=190&actionid=418", [&] { Click(L"btn_close"); }},
        {L"2|cmd=190&actionid=419", [&] { m_page->Call(L"Close"); }},
        {nullptr, [&] { m_page->Call(L"ChangeSize", -30, 100); }},
    };
    for (const auto& [report, close] : closings) {
        OpenPage();
        EXPECT_FALSE(IsPlaying());
        EXPECT_EQ(Size(), (SIZE{650, 513}));
        EXPECT_EQ(GetFocus(), PlayerWindow());
        close();
        EXPECT_TRUE(IsAbsent(kWindow));
        EXPECT_TRUE(IsPlaying());
        if (report) {
            EXPECT_THAT(TakeRecords(L"ReportItem"), Contains(report));
        }
    }
    EXPECT_THAT(m_heard, Contains(L"commonactivitypopdlg"));
}

TEST_IN_BOTH_PLAYERS(QuotePageTest, ThePlayGoesOnUntilThereIsSomethingToSee) {
    Play(kVideo);
    for (const wchar_t* refused : {L"file:///page", L"javascript:0"}) {
        NotifyHub(L"OnOpenDialogueWebBrowser", refused);
        Advance(500);
        EXPECT_TRUE(IsPlaying());
    }
    Standin::SetAnswer(L"WebLoadMs", 5000);
    NotifyHub(L"OnOpenDialogueWebBrowser", L"https://q.test/page");
    Advance(4000);
    EXPECT_TRUE(IsAbsent(kWindow) && IsPlaying());
    Standin::SetAnswer(L"WebLoadMs", 0);
    NotifyHub(L"OnOpenDialogueWebBrowser", L"https://q.invalid/page");
    Advance(500);
    EXPECT_TRUE(IsShown(kWindow) && !IsPlaying()) << "the failure page can be closed";
    Click(L"btn_close");
    EXPECT_TRUE(IsPlaying());
}

TEST_F(QuotePageTest, ThePageHidesWithThePlayer) {
    OpenPage();
    m_client.model->SetHostHidden(TRUE);
    m_page->Call(L"ChangeSize", 370, 267);
    Advance(1);
    EXPECT_FALSE(IsShown(kWindow));
    m_client.model->SetHostHidden(FALSE);
    EXPECT_TRUE(IsShown(kWindow));
}

TEST_F(QuotePageTest, ThePageShapesItsWindow) {
    OpenPage();
    m_page->Call(L"ChangeSize", 370, 267);
    m_page->Call(L"ChangeSize", L"1", 1);
    EXPECT_EQ(Size(), (SIZE{400, 300}));
    EXPECT_NEAR(CenterOf(kWindow).x, CenterOf(L"PlayerMainContainerWrapper").x, 1);
    EXPECT_NEAR(CenterOf(kWindow).y, CenterOf(L"PlayerMainContainerWrapper").y, 1);

    const RECT before = RectOf(kWindow);
    for (const POINT grip : {POINT{60, 30}, POINT{200, 100}, POINT{200, 30}})  // only the last is in the band
        Drag(POINT{before.left + grip.x, before.top + grip.y}, POINT{before.left + grip.x + 7, before.top + grip.y});
    EXPECT_EQ(RectOf(kWindow).left, before.left + 7);

    for (const wchar_t* title : {L"%E5%B1%B1", L"", L"%FF"}) EXPECT_EQ(m_page->Call(L"ChangeTitle", title).boolVal, VARIANT_TRUE);
    EXPECT_EQ(Standin::GetWindowState(Handle()).title, L"山");
    m_page->Call(L"HideCloseBtn");
    m_page->Call(L"Hide");
    EXPECT_TRUE(IsShown(kWindow) && !IsShown(L"btn_close"));
    m_page->Call(L"ChangeSize", INT_MAX, INT_MAX);
    EXPECT_EQ(RectOf(kWindow), base::GetWindowWorkArea(PlayerWindow()));
}

TEST_F(QuotePageTest, ThePageStaysOnTheScreen) {
    Play(kVideo);
    const RECT screen = base::GetWindowWorkArea(PlayerWindow());
    SetWindowPos(PlayerWindow(), nullptr, screen.right - 100, screen.bottom - 100, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    OpenPage();
    EXPECT_EQ(RectOf(kWindow), (RECT{screen.right - 650, screen.bottom - 513, screen.right, screen.bottom}));
}

TEST_F(QuotePageTest, TheEditorOpensInFrontOfThePage) {
    Open();
    Click(L"Btn_Close");  // its window stays, and is older than the page's
    OpenPage();
    m_page->Call(L"OpenDialogueDlg");
    EXPECT_EQ(WindowFromPoint(CenterOf(kWindow)), ZV_GetPlayerSubWindow(PlayerSubWindow::QuoteEditor));
}

TEST_F(QuotePageTest, ThePageReachesTheClient) {
    OpenPage();
    for (const auto& [id, isCurrent] : {std::pair{L"c1", true}, {L"a0012", true}, {L"C1", false}, {L"", false}})
        EXPECT_EQ(m_page->Call(L"CompareCid", id).boolVal != VARIANT_FALSE, isCurrent) << ToUtf8(id);

    m_page->Call(L"ActivitySuccess");
    HKEY key{};
    ASSERT_EQ(RegOpenKeyExW(HKEY_CURRENT_USER, L"Software\\Zelvan\\other", 0, KEY_READ, &key), ERROR_SUCCESS);
    DWORD value = 1, size = sizeof value;
    RegQueryValueExW(key, L"installfirstrun", nullptr, nullptr, reinterpret_cast<BYTE*>(&value), &size);
    RegCloseKey(key);
    EXPECT_EQ(value, 0);

    m_page->Call(L"OpenDialogueDlg");
    EXPECT_TRUE(IsShown(L"DialogueEditWindow"));
    m_page->Call(L"login");
    m_page->Call(L"PlayVid", L"zelvan%3A%2F%2Fsso%2Fvid%3Db1");
    EXPECT_TRUE(IsAbsent(kWindow));
    EXPECT_THAT(TakeRecords(L"OpenZelvan"), ElementsAre(L"zelvan://sso/login=1&parent=main", L"zelvan://sso/vid=b1"));
}

TEST_F(QuotePageTest, ItEndsWithItsVideoAndWithThePlayer) {
    OpenPage();
    Play(L"zelvan://sso/vid=other");
    EXPECT_TRUE(IsAbsent(kWindow));
    OpenPage();
    m_client.model->Close();
    EXPECT_TRUE(IsAbsent(kWindow));
}

TEST_F(QuotePageTest, ADownloadGoesWhereTheUserSays) {
    OpenPage();
    const std::wstring folder = GetAppDataPath().Str();
    const std::tuple<const wchar_t*, DWORD, const wchar_t*> names[] = {
        {L"a.gif", 1, L"a.gif.jpg"}, {L"b", 2, L"b.png"}, {L"c", 3, L"c.bmp"}, {L"d.png", 3, L"d.png"}};
    m_heard.clear();
    for (const auto& [chosen, filter, saved] : names) {
        Standin::AnswerDialog({.path = folder + chosen, .filter = filter});
        m_page->Call(L"DownloadDialogue", L"https%3A%2F%2Fq.test%2Fstill%2F4");
        Advance(100);
        EXPECT_EQ(ReadWholeFile((folder + saved).c_str()), Screenshot(4)) << ToUtf8(saved);
    }
    m_page->Call(L"DownloadDialogue", L"https://q.test/still/4");  // cancelled
    Advance(100);
    EXPECT_EQ(m_heard, Texts(4, LR"({"result":1})"));

    // The dialog asks again about a name that gets an ending, and here it is cancelled then.
    ReplaceWholeFile((folder + L"old.jpg").c_str(), "old");
    Standin::AnswerDialog({.path = folder + L"old"});
    m_page->Call(L"DownloadDialogue", L"https://q.test/still/4");
    Advance(100);
    EXPECT_EQ(ReadWholeFile((folder + L"old.jpg").c_str()), "old");
    for (int i = 0; i < 2; ++i) Standin::AnswerDialog({.path = i == 0 ? folder + L"old" : L""});
    m_page->Call(L"DownloadDialogue", L"https://q.test/still/4");
    Advance(100);
    EXPECT_EQ(ReadWholeFile((folder + L"old.jpg").c_str()), Screenshot(4));

    // A failure leaves the old file, and is told also after the window has gone.
    m_heard.clear();
    m_badStills[6].status = 404;
    Standin::AnswerDialog({.path = folder + L"d.png"});
    m_page->Call(L"DownloadDialogue", L"https://q.test/still/6");
    m_page->Call(L"Close");
    std::wstring told;
    m_hub.On(L"NewModalWindow", [&] {
        Standin::PostTask([&] {
            told = TextOf(L"staticContent");
            Click(L"button1");
        });
    });
    Advance(100);
    EXPECT_EQ(told, L"台词下载有误，烦请重试");
    EXPECT_THAT(m_heard, Contains(LR"({"result":0})"));
    EXPECT_EQ(ReadWholeFile((folder + L"d.png").c_str()), Screenshot(4));
}

}  // namespace
