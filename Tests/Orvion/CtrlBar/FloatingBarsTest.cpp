// Both bars where they float over the video: when they come and go, and what the client hears of it.
#include "Client/Corva/Control.h"
#include "Client/Mercato/Mercato.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

namespace {

enum Request : LONG { SHOW = 1, HIDE = 2, SHOW_FOR_A_WHILE = 3 };

class FloatingBarsTest : public BarTest {
protected:
    void PlayInFullScreen() {
        Play(kVideo);
        m_media->ExecuteCommand(CommandId::FullScreen);
        Hover(kVideoPoint);
        Advance(20'000);
    }
    std::string ShownBars() { return std::string(IsShown(L"Btn_Close") ? "top" : "") + (IsShown(L"Btn_Play") ? "bottom" : ""); }
};

TEST_F(FloatingBarsTest, FollowTheMediaControlsRequests) {
    const uint32_t hideMs = business::UseHighQualityPlayer() ? 5000 : 3000;
    PlayInFullScreen();
    for (const Request request : {SHOW, SHOW_FOR_A_WHILE}) {
        m_media->RequestBars(request);
        Advance(hideMs - 1);
        EXPECT_EQ(ShownBars(), "topbottom");
        EXPECT_EQ(business::GetCommonInfo(L"UpdateDanmuTop"), business::UseHighQualityPlayer() ? L"" : L"40");
        Advance(1);
        EXPECT_EQ(ShownBars(), "");
    }
    EXPECT_THAT(TakeRecords(L"SetBarHeights"), Contains(business::UseHighQualityPlayer() ? L"40|120" : L"40|40"));

    m_media->RequestBars(SHOW);
    m_media->RequestBars(SHOW);
    Advance(20'000);
    EXPECT_EQ(ShownBars(), "topbottom") << "bars that are asked for while they show stay";
    m_media->RequestBars(HIDE);
    EXPECT_EQ(ShownBars(), "");
}

TEST_F(FloatingBarsTest, StayWhileTheUserIsInEitherOrInAPopup) {
    PlayInFullScreen();
    MoveOverVideo();
    Hover(L"btnVolume");
    for (const wchar_t* place : {L"sliderVolume", L"Btn_Play", L"Btn_Close"}) {
        Hover(place);
        m_media->RequestBars(SHOW_FOR_A_WHILE);
        Advance(20'000);
        EXPECT_EQ(ShownBars(), "topbottom") << ToUtf8(place);
    }
    EXPECT_THAT(TakeRecords(L"SetPopupState"), IsSupersetOf({L"Top|1", L"Top|0", L"Bottom|1", L"Bottom|0"}));
    MoveOverVideo();
    Advance(20'000);
    EXPECT_EQ(ShownBars(), "");
}

TEST_F(FloatingBarsTest, TheirWindowsAreKnownToTheClientAsLongAsTheyLive) {
    PlayInFullScreen();
    const HWND top = ZV_GetPlayerSubWindow(PlayerSubWindow::TopBar), bottom = ZV_GetPlayerSubWindow(PlayerSubWindow::BottomBar);
    EXPECT_THAT(TakeRecords(L"RegisterBorderWindow"),
                IsSupersetOf({FormatText(L"{}|{}|5|5|5|0|5|5|5|5|0|0|0|0", top, PlayerWindow()),
                              FormatText(L"{}|{}|5|5|0|5|0|0|0|0|10|10|10|10", bottom, PlayerWindow())}));
    m_client.model->Destroy();
    EXPECT_THAT(TakeRecords(L"UnregisterBorderWindow"), IsSupersetOf({FormatText(L"{}", top), FormatText(L"{}", bottom)}));
    EXPECT_EQ(ZV_GetPlayerSubWindow(PlayerSubWindow::TopBar), nullptr);
    EXPECT_EQ(Standin::GetOpenAdvises(), 0);
}

}  // namespace
