// The button at the video's right edge that opens and folds the right panel.
#pragma once

class IRightSlideButton {
public:
    virtual void RaiseSlideButton() = 0;  // shows it, also over a page that covers the video

protected:
    ~IRightSlideButton() = default;
};
