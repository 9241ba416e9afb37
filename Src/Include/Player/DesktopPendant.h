// The client's small window on the desktop, in which a video can play on instead of in mini mode.
#pragma once

class IPlayerWindow;

bool CanPlayInDesktopPendant(IPlayerWindow& player);  // the current video
bool IsMiniModeJumpToPendant(IPlayerWindow& player);
void PlayVideoInDesktopPendant(IPlayerWindow& player);
