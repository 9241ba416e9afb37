#include "Client/Corva/Corva.h"
#include "Client/Streamhost/PlayControl.h"
#include "Client/Viduvade/Control.h"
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
    void OnCommandCheckChanged(CommandId command, bool checked) override {
        if (command == CommandId::PlayPause && !m_quiet) Add(checked ? L"checked" : L"unchecked");
    }
    void OnTextChanged(CommandId command, const CString& text) override {
        if (command == CommandId::TimeText) time = text.Str();
        if (command == CommandId::TitleText) title = text.Str();
    }
    void OnLoading(bool on) override { Add(on ? L"loading" : L"loaded"); }
    void OnMsg(PlayerMessage message, bool) override {
        if (message != PLAYER_LOADINGADOVER) Add(FormatText(L"%d", message));
        m_quiet = message == PLAYER_LOADINGADOVER ? false : m_quiet;
    }
    void OnProgress(LONG, double newPosition, double) override { position = newPosition, ++progressCount; }

    std::wstring Take() { return std::exchange(m_text, L""); }
    std::wstring time, title;
    double position = 0;
    int progressCount = 0;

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
    m_media->ExecuteCommand(CommandId::PlayPause);
    Standin::AdvanceClock(5000);
    EXPECT_LT(m_log.position, 7) << "a paused play stands still";
    m_media->ExecuteCommand(CommandId::PlayPause);
    EXPECT_EQ(m_log.Take(), L"2, unchecked, 1, checked");

    Standin::AdvanceClock(20'000);
    EXPECT_EQ(m_log.Take(), L"end, 3, stopped, unchecked");
    EXPECT_EQ(m_media->ExecuteCommand(CommandId::Stop), 0);
    EXPECT_EQ(m_log.Take(), L"") << "a stop while stopped changes nothing";
}

TEST_F(PlayTest, ANewRequestOvertakesOneThatStillLoads) {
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
    m_media->SetDragState(-1);
    for (const double percent : {10.0, 50.0, 30.0}) m_media->Seek(percent);
    EXPECT_EQ(m_log.time, L"00:03:00/00:10:00");
    const int before = m_log.progressCount;
    Standin::AdvanceClock(2000);
    EXPECT_EQ(m_log.progressCount, before);
    m_media->SetDragState(0);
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
    m_media->ExecuteCommand(CommandId::LeaveFullScreen);
    EXPECT_EQ(m_log.Take(), L"6, full screen, 6, window");
}

}  // namespace
