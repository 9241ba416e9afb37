// The panel beside the video. The player's window docks its frame; all that is in it is the panel's own. The view tells
// whether it is docked (panelDocked) or shows as a popup (panelPopupWidth); IPlayerWindow::ToggleRightPanel changes both.
#pragma once

class IPlayerRightPanel {
public:
    // Before the docked frame changes over. In mini mode and full screen the panel shows or hides its popup here.
    virtual void OnToggle(bool byUser) = 0;
    virtual void OnWindowFitted() = 0;  // the window has taken the shape of the video

    virtual void HidePopup() = 0;
    // Off while the pointer is on the button beside the popup, which would else go half a second after the pointer left it.
    virtual void SetPopupAutoHide(bool on) = 0;

    virtual void AddLocalFile() = 0;  // asks for a file and plays it

protected:
    ~IPlayerRightPanel() = default;
};
