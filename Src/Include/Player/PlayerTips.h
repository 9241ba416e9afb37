// Short messages over the video.
#pragma once

#include "Windows/Com.h"
#include "Windows/Text.h"

// As the media control numbers them. A notice goes by itself; any other number is a tip that stays until it is closed.
enum class PlayerTipsType : LONG {
    CloseAll = 1,
    Notice = 2,  // for the three notices the value may be their time in milliseconds
    CenterNotice = 3,
    Switched = 4,     // the value shows or closes it
    MinorNotice = 5,  // gives way to whatever shows
    Error = 6,
    PlayError = 7,
    SoundError = 8,
    Pay = 9,  // a part in square brackets is a link
    NetworkError = 11,
    NetworkErrorOver = 12,
    NextVideo = 13,  // the value shows or hides the card
    Brief = 14,
    BriefAtRight = 15,
    SecondBriefAtRight = 16,
    BottomNotice = 17,
    LongPress = 18,
};

enum class NoticePlace { LowerLeft = 2, Center = 3, BottomCenter = 17 };

class IPlayerTips {
public:
    virtual void ShowTips(PlayerTipsType type, const CString& text, const CComVariant& value = {}) = 0;
    void ShowNotice(NoticePlace place, const CString& text) { ShowTips(static_cast<PlayerTipsType>(place), text); }
    virtual void Close() = 0;

protected:
    ~IPlayerTips() = default;
};

// The hint at the title bar that the client now uses one window.
class ISingleWndModeTips {
public:
    virtual void ShowSingleWndModeTips(bool show) = 0;
    virtual bool IsShown() const = 0;
    virtual void SetAnchorRect(const RECT& homeButton) = 0;  // of a bar that a page draws; screen pixels

protected:
    ~ISingleWndModeTips() = default;
};

// The bubble that tells of mini mode when the user makes the window small.
class IDesktopPendantTip {
public:
    virtual void SetAnchorRect(const RECT& miniModeButton) = 0;  // of a bar that a page draws; screen pixels

protected:
    ~IDesktopPendantTip() = default;
};
