// A slim bar over the edge of something that scrolls.
#pragma once

#include "Client/YW/Element.h"

#include <functional>

class ScrollBarElement final : public Element {
public:
    // Answers to the user's moves; the owner sets the offset.
    explicit ScrollBarElement(std::function<void(LONG offset)> onMove) : m_onMove(std::move(onMove)) {}

    HRESULT SetStyleName(const wchar_t* style) override;

    // At the right edge of what shows a part of the content. It takes no room where all of that is seen.
    void Place(const RECT& view, LONG content, LONG offset);

    bool IsThumbAt(POINT point) const;  // layout units on the screen

    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override;

protected:
    void Paint(Painter& painter) override;
    bool HasOwnInput() const override { return true; }

private:
    struct Thumb {
        LONG from, length;
    };
    Thumb GetThumb() const;
    RECT GetPaintedThumb() const;

    const std::function<void(LONG offset)> m_onMove;
    ARGB m_color = 0x4DFFFFFF, m_hoverColor = 0x80FFFFFF;
    LONG m_thumbWidth = 6;
    LONG m_content = 0, m_view = 0, m_offset = 0;
    LONG m_grip = 0;  // from the begin of the thumb to the pointer that drags it
};
