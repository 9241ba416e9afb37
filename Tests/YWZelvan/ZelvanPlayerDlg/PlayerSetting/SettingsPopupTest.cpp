// The settings popup and its main page.
#include "Client/Larder/WatchRecord.h"
#include "Host/Examples/DaemonWindow.h"
#include "Src/Include/Services/PlaySpeeds.h"
#include "Src/YWWrapper/QJYWFrame.h"
#include "Tests/YWZelvan/ZelvanPlayerDlg/PlayerSetting/SettingsTest.h"
#include "Windows/Files.h"

#include <fstream>

namespace {

// This film comes in three languages and allows the enhancement, so the tests of those rows play
// it.
constexpr const wchar_t* kFilm = L"zelvan://sso/cid=riverfilm&vid=river_zh";

// A test plays something, opens the popup by moving the pointer and then compares the controls
// with the state of the player behind m_media, the stored configuration and the reports. Changes
// go both ways: a click must reach the player, and a command given to the player must show in the
// popup. Reports and records are emptied when read, so the order of the checks matters.
class SettingsPopupTest : public SettingsTest {
protected:
    // Empty if no radio of the group is chosen.
    std::wstring Chosen(const wchar_t* group) { return CQJYWRadioButton(Find(group)).GetSelectedName().Str(); }
    float Rate() {
        float rate = 0;
        m_media->GetPlayRate(&rate);
        return rate;
    }
    // Reads the composed picture, as the highlight is only a colour. One pixel with red above 0xC0
    // and blue below 0x60 is enough; white fails by its blue and black by its red.
    bool HasAccentText(Name name) {
        const RECT rect = RectOf(name);
        const auto desktop = Standin::ComposeDesktop();
        for (LONG y = rect.top; y < rect.bottom; ++y)
            for (LONG x = rect.left; x < rect.right; ++x)
                if (const ARGB pixel = desktop.At(x, y); (pixel >> 16 & 0xFF) > 0xC0 && (pixel & 0xFF) < 0x60) return true;
        return false;
    }

