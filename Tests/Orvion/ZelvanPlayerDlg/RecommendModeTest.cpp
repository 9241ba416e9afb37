// The tiles around a video that was made small.
#include "Client/LQ/Servers.h"
#include "Client/Larder/EndRecommendations.h"
#include "Client/Mercato/Mercato.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWWindow.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"
#include "Tests/SolidPicture.h"

using namespace ENDRECOMEND;
using enum EndRecomendColumnType;
using testing::HasSubstr;
using testing::SizeIs;

namespace {

using Texts = std::vector<std::wstring>;

// Fills the recommendation columns before a test plays anything. The tests then change single
// videos, enter the mode through the real button and read the tiles back by their element names.
class RecommendModeTest : public BarTest {
protected:
    // The videos are called b0, b1, ... r0, ... and g0, ...
    RecommendModeTest() {
        for (const auto type : {Blooper, Ranking, Recomend}) {
            auto& column = m_data.columns[static_cast<int>(type)] =
                std::make_shared<EndRecomendColumnData>(EndRecomendColumnData{type});
            for (int i = 0; i < 30; ++i) {
                // The enum value picks the letter, so this relies on Blooper, Ranking and Recomend
                // being 0, 1 and 2. Ranking with i = 4 gives r4.
                const std::wstring id = L"brg"[static_cast<int>(type)] + std::to_wstring(i);
                // Only the bloopers belong to the album that is played. A click on a tile of
                // another column therefore leads to another album.
                column->vecData.push_back(std::make_shared<EndRecomendVideoData>(
                    EndRecomendVideoData{.vid = id, .cid = type == Blooper ? L"album" : L"other", .title = id}));
            }
        }
        // The columns are shared pointers, so a later change through Video() reaches the
        // registered data too. Replacing a whole column needs another registration.
        Standin::SetEndRecommendations(L"album", m_data);
    }
    EndRecomendVideoData& Video(EndRecomendColumnType type, int index) {
        return *m_data.columns[static_cast<int>(type)]->vecData[index];
    }

    void Preload() {
        CQJYWWindow::DispatchFrameCommand(FindPlayerWindow()->GetFrameworkWindow(), FrameCommand::PreloadRecommendations, 0, 0);
    }
    // Sets the outer window so that the video gets the wanted size: what the window has beyond its
    // video is kept and the size is added. With a window 40 wider than its video, 1140 gives 1180.
    // This holds as long as that surplus does not depend on the size.
    void SizeVideo(SIZE size) {
        const RECT window = PlayerRect(), video = FindPlayerWindow()->GetView().video;
        SetWindowPos(PlayerWindow(), nullptr, 0, 0, Width(window) - Width(video) + size.cx,
                     Height(window) - Height(video) + size.cy, SWP_NOZORDER);
    }
    // The order matters. The recommendations are asked for the album that plays, Advance(1) lets
    // the answer come in, and the pointer has to be over the video before the button can be
    // clicked.
    void Enter(LONG height = 790) {
        Play(L"zelvan://sso/cid=album&vid=full");
        SizeVideo({960, height});
        Preload();
        Advance(1);
        MoveOverVideo();
        Click(L"CommendModeBtn");
    }
    bool IsOn() { return Ask<BOOL>(&IOrvionModel::IsEndRecommendShown); }

    // That of a tile that plays ends in a star.
    Texts Titles(const wchar_t* column) {
        // Tiles are numbered from 1, so the count of titles found so far plus one names the next
        // tile. The first missing or hidden tile ends the list; a visible one after a gap would
        // not be seen.
        Texts titles;
        while (const auto tile = Find(FormatText(L"%s_frm_%d", column, titles.size() + 1).c_str())) {
            if (!CQJYWElement<IYWFrame>(tile).IsShown()) break;
            const bool plays = CQJYWElement<IYWFrame>(tile, L"hightlightborder").IsShown();
            titles.push_back(CQJYWStatic(tile, L"textTitle").GetText().Str() + (plays ? L"*" : L""));
        }
        return titles;
    }

