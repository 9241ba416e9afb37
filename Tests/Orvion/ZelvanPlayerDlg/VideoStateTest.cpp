// What belongs to one video ends with it, wherever it shows.
#include "Client/Mercato/Mercato.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/World.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuSettingHelper.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

namespace {

constexpr const wchar_t* kFilm = L"zelvan://sso/cid=riverfilm&vid=river_zh";

// Each test plays something, ends or replaces it and checks that nothing of it is left in the bar,
// the covers or the settings.
class VideoStateTest : public BarTest {
protected:
    VideoStateTest() { BuildExampleWorld(); }

    void PlayToTheEnd() {
        // The 100 is a share of the length and not a second: the film, whose middle is near second
        // 2700, is over after this too.
        m_media->Seek(100);
        Advance(2000);
    }
    const wchar_t* Input() { return business::UseHighQualityPlayer() ? L"DanmuEdit" : L"edtBulletCurtain"; }

    const std::wstring m_file = L"zelvan://playlocal/file=" + base::GetModuleFolder().Str() + L"Orvion.dll";
};

TEST_IN_BOTH_PLAYERS(VideoStateTest, SpeedAndEnhancementEndWithTheVideo) {
    // The ways in which a video can end. Each gets a fresh film in the loop below, sped up and
    // enhanced, so that one way cannot hide the failure of another.
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"an episode", [this] { Play(kFirstEpisode); }}, {"a live", [this] { Play(kLive); }},
        {"a file", [this] { Play(m_file.c_str()); }},    {"a stop", [this] { m_media->ExecuteCommand(CommandId::Stop); }},
        {"the end", [this] { PlayToTheEnd(); }},
    };
    for (const auto& [name, end] : ends) {
        SCOPED_TRACE(name);
        Play(kFilm);
        m_media->ExecuteCommand(CommandId::Speed300);
        m_media->SetDefinition(L"fhd", 1, TRUE);
        // At triple speed the comments' lifetime factor is 3. It has to be back at 1 directly
        // after the end, before another video is started to look at the bar.
        EXPECT_EQ(DanmuSettingHelper::Data().lifeTimeFactor, 3);
        end();
        EXPECT_EQ(DanmuSettingHelper::Data().lifeTimeFactor, 1);
        Play(kFirstEpisode);
        MoveOverVideo();
        if (business::UseHighQualityPlayer()) {
            EXPECT_EQ(TextOf(L"Btn_Speed"), L"倍速");
        }
        Hover(L"Btn_PlayConfig");
        Advance(300);
        EXPECT_FALSE(IsChecked(L"btnSupperResolution") || IsEnabled(L"btnSupperResolution"));
        // Takes the pointer off the button and gives the settings popup time to close before the
        // next round.
        Hover(POINT{1, 1});
        Advance(300);
    }
}

TEST_F(VideoStateTest, AVideoMayBeAsLongAsItsNumberAllows) {
    Standin::AddVideo({.vid = L"endless", .duration = INT_MAX, .definitions = {L"fhd"}});
    // The start is 67 seconds before INT_MAX, so adding more than that to the position in an int
    // would overflow. After the three seconds below, 64 are left.
    Play(L"zelvan://sso/vid=endless&start=2147483580");
    Advance(3000);
    Standin::ComposeDesktop();
    EXPECT_TRUE(IsPlaying());
}

TEST_IN_BOTH_PLAYERS(VideoStateTest, AnAdvertisementWhoseEndIsLostEndsWithIt) {
    Play(kFirstEpisode);
    m_media->ExecuteCommand(CommandId::EnterMiniMode);
    // The matching end event is never sent, so the next video itself has to clear the cover.
    FireCtrlEvent(MediaEvent::AdBegin, {LONG{ADTYPE_FULL_VIDEO}});
    Play(kFilm);
    MoveOverVideo();
    EXPECT_TRUE(IsShown(L"Btn_Play"));
    EXPECT_FALSE(FindPlayerWindow()->GetView().covers.advertisement);
}

