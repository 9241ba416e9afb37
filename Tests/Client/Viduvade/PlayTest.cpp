/*
 * Plays videos on a clock moved by hand and checks what the media control and the player control
 * report. Log listens to both and joins their events into one text, so the expected strings fix
 * the order between the two controls as well. A test usually starts a play, takes the text, acts,
 * and takes it again. Other checks read the command states, hub topics and opened addresses.
 */
#include "Client/Corva/Corva.h"
#include "Client/Keyway/Control.h"
#include "Client/Larder/DetailPage.h"
#include "Client/Streamhost/PlayControl.h"
#include "Client/Viduvade/Control.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Events/PlayerEvents.h"
#include "Tests/Desktop.h"

#include <gtest/gtest.h>

namespace {

// Writes down what both controls report.
struct Log : CCtrlEvent, CPlayerEvent {
    void OnZelvanPlayerStartPlaySession(const CString&) override { Add(L"session"); }
    void OnZelvanPlayerGetLiveDetailInfo(const CString& pid) override { Add(L"live " + pid.Str()); }
    void OnZelvanPlayerGetVInfo() override { Add(L"info"); }
    void OnZelvanPlayerStatus(LONG status) override { Add(status ? L"plays" : L"stopped"); }
    void OnPlayPhaseChanged(LONG) override { Add(L"end"); }
    void OnViewStateChanged(bool fullScreen) override { Add(fullScreen ? L"full screen" : L"window"); }
    // Of all commands only PlayPause is written down, and only after the first
    // PLAYER_LOADINGADOVER.
    void OnCommandCheckChanged(CommandId command, bool checked) override {
        if (command == CommandId::PlayPause && !m_quiet) Add(checked ? L"checked" : L"unchecked");
    }
    void OnTextChanged(CommandId command, const CString& text) override {
        if (command == CommandId::TimeText) time = text.Str();
        if (command == CommandId::TitleText) title = text.Str();
    }
    void OnAdBegin(LONG) override { Add(L"ad"); }
    void OnAdEnd(LONG) override { Add(L"ad over"); }
    void OnProgressRangeAdded(double start, double end) override { Add(FormatText(L"%.1f-%.1f", start, end)); }
    void OnProgressRangesShown(bool shown) override { Add(shown ? L"scenes" : L"whole"); }
    void OnOnlySeeHimRocket(bool, double, double end) override { Add(FormatText(L"flies to %.1f", end)); }
    void OnLoading(bool on) override { Add(on ? L"loading" : L"loaded"); }
    // PLAYER_LOADINGADOVER is left out of the text and just ends the quiet time, which does not
    // come back for this Log. Other messages appear as their number.
    void OnMsg(PlayerMessage message, const CComVariant&) override {
        if (message != PLAYER_LOADINGADOVER) Add(FormatText(L"%d", message));
        m_quiet = message == PLAYER_LOADINGADOVER ? false : m_quiet;
    }
    // The count lets a test prove that no progress was reported, which the position alone would
    // not show.
    void OnProgress(LONG, double newPosition, double) override { position = newPosition, ++progressCount; }

    void OnCommandEnabledChanged(CommandId command, bool enabled) override {
        if (command == CommandId::Next) nextEnabled = enabled;
    }

    // Empties the text, so each expectation covers only what happened since the last call.
    std::wstring Take() { return std::exchange(m_text, L""); }
    std::wstring time, title;
    double position = 0;
    int progressCount = 0;
    bool nextEnabled = false;

private:
    void Add(const std::wstring& event) { m_text += (m_text.empty() ? L"" : L", ") + event; }
    std::wstring m_text;
    bool m_quiet = true;  // the start reports the states of all commands
};

class PlayTest : public DesktopTest {
protected:
    PlayTest() {
        m_log.CCtrlEvent::DispEventAdvise(m_media);
        m_log.CPlayerEvent::DispEventAdvise(m_player);
    }
    // The media control gets the launch text before the player starts. The 300 ms are enough for
    // loading to finish; tests that need a play still loading call the player themselves and
    // advance only 50.
    void Play(const wchar_t* text) {
        m_media->SetLaunchText(text);
        m_player->Play(text);
        Standin::AdvanceClock(300);
    }

