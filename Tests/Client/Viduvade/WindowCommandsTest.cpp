// What the controls send to the player's windows.
#include "Client/Corva/Corva.h"
#include "Client/Fundus/Buffer.h"
#include "Client/Keyway/Control.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Streamhost/PlayControl.h"
#include "Client/Viduvade/Control.h"
#include "Tests/Desktop.h"
#include "Windows/ComObject.h"
#include "Windows/Graphics.h"
#include "Windows/Messages.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using testing::Pair;

constexpr ElementLayout kLayout{.kind = Kind::Popup, .name = L"Window", .size = {400, 300}};

// Keeps the YWM_COMMAND messages in the order of their arrival, so that a test can compare the
// whole list and notice an extra command as well as a missing one.
struct FrameCommands final : IUnknownImpl<IYWMessageListener> {
    HRESULT PreMessage(IYWElement*, tagBaseArg*, BOOL*, LONG*, LRESULT*, LONG) override { return S_OK; }
    HRESULT OnMessage(IYWElement*, tagBaseArg* message, BOOL*, LONG*, LRESULT*, LONG) override {
        if (message->id != YWM_COMMAND) return S_OK;
        const FrameCommand command{static_cast<UINT>(message->arg[0])};
        // For a picture arg[1] is the address of a buffer, and for the other commands a plain
        // number. The bytes are copied into a string while the message is still being handled, and
        // the picture gets no entry in sent.
        if (command == FrameCommand::TakePicture)
            picture = reinterpret_cast<IQKBuffer*>(message->arg[1])->GetContent();
        else
            sent.emplace_back(command, message->arg[1]);
        return S_OK;
    }
    std::vector<std::pair<FrameCommand, INT_PTR>> sent;
    std::string picture;
};

class WindowCommandsTest : public DesktopTest {
protected:
    // The listener joins before the player exists, so whatever playing sends is written down too.
    // The handle must be read first, because both the dialog setting and CreateAsChild take it.
    WindowCommandsTest() {
        window->GetHwnd(&handle);
        window->AddMessageListener(commands);
        business::SetZelvanPlayerDlgHwnd(handle);
        player->CreateAsChild(handle);
        player->Play(L"cid=c&vid=a");
        Advance(300);
    }
    bool Checked(CommandId command) {
        CommandState state;
        return media->QueryCommandState(command, &state) && state.checked;
    }

    CComPtr<IYWWnd> window = Show(kLayout);
    HWND handle{};
    CComPtr<FrameCommands> commands = MakeCounted<FrameCommands>();
    CComPtr<ICtrl> media = ZV_GetMainMediaCtrl();
    CComPtr<IPlayerCtrl> player = CreateSibling<IPlayerCtrl>();
};

TEST_F(WindowCommandsTest, MarksNeedALoginAndBelongToTheirVideoOrSeries) {
    // Without a login the command returns 1, and the list at the end holds no entry for it.
    EXPECT_EQ(media->ExecuteCommand(CommandId::Favourite), 1);
    Standin::LogIn({.vuid = L"u"});
    media->ExecuteCommand(CommandId::Favourite);
    media->ExecuteCommand(CommandId::Chasing);
    // The vid changes and the cid stays, so the favourite of the first video is gone while Chasing
    // goes on from 0 to 1.
    player->Play(L"cid=c&vid=b");
    Advance(300);
    EXPECT_FALSE(Checked(CommandId::Favourite));
    media->ExecuteCommand(CommandId::Chasing);
    EXPECT_THAT(commands->sent, ElementsAre(Pair(FrameCommand::FavouriteChanged, 1), Pair(FrameCommand::ChasingChanged, 0),
                                            Pair(FrameCommand::ChasingChanged, 1)));
}

TEST_F(WindowCommandsTest, TopmostFollowsTheWindow) {
    media->ExecuteCommand(CommandId::CancelTopmost);
    EXPECT_FALSE(Checked(CommandId::TopmostState));
    SetWindowPos(handle, HWND_TOPMOST, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    EXPECT_TRUE(Checked(CommandId::TopmostState));
    // The window is topmost already, so this sends nothing, just as cancelling sent nothing above
    // when the window was not topmost.
    media->ExecuteCommand(CommandId::SetTopmost);
    media->ExecuteCommand(CommandId::CancelTopmost);
    EXPECT_THAT(commands->sent, ElementsAre(Pair(FrameCommand::ToggleTopmost, 0)));
}

TEST_F(WindowCommandsTest, TheQuoteEditorGetsThePresentPicture) {
    HWND video{};
    player->GetHwnd(&video);
    PostMessageW(video, WM_COMMAND, PLAYER_COMMAND_CAPTURE, 0);
    // The capture command is posted and waits for PumpMessages, so the window can still be named
    // as the quote editor and given its property.
    ZV_SetPlayerSubWindow(PlayerSubWindow::QuoteEditor, handle);
    SetPropW(handle, L"DIALOGUEEDIT_DLG_IYWWIN", static_cast<IYWWnd*>(window));
    Standin::PumpMessages();
    Picture picture;
    ASSERT_TRUE(DecodePicture(commands->picture.data(), commands->picture.size(), 1, &picture));
    EXPECT_EQ(picture.width, 1280);
}

}  // namespace