TEST_F(VideoStateTest, TheCardOfTheNextEpisodeGoesWithTheLastOne) {
    const auto announced = [this] {
        // The pointer goes to the video first so that it enters the button anew each time. An
        // empty text stands for no card.
        Hover(kVideoPoint);
        Hover(L"Btn_Next");
        return IsAbsent(L"PlayerNextInfoWnd") ? L"" : TextOf(L"subTitle");
    };
    Play(GetEpisodes()[9].launchText.c_str());
    EXPECT_EQ(announced(), GetEpisodes()[10].title);
    Click(L"Btn_Next");
    Advance(300);
    // The pointer has not moved since the click, so the open card itself has to change to the
    // episode after the new one.
    EXPECT_EQ(TextOf(L"subTitle"), GetEpisodes()[11].title) << "under the resting pointer";
    Advance(600);
    Click(L"Btn_Next");
    Advance(300);
    EXPECT_TRUE(IsAbsent(L"PlayerNextInfoWnd"));
    EXPECT_EQ(announced(), L"");
    for (const std::wstring& other : {std::wstring(kFilm), m_file, std::wstring(kLive)}) {
        // An episode comes before each of the others so that there is a card to lose.
        Play(kFirstEpisode);
        EXPECT_NE(announced(), L"");
        Play(other.c_str());
        EXPECT_EQ(announced(), L"");
    }
}

TEST_IN_BOTH_PLAYERS(VideoStateTest, AnEpisodeThatFollowsByItselfLeavesKeyboardAndWindowAlone) {
    // Without the parameter the next episode follows, with it the same one starts again. Both are
    // changes that the user did not ask for.
    for (const wchar_t* loop : {L"", L"&loop=1"}) {
        SCOPED_TRACE(ToUtf8(loop));
        Play((kFirstEpisode + std::wstring(loop)).c_str());
        MoveOverVideo();
        if (!business::UseHighQualityPlayer() && IsShown(L"btnShowBulletEdit")) Click(L"btnShowBulletEdit");
        Click(Input());
        Type(L"云海");
        PlayToTheEnd();
        // Half of the text is typed before the change and half after it. If the input lost the
        // keyboard, the space key would pause the video and the return key would not send the
        // danmu.
        Press(VK_SPACE);
        Type(L" 真美");
        EXPECT_EQ(Vid(), *loop ? L"a0012" : L"a0013");
        EXPECT_TRUE(IsPlaying() && IsShown(Input()));
        EXPECT_EQ(TextOf(Input()), L"云海 真美");
        Press(VK_RETURN);
        EXPECT_EQ(TakeRecords(L"SendVodDanmu").size(), 1u);
        EXPECT_NE(PlayerRect(), MonitorRect());
        Advance(5000);  // until the next danmu may be sent
    }
}

TEST_IN_BOTH_PLAYERS(VideoStateTest, AFinishedVideoStartsFromItsBeginning) {
    Play((std::wstring(kFilm) + L"&start=5380").c_str());
    EXPECT_GE(Second(), 5380);
    PlayToTheEnd();
    // The command below toggles, so with a video still playing it would pause it and the test
    // would mean nothing.
    ASSERT_FALSE(IsPlaying());
    m_media->ExecuteCommand(CommandId::PlayPause);
    Advance(1000);
    EXPECT_TRUE(IsPlaying());
    EXPECT_LT(Second(), 10);
}

TEST_IN_BOTH_PLAYERS(VideoStateTest, TheSeekSliderRestsWhileNothingPlays) {
    constexpr const wchar_t* kSlider = L"NewPlayerProgressSliderBar";
    Play(kFilm);
    MoveOverVideo();
    PlayToTheEnd();
    MoveOverVideo();
    // The middle of the slider, while the click below goes to a third. Had that click moved the
    // slider, the middle would no longer be painted as played.
    const POINT played{RectOf(kSlider).left + Width(RectOf(kSlider)) / 2, CenterOf(kSlider).y};
    const ARGB before = PixelAt(played);
    Click(POINT{RectOf(kSlider).left + Width(RectOf(kSlider)) / 3, played.y});
    Hover(POINT{1, 1});
    Advance(100);
    EXPECT_EQ(PixelAt(played), before);
    m_media->ExecuteCommand(CommandId::PlayPause);
    Advance(1000);
    MoveOverVideo();
    Click(played);
    // The same point works once the film plays again, and the middle of the film is near 2700.
    EXPECT_NEAR(Second(), 2700, 30);
}

}  // namespace
