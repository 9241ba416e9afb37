// The page with recommendations at the end of a video.
#include "Client/Keyway/Control.h"
#include "Client/LQDataPlugin/HotUpdate.h"
#include "Client/Plexa/Control.h"
#include "Host/Examples/World.h"
#include "Src/Include/Player/PlayerEndPage.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

using Standin::SetAnswer;
using testing::HasSubstr;

namespace {

// Narrow text, because FindScriptPage and FailScriptPage take it as it is; UpdatePackage wants it
// wide, hence the FromUtf8 there.
constexpr const char* kPackage = "end-recommand";

// The fixture knows a video of two seconds, so that an end is reached quickly. PlayToEnd runs past
// that end, and ShowPage goes on from there by playing the part of the script page, which reports
// through a native call that its request succeeded. A test that wants another outcome makes the
// page fail or calls the other native function itself.
class EndPageTest : public PlayerTest {
protected:
    EndPageTest() {
        SetAnswer(L"Delivered/Setup/AutoNext", 0);
        Standin::AddVideo({.vid = L"short", .cid = L"album", .duration = 2});
    }
    // Durations are in seconds and Advance counts milliseconds, so 3000 outlasts the 2 seconds of
    // the video.
    void PlayToEnd(const std::wstring& more = {}) {
        Play((L"zelvan://sso/cid=album&vid=short" + more).c_str());
        Advance(3000);
    }
    // The package must be able to load, since the page found is used at once. It is returned so
    // that a test can let it report again later.
    CComPtr<Standin::PlayedPage> ShowPage() {
        PlayToEnd();
        const auto page = Standin::FindScriptPage(kPackage);
        page->Native("OnRequestSuccess");
        EXPECT_TRUE(IsShown(L"EndRecommend"));
        return page;
    }
};

TEST_IN_BOTH_PLAYERS(EndPageTest, ATileOfTheExamplePagePlaysItsVideo) {
    BuildExampleWorld();
    PlayToEnd();
    EXPECT_FALSE(IsShown(L"playerBG"));
    // The records are taken before the click, so the exposure belongs to the page's appearance and
    // not to the tile.
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"), Contains(L"player||||exposure|end_recommand"));
    Click(L"end_f0002");
    Advance(300);
    EXPECT_EQ(FindPlayerWindow()->GetProgram().programId, L"f0002");
    EXPECT_TRUE(IsPlaying());
    EXPECT_FALSE(IsShown(L"EndRecommend"));
}

// The player goes away while the page is up but still without its answer. What arrives later must
// not bring the page back or touch the destroyed player.
TEST_F(EndPageTest, TheHostEndsThePlayerBeforeTheExamplePageHasItsFilms) {
    BuildExampleWorld();
    Play(L"zelvan://sso/cid=album&vid=short");
    // Queued before the last Play, so that it can run while that call is still busy with the
    // missing file. It steps time by 50 ms until the page reports its exposure, destroys the
    // player 50 ms later, and leaves a second for late answers.
    Standin::PostTask([&] {
        while (!testing::Value(TakeRecords(L"ReportClickExposure"), Contains(HasSubstr(L"end_recommand")))) Advance(50);
        Advance(50);
        m_client.model->Destroy();
        Advance(1000);
        EXPECT_TRUE(IsAbsent(L"EndRecommend"));
    });
    m_client.Play(L"zelvan://playlocal/file=C:\\nowhere.mp4");
}

// Each hash starts with the seed, and every UTF-16 unit makes it hash * factor + unit. For "ab": 1
// * 10 + 97 = 107, then 107 * 10 + 98 = 1168. The second credential is a surrogate pair: 1 * 10 +
// 55357 = 55367, then 55367 * 10 + 56832 = 610502. Going over UTF-8 bytes or whole code points
// would give other numbers.
TEST_F(EndPageTest, ThePageLearnsTheVideoAndOnlyHashesOfTheLogin) {
    SetAnswer(L"Delivered/Deployment/CredentialSeed", 1);
    SetAnswer(L"Delivered/Deployment/CredentialFactor", 10);
    SetAnswer(L"GetFirstCredential", L"ab");
    SetAnswer(L"GetSecondCredential", L"\U0001F600");
    SetAnswer(L"XJ_GetVersionDescription", L"1.2");
    Standin::LogIn({.vuid = L"1"});
    PlayToEnd();
    const auto page = Standin::FindScriptPage(kPackage);
    EXPECT_THAT(page->TakeCalls(),
                ElementsAre(R"(UpdateEndRecommendData({"cid":"album","gactk":"610502","gtk":"1168","guid":")" +
                            ToUtf8(GetUserGuid().Str()) + R"(","gvstk":"1168","version":"1.2","vid":"short"}))"));

    // Without a login these two hashes are a plain 0 and not the hash of an empty text, which
    // would be the seed. The page found before is asked again, so it has to survive the second
    // play.
    Standin::LogOut();
    PlayToEnd();
    EXPECT_THAT(page->TakeCalls("UpdateEndRecommendData"), ElementsAre(HasSubstr(R"("gactk":"0","gtk":"0")")));
}

TEST_F(EndPageTest, ThePictureStaysUnlessThePageHasDataForTheVideoThatEnded) {
    Standin::FailScriptPage(kPackage, 3);
    PlayToEnd();
    EXPECT_TRUE(IsShown(L"playerBG"));
    EXPECT_FALSE(IsShown(L"EndRecommend"));

    // The failure has to be lifted before ShowPage, which expects a page that loads and succeeds.
    Standin::FailScriptPage(kPackage, 0);
    Standin::UpdatePackage(FromUtf8(kPackage), 2);
    const auto page = ShowPage();
    page->Native("OnRequestFail");
    EXPECT_TRUE(IsShown(L"playerBG"));
    EXPECT_FALSE(IsShown(L"EndRecommend"));

    // The success now comes late: another video has begun and been stopped since the page asked.
    // An answer for an earlier end must not cover the picture.
    Play(kVideo);
    FindPlayerWindow()->Execute(CommandId::Stop);
    page->Native("OnRequestSuccess");
    EXPECT_FALSE(IsShown(L"EndRecommend"));
}