    // The radios of the speeds have the same names.
    CQJYWCheckBox Language(int number) { return {Find(L"rbgLanguage"), FormatText(L"rbtn_%d", number).c_str()}; }
    // The radio is looked up within its group and then pressed by position, 5 pixels inside its
    // left edge, since its name alone could also mean a speed.
    void ClickLanguage(int number) {
        const RECT rect = Language(number).GetScreenRect();
        Click(POINT{rect.left + 5, rect.top + Height(rect) / 2});
    }
    // Counts from the first radio up to the first hidden one. The check against 4 comes first, so
    // a fifth is never looked up.
    int CountLanguages() {
        int count = 0;
        while (count < 4 && Language(count + 1).IsShown()) ++count;
        return count;
    }
    // The common part equals the inner rectangle only if nothing of it sticks out.
    void ExpectInside(const RECT& inner, const RECT& outer) {
        RECT common;
        IntersectRect(&common, &inner, &outer);
        EXPECT_EQ(common, inner);
    }
};

TEST_IN_HIGH_QUALITY(SettingsPopupTest, LeavesTheBarFreeOnALowScreen) {
    for (const float scale : {1.0f, 1.5f}) {
        SCOPED_TRACE(scale);
        // At a scale of 1.5, 1280 by 800 pixels leave the room of about 853 by 533, which is even
        // lower than 600.
        const RECT screen = scale > 1 ? RECT{0, 0, 1280, 800} : RECT{0, 0, 800, 600};
        Standin::SetMonitors({{.area = screen, .work = screen, .scale = scale}});
        // The player is made anew after the monitors change, so that it starts out with their size
        // and scale.
        Recreate();
        Play(kFirstEpisode);
        Open();
        ExpectInside(PopupRect(), screen);
        EXPECT_LE(PopupRect().bottom, RectOf(L"NewPlayerProgressSliderBar").top);
        ExpectInside(RectOf(L"btnRecordUserPlayerWndSize"), PopupRect());
    }
}

TEST_F(SettingsPopupTest, OpensForAPointerThatRestsAndClosesWhenItLeaves) {
    Play(kFirstEpisode);
    TakeReports();
    Hover(L"Btn_PlayConfig");
    // Such a short stay ends before the popup's controls exist. It still counts as a click in the
    // reports, and Leave sends the closed state.
    Advance(60);
    TakeRecords(L"SetPopupState");
    Leave();
    EXPECT_THAT(TakeRecords(L"SetPopupState"), Contains(L"PopWnd|0"));
    EXPECT_TRUE(IsAbsent(L"rbgScale"));
    EXPECT_THAT(TakeReports(), ElementsAre(L"设置浮层|点击设置|player_normalmode"));

    // The popup must not take the focus, or the keys would no longer reach the player.
    const HWND focus = GetFocus();
    Open();
    EXPECT_EQ(GetFocus(), focus);
    EXPECT_EQ(TextOf(L"staticTitle"), L"设置");
    const RECT popup = PopupRect();
    const POINT button = CenterOf(L"Btn_PlayConfig");
    // The left edge lies 170 + 88 = 258 pixels left of the button's centre, and the bottom 30
    // pixels above its top.
    EXPECT_EQ(popup.left, button.x - 170 - 88);
    EXPECT_EQ(popup.bottom, RectOf(L"Btn_PlayConfig").top - 30);

    // Goes up in steps of 10 pixels, 100 ms each, across the 30 pixels between the button and the
    // popup. The popup must not close on the way.
    for (LONG y = button.y; y > popup.bottom - 20; y -= 10) {
        Hover(POINT{button.x, y});
        Advance(100);
    }
    EXPECT_TRUE(IsShown(L"rbgScale"));
    Leave();
    EXPECT_FALSE(IsShown(L"rbgScale"));
    EXPECT_THAT(TakeRecords(L"SetPopupState"), ElementsAre(L"PopWnd|1", L"PopWnd|0"));
}

TEST_IN_BOTH_PLAYERS(SettingsPopupTest, LeavesTheKeysToThePlayer) {
    Play(kFirstEpisode);
    Open();
    Click(L"btnSkipHeadTail");
    // The click has just switched the box off. If the key went to the box, it would be on again
    // and the video would go on playing.
    Press(VK_SPACE);
    EXPECT_FALSE(IsPlaying());
    EXPECT_FALSE(IsChecked(L"btnSkipHeadTail"));
    Leave();
    Press(VK_SPACE);
    EXPECT_TRUE(IsPlaying());
}

TEST_IN_BOTH_PLAYERS(SettingsPopupTest, OpensAtThePagesButtonUntilThePageClosesIt) {
    Play(kFirstEpisode);
    HubEar answers(L"UpdateSettingWindow");
    TakeReports();
    // The page sends its button as left, top, right, bottom, and the popup answers with its own
    // place in the same form.
    NotifyHub(L"MouseOverBtnSetting", L"700,600,730,630");
    const RECT popup = PopupRect();
    EXPECT_THAT(answers.values, ElementsAre(FormatText(L"%d,%d,%d,%d", popup.left, popup.top, popup.right, popup.bottom)));
    EXPECT_THAT(TakeReports(), IsEmpty());
    // Opened by the page, the popup ignores the pointer's leaving; only HideSettingWindow closes
    // it.
    Leave();
    EXPECT_TRUE(IsShown(L"rbgScale"));
    TakeRecords(L"SetPopupState");
    // The second turn finds the popup closed already, and the closed state is sent all the same.
    for (int turn = 0; turn < 2; ++turn) {
        NotifyHub(L"HideSettingWindow");
        EXPECT_FALSE(IsShown(L"rbgScale"));
        EXPECT_THAT(TakeRecords(L"SetPopupState"), ElementsAre(L"PopWnd|0"));
    }
}

TEST_IN_BOTH_PLAYERS(SettingsPopupTest, ShowsEveryRowOnTheScreen) {
    // The last row differs between the players; if it fits, the rows above it do too.
    const wchar_t* const lastRow = business::UseHighQualityPlayer() ? L"frmRecordUserPlayerWndSize" : L"supperResolution";
    for (const float scale : {1.0f, 1.5f}) {
        Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1080}, .scale = scale}});
        Recreate();
        Play(kFilm);
        SetWindowPos(PlayerWindow(), nullptr, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
        for (const bool fullScreen : {false, true}) {
            // Done once for each scale, because every Recreate starts again in a window.
            if (fullScreen) m_media->ExecuteCommand(CommandId::FullScreen);
            Open();
            ExpectInside(PopupRect(), MonitorRect());
            ExpectInside(RectOf(lastRow), RectOf(L"frmSettingContainer"));
            ExpectInside(RectOf(L"full_scale"), RectOf(L"frmSettingContainer"));
            if (!business::UseHighQualityPlayer()) ExpectInside(RectOf(L"rbtn_10"), RectOf(L"frmPlaySpeedRate"));
            Leave();
        }
    }
}

