// To whom the keys go after what a person has done with the mouse, and what a held one does.
#include "Client/Keyway/Control.h"
#include "Client/Mercato/Mercato.h"
#include "Host/Examples/World.h"
#include "Src/Include/Dialogs/HintDlg.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"
#include "Windows/Messages.h"

namespace {

class KeyboardTest : public BarTest {
protected:
    KeyboardTest() { BuildExampleWorld(); }

    // Leaves the caret in the input after the text. Text from an earlier round may still stand
    // before it.
    void StartWriting(const wchar_t* text) {
        Play(kFirstEpisode);
        ClickInput();
        Type(text);
    }
    // The pointer has to bring the bars out first. Outside the high-quality player the input can
    // be folded away behind a button, which is pressed only if it is there.
    void ClickInput() {
        MoveOverVideo();
        if (!business::UseHighQualityPlayer() && IsShown(L"btnShowBulletEdit")) Click(L"btnShowBulletEdit");
        Click(Input());
    }
    const wchar_t* Input() { return business::UseHighQualityPlayer() ? L"DanmuEdit" : L"edtBulletCurtain"; }
    bool IsFullScreen() { return PlayerRect() == MonitorRect(); }
    // For a top-level window this index sets the owner and not a parent, so the new window stays
    // above the player without becoming part of it.
    void OpenWindowOverPlayer() {
        m_over = Show({.kind = Kind::Window, .name = L"Client", .size = {300, 200}}, CenterOf(L"PlayerContainer"));
        HWND handle{};
        m_over->GetHwnd(&handle);
        SetWindowLongW(handle, GWL_HWNDPARENT, reinterpret_cast<LONG_PTR>(PlayerWindow()));
    }

