// The web page: its addresses, its handlers and the music client.
#include "Client/Larder/LiveDetail.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Tests/Include/Browser/BrowserTest.h"
#include "Tests/YWZelvan/RightPanel/PanelTest.h"
#include "Windows/Files.h"
#include "Windows/Process.h"
#include "Windows/Shell.h"

namespace {

using Standin::TakeShellWishes;

// Keeps its address at each load.
struct CountedPage final : WebPage {
    static constexpr ElementLayout kLayout{.fillParent = true};
    CountedPage() : WebPage(kLayout) {}
    // The address is recorded before the base class handles the opening, so the record holds what
    // the page was asked to show.
    void OnOpen() override {
        Standin::Record(L"Loaded", {GetUrl()});
        WebPage::OnOpen();
    }
};

// The bool parameter answers both browser switches. Play drives the panel. A page that really
// loads leaves a record for Loaded, while a page that only changes its video leaves a message in
// m_switches. The tests tell the two ways apart by comparing both lists.
class WebPanelTest : public PanelTest, public testing::WithParamInterface<bool> {
protected:
    WebPanelTest() {
        for (const wchar_t* name : {L"IsUseWebView2", L"IsRightPanelBrowserUseWebView2"}) SetAnswer(name, GetParam());
        SetAnswer(L"pc_RightPanel_UsePX", false);
        SetAnswer(L"ServerUrl/URL_PLAYER_DETAIL_PAGE_VOD", L"https://p.example/d?cid=%s&vid=%s");
        Standin::RegisterWebPage<CountedPage>(L"https://");
    }
    // Offline and back online arms a reload that comes about three seconds later, so a caller has
    // to advance the time before it looks.
    static void LoseNetwork() {  // for a moment
        Standin::SetOnline(false);
        Standin::SetOnline(true);
    }
    // Reading empties the list, so each expectation covers just the loads since the previous call.
    std::vector<std::wstring> Loaded() { return TakeRecords(L"Loaded"); }
    template <class... Arguments>
    std::wstring Call(const wchar_t* name, const Arguments&... arguments) {
        return Printed(Standin::FindWebView()->Call(name, arguments...));
    }
    // The video and its live detail must be in place before Play asks for them. Status 2 means
    // running; any other status adds the video as not running.
    void PlayLive(const std::wstring& pid, const wchar_t* page, int status = 2) {
        Standin::AddVideo({.pid = pid, .running = status == 2});
        Standin::SetLiveDetail(pid, {.status = status, .pageUrl = page});
        Play((L"zelvan://sso/pid=" + pid).c_str());
    }

