// Opening and closing the quote editor, its list of lines and the jigsaw's tiles.
#include "Client/Mercato/Mercato.h"
#include "Client/YW/FrameBitmap.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/YWWrapper/QJYWWindow.h"
#include "Tests/Orvion/ZelvanPlayerDlg/DialogueEdit/QuoteTest.h"
#include "Windows/ComObject.h"

namespace {

using Standin::TakeRecords;
constexpr const wchar_t* kEditor = L"DialogueEditWindow";

// Follows one whole visit to the editor. While it is open the player is paused and its window
// disabled; closing undoes both.
TEST_F(QuoteTest, TheButtonPausesAndOpensTheEditorAndClosingResumes) {
    Play(kVideo);
    business::SetCommonInfo(L"CaptionKey", L"key");
    ZV_GetMainMediaCtrl()->SeekToTime(65'000);
    // Lets the seek take effect, because the position, 65000, is part of the request for the
    // lines.
    Advance(0);
    Click(L"Btn_DialogueEdit");

    EXPECT_FALSE(IsPlaying());
    EXPECT_FALSE(IsWindowEnabled(PlayerWindow()));
    EXPECT_EQ(CenterOf(kEditor), CenterOf(L"ZelvanPlayerDlg"));
    EXPECT_TRUE(IsShown(L"LoadingTextFrm"));
    EXPECT_THAT(TakeRecords(L"RequestDialogueInfo"), ElementsAre(L"a0012|c1|key|65000|600000"));
    EXPECT_THAT(TakeRecords(L"RequestDialoguePosters"), ElementsAre(L"1|a0012|0|0|0|1|100|c1||"));
    EXPECT_THAT(TakeRecords(L"SetWindowHint"), ElementsAre(L"2"));
    EXPECT_THAT(Reports(),
                IsSupersetOf({L"player|player_normalmode|play_control_area|点击台词分享|click|台词分享按钮",
                              L"player||||exposure|dialogue_photo", L"player|dialogue_btn||截台词按钮|click|dialogue_btn"}));
    Advance(200);
    EXPECT_FALSE(IsShown(L"LoadingTextFrm"));
    EXPECT_EQ(Tiles(), "5:288");
    EXPECT_FALSE(IsShown(L"btn_BackToTop"));

    Click(CenterOf(L"Btn_Close"));
    EXPECT_FALSE(IsShown(kEditor));
    EXPECT_TRUE(IsWindowEnabled(PlayerWindow()));
    EXPECT_TRUE(IsPlaying());
    // Taken at the end, so both commands are seen together: one from opening, one from closing.
    EXPECT_THAT(TakeRecords(L"ExecuteCommand"), ElementsAre(L"11292", L"11291"));
}

TEST_IN_BOTH_PLAYERS(QuoteTest, APlayThatWasPausedBeforeStaysPaused) {
    Play(kVideo);
    // The editor must remember that it did not pause the play itself, or closing it would start a
    // video the user had stopped.
    ZV_GetMainMediaCtrl()->ExecuteCommand(CommandId::PlayPause);
    NotifyHub(L"OnOpenDialogueDlg");
    Advance(200);
    EXPECT_EQ(Tiles(), "5:288");
    Click(L"Btn_Close");
    EXPECT_FALSE(IsShown(kEditor));
    EXPECT_FALSE(IsPlaying());
}

TEST_IN_BOTH_PLAYERS(QuoteTest, TheEditorHasTheKeysFromItsOpeningOn) {
    Play(kVideo);
    NotifyHub(L"OnOpenDialogueDlg");
    Advance(200);
    EXPECT_TRUE(IsShown(kEditor));
    // These are the messages of Alt+F4. Nothing was clicked in the editor before, so they reach it
    // only if it took the keyboard when it opened. It closes, and the player behind it plays on.
    for (const UINT press : {WM_SYSKEYDOWN, WM_SYSKEYUP}) Standin::SendKey(press, VK_F4);
    EXPECT_FALSE(IsShown(kEditor));
    EXPECT_TRUE(IsPlaying());
}

TEST_F(QuoteTest, TheEditorGoesWithThePlayerAndWithItsVideo) {
    Open();
    m_client.model->SetPlayerHidden(TRUE);
    EXPECT_FALSE(IsShown(kEditor));
    m_client.model->SetPlayerHidden(FALSE);
    // Hiding the player only hides the editor, so the tiles are the same afterwards.
    EXPECT_EQ(Tiles(), "5:288");

    Play(L"zelvan://sso/vid=other");
    EXPECT_FALSE(IsShown(kEditor));
    EXPECT_TRUE(IsPlaying());
    // Hiding and showing once more proves that the editor was closed for the new video, since a
    // hidden one would come back here.
    m_client.model->SetPlayerHidden(TRUE);
    m_client.model->SetPlayerHidden(FALSE);
    EXPECT_FALSE(IsShown(kEditor));

    Open();
    m_client.model->Close();
    EXPECT_FALSE(IsShown(kEditor));
    EXPECT_TRUE(IsWindowEnabled(PlayerWindow()));
    EXPECT_FALSE(IsPlaying());
}

// Two ways out of sight and two endings give four rounds. In each the editor ends while it cannot
// be seen; it must not return with the player, nor leave the player's window disabled.
TEST_F(QuoteTest, AnEditorThatIsOutOfSightIsClosedAllTheSame) {
    const std::function<void(bool)> waysOutOfSight[] = {
        [&](bool away) { m_client.model->SetPlayerHidden(away); },
        [&](bool away) { ShowWindow(PlayerWindow(), away ? SW_MINIMIZE : SW_RESTORE); },
    };
    const std::function<void()> endings[] = {[&] { Play(L"zelvan://sso/vid=other&active=0"); }, [&] { m_client.model->Close(); }};
    for (const auto& goAway : waysOutOfSight)
        for (const auto& end : endings) {
            // The round before ended with another video or a closed player, so each round starts
            // by playing again.
            Play(kVideo);
            Open();
            goAway(true);
            // A second request to open while the player is away must not show the editor on its
            // own.
            NotifyHub(L"OnOpenDialogueDlg");
            EXPECT_FALSE(IsShown(kEditor));
            end();
            goAway(false);
            Advance(0);
            EXPECT_FALSE(IsShown(kEditor));
            EXPECT_TRUE(IsWindowEnabled(PlayerWindow()));
        }
}

TEST_F(QuoteTest, AMessageOverTheEditorHoldsThePlayerUntilItsAnswer) {
    Open();
    // Queued first, because the Play below does not return until its message is answered. The task
    // runs inside that wait and ends it with the Return key.
    Standin::PostTask([&] {
        Play(L"zelvan://sso/vid=other");
        EXPECT_FALSE(IsShown(kEditor));
        EXPECT_TRUE(IsShown(L"HintDlg"));
        // The editor is closed by now, but the message still needs the player disabled. Enabling
        // it here, as closing the editor usually does, would be too early.
        EXPECT_FALSE(IsWindowEnabled(PlayerWindow()));
        Press(VK_RETURN);
    });
    m_client.Play(L"zelvan://playlocal/file=C:\\nowhere.mp4");
    EXPECT_TRUE(IsAbsent(L"HintDlg"));
    EXPECT_TRUE(IsWindowEnabled(PlayerWindow()));
}

TEST_F(QuoteTest, TheCloseButtonStaysOnTheScreen) {
    Play(kVideo);
    const RECT screen = base::GetWindowWorkArea(PlayerWindow());
    // Puts the player near the top right corner, where an editor centred on it would reach past
    // the work area.
    SetWindowPos(PlayerWindow(), nullptr, screen.right - 700, screen.top, 0, 415, SWP_NOZORDER);
    NotifyHub(L"OnOpenDialogueDlg");
    // The editor keeps its full 1100 by 700 and is moved until it fits, with its right and top
    // edges on those of the work area.
    EXPECT_EQ(RectOf(kEditor), (RECT{screen.right - 1100, screen.top, screen.right, screen.top + 700}));
}

TEST_F(QuoteTest, OnASmallScreenEverythingStaysInSight) {
    const RECT work{0, 0, 1536, 840};  // 1024 by 560 units
    Standin::SetMonitors({{.area = {0, 0, 1536, 900}, .work = work, .scale = 1.5}});
    m_current = 17;
    m_changeLines = [](Dialogue::DialogueInfoData& data) {
        // Forty wide characters are more than a row can hold, so the text has to give way and not
        // push the list off the screen.
        for (const auto& line : *data.items) line->text = std::wstring(40, L'山');
    };
    Play(kVideo);
    NotifyHub(L"OnOpenDialogueDlg");
    Advance(200);
    // The editor's usual 1100 by 700 units are more than the 1024 by 560 there are, so it shrinks
    // to exactly the work area.
    EXPECT_EQ(RectOf(kEditor), work);
    EXPECT_LT(RectOf(L"list_item_btn_text").right, work.right);
    EXPECT_GT(Width(RectOf(L"list_item_btn_text")), 500) << "more than twenty characters";
    EXPECT_GE(RectOf(L"DialogueFrame").left, RectOf(L"DialoguePicScrollView").right);

    int offset = 0;
    Find<IYWListView>(L"DialogueTextList")->GetScrollOffset(&offset);
    EXPECT_NEAR(offset, 15 * 50, 50) << "about two lines above the current one";
    EXPECT_FALSE(IsShown(L"btn_BackToTop"));
    Wheel(L"DialogueTextList", 8);
    EXPECT_TRUE(IsShown(L"btn_BackToTop"));

    Generate();
    Hover(L"Btn_ShareToChirpa");
    EXPECT_NEAR(CenterOf(L"chirpaQRCodeFrm").x, CenterOf(L"Btn_ShareToChirpa").x, 20);
}

TEST_F(QuoteTest, TheTopStripAndTheBareBackgroundDragTheEditor) {
    Open();
    // One point lies in the top strip, the other at the left edge below it. The rectangle is read
    // anew each time, as the first drag has moved the editor.
    for (const POINT grip : {POINT{300, 20}, POINT{20, 300}}) {
        const RECT before = RectOf(kEditor);
        const POINT from{before.left + grip.x, before.top + grip.y};
        Drag(from, POINT{from.x - 30, from.y - 25});  // faster than the window follows
        EXPECT_EQ(RectOf(kEditor), (RECT{before.left - 30, before.top - 25, before.right - 30, before.bottom - 25}));
    }
}

TEST_F(QuoteTest, WithoutLinesTheVideosPictureStandsAloneUntilARetryBringsThem) {
    m_changeLines = [](Dialogue::DialogueInfoData& data) { data.items->clear(); };
    // The posters fail as well, so that neither lines nor posters are there and the video's
    // picture is all that is left.
    Standin::SetAnswer(L"GetDialoguePosterInfo", false);
    Open();
    EXPECT_TRUE(IsShown(L"LoadiErrTextFrm"));
    // With no lines the single tile gets the number 0.
    EXPECT_EQ(Tiles(), "0:288");
    Generate();
    EXPECT_TRUE(IsShown(L"sharedFrm"));
    Click(L"Btn_ReEdit");

    // The next answer is left unchanged and brings its lines. Retrying must first go back to the
    // loading text.
    m_changeLines = nullptr;
    Click(L"Btn_RetryLoad");
    EXPECT_TRUE(IsShown(L"LoadingTextFrm"));
    Advance(200);
    EXPECT_EQ(Tiles(), "5:288");
}

// Something is shared while the lines are still on their way. Their answer must end the wait for
// the upload: with lines the editor goes back to editing, without them the retry button works
// again.
TEST_F(QuoteTest, TheAnswerAboutTheLinesUnlocksWhatIsSharedWithoutThem) {
    Standin::SetAnswer(L"DialogueLoadMs", 3000);
    m_upload.delayMs = 5000;
    for (const bool linesCome : {true, false}) {
        // The flag is copied, because m_changeLines keeps the function longer than one round of
        // the loop lasts.
        m_changeLines = [=](Dialogue::DialogueInfoData& data) {
            if (!linesCome) data.items->clear();
        };
        Open();
        Generate();
        EXPECT_TRUE(IsShown(L"generatingFrm"));
        Advance(3000);
        if (linesCome) {
            // By now 8000 ms have passed since sharing began, more than the upload's 5000. Its
            // late answer must not bring up the result of a picture that has been replaced.
            Advance(5000);
            EXPECT_TRUE(IsShown(L"generateFrm")) << "the picture that was shared is not the one that shows";
        } else {
            Click(L"Btn_RetryLoad");
            EXPECT_TRUE(IsShown(L"LoadingTextFrm"));
        }
        Click(L"Btn_Close");
    }
}

TEST_F(QuoteTest, LinesOfAnEarlierOpeningAreDropped) {
    Standin::SetAnswer(L"DialogueLoadMs", 3000);
    Open();
    Click(L"Btn_Close");
    Standin::SetAnswer(L"DialogueLoadMs", 10);
    m_current = 7;
    Open();
    Advance(3000);
    EXPECT_EQ(Tiles(), "7:288");
}

TEST_F(QuoteTest, TheCurrentLineTakesARawFrameAsItsPicture) {
    struct Frame final : IUnknownImpl<IYWBitmap> {
        HRESULT GetWidth(LONG* width) override { return *width = 2, S_OK; }
        // A negative height means that the top row comes first in memory, as in Windows bitmaps.
        // So the first four pixels are the upper two rows.
        HRESULT GetHeight(LONG* height) override { return *height = -4, S_OK; }
        HRESULT GetPixels(void** out) override { return *out = pixels, S_OK; }
        // Red above and blue below, both with an alpha of 0. The tile must show them opaque, which
        // is why the expected colours begin with FF.
        uint32_t pixels[8] = {0xFF0000, 0xFF0000, 0xFF0000, 0xFF0000, 0xFF, 0xFF, 0xFF, 0xFF};
    };
    m_changeLines = [](Dialogue::DialogueInfoData& data) { (*data.items)[5]->pictureKind = Dialogue::PictureKind::InMemory; };
    Open();
    const auto frame = MakeCounted<Frame>();
    // The pointer travels as a plain number, so it is cast to the interface first: the receiver
    // can only turn it back into the type that was put in. The counted pointer keeps the frame
    // alive during the call.
    CQJYWWindow::DispatchFrameCommand(Find(kEditor), FrameCommand::TakeRawPicture,
                                      reinterpret_cast<WPARAM>(static_cast<IYWBitmap*>(frame)), 0);
    const RECT tile = RectOf(L"5");
    EXPECT_EQ(PixelAt({tile.left + 9, tile.top + 9}), 0xFFFF0000);
    EXPECT_EQ(PixelAt({tile.left + 9, tile.bottom - 9}), 0xFF0000FF);

    CQJYWWindow::DispatchFrameCommand(Find(kEditor), FrameCommand::ShowGenerating, 0, 0);
    EXPECT_TRUE(IsShown(L"generatingFrm"));
}

TEST_F(QuoteTest, TilesStandInTheOrderOfTheVideoAndOpenOnAClick) {
    Open();
    Pick(10);
    Pick(2, L"list_item_btn_text");
    Pick(9);
    // The lines were picked as 10, 2, 9 but stand sorted. New tiles come in at 43, and the open
    // one stays open.
    EXPECT_EQ(Tiles(), "2:43 5:288 9:43 10:43");
    // As long as a picked line's picture is loading there is nothing complete to generate.
    EXPECT_FALSE(IsEnabled(L"Btn_generatePic"));
    Advance(100);
    EXPECT_TRUE(IsEnabled(L"Btn_generatePic"));
    EXPECT_EQ(PixelAt(CenterOf(L"9")), BandColor(9));
    EXPECT_EQ(PixelAt(CenterOf(L"5")), kAboveBand);

    Click(L"5");
    Click(L"2");
    EXPECT_EQ(Tiles(), "2:288 5:43 9:43 10:43");
    Pick(2);
    Pick(11);
    // The button must not go on waiting for a picture that is no longer wanted, so it is enabled
    // again at once.
    Pick(11);  // while it loads
    EXPECT_EQ(Tiles(), "5:43 9:43 10:43");
    EXPECT_TRUE(IsEnabled(L"Btn_generatePic"));
}

TEST_F(QuoteTest, BetweenOneAndTwentyLinesArePicked) {
    m_current = 0;
    Open();
    Pick(0);
    EXPECT_EQ(TextOf(L"tips"), L"至少选一句嘛，不然系统就懵了");
    EXPECT_TRUE(IsChecked(L"list_item_btn_Sel"));
    Advance(600);
    for (int line = 1; line <= 20; ++line) Pick(line);
    EXPECT_EQ(TextOf(L"tips"), L"最多可选20条字幕");
    EXPECT_THAT(Tiles(), testing::EndsWith("18:43 19:43"));
    EXPECT_EQ(RectOf(L"19").bottom, RectOf(L"DialoguePicScrollView").bottom) << "the stack follows the pick";
    // A tip lasts 1000 ms. The first one began at least 600 ms earlier, and its end must not cut
    // the second one short.
    Advance(999);
    EXPECT_TRUE(IsShown(L"tips"));
    Advance(1);
    EXPECT_FALSE(IsShown(L"tips"));
}

TEST_F(QuoteTest, TheListOpensAtTheCurrentLineAndFindsBackToIt) {
    m_current = 17;
    Open();
    const auto showsCurrent = [&] {
        int offset = 0;
        Find<IYWListView>(L"DialogueTextList")->GetScrollOffset(&offset);
        return offset <= 17 * 50 && 18 * 50 <= offset + Height(RectOf(L"DialogueTextList"));
    };
    EXPECT_TRUE(showsCurrent());
    EXPECT_FALSE(IsShown(L"btn_BackToTop"));
    Wheel(L"DialogueTextList", 20);
    EXPECT_FALSE(showsCurrent());
    Click(L"btn_BackToTop");
    EXPECT_TRUE(showsCurrent());
}

TEST_F(QuoteTest, ThePreviewFitsATallStackAndAPickEndsIt) {
    Open();
    for (const int line : {6, 7, 8, 9, 10}) Pick(line);
    // Six tiles take 288 + 5 * 43 = 503, for which there is still room, so there is nothing to
    // fit.
    EXPECT_FALSE(IsEnabled(L"Btn_Preview"));
    Pick(11);
    const std::string whole = Tiles();
    Click(L"Btn_Preview_Text");
    EXPECT_EQ(TextOf(L"Btn_Preview_Text"), L"1:1原大");
    // The seventh tile makes it 546, too much for the view; shrunk, the stack takes 276 + 6 * 41 =
    // 522.
    EXPECT_EQ(Tiles(), "5:276 6:41 7:41 8:41 9:41 10:41 11:41");
    // A click on a tile does not open it during the preview: back at full size, the tiles are as
    // they were before.
    Click(L"6");
    Click(L"Btn_Preview");
    EXPECT_EQ(Tiles(), whole);

    Click(L"Btn_Preview_Text");
    // The new line is added at full size, so the pick has ended the preview and the button offers
    // it again.
    Pick(12);
    EXPECT_EQ(Tiles(), whole + " 12:43");
    EXPECT_EQ(TextOf(L"Btn_Preview_Text"), L"适应屏幕");
}

// Goes through different ways for a screenshot to fail, all with the same outcome: the tip
// appears, the line is taken out and the button is free again.
TEST_F(QuoteTest, ALineWithoutItsScreenshotIsUnpickedWithATip) {
    m_badStills = {{6, {.status = 404}}, {7, {"no picture"}}};
    m_uncaptured = {8, 9};
    m_changeLines = [](Dialogue::DialogueInfoData& data) { (*data.items)[10]->picture = 1; };
    Open();
    const std::pair<int, Standin::ServerAnswer> cases[] = {
        {6, {}}, {7, {}}, {8, {R"({"retcode":1})"}}, {9, {.delayMs = 60'000}}, {10, {}}};
    for (const auto& [line, capture] : cases) {
        SCOPED_TRACE(line);
        m_capture = capture;
        Pick(line);
        Advance(line == 9 ? 30'000 : 100);
        EXPECT_TRUE(IsShown(L"PicLoadErrTipFrm"));
        EXPECT_EQ(TextOf(L"PicLoadErrTipErrorMessage"), L"图片加载失败，右侧对台词已取消勾选");
        EXPECT_EQ(Tiles(), "5:288");
        EXPECT_TRUE(IsEnabled(L"Btn_generatePic"));
        Advance(1000);
        EXPECT_FALSE(IsShown(L"PicLoadErrTipFrm"));
    }
    // The failure is not remembered: once the picture can be had, the same line is picked
    // normally.
    m_badStills.clear();
    Pick(6);
    Advance(100);
    EXPECT_EQ(Tiles(), "5:288 6:43");
}

// The bubble.

class QuoteTipTest : public QuoteTest {
protected:
    static constexpr const wchar_t* kTip = L"DialogueRecommendTips";
    // Deletes the file that notes whether the bubble was shown, so each test starts as a user who
    // has not seen it. m_file is already set here, because members are initialised before this
    // body runs.
    QuoteTipTest() { DeleteFileW(m_file); }
    UINT WasShown() const { return GetPrivateProfileIntW(L"DialogueRecommend", L"ShowTips", 0, m_file); }
    const CString m_file = GetAppDataPath() + L"user.ini";
};

TEST_F(QuoteTipTest, WaitsForThePlayerToBeInFrontAndFollowsTheButtonForFiveSeconds) {
    static constexpr ElementLayout kMain{.kind = Kind::Window, .size = {50, 50}};
    const auto mainWindow = Show(kMain);
    HWND handle{};
    mainWindow->GetHwnd(&handle);
    // The client's main window lies topmost over the player, so the player is not in front
    // although it plays.
    SetWindowPos(handle, HWND_TOPMOST, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    Standin::SetAnswer(L"GetZelvanDlgHwnd", handle);
    Play(kVideo);
    EXPECT_THAT(Reports(), Contains(L"player||||exposure|dialogue_btn"));
    Advance(6000);
    EXPECT_TRUE(IsAbsent(kTip));
    // A bubble that nobody could see must not be noted as shown, or the user would never get it.
    EXPECT_EQ(WasShown(), 0);

    mainWindow->Destroy();
    Advance(50);
    EXPECT_EQ(WasShown(), 1);
    // Moves the player while the bubble is open; the two position checks below hold only if the
    // bubble moves along.
    SetWindowPos(PlayerWindow(), nullptr, 30, 20, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    // Makes 4950 ms since the main window went, just short of the five seconds; the next 100 go
    // past them.
    Advance(4900);
    EXPECT_EQ(RectOf(kTip).left, RectOf(L"Btn_DialogueEdit").left - 92);
    EXPECT_EQ(RectOf(kTip).bottom, RectOf(L"Btn_DialogueEdit").top);
    Advance(100);
    EXPECT_TRUE(IsAbsent(kTip));
}

TEST_F(QuoteTipTest, AClickEndsItForGood) {
    Play(kVideo);
    EXPECT_TRUE(IsShown(kTip));
    // The click goes to another button, so the bubble does not need to be hit itself to go away.
    Click(L"btnVolume");
    EXPECT_TRUE(IsAbsent(kTip));
    // Even with the note deleted and the player created again, the bubble stays away, so the file
    // cannot be the only place that remembers it.
    DeleteFileW(m_file);
    Recreate();
    Play(kVideo);
    EXPECT_TRUE(IsAbsent(kTip));
}

// Uses the plain fixture, which does not delete the note, in contrast to QuoteTipTest.
TEST_F(QuoteTest, AUserWhoHasSeenTheBubbleGetsNone) {
    Play(kVideo);
    EXPECT_TRUE(IsAbsent(L"DialogueRecommendTips"));
}

}  // namespace