TEST_F(SettingsPopupTest, NeverCoversItsButtonInAMiniPlayerAtTheScreensEdge) {
    const CString file = GetAppDataPath() + L"beach.mp4";
    ASSERT_TRUE(std::ofstream(NativePath(file)) << "film");
    for (const RECT screen : {RECT{0, 0, 1280, 800}, RECT{0, 0, 800, 600}}) {
        Standin::SetMonitors({{.area = screen, .work = screen}});
        Recreate();
        Play(L"zelvan://playlocal/file=" + file);  // others leave no room for the button
        m_media->ExecuteCommand(CommandId::EnterMiniMode);
        // The top left, top right and bottom left of the screen, where the popup has the least
        // room to get out of the button's way.
        for (const POINT corner : {POINT{0, 0}, {screen.right - 420, 0}, {0, screen.bottom - 236}}) {
            SetWindowPos(PlayerWindow(), nullptr, corner.x, corner.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
            SCOPED_TRACE(FormatText(L"%d, %d", corner.x, corner.y).c_str());
            // The pointer has to be over the video first, so that the button is there when Open
            // looks for it.
            MoveOverVideo();
            Advance(100);
            Open();
            ExpectInside(PopupRect(), screen);
            const RECT popup = PopupRect(), button = RectOf(L"Btn_PlayConfig");
            RECT common;
            EXPECT_FALSE(IntersectRect(&common, &popup, &button));

            const POINT from = CenterOf(L"Btn_PlayConfig"), to = CenterOf(L"staticTitle");
            for (int step = 0; step <= 10; ++step) {
                // Multiplying before dividing keeps the path straight: of 45 pixels, step 3 covers
                // 135 / 10 = 13, where 45 / 10 * 3 would give 12.
                Hover(POINT{from.x + (to.x - from.x) * step / 10, from.y + (to.y - from.y) * step / 10});
                Advance(100);
            }
            // A pointer that rests on the popup keeps it open, however long it stays.
            Advance(5000);
            EXPECT_TRUE(IsShown(L"rbgScale"));
            Leave();
        }
    }
}

TEST_F(SettingsPopupTest, ChoosesThePlaySpeed) {
    Play(kFirstEpisode);
    Open();
    EXPECT_EQ(Chosen(L"rbgPlayRate"), L"rbtn_2");
    // The numbers in the names do not follow the speeds: rbtn_6 is 0.75 and stands before rbtn_2,
    // which is 1. All speeds are multiples of 0.25, which a float holds exactly, so they can be
    // compared with EXPECT_EQ. Each differs from the one before it, so each click is a change and
    // brings a report.
    const std::pair<const wchar_t*, float> speeds[] = {{L"rbtn_1", 0.5}, {L"rbtn_6", 0.75}, {L"rbtn_2", 1}, {L"rbtn_3", 1.25},
                                                       {L"rbtn_4", 1.5}, {L"rbtn_7", 1.75}, {L"rbtn_5", 2}, {L"rbtn_8", 2.25},
                                                       {L"rbtn_9", 2.5}, {L"rbtn_10", 3}};
    for (const auto& [radio, rate] : speeds) {
        Click(radio);
        EXPECT_EQ(Rate(), rate);
        EXPECT_THAT(TakeReports(), ElementsAre(L"设置浮层|切换倍速|设置浮层"));
    }
    Hover(L"rbtn_5");
    // rbtn_5 is lit by the pointer and rbtn_10 because it was clicked last.
    EXPECT_TRUE(HasAccentText(L"rbtn_5") && HasAccentText(L"rbtn_10"));
    Hover(L"staticTitle");
    EXPECT_FALSE(HasAccentText(L"rbtn_5") || HasAccentText(L"rbtn_9"));

    // The speed is changed past the popup, which has to read it from the player when it opens.
    m_media->ExecuteCommand(CommandId::Speed150);
    Reopen();
    EXPECT_EQ(Chosen(L"rbgPlayRate"), L"rbtn_4");
    Play(GetEpisodes()[1].launchText.c_str());
    EXPECT_EQ(Chosen(L"rbgPlayRate"), L"rbtn_2") << "follows a new video while it is open";
}

TEST_F(SettingsPopupTest, TheHighestSpeedsNeedAFastMachine) {
    // Each later row turns one answer off. Any single one of them hides 2.5 and 3, and lowers the
    // fourth long-press speed from 3.0 to 2.25.
    for (const auto& [answer, stored] : {std::pair(L"", L"3.0"),
                                         {L"GetCacheEnableD2D", L"2.25"},
                                         {L"Player/enabledxva_3", L"2.25"},
                                         {L"pc_player_enable_speed_rates_250_300", L"2.25"}}) {
        SCOPED_TRACE(ToUtf8(answer));
        SetAnswer(answer, 0);
        Recreate();
        Play(kFirstEpisode);
        Open();
        EXPECT_EQ(IsShown(L"rbtn_9") || IsShown(L"rbtn_10"), !*answer);
        Click(L"rhotkeybtn_4");
        EXPECT_EQ(GetConfigString(L"HotKeyPlaySpeed", L"user_hotkeyplayspeed" + GetUserGuid(), L""), stored);
        // Turned on again, so that the next row tests its own answer alone.
        SetAnswer(answer, 1);
    }
}

TEST_F(SettingsPopupTest, ShowsTheStoredLongPressSpeed) {
    // 1.259 is near enough to choose the first radio, and 3 chooses the fourth. On this fast
    // machine the fourth is not 2.25, so that value chooses none, and neither does one far out of
    // range.
    for (const auto& [stored, radio] :
         {std::pair(L"1.259", L"rhotkeybtn_1"), {L"3", L"rhotkeybtn_4"}, {L"2.25", L""}, {L"1e300", L""}}) {
        WriteConfigString(L"HotKeyPlaySpeed", L"user_hotkeyplayspeed" + GetUserGuid(), stored);
        Recreate();
        Play(kFirstEpisode);
        Open();
        EXPECT_EQ(Chosen(L"rbgHotKeyPlayRate"), radio) << ToUtf8(stored);
    }
}

TEST_F(SettingsPopupTest, AHeldForwardKeyPlaysAtItsSpeed) {
    const auto milliseconds = [this] {
        LONG position = 0;
        m_media->GetCurrentPlayTime(&position);
        return position;
    };
    // Ten key-down messages without a key-up are what a held key sends. They last a second in all,
    // and the third long-press radio gives the speed of 2.
    const auto hold = [this] {
        for (int repeat = 0; repeat < 10; ++repeat) {
            Standin::SendKey(WM_KEYDOWN, VK_RIGHT);
            Advance(100);
        }
        EXPECT_EQ(Rate(), 2);
    };
    Play(kFirstEpisode);
    Open();
    Click(L"rbtn_4");
    Click(L"rhotkeybtn_3");
    const LONG start = milliseconds();
    hold();
    EXPECT_TRUE(IsShown(L"playspeed"));
    Standin::SendKey(WM_KEYUP, VK_RIGHT);
    Advance(50);
    // The release brings back the speed chosen before, not the normal one.
    EXPECT_EQ(Rate(), 1.5);
    // One second at double speed moves about 2000 ms. Staying under 3000 shows that none of the
    // repeated messages skipped forward.
    EXPECT_LT(milliseconds(), start + 3000);

    // Short presses skip instead of speeding up; two of them must lead more than 20 seconds past
    // the start.
    Press(VK_RIGHT);
    Press(VK_RIGHT);
    Advance(50);
    EXPECT_GT(milliseconds(), start + 20'000);

    hold();
    // The video changes while the key is down. The release must not give the new video the 1.5 of
    // the old one.
    Play(GetEpisodes()[1].launchText.c_str());
    Standin::SendKey(WM_KEYUP, VK_RIGHT);
    Advance(50);
    EXPECT_EQ(Rate(), 1) << "the next video has its own speed";
}

TEST(PlaySpeeds, HaveShortCaptions) {
    // 100 percent is shown as a word. Zeros at the end are dropped, so 200 gives 2X, but the one
    // within 1.05X stays.
    for (const auto& [percent, text] : {std::pair(100, L"倍速"), {50, L"0.5X"}, {105, L"1.05X"}, {200, L"2X"}, {225, L"2.25X"}})
        EXPECT_EQ(FormatSpeedText(percent).Str(), text);
}

TEST_F(SettingsPopupTest, OffersWhatTheKindOfPlayAllows) {
    // The order is speed, long-press speed, skipping the opening, danmu page and, as shown or not,
    // the repeat row.
    const auto enabled = [this] {
        return std::vector{IsEnabled(L"rbgPlayRate"), IsEnabled(L"rbgHotKeyPlayRate"), IsEnabled(L"btnSkipHeadTail"),
                           IsEnabled(L"btnShowDanmuSetting"), IsShown(L"singleRepeat")};
    };
    Play(kLive);
    Open();
    EXPECT_THAT(enabled(), ElementsAre(false, false, false, true, false));

    Play(kFilm);
    // Turning the danmu off also closes the way to their page.
    m_media->ExecuteCommand(CommandId::DanmuSwitch);
    Reopen();
    EXPECT_THAT(enabled(), ElementsAre(true, true, true, false, true));

    // Turned on again, so that the next result is due to the local file and not to the switch.
    m_media->ExecuteCommand(CommandId::DanmuSwitch);
    const CString file = GetAppDataPath() + L"beach.mp4";
    ASSERT_TRUE(std::ofstream(NativePath(file)) << "film");
    Play(L"zelvan://playlocal/file=" + file);
    Reopen();
    EXPECT_THAT(enabled(), ElementsAre(true, true, false, false, true));
    // The film's languages must not remain for a file that has none.
    EXPECT_EQ(business::GetCommonInfo(L"player_language"), L"");
}

TEST_IN_BOTH_PLAYERS(SettingsPopupTest, SwitchesTakeEffectAndAreKept) {
    // before is the state of the button at the start, and stored is the answer after the first
    // click. For the windows the two run opposite: switching the button off stores a 1 in
    // enableSingle.
    struct Switch {
        const wchar_t *button, *answer;
        bool before;
        int stored;
        const wchar_t *report, *reportBack;
    };
    std::vector<Switch> switches{
        {L"btnSingleRepeat", L"Player/LoopMode", false, 1, L"单片循环|player_normalmode", L"取消单片循环|player_normalmode"},
        {L"btnMultiWindowMode", L"Player/enableSingle", true, 1, L"关闭多窗口|设置浮层", L"开启多窗口|设置浮层"},
        {L"btnSkipHeadTail", L"Setup/skiptype", true, 0, L"取消跳过片头|player_normalmode", L"选中跳过片头|player_normalmode"}};
    if (business::UseHighQualityPlayer())
        switches.push_back({L"btnRecordUserPlayerWndSize", L"IsEnableRecordUserPlayerWndSize", false, 1,
                            L"记忆视频窗口尺寸调整|player_normalmode", L"不记忆视频窗口尺寸调整|player_normalmode"});

    // The first round clicks each switch away from its default. The second starts with a new
    // player, must find the changed states and clicks them back.
    for (const bool back : {false, true}) {
        Recreate();
        const DaemonWindow daemon(*m_client.model);
        Play(kFirstEpisode);
        Open();
        for (const Switch& row : switches) {
            SCOPED_TRACE(ToUtf8(row.button));
            // A switch that starts on must be on in the first round (true != false) and off in the
            // second (true != true).
            EXPECT_EQ(IsChecked(row.button), row.before != back);
            Click(row.button);
            Advance(1);
            EXPECT_EQ(IsChecked(row.button), row.before == back);
            // The default of -1 tells an answer that was never stored from a stored 0.
            EXPECT_EQ(Standin::GetAnswer(row.answer, -1), back ? !row.stored : row.stored);
            EXPECT_THAT(TakeReports(), ElementsAre(std::wstring(L"设置浮层|") + (back ? row.reportBack : row.report)));
        }
    }
}

TEST_IN_BOTH_PLAYERS(SettingsPopupTest, EnhancesADefinitionThatAllowsIt) {
    Play(kFilm);
    Open();
    Click(L"btnSupperResolution");
    LONG enhancement = 0;
    CComBSTR definition;
    m_media->GetDefinition(&enhancement, &definition);
    EXPECT_EQ(enhancement, 1);
    EXPECT_TRUE(IsChecked(L"btnSupperResolution"));
    EXPECT_THAT(TakeReports(), ElementsAre(L"设置浮层|选中画质增强|player_normalmode"));

    // In sd the switch is both locked and unchecked, and a change to fhd unlocks it while the
    // popup is open.
    m_media->SetDefinition(L"sd", 0, TRUE);
    EXPECT_FALSE(IsEnabled(L"btnSupperResolution") || IsChecked(L"btnSupperResolution"));
    m_media->SetDefinition(L"fhd", 0, TRUE);
    EXPECT_TRUE(IsEnabled(L"btnSupperResolution"));
    // The event locks the switch although the definition still is fhd.
    FireCtrlEvent(MediaEvent::EnhancementDisabled);
    EXPECT_FALSE(IsEnabled(L"btnSupperResolution"));

    SetAnswer(L"IsOrvionEnableMxpPlayer", true);
    Recreate();
    Play(kFilm);
    Open();
    EXPECT_FALSE(IsShown(L"supperResolution"));
}

TEST_IN_BOTH_PLAYERS(SettingsPopupTest, ChoosesThePicturesShape) {
    Play(kFirstEpisode);
    // Set before the opening, so the popup has to take the shape from the player.
    m_media->SetVideoScaleMode(VIDEOSCALE_FILL);
    Open();
    EXPECT_EQ(Chosen(L"rbgScale"), L"full_scale");
    Click(L"full_scale");  // no change, so no report
    Click(L"checkButton_4_3_scale");
    LONG mode = 0;
    m_media->GetVideoScaleMode(&mode);
    EXPECT_EQ(mode, VIDEOSCALE_4X3);
    EXPECT_THAT(TakeReports(), ElementsAre(L"设置浮层|画面比例4 : 3|画面比例设置浮层"));
    m_media->SetVideoScaleMode(VIDEOSCALE_SOURCE);
    Reopen();
    EXPECT_EQ(Chosen(L"rbgScale"), L"original_scale");
}

TEST_IN_BOTH_PLAYERS(SettingsPopupTest, StoresTheBrightness) {
    // The label is the stored number plus 100, so 150 reads 250%. That lies beyond the slider's
    // end, and merely opening the popup must neither hide nor correct it.
    SetAnswer(L"Player/brightness", 150);
    Play(kFirstEpisode);
    Open();
    EXPECT_EQ(TextOf(L"staticBrightness"), L"250%");
    EXPECT_EQ(GetConfigInt(L"Player", L"brightness", 0), 150);

    // Dragging far beyond the left end stops at -100, which reads 0%.
    Drag(L"sliderBrightness", POINT{1, 1});
    EXPECT_EQ(GetConfigInt(L"Player", L"brightness", 0), -100);
    EXPECT_EQ(TextOf(L"staticBrightness"), L"0%");
    EXPECT_THAT(TakeReports(), Contains(L"设置浮层|调节画面亮度|画面亮度设置浮层"));

    const RECT slider = RectOf(L"sliderBrightness");
    // A fifth of a range of 200 is 40%. The point lies 3 pixels above the slider and still counts.
    Click(POINT{slider.left + Width(slider) / 5, slider.top - 3});
    EXPECT_EQ(TextOf(L"staticBrightness"), L"40%") << "a press beside the slider";
    // A press on the label counts as the slider's far end: 100 is stored, which is 200%.
    Click(L"staticBrightness");
    EXPECT_EQ(GetConfigInt(L"Player", L"brightness", 0), 100);
}

TEST_IN_BOTH_PLAYERS(SettingsPopupTest, TheBrightnessShowsInAPausedPicture) {
    Play(kFilm);
    // A paused video brings no new frames, so the present picture itself has to be drawn again.
    m_media->ExecuteCommand(CommandId::PlayPause);
    Open();
    const POINT sky{RectOf(L"PlayerContainer").left + 60, CenterOf(L"PlayerContainer").y};
    const ARGB normal = PixelAt(sky);
    Click(Along(L"sliderBrightness", 0.2));
    // The pixels are compared as whole numbers, in which the highest channel that differs decides.
    EXPECT_LT(PixelAt(sky), normal);
    Click(Along(L"sliderBrightness", 0.8));
    EXPECT_GT(PixelAt(sky), normal);
}

TEST_IN_BOTH_PLAYERS(SettingsPopupTest, GoesOnInAnotherLanguageAtTheSamePlace) {
    Play(kFilm);
    // The position is in milliseconds; the address opened below carries it in seconds, as
    // start=90.
    m_media->SeekToTime(90'000);
    Open();
    EXPECT_EQ(CountLanguages(), 3);
    ClickLanguage(1);
    EXPECT_THAT(TakeRecords(L"OpenZelvan"), IsEmpty()) << "that one plays";

    ClickLanguage(2);
    EXPECT_THAT(TakeRecords(L"OpenZelvan"), ElementsAre(L"zelvan://sso/cid=riverfilm&vid=river_en&active=0&start=90&SkipAD=1"));
    EXPECT_THAT(TakeReports(), ElementsAre(L"设置浮层|切换语言|播放语言设置浮层"));
    // The tip has to be there at once, before the new video has been opened.
    EXPECT_EQ(business::GetCommonInfo(L"change_language_tip"), L"changing");
    Advance(500);
    Reopen();
    EXPECT_EQ(business::ZV_GetIDFromIAllVideoInfo(L"vid"), L"river_en");
    EXPECT_EQ(Chosen(L"rbgLanguage"), L"rbtn_2");
}

TEST_F(SettingsPopupTest, LanguagesEndWithTheirVideo) {
    HubEar choice(L"SetEnable_player_setting_language");
    Play(kFilm);
    // The episode follows directly on the film, so its single radio shows that the film's list is
    // gone.
    Play(kFirstEpisode);
    Open();
    EXPECT_EQ(CountLanguages(), 1);
    EXPECT_EQ(choice.values.back(), L"0");

    // The popup stays open here, and the radios have to follow the new video by themselves.
    Play(kFilm);
    EXPECT_EQ(CountLanguages(), 3);
    EXPECT_EQ(choice.values.back(), L"1");
    SetAnswer(L"KloopInfoKind", 1);
    Play(kFirstEpisode);
    EXPECT_FALSE(IsShown(L"language"));
}

TEST_IN_BOTH_PLAYERS(SettingsPopupTest, LongLanguageNamesStayInTheirRow) {
    Play(kFirstEpisode);
    business::SetCommonInfo(
        L"player_language",
        LR"({"languages":[{"name":"普通话配音"},{"name":"英语原声"},{"name":"粤语配音"},{"name":"日语配音"}]})");
    Open();
    ASSERT_EQ(CountLanguages(), 4);
    ExpectInside(Language(4).GetScreenRect(), RectOf(L"languageTypes"));
    // The first name is the same in both lists. With two radios in place of four it must get more
    // of the row.
    const LONG shared = Width(Language(1).GetScreenRect());
    business::SetCommonInfo(L"player_language", LR"({"languages":[{"name":"普通话配音"},{"name":"英语"}]})");
    EXPECT_GT(Width(Language(1).GetScreenRect()), shared);
}

TEST_F(SettingsPopupTest, TakesLanguageListsOfAnyShape) {
    Play(kFirstEpisode);
    Open();
    // The radio whose cid or vid fits the playing video is chosen, and the first fit wins: b
    // before c in the second case. Entries that are no objects still take a place, so c remains
    // the third. Six entries are cut to four. Text without a usable list leaves one radio, which
    // is chosen.
    const struct {
        const wchar_t* text;
        int radios;
        const wchar_t* chosen;
    } cases[] = {
        {L"", 1, L"rbtn_1"},
        {LR"({"languages":[{"name":"a","cid":"x"},{"name":"b","cid":"mountains"},{"name":"c","vid":"a0012"}]})", 3, L"rbtn_2"},
        {L"[1]", 1, L"rbtn_1"},
        {LR"({"languages":[7,null,{"name":"c","vid":"a0012"},[],{},{}]})", 4, L"rbtn_3"},
        {LR"({"languages":{"a":1,"b":2}})", 1, L"rbtn_1"},
        {LR"({"languages":[{"name":"a","vid":"a0012"},{"name":"b","cid":12,"vid":"x&file=c:\\y"}]})", 2, L"rbtn_1"},
    };
    for (const auto& [text, radios, chosen] : cases) {
        SCOPED_TRACE(ToUtf8(text));
        business::SetCommonInfo(L"player_language", text);
        EXPECT_EQ(CountLanguages(), radios);
        EXPECT_EQ(Chosen(L"rbgLanguage"), chosen);
        // With a single language there is nothing to choose, so the frame is locked.
        EXPECT_EQ(CQJYWFrame(Find(L"languageTypes"), L"frmLanguage").IsEnabled(), radios > 1);
    }
    // The record belongs to another episode, so its 50 must not become the start. The last case is
    // still in force: its cid is a number and is left empty, and its vid is encoded so that it
    // adds no file parameter.
    Standin::SetWatchRecord(kSeriesId, {L"another episode", 50});
    ClickLanguage(2);
    EXPECT_THAT(TakeRecords(L"OpenZelvan"), ElementsAre(L"zelvan://sso/cid=&vid=x%26file%3Dc%3A%5Cy&active=0&start=0&SkipAD=1"));
}

}  // namespace
