// The title bar under the mouse.
#include "Client/Keyway/Control.h"
#include "Client/Viduvade/Control.h"
#include "Tests/PlayerTest.h"
#include "Windows/Messages.h"

#include <gmock/gmock.h>

namespace {

class TopBarTest : public PlayerTest {
protected:
    bool IsTopmost() { return Standin::GetWindowState(PlayerWindow()).exStyle & WS_EX_TOPMOST; }
    void Resize(LONG width) {
        SetWindowPos(PlayerWindow(), nullptr, 0, 0, width, 600, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
        Advance(100);
    }
};

TEST_F(TopBarTest, TheWindowButtonsDoWhatTheyShow) {
    Play(L"zelvan://sso/vid=a0012");
    const RECT place = PlayerRect();
    Click(L"Btn_Max");
    EXPECT_GE(Width(PlayerRect()), Width(MonitorRect()));
    EXPECT_TRUE(IsChecked(L"Btn_Max"));
    Advance(1000);
    Click(L"Btn_Max");
    EXPECT_EQ(PlayerRect(), place);
    EXPECT_FALSE(IsChecked(L"Btn_Max"));

    for (const bool on : {true, false}) {
        Click(L"Btn_Topmost");
        EXPECT_EQ(IsTopmost(), on);
        EXPECT_EQ(IsChecked(L"Btn_Topmost"), on);
    }

    Click(L"Btn_MiniMode");
    EXPECT_LT(Width(PlayerRect()), Width(place));
    Hover(L"PlayerContainer");
    Advance(300);
    EXPECT_TRUE(IsChecked(L"Btn_MiniMode"));
    Click(L"Btn_MiniMode");
    EXPECT_EQ(PlayerRect(), place);
    EXPECT_FALSE(IsChecked(L"Btn_MiniMode"));

    Click(L"Btn_Min");
    EXPECT_TRUE(IsIconic(PlayerWindow()));
}

TEST_F(TopBarTest, ClosesAPlayerThatHasNotPlayed) {
    m_client.model->Show(TRUE);
    Click(L"Btn_Close");
    Advance(100);
    EXPECT_FALSE(IsWindowVisible(PlayerWindow()));
}

TEST_F(TopBarTest, TheButtonsOfTheVideoShowItsState) {
    Play(L"zelvan://sso/vid=a0012");
    Click(L"Btn_Favorite");
    EXPECT_FALSE(IsChecked(L"Btn_Favorite")) << "nobody is logged in";
    Standin::LogIn({.vuid = L"u1"});
    Advance(1000);
    Click(L"Btn_Favorite");
    EXPECT_TRUE(IsChecked(L"Btn_Favorite"));
    Advance(1000);
    Click(L"Btn_Favorite");
    EXPECT_FALSE(IsChecked(L"Btn_Favorite"));
}

// The same width gives the same place, however the window came to it, and the title never meets a button.
TEST_F(TopBarTest, TheTitleKeepsItsPlaceBetweenItsNeighbours) {
    Standin::AddVideo({.vid = L"long", .title = std::wstring(200, L'长')});
    for (const wchar_t* text : {L"zelvan://sso/vid=a0012", L"zelvan://sso/vid=long"}) {
        Play(text);
        std::map<LONG, RECT> places;
        for (const LONG width : {1360, 720, 1000, 1360, 1000, 720, 1360, 1360}) {
            SCOPED_TRACE(width);
            Resize(width);
            const RECT title = RectOf(L"ctrl_program_name");
            EXPECT_EQ(places.try_emplace(width, title).first->second, title);
            EXPECT_GE(title.left, RectOf(L"Btn_Awaken").right);
            EXPECT_GT(Width(title), 20);
            for (const wchar_t* button : {L"Btn_Chasing", L"Btn_Favorite", L"Btn_Share", L"Btn_MiniMode", L"Btn_Close"}) {
                if (!Find(button)) continue;
                EXPECT_LE(title.right, RectOf(button).left) << button;
            }
        }
    }
}

TEST_F(TopBarTest, ButtonsGiveWayWhenTheWindowGetsNarrow) {
    Standin::AddVideo({.vid = L"long", .title = std::wstring(200, L'长')});
    Play(L"zelvan://sso/vid=long");
    const auto isShown = [this](const wchar_t* name) {
        BOOL hidden = TRUE;
        if (const auto button = Find<IYWElement>(name)) button->IsHidden(&hidden);
        return !hidden;
    };
    Click(L"Btn_MiniMode");
    Hover(L"PlayerContainer");
    Resize(480);
    EXPECT_FALSE(isShown(L"Btn_PhoneWatch"));
    for (const wchar_t* name : {L"Btn_Min", L"Btn_Max", L"Btn_Close"}) EXPECT_TRUE(isShown(name));
    Resize(1000);
    EXPECT_TRUE(isShown(L"Btn_PhoneWatch"));
}

TEST_F(TopBarTest, ASlowDragMovesTheWindowWithThePointer) {
    Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1040}, .scale = 1.5}});
    Play(L"zelvan://sso/vid=a0012");
    SetWindowPos(PlayerWindow(), nullptr, 100, 100, 1200, 700, SWP_NOZORDER);
    const RECT before = PlayerRect(), button = RectOf(L"Btn_Awaken");
    POINT point{button.right + 30, (button.top + button.bottom) / 2};
    Standin::SendMouse(WM_MOUSEMOVE, point);
    Standin::SendMouse(WM_LBUTTONDOWN, point);
    for (int step = 0; step < 31; ++step) {
        ++point.x;
        if (step % 2) ++point.y;
        Standin::SendMouse(WM_MOUSEMOVE, point);
    }
    Standin::SendMouse(WM_LBUTTONUP, point);
    EXPECT_EQ(PlayerRect().left, before.left + 31);
    EXPECT_EQ(PlayerRect().top, before.top + 15);
    EXPECT_EQ(Width(PlayerRect()), Width(before));
}

TEST_F(TopBarTest, ComesWithTheMouseInFullScreen) {
    Play(L"zelvan://sso/vid=a0012");
    Click(L"btnFullScreen");
    Advance(10'000);
    EXPECT_FALSE(Find(L"Btn_Close"));
    Hover(POINT{600, 400});
    Hover(POINT{640, 400});
    Advance(100);
    EXPECT_EQ(RectOf(L"CtrlWndTopToolbar").top, 0);
    EXPECT_TRUE(Find(L"Btn_Close"));
    EXPECT_GT(Width(RectOf(L"system_time")), 0) << "the clock, which the desktop no longer shows";
    Advance(10'000);
    EXPECT_FALSE(Find(L"Btn_Close"));
}

}  // namespace