    CComPtr<IYWWnd> m_over;  // of another library
};

TEST_IN_BOTH_PLAYERS(KeyboardTest, AClickElsewhereHandsTheKeysToThePlayer) {
    const std::pair<const char*, std::function<void()>> clicks[] = {
        {"the video", [this] { Click(CenterOf(L"PlayerContainer")); }},
        {"a button", [this] { Click(L"btnVolume"); }},
        {"the seek slider", [this] { Click(L"NewPlayerProgressSliderBar"); }},
        {"an episode", [this] { Click(L"episode-a0014"); }},
    };
    for (const auto& [name, click] : clicks) {
        SCOPED_TRACE(name);
        StartWriting(L"half a");
        // Read back and not assumed, because the rounds share one input and what was typed before
        // may remain in it.
        const std::wstring written = TextOf(Input());
        click();
        Advance(600);
        // Space toggles the play, so the check that it pauses means something only if the film is
        // running after the click.
        ASSERT_TRUE(IsPlaying());
        Press(VK_SPACE);
        // A real key gives both a key message and a character. Sending both shows that the space
        // does not reach the text while it pauses the film.
        Type(L" ");
        EXPECT_FALSE(IsPlaying());
        Press(VK_RETURN);
        EXPECT_TRUE(IsFullScreen());
        // The second Return leaves full screen again for the next round. Neither of the two may
        // send the text that is still in the input.
        Press(VK_RETURN);
        EXPECT_THAT(TakeRecords(L"SendVodDanmu"), IsEmpty());
        EXPECT_EQ(TextOf(Input()), written);
        Advance(5000);
    }
}

TEST_IN_BOTH_PLAYERS(KeyboardTest, AChoiceForTheDanmuLeavesTheKeysWithItUntilItIsSent) {
    const bool isPage = business::UseHighQualityPlayer();
    StartWriting(L"");
    for (const auto& [button, choice] :
         {std::pair{isPage ? L"Btn_DanmuStyle" : L"btn_interaction", isPage ? L"color-red" : L"color_column_2"},
          {isPage ? L"Btn_DanmuEmoji" : L"btn_emoji", isPage ? L"emoji-0" : L"emoji_list_0"}}) {
        // Takes the keys from the input, so that it must be the choice in the popup that gives
        // them back.
        Click(CenterOf(L"PlayerContainer"));
        MoveOverVideo();
        Click(button);
        Advance(600);
        Click(choice);
        Press('A');
        Type(L"a");
    }
    Press(VK_RETURN);
    // The colour adds no text, so the first round writes "a", and the second the emoji and another
    // "a".
    EXPECT_THAT(TakeRecords(L"SendVodDanmu"), ElementsAre(testing::HasSubstr(L"a[微笑]a|")));
    // Sending ends the writing: even with the pointer on the input, a space now pauses and the
    // input stays empty.
    Hover(Input());
    Press(VK_SPACE);
    Type(L" ");
    EXPECT_FALSE(IsPlaying());
    EXPECT_EQ(TextOf(Input()), L"");
}

TEST_IN_BOTH_PLAYERS(KeyboardTest, NothingButAPressElsewhereTakesTheCaretFromADanmu) {
    const auto execute = [this](std::initializer_list<CommandId> commands) {
        for (const CommandId command : commands) {
            m_media->ExecuteCommand(command);
            Advance(600);
        }
    };
    const auto system = [this](std::initializer_list<WPARAM> commands) {
        for (const WPARAM command : commands) {
            SendMessageW(PlayerWindow(), WM_SYSCOMMAND, command, 0);
            Advance(600);
        }
    };
    // The events run in this order on one danmu, and full screen, entered by the first, lasts
    // until "no full screen". An event added between them meets that state.
    const std::pair<const char*, std::function<void()>> events[] = {
        {"full screen", [&] { execute({CommandId::FullScreen}); }},
        {"the panel comes over it and goes",
         [&] {
             NotifyHub(L"ShowRightPanel", L"1");
             // The pointer goes to the right edge for the panel, then back over the video so that
             // the panel leaves.
             Hover(POINT{1900, 600});
             Advance(1000);
             MoveOverVideo();
             Advance(1000);
         }},
        {"another program",
         [&] {
             Standin::SetApplicationActive(false);
             // The pointer is off the screen and the program inactive for 10'000, yet the input
             // has to be there with its caret afterwards.
             Hover(POINT{-1, -1});
             Advance(10'000);
             Standin::SetApplicationActive(true);
         }},
        {"no full screen", [&] { execute({CommandId::LeaveFullScreen}); }},
        {"maximised and restored", [&] { system({SC_MAXIMIZE, SC_RESTORE}); }},
        {"minimised and restored", [&] { system({SC_MINIMIZE, SC_RESTORE}); }},
        {"a question",
         [&] {
             // DoModal returns only once the question is answered, so a timer has to press Return
             // from inside its loop. The timer is ended right after, or its next Return would send
             // the danmu.
             const UINT_PTR answer = SetTimer(nullptr, 0, 100, [this](UINT_PTR) { Press(VK_RETURN); });
             EXPECT_EQ(CHintDlg(PlayerWindow(), L"?", L"", CHintDlg::OkCancel).DoModal(), CHintDlg::OK);
             KillTimer(nullptr, answer);
         }},
        {"on top of all", [&] { execute({CommandId::SetTopmost, CommandId::CancelTopmost}); }},
        {"the pointer moves away",
         [&] {
             // Sweeps across the whole width from 0 to 1880 in steps of 40, then rests long enough
             // for the bars to hide if the input did not keep them.
             for (LONG x = 0; x < 1920; x += 40) Hover(POINT{x, 600});
             Advance(10'000);
         }},
    };
    StartWriting(L"a");
    std::wstring written = TextOf(Input());
    for (const auto& [name, happen] : events) {
        SCOPED_TRACE(name);
        happen();
        Advance(100);
        Press('b');
        Type(L"b ");
        // The expected text grows with each round, from "a" to "ab " to "ab b ". The space must be
        // written and must not pause, which the next line checks.
        EXPECT_EQ(TextOf(Input()), written += L"b ");
        ASSERT_TRUE(IsPlaying());
    }
    Press(VK_RETURN);
    EXPECT_THAT(TakeRecords(L"SendVodDanmu"), ElementsAre(testing::HasSubstr(L"ab b b")));
}

TEST_IN_BOTH_PLAYERS(KeyboardTest, EscapeClosesThePopupOfTheDanmuFirst) {
    const bool isPage = business::UseHighQualityPlayer();
    Play(kFirstEpisode);
    Press(VK_RETURN);
    Advance(1000);
    ClickInput();
    Type(L"a");
    for (const auto& [button, item] :
         {std::pair{isPage ? L"Btn_DanmuStyle" : L"btn_interaction", isPage ? L"color-red" : L"color_column_2"},
          {isPage ? L"Btn_DanmuEmoji" : L"btn_emoji", isPage ? L"emoji-0" : L"emoji_list_0"}}) {
        Click(button);
        Advance(600);
        ASSERT_TRUE(IsShown(item));
        // Escape works in layers: it closes an open popup and leaves full screen alone, and only
        // the Escape after the loop, with no popup left, ends full screen.
        Press(VK_ESCAPE);
        EXPECT_FALSE(IsShown(item));
        EXPECT_TRUE(IsFullScreen());
    }
    Press(VK_ESCAPE);
    EXPECT_FALSE(IsFullScreen());
    Advance(100);
    // Neither the closed popups nor the change of mode may have taken the caret: the letter lands
    // behind the first one.
    Type(L"b");
    EXPECT_EQ(TextOf(Input()), L"ab");
}

TEST_IN_BOTH_PLAYERS(KeyboardTest, AWindowThatTheClientOpensOverThePlayerKeepsItsKeys) {
    const bool isPage = business::UseHighQualityPlayer();
    const wchar_t* const emoji = isPage ? L"emoji-0" : L"emoji_list_0";
    StartWriting(L"a");
    Click(isPage ? L"Btn_DanmuEmoji" : L"btn_emoji");
    Advance(600);
    Hover(emoji);
    OpenWindowOverPlayer();
    // The keys belong to the client's window now, so Escape must not close the popup beneath it,
    // nor Space pause the film.
    Press(VK_ESCAPE);
    EXPECT_TRUE(IsShown(emoji));
    Press(VK_SPACE);
    EXPECT_TRUE(IsPlaying());
    m_over->Destroy();
    Advance(100);
    // Once that window is destroyed the keys return to the danmu without another click.
    Type(L"b");
    EXPECT_EQ(TextOf(Input()), L"ab");
    OpenWindowOverPlayer();
    Click(emoji);
    Type(L"c");
    // Only the last letter is compared, because the emoji just chosen stands before it.
    EXPECT_EQ(TextOf(Input()).back(), L'c') << "the player has been pressed";
}

TEST_IN_BOTH_PLAYERS(KeyboardTest, APressOnTheLivePlugInEndsADanmu) {
    StartWriting(L"half a");
    // With this answer a press on the window over the player hands the keys to the player, where
    // the test above lets such a window keep them.
    Standin::SetAnswer(L"GetActiveFlag", true);
    OpenWindowOverPlayer();
    // The middle of the window, which is 300 by 200.
    Click(POINT{RectOf(L"Client").left + 150, RectOf(L"Client").top + 100});
    for (const bool fullScreen : {true, false}) {
        Press(VK_RETURN);
        Advance(1000);
        // Return must switch full screen on and then off; were the input still to have the keys,
        // it would send the text.
        EXPECT_EQ(IsFullScreen(), fullScreen);
    }
    EXPECT_THAT(TakeRecords(L"SendVodDanmu"), IsEmpty());
}

TEST_IN_HIGH_QUALITY(KeyboardTest, APressedPopupStaysBeforeTheBarWithTheDanmu) {
    Play(kFirstEpisode);
    Press(VK_RETURN);
    Advance(1000);
    ClickInput();
    Hover(L"Btn_PlayConfig");
    Advance(1000);
    // The lowest item of the popup, next to the bar. The first click must not raise the bar over
    // the popup, or the second would miss the item and leave it checked.
    const wchar_t* const lowest = L"btnRecordUserPlayerWndSize";
    for (const bool on : {true, false}) {
        Click(lowest);
        Advance(1000);
        EXPECT_EQ(IsChecked(lowest), on);
    }
}

TEST_IN_HIGH_QUALITY(KeyboardTest, AnInputThatClosesToAUserWhoHasLoggedOutLeavesTheKeysToThePlayer) {
    StartWriting(L"a");
    Standin::LogOut();
    // The very key that finds the user logged out has to reach the player, and not be lost with
    // the closing input.
    Press(VK_SPACE);
    EXPECT_FALSE(IsPlaying());
}

TEST_IN_BOTH_PLAYERS(KeyboardTest, AnInputWithTheKeysStaysAlsoBeforeTheFirstLetter) {
    Play(kFirstEpisode);
    Press(VK_RETURN);
    Advance(1000);
    ClickInput();
    MoveOverVideo();
    // The input is still empty, so it is the caret alone, and no text, that keeps it on the
    // screen.
    Advance(10'000);
    EXPECT_TRUE(IsShown(Input()));
    Type(L"a");
    EXPECT_EQ(TextOf(Input()), L"a");
    // Empty again and without the keys, the input no longer holds the bar, which may hide with it.
    Press(VK_BACK);
    Click(CenterOf(L"PlayerContainer"));
    Advance(10'000);
    EXPECT_FALSE(IsShown(Input()));
}

TEST_IN_BOTH_PLAYERS(KeyboardTest, TheBarsGoWhenTheInputThatKeptThemHasGone) {
    Play(kFirstEpisode);
    Press(VK_RETURN);
    Advance(1000);
    ClickInput();
    MoveOverVideo();
    // Takes away the input while it has the keys and holds the bars. If the hold outlived it, they
    // would never hide.
    m_media->ExecuteCommand(CommandId::DanmuSwitch);
    Advance(10'000);
    EXPECT_FALSE(IsShown(L"btnVolume"));
}

TEST_IN_BOTH_PLAYERS(KeyboardTest, OnePressIsOneChangeHoweverLongItIsHeld) {
    const auto hold = [](int key) {
        // A held key repeats its down message and sends one up message. Were all four counted, the
        // toggles would cancel out and the film would still be playing.
        for (int times = 0; times < 4; ++times) Standin::SendKey(WM_KEYDOWN, key);
        Standin::SendKey(WM_KEYUP, key);
    };
    Play(kFirstEpisode);
    hold(VK_SPACE);
    EXPECT_FALSE(IsPlaying());
    hold(VK_RETURN);
    EXPECT_TRUE(IsFullScreen());
    hold(VK_RETURN);
    EXPECT_FALSE(IsFullScreen());
    const LONG volume = Volume();
    hold(VK_DOWN);
    // An arrow counts each repeat: four steps of 5 lower the volume by 20.
    EXPECT_EQ(Volume(), volume - 4 * 5) << "an arrow goes on";
}

}  // namespace
