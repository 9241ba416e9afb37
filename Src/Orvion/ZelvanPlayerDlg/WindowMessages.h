// What the player does on the messages of its own window: size, move, activation, show, system commands, the wheel.
#pragma once

#include "Client/YW/Interfaces.h"

#include <optional>

class CZelvanPlayerDlg;

class WindowMessages {
public:
    explicit WindowMessages(CZelvanPlayerDlg& player) : m_player(player) {}

    bool OnMessage(IYWElement* source, const tagBaseArg& message);
    bool PreMessage(IYWElement* source, const tagBaseArg& message);
    void UpdateBarBackgrounds();  // see-through over the video

    // A window that was maximised before full screen finds back to its normal place when it is restored.
    void OnFullScreen();
    void ResetRestoreState() { m_restore = Restore::None; }

private:
    enum class Restore { None, Maximized, ToNormalPlace, ToNormalPlaceLater };

    bool OnFrameCommand(UINT command);
    bool OnSystemCommand(UINT command);
    void OnMouseMove(POINT point);
    void OnSized(bool minimized);
    void OnMoved();
    void OnShown(bool shown);
    void OnActivated(bool active);
    void Minimize();
    bool PausesWhenMinimized();

    CZelvanPlayerDlg& m_player;
    POINT m_lastMouse;
    Restore m_restore = Restore::None;
    std::optional<RECT> m_normalPlace;  // pixels
    bool m_pausedByMinimize = false, m_hostKnowsMinimize = false;
};