    HubEar m_switches{L"onPlayerVideoWillLoad"};
};
IN_BOTH_BROWSERS(WebPanelTest);

TEST_P(WebPanelTest, AProgrammeLoadsOnceAndItsVideosChangeInPlace) {
    // The first address loads. The second names v2 of the same cid, so it only sends a switch
    // message. The third has a new cid and loads; its vid equals its cid, which counts as no
    // video, so the vid is left empty.
    Play(L"zelvan://sso/cid=c&vid=v1&topid=t");
    Play(kSecond);
    Play(L"zelvan://sso/cid=d&vid=d");
    EXPECT_THAT(Loaded(), ElementsAre(L"https://p.example/d?cid=c&vid=v1&topid=t", L"https://p.example/d?cid=d&vid="));
    EXPECT_THAT(m_switches.values, ElementsAre(LR"({"cid":"c","code":0,"lid":"","type":"vod","vid":"v2"})"));

    // This notice loads the page anew although the programme stays the same.
    Notify(L"OnSwitchQuickVideoToFullVideo");
    EXPECT_EQ(Loaded().size(), 1u);
    LoseNetwork();
    // The reload falls between 2900 and 3100 ms after the network is back.
    Advance(2900);
    EXPECT_THAT(Loaded(), IsEmpty());
    Advance(200);
    EXPECT_EQ(Loaded().size(), 1u);

    // Loaded anew, it shows the video that it had changed to.
    Play(kFirst);
    // This changes v1 to v2 in place and adds no load. The three loads expected below are
    // therefore v1 from the play before, v2 from the network's return and v1 from the notice.
    Play(kSecond);
    LoseNetwork();
    Advance(3000);
    Play(kFirst);
    Notify(L"OnSwitchQuickVideoToFullVideo");
    EXPECT_THAT(Loaded(), ElementsAre(L"https://p.example/d?cid=c&vid=v1", L"https://p.example/d?cid=c&vid=v2",
                                      L"https://p.example/d?cid=c&vid=v1"));

    // Two arguments cannot fill a third %s, and %n is no text. Such a template is not formatted,
    // and the page stays blank.
    SetAnswer(L"ServerUrl/URL_PLAYER_DETAIL_PAGE_VOD", L"https://p.example/%s%s%s%n");
    Play(kFirst);
    EXPECT_EQ(Standin::FindWebView()->GetUrl(), L"about:blank");
}

TEST_P(WebPanelTest, LivePagesOnTheClientsHostChangeInPlaceAndOthersLoad) {
    PlayLive(L"p1", L"https://pages.zelvan.example/1");
    PlayLive(L"p2", L"https://pages.zelvan.example/2");
    EXPECT_THAT(Loaded(), ElementsAre(L"https://pages.zelvan.example/1"));
    EXPECT_THAT(m_switches.values,
                ElementsAre(LR"({"code":0,"pid":"p2","programid":"p2","sid":"","streamid":"","type":"live"})"));
    // Only p1 was loaded, yet the reload must use the address of p2, to which the page had
    // changed.
    LoseNetwork();
    Advance(3000);
    EXPECT_THAT(Loaded(), ElementsAre(L"https://pages.zelvan.example/2"));

    // Once this answer names another host, pages on pages.zelvan.example no longer change in
    // place.
    SetAnswer(L"pc_old_live_right_panel_url_head", L"https://live.example");
    PlayLive(L"p5", L"https://pages.zelvan.example/5");
    EXPECT_THAT(Loaded(), ElementsAre(L"https://pages.zelvan.example/5")) << "the client has named another host";

    Play(kFirst);
    // Drops the load of the programme page, so that the next expectation sees p3 alone.
    Loaded();
    PlayLive(L"p3", L"https://other.example/3", /*not begun*/ 1);
    // For a programme that has not begun, the flag loads the same address a second time.
    Notify(L"SetMatchScoreLiveFlag");
    EXPECT_THAT(Loaded(), ElementsAre(L"https://other.example/3", L"https://other.example/3"));
    for (const wchar_t* useless : {L"", L"file:///page", L"javascript:0"}) {
        PlayLive(L"p4", useless);
        EXPECT_EQ(Standin::FindWebView()->GetUrl(), L"about:blank");
        // Going back to a real page makes each round start away from about:blank, or the next
        // check would pass without any change.
        PlayLive(L"p3", L"https://other.example/3");
    }
}

TEST_P(WebPanelTest, ALivePageThatTakesTooLongIsOpenedOnceMore) {
    // A load takes 50 seconds and is begun anew after 35, so it ends at 35 + 50 = 85 seconds:
    // nothing at 84, one load at 86. Another restart at 70 would put the end off to 120.
    SetAnswer(L"WebLoadMs", 50'000);
    PlayLive(L"p", L"https://live.example/", 1);
    Advance(84'000);
    EXPECT_THAT(Loaded(), IsEmpty()) << "it began anew after 35 seconds";
    Advance(2000);
    EXPECT_EQ(Loaded().size(), 1u);

    SetAnswer(L"WebLoadMs", 0);
    PlayLive(L"q", L"https://live.example/q", 1);
    // Forty seconds pass the limit of 35, so a finished load must have called off its restart.
    Advance(40'000);
    EXPECT_EQ(Loaded().size(), 1u);
}

TEST_P(WebPanelTest, HandlersReachTheClient) {
    constexpr const wchar_t* kDone = LR"({"code":0})";
    // Two plays in a row give getPrevid its answer, v1.
    Play(kFirst);
    Play(kSecond);
    // Each row gives the call, its reply, the record to read and what must be in it. An empty list
    // means that nothing was passed on. Broken JSON still sends setNextVid with empty fields, but
    // stops setPageStyle.
    const struct {
        const wchar_t *name, *argument, *reply, *record;
        std::vector<std::wstring> kept;
    } calls[] = {
        {L"setNextVid", LR"({"vid":"v3","title":"三","imgUrl":"u"})", kDone, L"SetNextVideo", {L"main|c|v3|三|u|"}},
        {L"setNextVid", L"{", kDone, L"SetNextVideo", {L"main|c||||"}},
        {L"setPageStyle", LR"({"vid":"v2","pageStyle":"8255737"})", kDone, L"SetPureVersion", {L"main|v2|1"}},
        {L"setPageStyle", LR"({"vid":"v2","pageStyle":[]})", kDone, L"SetPureVersion", {L"main|v2|0"}},
        {L"setPageStyle", L"{", kDone, L"SetPureVersion", {}},
        {L"setLoadingTimeCost", LR"({"time":120})", kDone, L"SetLoadingTime", {L"main|120"}},
        {L"setVideoDetail", L"{}", kDone, L"SetVideoDetail", {}},
        {L"changeVid", LR"({"vid":"v9"})", kDone, L"OpenZelvan", {}},
        {L"setCurrentVid", LR"({"vid":"v9"})", kDone, L"OpenZelvan", {}},
        {L"setCaptionKey", LR"({"captionKey":"k"})", L"k", L"", {}},
        {L"getPrevid", L"", L"v1", L"", {}},
    };
    for (const auto& [name, argument, reply, record, kept] : calls) {
        EXPECT_EQ(Call(L"CallHandler", name, argument), reply) << ToUtf8(name);
        EXPECT_EQ(TakeRecords(record), kept) << ToUtf8(name);
    }
    EXPECT_EQ(business::GetCommonInfo(L"CaptionKey"), L"k");
    // A number in place of the text argument gets no answer.
    EXPECT_EQ(Call(L"CallHandler", L"setNextVid", 7), L"none");
    EXPECT_NE(Call(L"CallHandler", L"getLoginStatus", L"{}"), L"none") << "the browser's own handlers go on";

    HubEar dialogue(L"OnOpenDialogueWebBrowser");
    // The address comes percent-encoded and is published decoded. The second call passes a number
    // and publishes nothing.
    Call(L"OpenDialogueWebBrowser", L"https%3A%2F%2Fq.example");
    Call(L"OpenDialogueWebBrowser", 1);
    EXPECT_THAT(dialogue.values, ElementsAre(L"https://q.example"));
}

TEST_P(WebPanelTest, APageWithoutAVideoNamesOneOnce) {
    // The vid equals the cid, so no video is named yet. That is why setVideoDetail and the first
    // changeVid get through here, while the table above expects nothing from them.
    Play(L"zelvan://sso/cid=c&vid=c&start=5");
    Call(L"CallHandler", L"setVideoDetail", L"{}");
    EXPECT_THAT(TakeRecords(L"SetVideoDetail"), ElementsAre(L"{}"));
    // The & and = are encoded, so the whole text remains one vid and adds no parameter. The start
    // of 5 is kept, and the later v2 opens nothing.
    Call(L"CallHandler", L"changeVid", LR"({"vid":"v&command=1"})");
    Call(L"CallHandler", L"changeVid", LR"({"vid":"v2"})");
    EXPECT_THAT(TakeRecords(L"OpenZelvan"), ElementsAre(L"zelvan://sso/cid=c&vid=v%26command%3D1&start=5"));
}

TEST_P(WebPanelTest, OnlyTheSecondBrowsersNewWindowEndsFullScreen) {
    Play(kFirst);
    Execute(CommandId::FullScreen);
    Standin::FindWebView()->OpenWindow(L"https://other.example/");
    EXPECT_EQ(IsFullScreen(), !GetParam());
}

TEST_P(WebPanelTest, TheMusicClientIsDownloadedOnlyAfterAYes) {
    Standin::SetProgramPath(GetAppDataPath() + L"Zelvan.exe");
    for (const wchar_t* program : {L"TunoraDownloader.exe", L"Tallyrun.exe"})
        base::WriteFileToString(base::GetExeFolder() + program, "");
    HubEar modal(L"NewModalWindow");
    Play(kFirst);
    const auto answer = [&](Target button) {
        // The message box is modal and Call returns only after it closes, so the click has to be
        // posted beforehand.
        Standin::PostTask([=, this] {
            EXPECT_EQ(TextOf(L"static_content"), L"a b");
            EXPECT_EQ(TextOf(L"btn_ok"), L"下载客户端");
            Click(button);
        });
        Call(L"WatchOnZelvan", L"title", L"a%20b");
        return TakeShellWishes();
    };
    EXPECT_THAT(answer(L"btn_cancel"), IsEmpty());
    EXPECT_THAT(answer(L"btn_ok"), ElementsAre(testing::EndsWith(L"TunoraDownloader.exe|-name Tunoramvsp -channelid 14"),
                                               testing::HasSubstr(L"Tallyrun.exe|sortaid=ze900002800&token=")));
    // Without the downloader a yes still starts the other program.
    DeleteFileW(base::GetExeFolder() + L"TunoraDownloader.exe");
    EXPECT_THAT(answer(L"btn_ok"), ElementsAre(testing::HasSubstr(L"Tallyrun.exe|")));

    // No text, a number as the text, or the app pack each prevent the box. Its three openings all
    // come from the answers above.
    Call(L"WatchOnZelvan", L"title");
    Call(L"WatchOnZelvan", L"title", 5);
    SetAnswer(L"IsPortingAppPack", true);
    Call(L"WatchOnZelvan", L"title", L"text");
    EXPECT_THAT(modal.values, ElementsAre(L"MessageBox", L"MessageBox", L"MessageBox"));
}

TEST_P(WebPanelTest, TheInstalledMusicClientGetsAddressesButNoPrograms) {
    const CString folder = GetAppDataPath() + L"music";
    base::CreateAllDirectory(folder);
    base::WriteFileToString(folder + L"\\Tunora.exe", "");
    HKEY key{};
    RegCreateKeyExW(HKEY_LOCAL_MACHINE, L"SOFTWARE\\Quenlo\\Tunora", 0, nullptr, 0, KEY_WRITE, nullptr, &key, nullptr);
    // The size is in bytes and includes the closing null, hence the + 1 and the factor.
    RegSetValueExW(key, L"Install", 0, REG_SZ, reinterpret_cast<const BYTE*>(folder.GetString()),
                   (folder.GetLength() + 1) * sizeof(wchar_t));
    RegCloseKey(key);
    Play(kFirst);

    // Only the tunora: and https: addresses are opened, and they stay encoded as given. A path, a
    // file: address, a bare program name and an empty text open nothing.
    for (const wchar_t* address :
         {L"tunora:a%22%20--run=%22b", L"C:\\evil.exe", L"file:///etc/passwd", L"tunora.exe", L"", L"https://m.example"})
        Call(L"WatchOnZelvan", L"", L"", address);
    // With no address argument at all, the installed client itself is started. An empty address,
    // as in the loop, does not do that.
    Call(L"WatchOnZelvan", L"", L"");
    EXPECT_THAT(TakeShellWishes(), ElementsAre(L"open|tunora:a%22%20--run=%22b|", L"open|https://m.example|",
                                               testing::EndsWith(L"music\\Tunora.exe|")));

    Standin::FindWebView()->GoTo(L"https://other.example/");
    Advance(0);
    EXPECT_EQ(Call(L"WatchOnZelvan", L"", L"", L"https://m.example"), L"none");
    EXPECT_THAT(TakeShellWishes(), IsEmpty()) << "for a foreign site";
}

}  // namespace
