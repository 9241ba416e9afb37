// What the host and other features ask of the two control bars.
#pragma once

#include "Src/Include/Player/BarPopup.h"

#include <span>

struct HighlightPoint;
class ISeekSlider;

class IPlayerBars {
public:
    virtual LONG GetControlBarType() const = 0;  // as the host counts them
    virtual bool IsPageWindow() const = 0;       // they are pages in windows of their own, as in mini mode for long videos
    // The pointer is in this bar or in one of its popups, or the user is at the danmu input.
    virtual bool IsUserInBar(BarSide side) const = 0;
    // The framework's bar, for finding its buttons by name; it moves between windows, and is in none while a page draws the bar.
    virtual IYWElement* GetBarRoot(BarSide side) const = 0;
    virtual IYWElement* GetShownBottomBar() const = 0;  // that one, or the page
    virtual void RaiseTopBar() = 0;                     // shows the floating one, also over a page that covers the video
    virtual ISeekSlider& GetSeekSlider() = 0;
    virtual void ClickMiniModeButton() = 0;  // as if the user had

protected:
    ~IPlayerBars() = default;
};

// The bottom bar that a script page draws.
class IPageBottomBar {
public:
    // False when the page gives no number; without a page true, and nothing is written.
    virtual bool GetProgressTop(LONG* top) = 0;
    virtual void UpdateTimePoints(std::span<const HighlightPoint> points) = 0;

protected:
    ~IPageBottomBar() = default;
};

// What has to give way to the title bar that a script page draws.
class IPageTopBarNeighbour {
public:
    virtual void OnPageTopBarShown(bool shown) = 0;

protected:
    ~IPageTopBarNeighbour() = default;
};

// The tip at the definition button that invites the user to log in.
class IFormatTips {
public:
    virtual void ShowFormatTips() = 0;
    virtual void SetFormatLoginFlag(bool freeAfterLogin) = 0;

protected:
    ~IFormatTips() = default;
};
