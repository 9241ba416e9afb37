// A row of the list of stars whose scenes may be watched alone, and the tip that flies along the seek slider with them.
#include "Client/YW/Description.h"

namespace {

// clang-format off
constexpr std::initializer_list<ElementLayout> kRing{
    {.name = L"frm_circle", .fillParent = true, .background = {.image = L"platformres:OnlySeeHim\\single_avatar_button.svg"}}};

constexpr ElementLayout Star(const wchar_t* name, LONG side, POINT position) {
    return {.name = name, .position = position, .size = {side, side}, .children = kRing};
}

constexpr ElementLayout kMark{.name = L"activeflagpic", .anchor = Anchor::BottomRight, .size = {14, 14}, .margin = {0, 0, 2, 2},
                              .background = {.image = L"platformres:OnlySeeHim\\selected.svg"}, .hidden = true};
constexpr SIZE kPortraits{56, 54};

constexpr ElementLayout kRow{.fillParent = true, .children = {
    {.name = L"frm_item_basic", .fillParent = true, .children = {
        {.name = L"singleitem", .size = kPortraits, .hidden = true, .children = {Star(L"star1", 46, {5, 4}), kMark}},
        {.name = L"doubleitem", .size = kPortraits, .hidden = true, .children = {Star(L"star2", 32, {24, 11}), Star(L"star1", 32, {0, 11}), kMark}},
        {.name = L"tripleitem", .size = kPortraits, .hidden = true, .children = {
            Star(L"star1", 32, {12, 1}), Star(L"star2", 32, {0, 21}), Star(L"star3", 32, {24, 21}), kMark}},
        {.kind = Kind::Static, .name = L"starname", .position = {64, 8}, .size = {112, 20}, .font = {10}, .endEllipsis = true},
        {.kind = Kind::Static, .name = L"timeinfo", .position = {64, 29}, .textColor = 0xFF9A9AA3, .font = {8.5}},
    }},
    {.name = L"frm_item_click", .fillParent = true, .children = {
        {.kind = Kind::Button, .name = L"btn_item_click", .fillParent = true, .cursor = L"hand"},
    }},
}};

constexpr ElementLayout kRocket{
    .kind = Kind::Popup, .name = L"RocketTip", .size = {84, 32}, .background = {.image = L"platformres:OnlySeeHim\\rocket.svg"},
    .transparent = true, .children = {
        {.kind = Kind::StackPanel, .anchor = Anchor::Center, .margin = {8, 0, 0, 0}, .autoWidth = true, .autoHeight = true,
         .orientation = Orientation::Horizontal, .children = {
            Star(L"star1", 24, {}),
            {.name = L"star2", .size = {24, 24}, .margin = {-8, 0, 0, 0}, .children = kRing},
        }},
    }};
// clang-format on

const Description kRowDescription(L"platformxtml:ZelvanControlWnd.xml|OnlySeeHimItemFrame", kRow);
const Description kRocketDescription(L"platformxtml:ZelvanControlWnd.xml|RocketTip", kRocket);

}  // namespace
