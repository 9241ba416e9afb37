// Short messages over the video.
#pragma once

#include "Windows/Text.h"

enum class NoticePlace { LowerLeft = 2, Center = 3, BottomCenter = 17 };

class IPlayerTips {
public:
    virtual void ShowNotice(NoticePlace place, const CString& text) = 0;  // goes by itself
    virtual void Close() = 0;

protected:
    ~IPlayerTips() = default;
};

// The hint at the title bar that the client now uses one window.
class ISingleWndModeTips {
public:
    virtual void ShowSingleWndModeTips(bool show) = 0;

protected:
    ~ISingleWndModeTips() = default;
};
