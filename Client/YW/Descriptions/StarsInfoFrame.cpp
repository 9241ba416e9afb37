// A row of the list of a live's stars. The ring rounds the portrait off, the name is as wide as it needs, since a button centres
// its text, and the button for the clicks lies over all.
#include "Client/YW/Description.h"

namespace {

// clang-format off
constexpr ElementLayout kStarRow{
    .name = L"frm_item_basic", .fillParent = true, .children = {
        {.kind = Kind::ImageStatic, .name = L"starPic", .anchor = Anchor::LeftCenter, .size = {28, 28}, .margin = {8, 0, 0, 0}},
        {.name = L"frm_circle", .anchor = Anchor::LeftCenter, .size = {32, 32}, .margin = {6, 0, 0, 0}},
        {.kind = Kind::Button, .name = L"starname", .anchor = Anchor::LeftCenter, .sizeBound = {78, 0}, .margin = {46, 0, 0, 0}, .autoWidth = true},
        {.name = L"frm_item_click", .fillParent = true, .children = {
            {.kind = Kind::Button, .name = L"btn_item_click", .fillParent = true,
             .images = {nullptr, L"platformres:zuvi\\star_row_hover.gft", L"platformres:zuvi\\star_row_hover.gft"}, .cursor = L"hand"},
        }},
    }};
// clang-format on

const Description kDescription(L"platformxtml:ZelvanControlWnd.xml|StarsInfoFrame", kStarRow);

}  // namespace
