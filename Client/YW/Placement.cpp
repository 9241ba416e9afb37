/*
 * Turns an anchor's name or a Placement into one Hold for each direction, and a Hold into the
 * stretch of the room that an element takes. HoldsOf picks the pair of holds; PlaceInRoom then
 * works on a single direction, with that direction's length, position and margins. A row's index
 * in kAnchors is its Anchor value, so a new row has to stand at the place of its value.
 */
#include "Client/YW/Placement.h"

#include <algorithm>
#include <cwchar>

namespace {

struct AnchorRow {
    const wchar_t* name;
    Holds holds;
};

// In the order of the Anchor values.
constexpr AnchorRow kAnchors[] = {
    {L"BOTTOMLEFT", {Hold::Start, Hold::End}},
    {L"BOTTOMRIGHT", {Hold::End, Hold::End}},
    {L"BOTTOMLEFT,RIGHT", {Hold::Stretch, Hold::End}},
    {L"CENTER", {Hold::Center, Hold::Center}},
    {L"TOPCENTER", {Hold::Center, Hold::Start}},
    {L"BOTTOMCENTER", {Hold::Center, Hold::End}},
    {L"LEFTCENTER", {Hold::Start, Hold::Center}},
    {L"RIGHTCENTER", {Hold::End, Hold::Center}},
    {L"TOPCENTER,BOTTOM", {Hold::Center, Hold::Stretch}},
    {L"BOTTOMCENTER,TOP", {Hold::Center, Hold::Stretch}},
    {L"TOPCENTER,RIGHT", {Hold::CenterToEnd, Hold::Start}},
    {L"LEFTCENTER,RIGHT", {Hold::Stretch, Hold::Center}},
    {L"RIGHTCENTER,LEFT", {Hold::Stretch, Hold::Center}},
    {L"TOPLEFT", {Hold::Start, Hold::Start}},
    {L"TOPRIGHT", {Hold::End, Hold::Start}},
    {L"TOPLEFT,RIGHT", {Hold::Stretch, Hold::Start}},
    {L"TOPLEFT,BOTTOM", {Hold::Start, Hold::Stretch}},
    {L"TOPRIGHT,BOTTOM", {Hold::End, Hold::Stretch}},
    {L"TOPLEFT,BOTTOMRIGHT", {Hold::Stretch, Hold::Stretch}},
};

}  // namespace

const wchar_t* AnchorName(Anchor anchor) {
    return anchor == Anchor::None ? nullptr : kAnchors[static_cast<int>(anchor)].name;
}

Anchor AnchorFromName(const wchar_t* name) {
    for (size_t i = 0; name && i < std::size(kAnchors); ++i)
        if (std::wcscmp(kAnchors[i].name, name) == 0) return static_cast<Anchor>(i);
    return Anchor::None;
}

Holds HoldsOf(const Placement& placement) {
    if (placement.fillParent) return {Hold::Stretch, Hold::Stretch};
    // Anchor::None has no row in kAnchors, so it has to be caught before the lookup.
    if (placement.anchor == Anchor::None) return {Hold::Position, Hold::Position};
    return kAnchors[static_cast<int>(placement.anchor)].holds;
}

Span PlaceInRoom(Hold hold, Span room, LONG length, LONG position, LONG marginBefore, LONG marginAfter) {
    const LONG middle = room.from + room.Length() / 2;
    LONG from = room.from + marginBefore;
    switch (hold) {
        case Hold::Position: from += position; break;
        case Hold::Start: break;
        // What the length and both margins leave over is halved: in a room from 0 to 100, a length
        // of 20 with margins 10 and 0 begins at 10 + 70 / 2 = 45.
        case Hold::Center: from += (room.Length() - marginBefore - length - marginAfter) / 2; break;
        case Hold::End: from = room.to - marginAfter - length; break;
        case Hold::Stretch: length = room.to - marginAfter - from; break;
        case Hold::CenterToEnd: from = middle + marginBefore, length = room.to - marginAfter - from; break;
    }
    // Margins larger than the room make a stretched length negative; it becomes an empty span.
    return {from, from + std::max(length, 0)};
}
