// The bottom control bar under a user's hands.
#include "Client/Mercato/Mercato.h"
#include "Client/Streamhost/PlugInAdvertising.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/PlayerEvents.h"
#include "Tests/HttpServer.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"
#include "Tests/SolidPicture.h"
#include "Windows/Messages.h"

namespace {

constexpr const wchar_t *kSlider = L"NewPlayerProgressSliderBar", *kTime = L"static_seek_time";

// While the play is paused, only a seek reports progress.
struct Seeks : CPlayerEvent {
    void OnProgress(LONG, double position, double) override { positions.push_back(std::lround(position)); }
    std::vector<long> positions;
};

class BottomBarTest : public BarTest {
protected:
    BottomBarTest() { Standin::AddVideo({.vid = L"a0012", .duration = 7200}); }

    void ReportSlider(SliderValue code, double value) {
        FireCtrlEvent(MediaEvent::CommandValue, {static_cast<ULONG>(CommandId::ProgressSlider), static_cast<LONG>(code), value});
    }

    // Half the thumb stands beside the track at both ends.
    POINT OnTrack(double part) {
        constexpr LONG kEnd = 14;
        const RECT slider = RectOf(kSlider);
        return {slider.left + kEnd + static_cast<LONG>((Width(slider) - 2 * kEnd) * part), (slider.top + slider.bottom) / 2};
    }
};

TEST_IN_BOTH_PLAYERS(BottomBarTest, ButtonsActAndShowWhatTheMediaControlSays) {
    Play(kVideo);
    EXPECT_EQ(TextOf(L"static_time"), L"00:00:00/02:00:00");
    EXPECT_EQ(TextOf(L"Btn_Video_Format"), L"超清");
    m_media->SetDefinition(L"fhd", 0, 1);
    EXPECT_EQ(TextOf(L"Btn_Video_Format"), L"1080P");

    // Clicked twice, and changed by somebody else.
    const struct {
        const wchar_t* button;
        CommandId command;
        bool checked;
    } toggles[] = {{L"Btn_Play", CommandId::PlayPause, true},
                   {L"Btn_Loop", CommandId::SingleLoop, true},
                   {L"Btn_BulletCurtain", CommandId::DanmuSwitch, true},
                   {L"btnVolume", CommandId::Mute, false},
                   {L"btnFullScreen", CommandId::FullScreen, false}};
    for (const auto& [button, command, checked] : toggles) {
        if (command == CommandId::SingleLoop && business::UseHighQualityPlayer()) continue;  // its page has no such button
        SCOPED_TRACE(ToUtf8(button));
        const auto expect = [&, command = command, button = button](bool on) {
            CommandState state;
            m_media->QueryCommandState(command, &state);
            EXPECT_EQ(state.checked, on);
            Advance(1000);
            MoveOverVideo();
            EXPECT_EQ(IsChecked(button), on);
        };
        expect(checked);
        Click(button);
        expect(!checked);
        Click(button);
        expect(checked);
        m_media->ExecuteCommand(command);
        expect(!checked);
        m_media->ExecuteCommand(command);
        expect(checked);
    }

    Standin::SetNextVideo(L"zelvan://sso/vid=b0001");
    Click(L"Btn_Next");
    Advance(300);
    EXPECT_EQ(Vid(), L"b0001");

    EXPECT_TRUE(IsAbsent(L"Btn_Stop"));
    Report(MediaEvent::CommandVisible, CommandId::Stop, 1);
    business::UseHighQualityPlayer() ? void(m_media->ExecuteCommand(CommandId::Stop)) : Click(L"Btn_Stop");
    EXPECT_FALSE(IsPlaying());
    EXPECT_FALSE(IsChecked(L"Btn_Play"));
    Click(L"Btn_Play");
    Advance(300);
    EXPECT_TRUE(IsPlaying()) << "play starts a stopped video again";
}

TEST_F(BottomBarTest, TheDanmuSwitchIsOnOnlyWhenItWorks) {
    Play(kVideo);
    Report(MediaEvent::CommandEnabled, CommandId::DanmuSwitch, 0);
    EXPECT_FALSE(IsChecked(L"Btn_BulletCurtain"));
    Report(MediaEvent::CommandEnabled, CommandId::DanmuSwitch, 1);
    EXPECT_TRUE(IsChecked(L"Btn_BulletCurtain"));
    Report(MediaEvent::CommandChecked, CommandId::DanmuLoading, 1);
    EXPECT_TRUE(IsShown(L"Danmuku_Loading_frm"));
    Report(MediaEvent::CommandChecked, CommandId::DanmuLoading, 0);
    EXPECT_FALSE(IsShown(L"Danmuku_Loading_frm"));
    EXPECT_TRUE(IsChecked(L"Btn_BulletCurtain"));

    // An advertisement inside the video gives back only what it took.
    Standin::SetAnswer(L"Delivered/plug_in_advertising_repair_1/control_switch", 1);
    Standin::SetPlugInAds({{.start = 10, .length = 5}});
    NotifyHub(L"PlayPosChangeForPlugInAd", L"12");
    EXPECT_FALSE(IsEnabled(L"Btn_DialogueEdit"));
    EXPECT_FALSE(IsEnabled(L"Btn_BulletCurtain"));
    NotifyHub(L"PlayPosChangeForPlugInAd", L"15");
    EXPECT_TRUE(IsEnabled(L"Btn_DialogueEdit"));
    EXPECT_TRUE(IsEnabled(L"Btn_BulletCurtain"));
    Report(MediaEvent::CommandEnabled, CommandId::DanmuSwitch, 0);
    NotifyHub(L"PlayPosChangeForPlugInAd", L"16");
    EXPECT_FALSE(IsEnabled(L"Btn_BulletCurtain"));

    NotifyHub(L"PlayPosChangeForPlugInAd", L"12");
    Standin::SetPlugInAds({});
    Play(L"zelvan://sso/vid=next");
    for (const wchar_t* button : {L"Btn_DialogueEdit", L"Btn_BulletCurtain", L"btn_sendmessage"}) EXPECT_TRUE(IsEnabled(button));
}

TEST_F(BottomBarTest, TheGiftButtonComesWithItsPicture) {
    HttpServer server;
    server.Get("/gift.png", [](const httplib::Request&, httplib::Response& response) {
        response.set_content(SolidPicture(0xFF00FF00, {36, 36}), "image/png");
    });
    Play(kVideo);
    Report(MediaEvent::CommandEnabled, CommandId::Gift, 1);
    Report(MediaEvent::CommandVisible, CommandId::Gift, 1);
    EXPECT_FALSE(IsShown(L"Btn_Boostly"));
    FireCtrlEvent(MediaEvent::ButtonImage, {static_cast<ULONG>(CommandId::Gift), FromUtf8(server.Url("/gift.png")).c_str()});
    EXPECT_TRUE(Standin::PumpUntil([&] { return IsShown(L"Btn_Boostly"); }));
    EXPECT_EQ(PixelAt(CenterOf(L"Btn_Boostly")), 0xFF00FF00);
    Report(MediaEvent::CommandVisible, CommandId::Gift, 0);
    EXPECT_FALSE(IsShown(L"Btn_Boostly"));
}

TEST_F(BottomBarTest, TheFloatingSliderTakesClicksBelowItsTrackAndLeavesTheButtonsTheirs) {
    Play(kVideo);
    Press(VK_SPACE);
    Click(L"btnFullScreen");
    Hover(kVideoPoint);
    Seeks seeks;
    seeks.DispEventAdvise(CreateSibling<IPlayerCtrl>());
    for (const double part : {0.05, 0.5, 0.95}) Click(POINT{OnTrack(part).x, CenterOf(kSlider).y + 3});
    EXPECT_EQ(seeks.positions.size(), 3u);
    seeks.DispEventUnadvise();
    Click(POINT{CenterOf(L"Btn_Play").x, RectOf(L"Btn_Play").top + 3});
    EXPECT_TRUE(IsPlaying());
}

TEST_F(BottomBarTest, ADragSeeksOnceAtTheRelease) {
    for (const bool fullScreen : {false, true}) {
        SCOPED_TRACE(fullScreen);
        Play(kVideo);
        Press(VK_SPACE);
        if (fullScreen) {
            Click(L"btnFullScreen");
            Hover(kVideoPoint);
        }
        Seeks seeks;
        seeks.DispEventAdvise(CreateSibling<IPlayerCtrl>());
        Standin::SendMouse(WM_MOUSEMOVE, OnTrack(0));
        Standin::SendMouse(WM_LBUTTONDOWN, OnTrack(0.1));
        for (const double part : {0.3, 0.9, 0.75}) Standin::SendMouse(WM_MOUSEMOVE, OnTrack(part));
        Advance(1000);
        EXPECT_THAT(seeks.positions, IsEmpty());
        EXPECT_EQ(TextOf(L"static_time").substr(0, 5), L"01:30") << "where the play would go";
        EXPECT_EQ(TextOf(kTime).substr(0, 5), L"01:30");
        Standin::SendMouse(WM_LBUTTONUP, OnTrack(0.75));
        ASSERT_EQ(seeks.positions.size(), 1u);
        EXPECT_NEAR(seeks.positions[0], 5400, 6) << "a pixel is worth six seconds";

        Drag(OnTrack(0.5), POINT{MonitorRect().right - 1, 500});
        Click(OnTrack(0));
        EXPECT_EQ(seeks.positions.size(), 3u);
        EXPECT_EQ(seeks.positions[2], 0);
        seeks.DispEventUnadvise();
    }
}

TEST_F(BottomBarTest, TellsTheTimeUnderThePointer) {
    Play(kVideo);
    const RECT bar = RectOf(L"BottomCtrlContainer");
    const struct {
        double part;
        const wchar_t* time;
    } cases[] = {{0, L"00:00:00"}, {0.5, L"01:00:00"}, {1, L"02:00:00"}};
    for (const auto& [part, time] : cases) {
        POINT point = OnTrack(part);
        point.x = std::min(point.x, bar.right - 1);
        Hover(point);
        ASSERT_TRUE(IsShown(kTime));
        const std::wstring told = TextOf(kTime);
        if (part == 1)
            EXPECT_GT(told, L"01:59:50");
        else
            EXPECT_EQ(told, time);
        EXPECT_EQ(RectOf(kSlider).left, bar.left - 14);
        EXPECT_EQ(RectOf(kSlider).right, bar.right + 14);
        const RECT tip = RectOf(L"frmSeekTime");
        EXPECT_GE(tip.left, bar.left);
        EXPECT_LE(tip.right, bar.right);
        EXPECT_LE(tip.bottom, point.y);
    }
    Hover(kVideoPoint);
    EXPECT_FALSE(IsShown(kTime));

    // A live's right end is now.
    SYSTEMTIME now;
    GetLocalTime(&now);
    const int second = now.wHour * 3600 + now.wMinute * 60 + now.wSecond, hourAgo = (second + 23 * 3600) % 86400;
    ReportSlider(SLIDER_SHOWS_CLOCK, 0);
    Hover(OnTrack(0.5));
    EXPECT_EQ(TextOf(kTime), FormatText(L"%02d:%02d:%02d", hourAgo / 3600, hourAgo / 60 % 60, hourAgo % 60));
    ReportSlider(SLIDER_SHOWS_DATE, 0);
    Hover(OnTrack(0.51));
    EXPECT_EQ(TextOf(kTime).size(), std::wstring(L"2024-05-01 11:00:00").size());
    EXPECT_GE(Width(RectOf(L"frmSeekTime")), Width(RectOf(kTime)));

    Play(L"zelvan://sso/pid=live1");
    EXPECT_FALSE(IsShown(kTime));
    Hover(OnTrack(0.4));
    EXPECT_FALSE(IsShown(kTime)) << "this live has no past";
    EXPECT_EQ(TextOf(L"static_time"), L"") << "the last video's time is gone";
}

TEST_F(BottomBarTest, ComesWithTheMouseInFullScreenAndGoesByItself) {
    Play(kVideo);
    Click(L"btnFullScreen");
    Hover(kVideoPoint);
    Advance(5000);
    EXPECT_FALSE(IsShown(L"Btn_Play"));
    Hover(POINT{900, 500});
    EXPECT_TRUE(IsShown(L"Btn_Play"));
    EXPECT_TRUE(IsShown(kSlider));
    Advance(2900);
    EXPECT_TRUE(IsShown(L"Btn_Play"));
    Advance(200);
    EXPECT_FALSE(IsShown(L"Btn_Play"));

    Hover(kVideoPoint);
    Hover(L"btnVolume");
    Advance(10'000);
    EXPECT_TRUE(IsShown(L"Btn_Play")) << "somebody uses it";
    MoveOverVideo();
    Advance(4000);
    EXPECT_FALSE(IsShown(L"Btn_Play"));
    EXPECT_FALSE(IsShown(L"sliderVolume"));

    Press(VK_ESCAPE);
    EXPECT_TRUE(IsShown(L"Btn_Play"));
    EXPECT_TRUE(IsShown(kSlider));
}

TEST_F(BottomBarTest, TheFanCommunityHasItsOwnLook) {
    Play(kVideo);
    m_media->Seek(50);
    const POINT played = OnTrack(0.25);
    const ARGB classic = PixelAt(played);
    const std::wstring danmu = TextOf(L"Btn_BulletCurtain");
    Report(MediaEvent::CommandEnabled, CommandId::FanDanmuSwitch, 1);
    EXPECT_NE(PixelAt(played), classic);
    EXPECT_NE(TextOf(L"Btn_BulletCurtain"), danmu);
    Report(MediaEvent::CommandChecked, CommandId::Stop, 0);
    EXPECT_TRUE(IsChecked(L"Btn_Stop")) << "its checked pictures belong to the look";
    Report(MediaEvent::CommandEnabled, CommandId::FanDanmuSwitch, 0);
    EXPECT_EQ(PixelAt(played), classic);
    EXPECT_EQ(TextOf(L"Btn_BulletCurtain"), danmu);
}

TEST_F(BottomBarTest, GivesWayByPriorityWhenTheWindowNarrows) {
    Play(kVideo);
    for (const CommandId command : {CommandId::MultiCamera, CommandId::OnlySeeHim})
        Report(MediaEvent::CommandVisible, command, 1);
    const wchar_t* const optional[] = {L"btnVideoBrief",  L"Btn_PlayConfig", L"Btn_DialogueEdit",
                                       L"btnMultiCamera", L"btn_OnlySee",    L"Btn_Loop"};
    const wchar_t* const always[] = {L"Btn_Play",         L"Btn_Next",  L"static_time",  L"Btn_BulletCurtain",
                                     L"Btn_Video_Format", L"btnVolume", L"btnFullScreen"};
    const auto shown = [&] { return std::ranges::count_if(optional, [&](const wchar_t* name) { return IsShown(name); }); };
    const RECT wide = PlayerRect();
    EXPECT_EQ(shown(), 6);

    for (const LONG width : {1200, 1040, 720, 1040, 1200}) {
        SCOPED_TRACE(width);
        SetWindowPos(PlayerWindow(), nullptr, 100, 100, width, 500, SWP_NOZORDER);
        Standin::PumpMessages();
        for (const wchar_t* name : always) EXPECT_TRUE(IsShown(name)) << ToUtf8(name);
        for (int i = 0; i < std::ssize(optional); ++i) EXPECT_EQ(IsShown(optional[i]), i < shown()) << ToUtf8(optional[i]);
        EXPECT_LT(RectOf(L"Btn_BulletCurtain").right, RectOf(L"Btn_Video_Format").left);
        EXPECT_LE(RectOf(L"btnFullScreen").right, RectOf(L"BottomCtrlContainer").right);
    }
    SetWindowPos(PlayerWindow(), nullptr, 100, 100, 720, 500, SWP_NOZORDER);
    Standin::PumpMessages();
    EXPECT_LT(shown(), 6);
    SetWindowPos(PlayerWindow(), nullptr, 100, 100, Width(wide), Height(wide), SWP_NOZORDER);
    Standin::PumpMessages();
    EXPECT_EQ(shown(), 6);
}

TEST_F(BottomBarTest, ASingleLoopCanBeEndedInEveryWindow) {
    Play(kVideo);
    m_media->ExecuteCommand(CommandId::SingleLoop);
    for (const LONG width : {1200, 853, 720}) {
        Resize(width);
        EXPECT_TRUE(IsShown(L"Btn_Loop")) << width;
        EXPECT_LE(RectOf(L"Btn_BulletCurtain").right, RectOf(L"Btn_Video_Format").left) << width;
    }
    Click(L"Btn_MiniMode");
    MoveOverVideo();
    EXPECT_LE(RectOf(L"Btn_BulletCurtain").right, RectOf(L"Btn_Video_Format").left);
    Click(L"Btn_Loop");
    EXPECT_FALSE(IsShown(L"Btn_Loop")) << "it gives way again";
    EXPECT_TRUE(IsShown(L"static_time"));
}

TEST_F(BottomBarTest, TheLoopButtonStaysByWhatTheBarIsTold) {
    Play(kVideo);
    Resize(720);
    for (const bool repeats : {true, false}) {
        Report(MediaEvent::CommandChecked, CommandId::SingleLoop, !repeats);
        EXPECT_EQ(IsShown(L"Btn_Loop"), repeats);
    }
}

TEST_F(BottomBarTest, TheSettingsStayOnlyWhileADanmuIsWritten) {
    Play(kVideo);
    m_media->ExecuteCommand(CommandId::SingleLoop);
    Click(L"btnShowBulletEdit");
    Click(L"Btn_MiniMode");
    MoveOverVideo();
    EXPECT_TRUE(IsShown(L"Btn_Loop"));
    EXPECT_FALSE(IsShown(L"Btn_PlayConfig")) << "they would go at the next move of the window";
}

TEST_F(BottomBarTest, ItsTwoRowsNeverMeet) {
    Play(kVideo);
    for (const bool hasGifts : {false, true}) {
        ShowGifts(hasGifts);
        const wchar_t* const first = hasGifts ? L"Btn_Boostly" : L"Btn_Video_Format";
        for (const wchar_t* definition : {L"超清", L"Lumaxa 1080P"}) {
            FireCtrlEvent(MediaEvent::CommandText, {static_cast<ULONG>(CommandId::Definition), definition});
            for (LONG width = 853; width < 1250; width += 20) {
                SCOPED_TRACE(testing::Message() << ToUtf8(definition) << " at " << width);
                Resize(width);
                const wchar_t* const last = IsShown(L"btnShowBulletEdit") ? L"btnShowBulletEdit" : L"Btn_BulletCurtain";
                EXPECT_LE(RectOf(last).right, RectOf(IsShown(L"Btn_DialogueEdit") ? L"Btn_DialogueEdit" : first).left);
                EXPECT_EQ(IsShown(L"btnShowBulletEdit"), Width(RectOf(L"BottomCtrlContainer")) >= 631);
            }
        }
    }
}

TEST_F(BottomBarTest, TheLongestDefinitionIsShortenedInASmallPlayer) {
    Play(kVideo);
    FireCtrlEvent(MediaEvent::CommandText, {static_cast<ULONG>(CommandId::Definition), L"Lumaxa 1080P"});
    Click(L"Btn_MiniMode");
    for (const auto& [width, text] : {std::pair{420, L"1080P"}, {500, L"Lumaxa 1080P"}, {440, L"1080P"}}) {
        Resize(width);
        MoveOverVideo();
        EXPECT_EQ(TextOf(L"Btn_Video_Format"), text);
        EXPECT_LE(RectOf(L"Btn_BulletCurtain").right, RectOf(L"Btn_Video_Format").left) << width;
    }
    ElementReports elements(L"bottom");
    FireCtrlEvent(MediaEvent::VideoInfo);
    EXPECT_THAT(elements.texts, Contains(L"shown resolution /Lumaxa 1080P"));
}

TEST_F(BottomBarTest, TheDanmuSwitchStaysUnderThePointer) {
    Play(kVideo);
    for (LONG width = 853; width < 1250; width += 30) {
        Resize(width);
        const RECT on = RectOf(L"Btn_BulletCurtain");
        Click(L"Btn_BulletCurtain");
        EXPECT_EQ(RectOf(L"Btn_BulletCurtain"), on) << width;
        Click(L"Btn_BulletCurtain");
    }
}

TEST_F(BottomBarTest, AHiddenDanmuInputMakesRoomForTheButtonsBesideIt) {
    Play(kVideo);
    Report(MediaEvent::CommandVisible, CommandId::OnlySeeHim, 1);
    for (LONG width = 1250; IsShown(L"btn_OnlySee") && width > 853; width -= 30) Resize(width);
    EXPECT_FALSE(IsShown(L"btn_OnlySee"));
    Click(L"Btn_BulletCurtain");
    EXPECT_TRUE(IsShown(L"btn_OnlySee"));
    Click(L"Btn_BulletCurtain");
    EXPECT_FALSE(IsShown(L"btn_OnlySee"));
}

TEST_F(BottomBarTest, ALongerTimeMakesRoomForItself) {
    Play(kVideo);
    Resize(1150);
    MoveOverVideo();
    EXPECT_TRUE(IsShown(L"Btn_Loop"));
    FireCtrlEvent(MediaEvent::CommandText, {static_cast<ULONG>(CommandId::TimeText), std::wstring(40, L'0').c_str()});
    EXPECT_FALSE(IsShown(L"Btn_Loop"));
    EXPECT_LT(RectOf(L"Btn_BulletCurtain").right, RectOf(L"Btn_Video_Format").left);
}

TEST_F(BottomBarTest, ALocalFileHasNoDefinitionsAndNoDanmu) {
    const CString file = L"zelvan://sso/localvideo=" + base::GetModuleFolder() + L"Orvion.dll";  // any file will do
    for (const LONG fanCommunity : {0, 1}) {
        Play(kVideo);
        Report(MediaEvent::CommandEnabled, CommandId::FanDanmuSwitch, fanCommunity);
        m_client.Play(file.Str());
        for (const wchar_t* name : {L"Btn_BulletCurtain", L"btnShowBulletEdit", L"Btn_Video_Format"})
            EXPECT_FALSE(IsShown(name)) << ToUtf8(name) << " before the file tells its own states";
    }
    Advance(300);
    for (const wchar_t* name : {L"Btn_BulletCurtain", L"btnShowBulletEdit", L"Btn_Video_Format", L"btnVideoBrief"})
        EXPECT_FALSE(IsShown(name)) << ToUtf8(name);
    for (const wchar_t* name : {L"Btn_Play", L"Btn_Loop", L"Btn_PlayConfig"}) EXPECT_TRUE(IsShown(name)) << ToUtf8(name);
    Play(kVideo);
    for (const wchar_t* name : {L"Btn_BulletCurtain", L"Btn_Video_Format", L"btnVideoBrief"})
        EXPECT_TRUE(IsShown(name)) << ToUtf8(name);
}

TEST_F(BottomBarTest, ReportsWhatIsShownAndClicked) {
    Play(kVideo);
    ElementReports elements(L"bottom");
    Play(kVideo);
    EXPECT_THAT(elements.texts, IsSupersetOf({L"shown play 1", L"shown next_vid", L"shown bullet 1", L"shown resolution /超清",
                                              L"shown series", L"shown setup", L"shown volume 1", L"shown full 2"}));
    Standin::SetNextVideo(kVideo);
    const struct {
        const wchar_t *button, *click, *action, *element;
    } cases[] = {
        {L"Btn_Play", L"点击暂停", L"actionid=111", L"click play 0"},
        {L"Btn_Play", L"点击播放", L"actionid=114", L"click play 1"},
        {L"Btn_Next", L"点击下一集", L"actionid=124", nullptr},
        {L"Btn_Loop", L"单片循环", nullptr, nullptr},
        {L"Btn_Loop", L"取消单片循环", nullptr, nullptr},
        {L"Btn_BulletCurtain", L"关闭弹幕", L"actionid=178&actionvalue=1", L"click bullet 0"},
        {L"Btn_BulletCurtain", L"打开弹幕", L"actionid=178&actionvalue=2", L"click bullet 1"},
        {L"btnVolume", L"静音", L"actionid=398", L"click volume 0"},
        {L"btnVolume", L"取消静音", nullptr, L"click volume 1"},
        {kSlider, L"点击进度条", nullptr, nullptr},
        {L"btnFullScreen", L"点击全屏按钮", L"actionid=401", L"click full 1"},
        {L"btnFullScreen", L"退出全屏按钮", nullptr, L"click full 2"},
    };
    for (const auto& [button, click, action, element] : cases) {
        SCOPED_TRACE(ToUtf8(click));
        MoveOverVideo();
        Hover(button);
        for (const wchar_t* list : {L"ReportClickExposure", L"ReportItem"}) TakeRecords(list);
        elements.texts.clear();
        Click(button);
        EXPECT_THAT(TakeRecords(L"ReportClickExposure"),
                    Contains(std::wstring(L"player|player_normalmode|play_control_area|") + click + L"|click|player_normalmode"));
        if (action)
            EXPECT_THAT(TakeRecords(L"ReportItem"), ElementsAre(std::wstring(L"2|cmd=190&") + action));
        else
            EXPECT_THAT(TakeRecords(L"ReportItem"), IsEmpty());
        if (element) {
            EXPECT_THAT(elements.texts, Contains(element));
        }
        Advance(1000);
    }
}

TEST_F(BottomBarTest, TheFullScreenButtonReportsTheModeThatItLeaves) {
    Play(kVideo);
    Click(L"Btn_MiniMode");
    for (const wchar_t* report : {L"player|player_minimode|play_control_area|点击全屏按钮|click|player_minimode",
                                  L"player|player_normalmode|play_control_area|退出全屏按钮|click|player_normalmode"}) {
        Advance(1000);
        MoveOverVideo();
        Click(L"btnFullScreen");
        EXPECT_THAT(TakeRecords(L"ReportClickExposure"), Contains(report));
    }
}

TEST_F(BottomBarTest, TheNextVideosTipGoesWhateverPlaysByThen) {
    struct Tips : CCtrlEvent {
        void OnShowTips(LONG type, const CString&, const CComVariant& show, const CComVariant&) override {
            if (type == 13) shown.push_back(ToInteger(show) != 0);
        }
        std::vector<bool> shown;
    } tips;
    tips.DispEventAdvise(m_media);
    Standin::SetNextVideo(kVideo);
    Play(kVideo);
    Hover(L"Btn_Next");
    Play(L"zelvan://sso/localvideo=" + base::GetModuleFolder() + L"Orvion.dll");
    Hover(kVideoPoint);
    EXPECT_THAT(tips.shown, ElementsAre(true, false));
}

TEST_IN_BOTH_PLAYERS(BottomBarTest, TheHubSwitchesTheLoopAndPlaysOn) {
    Play(kVideo);
    HubEar loop(L"OnSingleLoopModeChanged");
    for (int i = 0; i < 2; ++i) NotifyHub(L"OnSingleLoopModeChanged2");
    EXPECT_THAT(loop.values, ElementsAre(L"0", L"1"));
    Press(VK_SPACE);
    ASSERT_FALSE(IsPlaying());
    for (int i = 0; i < 2; ++i) {
        NotifyHub(L"OnXJPlayerRecommandWndClose");
        EXPECT_TRUE(IsPlaying());
    }
    m_media->ExecuteCommand(CommandId::Stop);
    NotifyHub(L"OnXJPlayerRecommandWndClose");
    Advance(300);
    EXPECT_TRUE(IsPlaying());
}

TEST_F(BottomBarTest, TheHubGivesTheKeyboardToPlayOrElseToStop) {
    Play(kVideo);
    Report(MediaEvent::CommandVisible, CommandId::Stop, 1);
    for (const wchar_t* button : {L"Btn_Play", L"Btn_Stop"}) {
        NotifyHub(L"COrvionCtrlFrame::FocusStartButtonOrStopButton");
        CComPtr<IYWElement> focused;
        Util::YW::WindowFromHandle(GetFocus())->GetFocusedElement(&focused);
        EXPECT_EQ(focused, Find(button));
        Report(MediaEvent::CommandVisible, CommandId::PlayPause, 0);
    }
}

TEST_F(BottomBarTest, TellsTheHubOfItsCameraButtonAndKeepsTheStoredLoopMode) {
    HubEar cameraHidden(L"SetMultiCameraBtnHidden");
    Recreate();
    EXPECT_THAT(cameraHidden.values, ElementsAre(L"1"));
    Play(kVideo);
    for (const int loopMode : {1, 0}) {
        Standin::SetAnswer(L"Player/LoopMode", loopMode);
        Report(MediaEvent::CommandVisible, CommandId::SingleLoop, 0);
        EXPECT_EQ(IsChecked(L"Btn_Loop"), loopMode == 0);
    }
}

}  // namespace
