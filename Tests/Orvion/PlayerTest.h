// A test with the player on the screen, driven through its model as the client does.
#pragma once

#include "Host/PlayerClient.h"
#include "Tests/Desktop.h"

class PlayerTest : public DesktopTest {
protected:
    // The video plays when this returns.
    void Play(const wchar_t* launchText) {
        m_client.Play(launchText);
        Advance(300);
    }

    HWND PlayerWindow() { return Ask<HWND>(&IOrvionModel::GetHwnd); }
    RECT PlayerRect() {
        RECT rect;
        GetWindowRect(PlayerWindow(), &rect);
        return rect;
    }
    RECT MonitorRect() { return Standin::GetDesktopRect(); }
    bool IsPlaying() { return Ask<LONG>(&IOrvionModel::GetPlayState) == 1; }

    template <class T>
    T Ask(HRESULT (IOrvionModel::*question)(T*)) {
        T answer{};
        EXPECT_EQ((m_client.model->*question)(&answer), S_OK);
        return answer;
    }

    PlayerClient m_client;
};