    CComPtr<ICtrl> m_media = ZV_GetMainMediaCtrl();
    CComPtr<IPlayerCtrl> m_player = CreateSibling<IPlayerCtrl>();
    Log m_log;
};

TEST_F(PlayTest, TellsAStartAPauseAndTheEndInOrder) {
    Standin::AddVideo({.vid = L"a0012", .cid = L"c1", .title = L"第一集", .duration = 20});
    Play(L"zelvan://sso/cid=c1&vid=a0012&start=5");
    EXPECT_EQ(m_log.Take(), L"loading, session, info, loaded, 15, 1, checked, plays");
    EXPECT_EQ(m_log.title, L"第一集");

    Standin::AdvanceClock(1000);
    EXPECT_EQ(m_log.time, L"00:00:06/00:00:20");
    // Moves the play off the full second before the pause, so the position compared below has a
    // fraction.
    Standin::AdvanceClock(240);
    m_media->ExecuteCommand(CommandId::PlayPause);
    Standin::AdvanceClock(5000);
    LONG milliseconds = 0;
    m_media->GetCurrentPlayTime(&milliseconds);
    EXPECT_LT(milliseconds, 7000) << "a paused play stands still";
    // The log has seconds, the control milliseconds. Both must agree on where the play was paused.
    EXPECT_NEAR(m_log.position * 1000, milliseconds, 1);
    m_media->ExecuteCommand(CommandId::PlayPause);
    EXPECT_EQ(m_log.Take(), L"2, unchecked, 1, checked");

    // More than the rest of the 20 second video, so the play runs into its end.
    Standin::AdvanceClock(20'000);
    EXPECT_EQ(m_log.Take(), L"end, 3, stopped, unchecked");
    EXPECT_EQ(m_media->ExecuteCommand(CommandId::Stop), 0);
    EXPECT_EQ(m_log.Take(), L"") << "a stop while stopped changes nothing";
}

TEST_F(PlayTest, ANewRequestOvertakesOneThatStillLoads) {
    // Neither video was added beforehand; such a video plays under its vid as title. The first is
    // still loading when the second is asked for, and its late answer must not replace title or
    // vid.
    m_player->Play(L"vid=first");
    Standin::AdvanceClock(50);
    Play(L"vid=second");
    EXPECT_EQ(m_log.title, L"second");
    CComBSTR vid;
    m_media->GetVid(&vid);
    EXPECT_EQ(vid, CComBSTR(L"second"));
}

TEST_F(PlayTest, ADragSeeksOnceAtItsEnd) {
    Play(L"vid=a");
    m_media->SetDragState(DRAGSTATE_DRAGGING);
    // While dragging, a seek moves only the time text. The last value counts: 30 percent of ten
    // minutes is 00:03:00.
    for (const double percent : {10.0, 50.0, 30.0}) m_media->Seek(percent);
    EXPECT_EQ(m_log.time, L"00:03:00/00:10:00");
    const int before = m_log.progressCount;
    Standin::AdvanceClock(2000);
    EXPECT_EQ(m_log.progressCount, before);
    m_media->SetDragState(DRAGSTATE_NONE);
    // The end of the drag brings exactly one progress report, at 180 seconds.
    EXPECT_EQ(m_log.progressCount, before + 1);
    EXPECT_DOUBLE_EQ(m_log.position, 180);
}

TEST_F(PlayTest, FullScreenIsOneStateOfBothControls) {
    Play(L"pid=live1");
    EXPECT_EQ(m_log.Take(), L"loading, live live1, session, info, loaded, 15, 1, checked, plays");
    m_media->ExecuteCommand(CommandId::FullScreen);
    VARIANT_BOOL on = VARIANT_FALSE;
    m_player->IsFullScreen(&on);
    EXPECT_EQ(on, VARIANT_TRUE);
    m_media->ExecuteCommand(CommandId::LeaveFullScreen);
    // Leaving twice is reported once, since the second command finds the window state already
    // there.
    m_media->ExecuteCommand(CommandId::LeaveFullScreen);
    EXPECT_EQ(m_log.Take(), L"6, full screen, 6, window");
}

TEST_F(PlayTest, AnAdvertisementEndsAlsoWhenThePlayIsStopped) {
    Standin::AddVideo({.vid = L"a", .adSeconds = 5});
    Play(L"vid=a");
    // Loading counts as over only after the advertisement, so "loaded" is still missing here.
    EXPECT_EQ(m_log.Take(), L"loading, session, info, 54, ad");
    Advance(5000);
    EXPECT_EQ(m_log.Take(), L"ad over, loaded, 15, 1, checked, plays");
    Play(L"vid=a");
    m_log.Take();
    m_player->Stop();
    Advance(5000);
    // The stop itself ends the advertisement and the loading. Nothing more may follow in the five
    // seconds in which the advertisement would have run out and the play begun.
    EXPECT_EQ(m_log.Take(), L"ad over, loaded");
}

TEST_F(PlayTest, ThePositionFollowsTheSpeedAndWaitsForData) {
    Play(L"vid=a");
    m_media->ExecuteCommand(CommandId::Speed200);
    Advance(5000);
    EXPECT_EQ(m_log.time, L"00:00:09/00:10:00");
    m_log.Take();
    Standin::StallPlay(3000);
    // Three of these seconds are stalled, so half a second plays at double speed and adds about 1
    // to a position near 10.
    Advance(3500);
    EXPECT_EQ(m_log.Take(), L"loading, loaded, 31");
    EXPECT_NEAR(m_log.position, 11, 0.5);
}

TEST_F(PlayTest, EachCommandChangesItsOwnStateAndNoOther) {
    // Gathers every checked command in the id range. The play rate is added separately, because a
    // speed shows up there and not as a checked command.
    const auto states = [this] {
        std::set<std::wstring> states;
        for (ULONG id = 10'000; id < 12'100; ++id)
            if (CommandState state; m_media->QueryCommandState(CommandId{id}, &state) && state.checked)
                states.insert(std::to_wstring(id));
        float rate = 1;
        m_media->GetPlayRate(&rate);
        if (rate != 1) states.insert(FormatText(L"%.1fx", rate));
        return states;
    };
    std::wstring danmu;
    HubTopics hub;
    hub.On(L"NewDanmuSwithOpen", [&](const CString& on) { danmu += on.Str(); });
    const struct {
        CommandId command, back;
        // What the hub topic says over both commands together: "01" is off and then on again, so
        // that switch starts out on, while "10" starts out off.
        const wchar_t *state, *danmu = L"";
    } cases[] = {
        {CommandId::PlayPause, CommandId::PlayPause, L"11251"},
        {CommandId::Mute, CommandId::Mute, L"11257"},
        {CommandId::DanmuSwitch, CommandId::DanmuSwitch, L"10011", L"01"},
        {CommandId::FanDanmuSwitch, CommandId::FanDanmuSwitch, L"10023", L"10"},
        {CommandId::SingleLoop, CommandId::SingleLoop, L"11250"},
        {CommandId::Favourite, CommandId::Favourite, L"10009"},
        {CommandId::Chasing, CommandId::Chasing, L"10030"},
        {CommandId::FullScreen, CommandId::LeaveFullScreen, L"11302"},
        {CommandId::Speed200, CommandId::Speed100, L"2.0x"},
    };
    Standin::LogIn({.vuid = L"1"});
    Play(L"cid=c&vid=a");
    const std::set<std::wstring> start = states();
    for (const auto& [command, back, state, told] : cases) {
        SCOPED_TRACE(ToUtf8(state));
        EXPECT_EQ(m_media->ExecuteCommand(command), 0);
        std::vector<std::wstring> changed;
        // The difference works both ways, so a command that is checked at the start, as PlayPause
        // is, counts when it goes out. It needs sorted input, which the sets provide.
        std::ranges::set_symmetric_difference(start, states(), std::back_inserter(changed));
        EXPECT_EQ(changed, std::vector<std::wstring>{state});
        EXPECT_EQ(m_media->ExecuteCommand(back), 0);
        EXPECT_EQ(states(), start);
        EXPECT_EQ(std::exchange(danmu, L""), told);
    }
}

TEST_F(PlayTest, WhatFollowsComesFromTheDetailPageOrTheLocalList) {
    const auto isNextEnabled = [this] {
        CommandState state;
        return m_media->QueryCommandState(CommandId::Next, &state) && state.enabled;
    };
    // One second before the end of a ten minute video, so the play ends by itself within the two
    // seconds below.
    Play(L"vid=a&start=599");
    EXPECT_FALSE(isNextEnabled());
    EXPECT_EQ(m_media->ExecuteCommand(CommandId::Next), 1);
    // The ampersand in the vid has to be escaped in the address opened at the end, or it would add
    // a parameter of its own.
    CreateSibling<IPlayerPageDetailInfoMgr>()->SetNextVideo(L"main", L"c", L"b&x=1", L"", L"", L"");
    EXPECT_TRUE(isNextEnabled());
    Advance(2000);
    EXPECT_EQ(Standin::TakeRecords(L"OpenZelvan"), std::vector<std::wstring>{L"zelvan://sso/cid=c&vid=b%26x%3D1&active=0"});
    m_player->Play(L"vid=last");
    // Still loading, yet Next must already be reported as disabled.
    Advance(50);
    EXPECT_FALSE(m_log.nextEnabled) << "it is the next that loads";
    Play(L"vid=last");
    EXPECT_FALSE(isNextEnabled());
    EXPECT_EQ(m_media->ExecuteCommand(CommandId::Next), 1) << "that was for the video before";

    Play(L"localvideo=1.mp4");
    SetLocalPlayNext(L"2 b.mp4");
    // Setting the local list does not reach the control by itself; this call makes it look again.
    m_media->RefreshLocalPlayNext();
    EXPECT_TRUE(isNextEnabled());
    EXPECT_EQ(m_media->ExecuteCommand(CommandId::Next), 0);
    EXPECT_EQ(Standin::TakeRecords(L"OpenZelvan"), std::vector<std::wstring>{L"zelvan://sso/localvideo=2%20b.mp4&pathencoded=1"});
}

TEST_F(PlayTest, OnlyTheScenesOfTheChosenStarsPlay) {
    Standin::AddVideo({.vid = L"a", .duration = 100, .starGroups = {{.segments = {{20, 30}, {60, 70}}}}});
    Play(L"vid=a");
    m_log.Take();
    m_media->SelectOnlySeeHimGroup(0);
    Advance(15'000);
    // The segments are reported as shares of the 100 seconds. From 20 the play runs to 30, jumps
    // to 60 and is near 65 when the time is up.
    EXPECT_EQ(m_log.Take(), L"0.2-0.3, 0.6-0.7, scenes, flies to 0.2, flies to 0.6");
    // Choosing the same group again lifts the choice. The next 15 seconds pass the end of the
    // segment at 70 without a jump.
    m_media->SelectOnlySeeHimGroup(0);
    Advance(15'000);
    EXPECT_EQ(m_log.Take(), L"whole");
}

TEST_F(PlayTest, AHiddenVideoIsAnnouncedAndTakenBack) {
    Standin::AddVideo({.vid = L"full", .hiddenVideos = {{.start = 5, .end = 9, .vid = L"hidden"}}});
    std::wstring modes;
    HubTopics hub;
    hub.On(L"303Mode", [&](const CString& value) { modes += value.Str(); });
    for (const wchar_t* text : {L"vid=full", L"vid=hidden", L"vid=full", L"vid=other"}) Play(text);
    // Four plays bring only two announcements, so a change of video that leaves the mode as it is
    // stays silent.
    EXPECT_EQ(modes, L"10");
}

TEST_F(PlayTest, AButtonThatAPageAsksForWhileALiveLoadsStays) {
    const auto hasGift = [&] {
        CommandState state;
        return m_media->QueryCommandState(CommandId::Gift, &state) && state.visible;
    };
    m_player->Play(L"pid=live1");
    Advance(50);
    // Comes while the live is loading. Neither the end of loading nor StartUp may take the button
    // away; only the next live does.
    NotifyHub(L"ShowBoostlyBtn", L"https://example.test/gift.png");
    Advance(300);
    m_media->StartUp();
    EXPECT_TRUE(hasGift());
    Play(L"pid=live2");
    EXPECT_FALSE(hasGift());
}

}  // namespace
