// What both control bars of the player share: where the bar lives, its own window over the video, hiding by itself, and
// the media control.
#pragma once

#include "Client/Fundus/Timer.h"
#include "Client/Viduvade/MediaControl.h"
#include "Src/Include/PlayerEvents.h"
#include "Src/Orvion/PlayerWindow.h"

// Which bar shows, and where. Full screen adds 4: the bar then floats over the video.
enum class CtrlBarMode { FrameInDialog, FrameWindow, PageWindow, PageInDialog, FullScreen };

class CCtrlWndController : protected CCtrlEvent {
public:
    virtual ~CCtrlWndController() = default;

    void SetBarMode(CtrlBarMode mode);
    void EnterFullScreenBarMode();
    void LeaveFullScreenBarMode();
    bool IsFrameInWindow() const;    // the framework's bar, in mini mode
    bool IsPageBarInWindow() const;  // the page's bar, in mini mode
    int GetBarMode() const;          // with 4 added in full screen

    void CreateMediaCtrl();  // takes it once there is one
    HWND GetBarWindowHwnd() const;
    bool IsCursorInBarWindow() const;

    virtual void Relayout() = 0;
    virtual SIZE GetBarSize() const = 0;  // layout units
};
