// The panel beside the video. The player's window docks its frame; all that is in it is the panel's own.
#pragma once

class IPlayerRightPanel {
public:
    // Before the docked frame changes over. In mini mode and full screen the panel shows or hides its popup here.
    virtual void OnToggle(bool animate) = 0;
    virtual bool IsPopupShown() const = 0;
    virtual void OnWindowFitted() = 0;  // the window has taken the shape of the video

protected:
    ~IPlayerRightPanel() = default;
};
