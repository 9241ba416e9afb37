// Whether the player has a window beside the client's own, or takes its place.
#pragma once

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Windows/Desktop.h"
#include "Windows/Messages.h"

inline bool IsMultiWindowMode() {
    return GetConfigDword(L"Player", L"enableSingle", 0) == 0;
}

// The client changes the mode, a moment later.
inline void AskForMultiWindowMode(bool on) {
    constexpr WPARAM kToSingleWindow = 439, kToManyWindows = 440;
    PostMessageW(business::GetZelvanDaemonWnd(), WM_COMMAND, on ? kToManyWindows : kToSingleWindow, 0);
}
