// What the tests of the pages share that the client opens at the player by a command.
#pragma once

#include "Client/Pages/WebPage.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/World.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"
#include "Windows/Messages.h"

class PagesOverPlayerTest : public BarTest {
protected:
    PagesOverPlayerTest() { BuildExampleWorld(); }

    // It comes through the client and the host. The page has loaded when this returns.
    void Command(const CString& text) {
        OpenZelvan(text);
        Advance(500);
    }

    // The steps run inside the modal loop that the command opens, and have to end it.
    void CommandModal(const CString& text, const std::function<void()>& steps) {
        bool ran = false;
        Helpers::Timer inside, patience;
        inside.Start(500, [&] {
            ran = true;
            EXPECT_FALSE(IsWindowEnabled(PlayerWindow()));
            steps();
            patience.Start(1000, [] {
                ADD_FAILURE() << "the modal loop goes on";
                Standin::QuitMessageLoop(0);
            });
        });
        m_client.model->OpenSSO(CComBSTR(text));
        EXPECT_TRUE(ran) << "no modal loop";
        EXPECT_TRUE(!PlayerWindow() || IsWindowEnabled(PlayerWindow()));
    }

    // Neither the user's close nor the host's end of the player leaves a window on the screen.
    void ExpectLoopEndsWithPlayer(const CString& text, const std::function<void()>& prepare) {
        for (const auto end : {&IOrvionModel::Close, &IOrvionModel::RequestUserClose, &IOrvionModel::Destroy}) {
            m_client.model->Show(TRUE);
            Play(kLive);
            prepare();
            CommandModal(text, [&] { (m_client.model->*end)(); });
            Advance(500);
            for (const HWND window : Standin::GetWindowOrder()) EXPECT_FALSE(IsWindowVisible(window)) << ToUtf8(NameOf(window));
        }
    }

    void EnterFullScreen() { m_media->ExecuteCommand(CommandId::FullScreen); }
    static const PlayerView& View() { return FindPlayerWindow()->GetView(); }
    static RECT Moved(RECT rect, LONG dx, LONG dy) { return {rect.left + dx, rect.top + dy, rect.right + dx, rect.bottom + dy}; }
};
