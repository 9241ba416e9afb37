/*
 * Checks the player's context menu by using it as a person would. A right click does not return
 * while the menu is open, so whatever happens inside the menu is started by a timer beforehand and
 * runs in the menu's own message loop. Such an action has to end the menu, by choosing an item,
 * pressing Escape or taking the player away. The last test does the same for the menu of a page,
 * with a fresh stage for each way of leaving.
 */
#include "Client/Mercato/Mercato.h"
#include "Client/Setupkit/Settings.h"
#include "Client/Viduvade/MediaControl.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/Stage.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Tests/PlayerTest.h"
#include "Windows/Messages.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

class ContextMenuTest : public PlayerTest {
protected:
    ContextMenuTest() { Play(L"zelvan://sso/vid=a0012"); }

    // Runs act while the menu is open. The timer must start before the right click, which comes
    // back after the menu has closed.
    void WithMenu(const std::function<void()>& act) {
        const RECT player = PlayerRect();
        Helpers::Timer user;
        user.Start(10, act);
        RightClick(POINT{player.left + 60, (player.top + player.bottom) / 2});
        // If no menu came, the click returned at once and the timer is still waiting.
        EXPECT_FALSE(user.IsRunning()) << "no menu";
    }
    // Hovers the submenus named in "in" from the outside inwards, so that the item exists when it
    // is clicked.
    void Choose(Target item, std::initializer_list<Target> in = {}) {
        WithMenu([&] {
            for (const Target& menu : in) Hover(menu);
            Click(item);
        });
    }
    static std::vector<HWND> ShownWindows() {
        std::vector<HWND> windows = Standin::GetWindowOrder();
        std::erase_if(windows, [](HWND window) { return !IsWindowVisible(window); });
        return windows;
    }
    // Gives the names in the order of the list below, which the tests rely on when they compare
    // with ElementsAre. It looks at the top level alone and opens no submenu.
    std::vector<std::wstring> ListMissingItems() {
        std::vector<std::wstring> missing;
        WithMenu([&] {
            for (const wchar_t* name : {L"IDS_OPEN_LOCALFILES", L"IDS_HOT_KEY_FULLSCREEN", L"IDS_HOT_KEY_DEFAULT_MODE",
                                        L"IDS_SETUPSCREENT", L"IDS_MULTI_SPEED", L"IDS_DOWNLOAD_WND"})
                if (IsAbsent(name)) missing.push_back(name);
            Press(VK_ESCAPE);
        });
        return missing;
    }

    // Members are initialised before the constructor's body runs, so this is fetched before the
    // first Play.
    const CComPtr<ICtrl> m_media = ZV_GetMainMediaCtrl();
};

TEST_IN_BOTH_PLAYERS(ContextMenuTest, ItsItemsDoWhatTheySay) {
    float rate = 0;
    Choose(L"IDS_MULTI_SPEED_1P5X", {L"IDS_MULTI_SPEED"});
    m_media->GetPlayRate(&rate);
    EXPECT_EQ(rate, 1.5);
    LONG ratio = 0;
    Choose(L"IDS_SS_VIDEO_4X3", {L"IDS_SETUPSCREENT"});
    m_media->GetVideoScaleMode(&ratio);
    EXPECT_EQ(ratio, VIDEOSCALE_4X3);

    const RECT place = PlayerRect();
    // The same item is chosen twice: the first time sets the topmost style, the second takes it
    // away.
    for (const bool on : {true, false}) {
        Choose(L"IDS_TOPMOSTTYPE");
        EXPECT_EQ((GetWindowLongW(PlayerWindow(), GWL_EXSTYLE) & WS_EX_TOPMOST) != 0, on);
    }
    for (const wchar_t* mode : {L"IDS_HOT_KEY_FULLSCREEN", L"IDS_HOT_KEY_DEFAULT_MODE"}) {
        Choose(mode);
        EXPECT_NE(PlayerRect(), place);
        Choose(mode);
        // The second choice must lead back out of the mode; the width is enough to tell that.
        EXPECT_EQ(Width(PlayerRect()), Width(place));
    }

    // The dialog's answer has to be ready before the item is chosen. The chosen file is no video,
    // but the test asks just for the play type, which is local either way.
    Standin::AnswerDialog({.path = (base::GetModuleFolder() + L"Orvion.dll").Str()});
    Choose(L"IDS_OPEN_LOCALFILES");
    Advance(300);
    LONG type = 0;
    m_media->GetPlayType(&type);
    EXPECT_EQ(type, PLAYTYPE_LOCAL);
}

TEST_IN_BOTH_PLAYERS(ContextMenuTest, TheBarsThatItBringsOverAMiniPlayerGoAgain) {
    m_media->ExecuteCommand(CommandId::EnterMiniMode);
    WithMenu([this] {
        EXPECT_TRUE(IsShown(L"btnVolume"));
        // The pointer goes away from the player before the menu closes, so it cannot be what keeps
        // the bars afterwards.
        Hover(POINT{1, 1});
        Press(VK_ESCAPE);
    });
    EXPECT_TRUE(IsShown(L"btnVolume"));
    // Right after the menu the bars are still there; they go within the next six seconds.
    Advance(6000);
    EXPECT_FALSE(IsShown(L"btnVolume"));
}