    EndRecomendInfoData m_data;
};

TEST_IN_BOTH_PLAYERS(RecommendModeTest, TheButtonShrinksTheVideoAndRestoresIt) {
    Enter();
    const RECT area = FindPlayerWindow()->GetView().video;
    // The small video keeps the upper left corner of the old area. The button is 78 by 32 and lies
    // 10 pixels from its right and lower edges: 380 - 370 and 198 - 188.
    EXPECT_EQ(RectOf(L"PlayerContainer"), (RECT{area.left, area.top, area.left + 380, area.top + 198}));
    EXPECT_EQ(RectOf(L"CommendModeBtn"), (RECT{area.left + 292, area.top + 156, area.left + 370, area.top + 188}));
    EXPECT_EQ(Titles(L"BlooperVideo"), (Texts{L"b0", L"b1", L"b2"}));
    EXPECT_THAT(Titles(L"RankingVideo"), SizeIs(5));
    EXPECT_THAT(Titles(L"RecomendVideo"), SizeIs(10));
    EXPECT_TRUE(IsOn());
    EXPECT_EQ(business::GetCommonInfo(L"EndRecomendStatus"), L"1");
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"),
                IsSupersetOf({HasSubstr(L"|exposure|end_recomend"), HasSubstr(L"|recomend_mode|推荐模式按钮|click|")}));

    // More room goes to the tiles, from 10 to 18, and not to the small video, which stays 380
    // wide.
    SizeVideo({1140, 940});
    EXPECT_EQ(Width(RectOf(L"PlayerContainer")), 380);
    EXPECT_THAT(Titles(L"RecomendVideo"), SizeIs(18));

    Hover(L"RankingVideo_frm_1");
    Advance(6000);
    EXPECT_THAT(TakeRecords(L"SetPopupState"), Contains(L"EndRecommend|1"));
    Click(L"CommendModeBtn");
    EXPECT_EQ(RectOf(L"PlayerContainer"), FindPlayerWindow()->GetView().video);
    EXPECT_FALSE(IsOn());
    EXPECT_EQ(business::GetCommonInfo(L"EndRecomendStatus"), L"0");
    // Exactly two announcements: the change of size in between must not repeat the first.
    EXPECT_THAT(TakeRecords(L"SetEndRecommendShown"), ElementsAre(L"1", L"0"));
    Advance(3000);
    EXPECT_FALSE(IsShown(L"CommendModeBtn"));
}

TEST_IN_HIGH_QUALITY(RecommendModeTest, TheWayBackStaysInASmallPlayerAndOffAPayMask) {
    Enter();
    EXPECT_GE(CQJYWStatic(Find(L"BlooperFrame"), L"ColumnTitle").GetScreenRect().top, RectOf(L"Btn_Close").bottom);
    // This is less than the 380 by 198 of the small video, so a button placed by that size alone
    // would lie outside the player.
    SizeVideo({340, 190});
    Advance(300);
    const RECT button = RectOf(L"CommendModeBtn"), player = PlayerRect();
    EXPECT_TRUE(button.right <= player.right && button.bottom <= player.bottom && button.top >= player.top);
    // The mask hides the button but does not end the mode, as the click after it still has
    // something to switch off.
    FindPlayerWindow()->SetCover(&Covers::payMask, true);
    EXPECT_FALSE(IsShown(L"CommendModeBtn"));
    FindPlayerWindow()->SetCover(&Covers::payMask, false);
    Click(L"CommendModeBtn");
    EXPECT_FALSE(IsOn());
}

