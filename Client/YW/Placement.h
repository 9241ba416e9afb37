// How an element wants to be placed in its parent, and where that puts it. Layout units.
#pragma once

#include "Client/YW/Layout.h"

struct Placement {
    POINT position;
    SIZE size, bound;
    RECT margin, padding;
    Anchor anchor = Anchor::None;
    Dock dock = Dock::Fill;
    bool fillParent = false, autoWidth = false, autoHeight = false;
};

// What an element keeps to in one direction of its room.
enum class Hold { Position, Start, Center, End, Stretch, CenterToEnd };

struct Holds {
    Hold x, y;
};

Anchor AnchorFromName(const wchar_t* name);
Holds HoldsOf(const Placement& placement);
constexpr bool Stretches(Hold hold) {
    return hold == Hold::Stretch || hold == Hold::CenterToEnd;
}

// Lengths that are not given when an element is measured.
constexpr LONG kOwnLength = -1;      // by the element's own rules
constexpr LONG kContentLength = -2;  // from its content, whatever size was set

struct Span {
    LONG from = 0, to = 0;
    LONG Length() const { return to > from ? to - from : 0; }
};

// Places an element of `length` with its margins into the room.
Span PlaceInRoom(Hold hold, Span room, LONG length, LONG position, LONG marginBefore, LONG marginAfter);
