// The seek slider of the framework's bottom bar, for what lies on it and over it.
#pragma once

#include "Client/Viduvade/MediaControl.h"

class CQJYWSliderBar;

class ISeekSlider {
public:
    static constexpr int kScale = 10000;  // its progress at the end of the video

    virtual CQJYWSliderBar& GetControl() = 0;
    virtual void HideTips() = 0;

    // It grows as under the pointer, and shrinks back unless the pointer is on it or it is held.
    virtual void Expand() = 0;
    virtual void Collapse() = 0;
    virtual void SetHoldExpanded(bool hold) = 0;
    // Shown: it grows at once and shrinks over a quarter of a minute. Hidden: it shrinks now.
    virtual void OnBarShowStateChanged(bool shown) = 0;

protected:
    ~ISeekSlider() = default;
};

// To the media control a click on a mark is a whole drag of the slider.
inline void SeekToMark(const CComPtr<ICtrl>& media, int64_t milliseconds) {
    if (!media) return;
    media->SetDragState(DRAGSTATE_DRAGGING);
    media->SeekToTime(static_cast<LONG>(milliseconds));
    media->SetDragState(DRAGSTATE_NONE);
}
