// What the player does on the messages of its own window: size, move, activation, show, system commands, the wheel.
#pragma once

#include "Client/YW/Interfaces.h"

class CZelvanPlayerDlg;

class WindowMessages {
public:
    explicit WindowMessages(CZelvanPlayerDlg& player) : m_player(player) {}

    void BindElements();
    bool OnMessage(IYWElement* source, const tagBaseArg& message);
    bool PreMessage(IYWElement* source, const tagBaseArg& message);
    void UpdateBarBackgrounds();

    // How a restore finds back after full screen and minimising.
    void OnFullScreen();
    bool IsMaximizedByCommand() const;
    void ResetRestoreState();

private:
    CZelvanPlayerDlg& m_player;
};
