#include "Client/Mercato/Mercato.h"
#include "Client/Plexa/Control.h"
#include "Tests/Orvion/paymask/PagesOverPlayerTest.h"

namespace {

constexpr const char* kPackage = "series-recommand";
constexpr const wchar_t* kFloat = L"SeriesRecommend";

class SeriesRecommendTest : public PagesOverPlayerTest {
protected:
    SeriesRecommendTest() { Resize(1400); }
    void Recommend(const wchar_t* data = L"data") {
        NotifyHub(L"OpenSeriesRecommend", data);
        Advance(200);
    }
};

TEST_IN_BOTH_PLAYERS(SeriesRecommendTest, ShowsItsDataAboveTheBar) {
    Play(kFirstEpisode);
    Recommend(L"first");
    Recommend(L"second");
    EXPECT_EQ(TextOf(L"SeriesText"), L"first");
    const bool highQuality = business::UseHighQualityPlayer();
    const RECT corner{-324, -240, -16, -16};
    EXPECT_EQ(RectOf(kFloat), Moved(corner, View().video.right, View().video.bottom - (highQuality ? 125 : 0)));
    EnterFullScreen();
    EXPECT_EQ(RectOf(kFloat), Moved(corner, MonitorRect().right, MonitorRect().bottom - (highQuality ? 125 : 60)));
    const auto page = Standin::FindScriptPage(kPackage);
    EXPECT_EQ(page->GetBridgeName(), "seriesRecommend");
    EXPECT_EQ(page->TakeCalls("setFullScreen").back(), "setFullScreen(true)");

    Click(L"SeriesClose");
    EXPECT_TRUE(IsAbsent(kFloat));
    EXPECT_TRUE(page->IsClosed());
    Recommend(L"third");
    EXPECT_EQ(TextOf(L"SeriesText"), L"third");
}

TEST_F(SeriesRecommendTest, GivesWay) {
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"asked", [] { NotifyHub(L"CloseSeriesRecommend"); }},
        {"pause", [&] { m_media->Pause(); }},
        {"stop", [&] { m_media->ExecuteCommand(CommandId::Stop); }},
        {"a popup of the bar", [&] { Hover(L"btnVolume"); }},
        {"a page bar's more popup", [] { NotifyHub(L"MouseOverBtnMore", L"600,200,620,220"); }},
        {"hidden", [&] { m_client.model->SetHostHidden(TRUE), m_client.model->SetHostHidden(FALSE); }},
        {"too small", [&] { Resize(760), Resize(1400); }},
        {"mini mode", [&] { Click(L"Btn_MiniMode"), Recommend(); }},
    };
    for (const auto& [what, step] : cases) {
        Hover(POINT{});
        Play(kFirstEpisode);
        m_media->Play();
        Recommend();
        ASSERT_TRUE(IsShown(kFloat)) << what;
        step();
        Advance(500);
        EXPECT_TRUE(IsAbsent(kFloat)) << what;
    }
}

TEST_F(SeriesRecommendTest, ComesOnlyToTheClientsTopWindowAndWhatPlays) {
    Play(kFirstEpisode);
    m_media->ExecuteCommand(CommandId::Stop);
    Recommend();
    EXPECT_TRUE(IsAbsent(kFloat));
    Play(kFirstEpisode);
    business::SetZelvanTopWindow(nullptr);
    Recommend();
    EXPECT_TRUE(IsAbsent(kFloat));
}

TEST_F(SeriesRecommendTest, LoadsAFailedPageOnceMore) {
    Play(kFirstEpisode);
    Standin::FailScriptPage(kPackage, 1);
    Recommend();
    EXPECT_TRUE(IsAbsent(kFloat));
    NotifyHub(L"CloseSeriesRecommend");

    NotifyHub(L"OpenSeriesRecommend", L"again");
    Standin::PostTask([] { Standin::FailScriptPage(kPackage, 0); });  // between the two loads
    Advance(200);
    EXPECT_TRUE(IsShown(L"SeriesText"));
}

}  // namespace
