// What the module's other windows may ask of the player's main window. They find it here and never include its class.
#pragma once

#include "Client/YW/Interfaces.h"

class IPlayerWindow {
public:
    virtual HWND GetHwnd() const = 0;
    virtual IYWWnd* GetFrameworkWindow() const = 0;

    // The video's area with its bars, screen pixels; false before the window is built.
    virtual bool GetPlayerMainContainerRect(RECT* rect) const = 0;
    virtual HWND GetPlayCtrlHwnd() const = 0;

    virtual bool IsFullScreen() const = 0;
    virtual bool IsMiniMode() const = 0;
    virtual bool IsNearlyMaximizedState() const = 0;  // fills the work area
    virtual bool IsRightPanelFrameShown() const = 0;
    // Over a button or slider of the bars, or in one of their popups.
    virtual bool IsCursorOverControlBars(bool bottomOnly) const = 0;

    virtual void SetClosedByButton(bool byButton) = 0;  // the next close is the close button's
    virtual void GoHome() = 0;

    // Tips stand above the bottom bar; call it when the bar comes or goes.
    virtual void UpdateTipsPosition(bool aboveBar) = 0;

protected:
    ~IPlayerWindow() = default;
};

// Null while there is no player window.
IPlayerWindow* FindPlayerWindow();
