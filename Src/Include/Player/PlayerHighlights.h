// The bubble over a highlight on the seek slider, as either kind of bottom bar shows it.
#pragma once

#include "Client/Streamhost/Highlights.h"

class IHighlight1408HoverWndCallback {
public:
    virtual void OnBubbleEntered() = 0;
    virtual void OnBubbleLeft() = 0;
    virtual void OnBubbleClicked(unsigned time) = 0;  // the point's, unchanged

protected:
    ~IHighlight1408HoverWndCallback() = default;
};

class IHighlightBubble {
public:
    // The dot's centre in layout units and the slider in pixels, both on the screen. The bar outlasts the bubble.
    virtual void ShowBubble(const HighlightPoint& point, POINT dot, const RECT& slider, IHighlight1408HoverWndCallback& bar) = 0;
    virtual void HideBubble() = 0;
    virtual bool IsBubbleShown() const = 0;

protected:
    ~IHighlightBubble() = default;
};