TEST_IN_BOTH_PLAYERS(ContextMenuTest, NothingComesForThePointerBesideIt) {
    for (const bool fullScreen : {false, true}) {
        if (fullScreen) m_media->ExecuteCommand(CommandId::FullScreen);
        Advance(3000);
        WithMenu([this] {
            // The menu itself is already among these windows. A window may go during the hovering,
            // but one that was not there before, such as a volume slider, fails the check.
            const std::vector<HWND> before = ShownWindows();
            for (const wchar_t* button : {L"btnVolume", L"Btn_Share", L"NewPlayerProgressSliderBar", L"Btn_Play"}) {
                Hover(button);
                Advance(1000);
                EXPECT_THAT(ShownWindows(), testing::IsSubsetOf(before)) << ToUtf8(button);
            }
            Press(VK_ESCAPE);
        });
        // The counterpart: with the menu gone, the same hover does bring the slider, so the
        // silence above was due to the menu.
        Hover(L"btnVolume");
        Advance(1000);
        EXPECT_TRUE(IsShown(L"sliderVolume"));
    }
}

TEST_F(ContextMenuTest, AsksTheClientForTheOtherWindowMode) {
    // A message-only window stands in for the client's daemon; it never shows, and the messages it
    // gets are recorded.
    const HWND daemon = CreateWindowExW(0, L"YWWindow", L"", 0, 0, 0, 0, 0, HWND_MESSAGE);
    Standin::WatchWindow(daemon);
    Standin::SetAnswer(L"GetZelvanDaemonWnd", daemon);
    for (const int single : {0, 1}) {
        Standin::SetAnswer(L"Player/enableSingle", single);
        Choose(L"IDS_WINDOWSTYLE_MODE");
        // The number depends on the mode that is set now: 439 when the setting is 0 and 440 when
        // it is 1.
        EXPECT_THAT(Standin::TakeMessages(daemon), ElementsAre(testing::Field(&Standin::MessageRecord::wParam, 439 + single)));
    }
}

TEST_F(ContextMenuTest, OffersWhatThePlayAndTheModeAllow) {
    // An ordinary video in a normal window is the base case, in which none of the listed items is
    // missing.
    EXPECT_THAT(ListMissingItems(), testing::IsEmpty());
    Play(L"zelvan://playlocal/file=" + base::GetModuleFolder() + L"Orvion.dll");
    EXPECT_THAT(ListMissingItems(), ElementsAre(L"IDS_DOWNLOAD_WND"));
    Play(L"zelvan://sso/pid=live1");
    m_media->ExecuteCommand(CommandId::FullScreen);
    // Two causes add up here: full screen takes away the default mode, the live programme takes
    // away speed and download.
    EXPECT_THAT(ListMissingItems(), ElementsAre(L"IDS_HOT_KEY_DEFAULT_MODE", L"IDS_MULTI_SPEED", L"IDS_DOWNLOAD_WND"));
    WithMenu([this] {
        Click(L"IDS_TOPMOSTTYPE");
        Press(VK_ESCAPE);
    });
    EXPECT_TRUE(GetWindowLongW(PlayerWindow(), GWL_EXSTYLE) & WS_EX_TOPMOST) << "a full screen stays in front";
}

TEST_F(ContextMenuTest, GoesWithThePlayer) {
    // Closes the player from inside the menu's loop, so the code behind the right click goes on
    // after the player has closed.
    WithMenu([this] { m_client.model->Close(); });
    EXPECT_TRUE(IsAbsent(L"IDS_OPEN_LOCALFILES"));
    Play(L"zelvan://sso/vid=a0012");
    // Goes further than Close: the player's windows are destroyed while the menu is open, and no
    // window at all may be left.
    WithMenu([this] { m_client.model->Destroy(); });
    EXPECT_THAT(Standin::GetWindowOrder(), testing::IsEmpty());
}

using PageMenuTest = DesktopTest;

TEST_F(PageMenuTest, GoesWithThePlayer) {
    const std::pair<const char*, std::function<void(IOrvionModel&)>> ways[] = {
        {"not shown", [](IOrvionModel& model) { model.Show(FALSE); }},
        {"closed", [](IOrvionModel& model) { model.RequestUserClose(); }},
        {"hidden", [](IOrvionModel& model) { model.SetHostHidden(TRUE); }},
    };
    for (const auto& [name, leave] : ways) {
        // A new stage for each way, since the one before has left its player hidden or closed.
        Stage stage;
        const auto leaveWithMenu = [&] {
            leave(stage.Model());
            // Checked at once, without letting time pass: the menu must be gone when the call
            // returns.
            EXPECT_FALSE(IsShown(L"Reload")) << name;
        };
        EXPECT_THAT(stage.LookAt(GetScenes().at("page-menu"), leaveWithMenu), testing::IsEmpty());
    }
}

}  // namespace