TEST_F(RecommendModeTest, TheButtonNeedsDataOfThePresentAlbum) {
    const auto hasButton = [&] { return Advance(300), MoveOverVideo(), !IsAbsent(L"CommendModeBtn"); };
    Play(L"zelvan://sso/cid=album&vid=full");
    EXPECT_FALSE(hasButton());
    Preload();
    // No time passes between the request and the new video, so the answer for the first album
    // arrives while another one plays and must be dropped.
    m_client.Play(L"zelvan://sso/cid=unknown&vid=x");
    EXPECT_FALSE(hasButton()) << "a late answer";
    // Nothing is registered for this album yet, so the request fails. Further down it succeeds
    // with empty data, which must not bring the button either.
    Preload();
    EXPECT_FALSE(hasButton()) << "a failure";
    Standin::SetEndRecommendations(L"unknown", {});
    Preload();
    EXPECT_FALSE(hasButton()) << "nothing to recommend";
}

TEST_F(RecommendModeTest, AsksForAsManyVideosAsTheDesktopHolds) {
    Play(L"zelvan://sso/cid=unknown&vid=x");
    // Only the first element names its type; the braced ones take theirs from it. The first number
    // follows the width, 5 at 950, 7 at 1366 and 10 at 1920, while the second does not fall below
    // 10 even on a desktop 300 high.
    for (const auto& [size, counts] : {std::pair{SIZE{1920, 1080}, L"10|40"}, {{950, 548}, L"5|10"}, {{1366, 300}, L"7|10"}}) {
        const RECT rect{0, 0, size.cx, size.cy};
        Standin::SetMonitors({{rect, rect}});
        Preload();
        EXPECT_THAT(TakeRecords(L"RequestEndRecommendations"), ElementsAre(std::wstring(L"x|unknown|50|") + counts));
    }
}

TEST_IN_BOTH_PLAYERS(RecommendModeTest, ATileOfAnotherAlbumPlaysAndEndsTheMode) {
    // The id holds characters that have a meaning in a launch link. It has to come out as
    // r1%26command%3D1, or the rest of it would be read as a parameter of its own.
    Video(Ranking, 1).vid = L"r1&command=1";
    Enter();
    EXPECT_THAT(TakeRecords(L"ReportItem"),
                Contains(L"12|cmd=1&scene=player&pagename=NewEndRecomend&columnname=排行榜&cid=other&vid=r0"));
    // Tiles count from 1 and videos from 0, so the second tile is Video(Ranking, 1).
    Click(L"RankingVideo_frm_2");
    EXPECT_THAT(TakeRecords(L"OpenZelvan"),
                ElementsAre(HasSubstr(L"sso/cid=other&vid=r1%26command%3D1&playstatisic=scene%3Dplayer")));
    EXPECT_THAT(TakeRecords(L"ReportItem"), Contains(HasSubstr(L"12|cmd=2&vid=r1")));
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"), Contains(HasSubstr(L"|排行榜区域|click|")));
    Advance(300);
    EXPECT_EQ(FindPlayerWindow()->GetProgram().cid, L"other");
    EXPECT_FALSE(IsOn());
    EXPECT_FALSE(IsShown(L"CommendModeBtn"));
}

TEST_F(RecommendModeTest, TheBlooperThatPlaysIsMarkedAndInView) {
    Enter();
    Click(L"BlooperVideo_frm_2");
    Advance(300);
    // The column moves so that the playing video comes first. Near the end it stops with a full
    // set of three: b28 has only b29 after it and so stands in the middle.
    EXPECT_EQ(Titles(L"BlooperVideo"), (Texts{L"b1*", L"b2", L"b3"}));
    // The capital letter is meant: ids are matched without regard to case.
    Play(L"zelvan://sso/cid=album&vid=B28");
    EXPECT_EQ(Titles(L"BlooperVideo"), (Texts{L"b27", L"b28*", L"b29"}));
    Play(L"zelvan://sso/cid=album&vid=next");
    EXPECT_EQ(Titles(L"BlooperVideo"), (Texts{L"b0", L"b1", L"b2"}));

    // The braced list holds its own copy of the pointer to b7, so the video outlives the old
    // contents of the vector. The column shrinks to one video and the next one goes missing
    // altogether, while the mode is on.
    m_data.columns[0]->vecData = {m_data.columns[0]->vecData[7]};
    m_data.columns[1] = nullptr;
    Standin::SetEndRecommendations(L"album", m_data);
    Preload();
    Advance(1);
    EXPECT_EQ(Titles(L"BlooperVideo"), Texts{L"b7"});
    EXPECT_THAT(Titles(L"RankingVideo"), IsEmpty());

    FindPlayerWindow()->CloseByUser();
    EXPECT_FALSE(IsOn());
}

