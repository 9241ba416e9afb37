// The voice library's way to the player and back. The leak check sees a value that nobody deletes.
#include "Client/Mercato/Mercato.h"
#include "Src/Orvion/IOrvionVoiceControl.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"
#include "Windows/Files.h"
#include "Windows/Process.h"

namespace {

// Fires events at the voice control that belongs to the player under test. Say passes a value on
// the heap and gives it away; AskPlayInfo lends a struct on the stack for the control to fill in.
class VoiceControlTest : public BarTest {
protected:
    template <class Value>
    void Say(VoiceEvent event, Value value) {
        EXPECT_EQ(m_voice->Fire(event, new Value(value)), S_OK);
        Advance(300);
    }
    VoicePlayInfo AskPlayInfo() {
        // The question marks survive if nobody answers, which tells "not filled in" from "filled
        // with empty text".
        VoicePlayInfo info{"?", "?", "?"};
        m_voice->Fire(VOICE_PLAYINFO, &info);
        return info;
    }

    const CComPtr<IOrvionVoiceControl> m_voice = CreateSibling<IOrvionVoiceControl>();
};

TEST_IN_BOTH_PLAYERS(VoiceControlTest, ControlsThePlay) {
    Standin::SetNextVideo(L"zelvan://sso/vid=next");
    Say<std::string>(VOICE_OPEN, "zelvan://sso/vid=first");
    // The repeated pause shows that the events set a state and do not toggle it: after the second
    // one the video is still paused.
    for (const VoiceEvent event : {VOICE_RESUME, VOICE_PAUSE, VOICE_PAUSE, VOICE_RESUME}) {
        Say(event, true);
        EXPECT_EQ(IsPlaying(), event == VOICE_RESUME);
    }
    // The value false makes this event do nothing, so "first" is still playing.
    Say(VOICE_NEXT, false);
    EXPECT_EQ(AskPlayInfo().id, "first");
    Say(VOICE_NEXT, true);
    EXPECT_EQ(AskPlayInfo().id, "next");
    for (const bool fullScreen : {false, true, true, false}) {
        Say(VOICE_FULLSCREEN, fullScreen);
        EXPECT_EQ(PlayerRect() == MonitorRect(), fullScreen);
    }
    // The event's own number is part of the recorded function name, so a value passed to the wrong
    // one of the three is noticed.
    for (const VoiceEvent event : {VOICE_VALUE104, VOICE_VALUE105, VOICE_VALUE106}) {
        Say(event, 7);
        EXPECT_THAT(TakeRecords(FormatText(L"SetVoiceValue%d", event).c_str()), ElementsAre(L"7"));
    }
}

TEST_F(VoiceControlTest, ChangesTheVolumeWithinItsLimits) {
    using enum VoiceVolume::Kind;
    Play(kVideo);
    // Each step starts from the volume the one before left. 90 plus 30 is held at 100, then 30
    // less gives 70, and the unknown kind 9 changes nothing. Making it softer by INT32_MIN from 0
    // is making it louder by more than 32 bits can hold, and must end at 100 and not wrap round.
    const std::pair<VoiceVolume, LONG> steps[] = {
        {{Set, 90}, 90}, {{Louder, 30}, 100},        {{Softer, 30}, 70}, {{VoiceVolume::Kind{9}, 5}, 70},
        {{Set, -1}, 0},  {{Softer, INT32_MIN}, 100}, {{Softer, 130}, 0}, {{Set, 150}, 100},
    };
    for (const auto& [change, volume] : steps) {
        Say(VOICE_VOLUME, change);
        EXPECT_EQ(Volume(), volume);
    }
    // An amount of 1 mutes, 0 unmutes and 2 leaves things as they are: it keeps FALSE at the start
    // and TRUE after the two ones.
    for (const auto& [amount, wanted] : {std::pair{2, FALSE}, {1, TRUE}, {1, TRUE}, {2, TRUE}, {0, FALSE}, {0, FALSE}}) {
        Say(VOICE_VOLUME, VoiceVolume{Mute, amount});
        BOOL muted = FALSE;
        m_media->GetMute(&muted);
        EXPECT_EQ(muted, wanted);
    }
}

TEST_F(VoiceControlTest, BringsThePlayerForwardExceptToResume) {
    Play(kVideo);
    const auto mainWindow = Show({.kind = Kind::Window, .name = L"main", .size = {200, 200}});
    HWND handle{};
    mainWindow->GetHwnd(&handle);
    Standin::SetAnswer(L"GetZelvanDlgHwnd", handle);
    Say(VOICE_PAUSE, true);
    EXPECT_EQ(GetActiveWindow(), PlayerWindow());
    // An empty search opens nothing, so one OpenZelvan record is expected below, not two.
    Say<std::string>(VOICE_SEARCH, "");
    Say<std::string>(VOICE_SEARCH, "群山&play=1");
    // The search has put the main window in front; resuming must leave it there, although pausing
    // brought the player forward.
    Say(VOICE_RESUME, true);
    EXPECT_EQ(GetActiveWindow(), handle);
    // The ampersand is escaped as %26, or "play=1" would become a parameter of its own in the
    // address.
    EXPECT_THAT(TakeRecords(L"OpenZelvan"), ElementsAre(L"zelvan://openSearchPage/keyword=群山%26play=1"));
}

TEST_F(VoiceControlTest, LeavesAloneWhatIsNotForIt) {
    Play(kVideo);
    bool onTheStack = true;
    // Runs through known and unknown numbers with no value at all; none of them may read through
    // the null pointer.
    for (int event = 95; event < 115; ++event) m_voice->Fire(event, nullptr);
    // This value is on the stack, so deleting it would be an error. An event that is not handled
    // must leave the value to its sender, also when another player is the active one or when this
    // player is gone.
    m_voice->Fire(111, &onTheStack);
    business::SetActivePlayerType(2);
    m_voice->Fire(VOICE_PAUSE, &onTheStack);
    EXPECT_TRUE(IsPlaying());
    // Set back first, so that the last call is ignored because the player is gone and not because
    // of the type.
    business::SetActivePlayerType(business::kOrvionActivePlayer);
    m_client.model->Destroy();
    EXPECT_EQ(m_voice->Fire(VOICE_PAUSE, &onTheStack), S_OK);
}

TEST_F(VoiceControlTest, TellsWhatPlays) {
    EXPECT_EQ(AskPlayInfo(), (VoicePlayInfo{"?", "?", "?"}));
    Play(kVideo);
    EXPECT_THAT(TakeRecords(L"Voxline_NotifyPlayState"), IsEmpty());

    // Nothing was reported until now; the state is sent once the library says that it wants it.
    Standin::SetAnswer(L"IsVoiceStateWanted", 1);
    Say(VOICE_PAUSE, true);
    Say(VOICE_RESUME, true);
    m_media->ExecuteCommand(CommandId::Stop);
    EXPECT_THAT(TakeRecords(L"Voxline_NotifyPlayState"),
                ElementsAre(L"PAUSE|VOD|a0012", L"PLAYING|VOD|a0012", L"STOP|VOD|a0012"));

    // Without the library and with a new player, questions must still be answered.
    Standin::UnregisterModule(L"Voxline.dll");
    Recreate();
    Play(L"zelvan://sso/pid=live");
    EXPECT_EQ(AskPlayInfo(), (VoicePlayInfo{"PLAYING", "LIVE", "live"}));
    // With a sid the answer's id is the sid, "stream", and not the pid "other". The live video
    // before had no sid set here, and its pid was the answer.
    Standin::AddVideo({.pid = L"other", .sid = L"stream"});
    Play(L"zelvan://sso/pid=other");
    EXPECT_EQ(AskPlayInfo().id, "stream");
}

TEST_F(VoiceControlTest, AWaitingProcessLearnsOfThePlayer) {
    // The test plays the waiting process: it makes the named event before the player is created
    // again. The event is manual-reset and starts unsignalled, so it can be read afterwards
    // without waiting.
    const HANDLE loaded = CreateEventW(nullptr, TRUE, FALSE, L"EVENT_ZelvanPlayerLoaded");
    Recreate();
    EXPECT_NE(WaitForSingleObject(loaded, 0), WAIT_TIMEOUT);
    CloseHandle(loaded);
}

}  // namespace