TEST_F(EndPageTest, SomeEndsBringNoPage) {
    IPlayerWindow& player = *FindPlayerWindow();
    // Tells whether an end asks for the page, by the report with actionid=390. Earlier reports are
    // thrown away just before the end is fired, so only those of the end count. Firing the event
    // spares playing each video through.
    const auto asksPage = [&](const wchar_t* launchText, const std::function<void()>& beforeEnd) {
        Play(launchText);
        beforeEnd();
        TakeRecords(L"ReportItem");
        FireCtrlEvent(MediaEvent::PlayPhase, {LONG{1}});
        return testing::Value(TakeRecords(L"ReportItem"), Contains(HasSubstr(L"actionid=390")));
    };
    // The same entry makes both cases: "full" brings the page, while the video listed as hidden in
    // it does not.
    Standin::AddVideo({.vid = L"full", .hiddenVideos = {{.vid = L"hidden"}}});
    EXPECT_TRUE(asksPage(L"zelvan://sso/vid=full", [] {}));
    for (const wchar_t* text : {L"zelvan://sso/vid=hidden", L"zelvan://sso/vid=a&loop=1", L"zelvan://sso/vid=b&cidloop=1"})
        EXPECT_FALSE(asksPage(text, [] {})) << ToUtf8(text);

    // The suppression holds for the current play only: the same video asks for the page again
    // further down.
    EXPECT_FALSE(asksPage(kVideo, [&] { player.Find<IPlayerEndPage>()->SuppressEndPage(); }));
    EXPECT_FALSE(asksPage(kVideo, [] { Standin::SetOnline(false); }));
    Standin::SetOnline(true);
    EXPECT_FALSE(asksPage(kVideo, [] { SetAnswer(L"GetForceWebFlag", 1); }));
    SetAnswer(L"GetForceWebFlag", 0);
    EXPECT_FALSE(asksPage(kVideo, [] {
        FireCtrlEvent(MediaEvent::PayPageAfterLogout);
        Standin::LogOut();
    }));
    // The user is still logged out here, so being logged out is not enough to keep the page away.
    // It takes the pay event during the same play as well, and a login after that event lifts it
    // again.
    EXPECT_TRUE(asksPage(kVideo, [] {})) << "no pay mask has come";
    EXPECT_TRUE(asksPage(kVideo, [] {
        FireCtrlEvent(MediaEvent::PayPageAfterLogout);
        Standin::LogIn({.vuid = L"1"});
    }));
    EXPECT_FALSE(asksPage(kVideo, [&] { player.SetCover(&Covers::payMask, true); }));
    EXPECT_TRUE(asksPage(kVideo, [&] { player.SetCover(&Covers::payMask, false); }));
}

TEST_F(EndPageTest, StandsInTheMiddleOfTheVideo) {
    ShowPage();
    // The page keeps a fixed height and a margin at both sides. In a video of 701 by 421 the large
    // form is 701 - 2 * 60 = 581 wide and begins 421 / 2 - 320 / 2 = 50 below the video's top.
    // Integer division is part of the expectation.
    const auto expectPlace = [&](LONG side, LONG height, LONG lower) {
        const RECT video = RectOf(L"PlayerContainer");
        const LONG top = video.top + Height(video) / 2 - height / 2 + lower;
        EXPECT_EQ(RectOf(L"EndRecommend"), (RECT{video.left + side, top, video.right - side, top + height}));
    };
    // The large form needs more than 700 in width and more than 420 in height; each small case
    // misses one of the two by a single pixel.
    for (const auto& [video, isLarge] : {std::pair{SIZE{700, 421}, false}, {{701, 421}, true}, {{701, 420}, false}}) {
        const RECT window = PlayerRect(), now = RectOf(L"PlayerContainer");
        // Only the window can be sized, so the difference between window and video is measured
        // anew each time and added to the wanted video size.
        SetWindowPos(PlayerWindow(), nullptr, 50, 50, Width(window) - Width(now) + video.cx,
                     Height(window) - Height(now) + video.cy, SWP_NOZORDER);
        isLarge ? expectPlace(60, 320, 0) : expectPlace(30, 175, 0);
    }
    FindPlayerWindow()->Execute(CommandId::FullScreen);
    Advance(100);
    expectPlace(60, 320, 20);
}

TEST_F(EndPageTest, ComesBackWithAHiddenPlayerAndNotWithAClosedOne) {
    ShowPage();
    m_client.model->SetPlayerHidden(TRUE);
    m_client.model->SetPlayerHidden(FALSE);
    EXPECT_TRUE(IsShown(L"EndRecommend"));

    // Unlike hiding, each of these ends the page for good, so showing the player again does not
    // bring it back. ShowPage runs in each round because the round before has removed the page.
    const std::function<void()> leaves[] = {
        [&] { m_client.model->Show(FALSE); },
        [] { FindPlayerWindow()->CloseByUser(); },
        [] { FindPlayerWindow()->Execute(CommandId::PlayPause); },
    };
    for (const auto& leave : leaves) {
        ShowPage();
        leave();
        Advance(300);
        m_client.model->Show(TRUE);
        EXPECT_FALSE(IsShown(L"EndRecommend"));
    }
}

}  // namespace