TEST_F(RecommendModeTest, ARowStandsWhereItsTitlesFit) {
    Enter(680);
    EXPECT_THAT(Titles(L"RecomendVideo"), SizeIs(5));
    SizeVideo({960, 700});
    EXPECT_THAT(Titles(L"RecomendVideo"), SizeIs(10));
    // With five tiles in a row, the sixth is the first of the second row. That row appears once
    // its titles fit, even though its subtitles are still cut off by the panel.
    const auto tile = Find(L"RecomendVideo_frm_6");
    const LONG title = CQJYWStatic(tile, L"textTitle").GetScreenRect().bottom, panel = RectOf(L"RecomendFrame").bottom;
    EXPECT_LE(title, panel);
    EXPECT_GT(CQJYWStatic(tile, L"txtSubtitle").GetScreenRect().bottom, panel);
}

TEST_F(RecommendModeTest, ScoresAreSplitAfterTheirLeadingDigits) {
    // Each pair holds a score and the expected large and small text, joined by a bar. With a point
    // the digits before it are large; without one just the first digit is, so 85 gives 8|5. An
    // empty expectation means that no score shows.
    const std::pair<const wchar_t*, const wchar_t*> scores[] = {{L"8.5", L"8|.5"}, {L"12.5", L"12|.5"}, {L"85", L"8|5"},
                                                                {L"100", L"1|00"}, {L"10.0", L""},      {L"0.5", L""},
                                                                {L"9.1分", L""},   {L"", L""}};
    for (size_t i = 0; i < std::size(scores); ++i) Video(Recomend, i).score = scores[i].first;
    Enter();
    for (size_t i = 0; i < std::size(scores); ++i) {
        const auto tile = Find(FormatText(L"RecomendVideo_frm_%d", i + 1).c_str());
        const CQJYWStatic large(tile, L"txtScore1"), small(tile, L"txtScore2");
        EXPECT_EQ(large.IsShown() ? large.GetText() + L"|" + small.GetText() : CString(), scores[i].second);
    }
}

TEST_F(RecommendModeTest, APosterIsAskedForUntilItComesAndStaysWithItsVideo) {
    int requests = 0;
    Standin::Serve("https://posters.example/flaky", [&](const LQ::Request&) {
        // The first two requests fail and the third brings a green picture.
        return ++requests < 3 ? Standin::ServerAnswer{.status = 500} : Standin::ServerAnswer{SolidPicture(0xFF00FF00)};
    });
    Standin::Serve("https://posters.example/slow",
                   [](const LQ::Request&) { return Standin::ServerAnswer{.body = SolidPicture(0xFFFF0000), .delayMs = 2000}; });
    Video(Blooper, 0).picUrl = L"https://posters.example/slow";
    Video(Blooper, 9).picUrl = L"https://posters.example/flaky";
    Enter();
    // The first tile changes from b0 to b9 while the red poster of b0 is still two seconds away.
    // When it arrives it must not land on the tile that now shows b9.
    Play(L"zelvan://sso/cid=album&vid=b9");
    Advance(10000);
    EXPECT_EQ(requests, 2);
    EXPECT_EQ(Video(Blooper, 9).picPath, L"");
    Advance(20000);
    EXPECT_EQ(requests, 3);
    const POINT poster = CenterOf(L"BlooperVideo_frm_1");
    PixelAt(poster);
    Advance(1);
    // Green is the poster of b9. Red would be the late one of b0.
    EXPECT_EQ(PixelAt(poster), 0xFF00FF00);
}

}  // namespace
