// The title bar: the way home and the clock on the left, the title in the middle, buttons for the video and the window on
// the right.
#pragma once

#include "Client/YW/Colors.h"
#include "Client/YW/Layout.h"

// clang-format off
namespace TopBar {

// Joins two adjacent literals, so it only takes a wide string literal: CTRLBAR(L"live_logo.png")
// names live_logo.png in the ctrlbar_btn folder of the platform resources. It is undefined again
// at the end of the header, so files that include it do not inherit the name.
#define CTRLBAR(file) L"platformres:ctrlbar_btn\\" file

// A button whose faces are given picture by picture and whose size follows from its content. The
// description keeps the pointers as they are, so names, paths and tooltips have to be literals or
// live as long. The margin is only a starting value for Btn_Share and Btn_More, which
// TopBarButtons::Arrange sets anew, while btnRefresh and Btn_GiveCoupon keep the one from here.
constexpr ElementLayout PictureButton(const wchar_t* name, const RECT& margin, const FaceImages& images, const wchar_t* tooltip = nullptr) {
    return {.kind = Kind::Button, .name = name, .anchor = Anchor::RightCenter, .margin = margin, .autoWidth = true, .autoHeight = true,
            .images = images, .tooltip = tooltip, .cursor = L"hand"};
}
// A button that takes its look from a named style instead of single pictures, which lets the whole
// set of faces be swapped by one name. TopBarButtons::SetLook does so when the compact look begins
// or ends, by adding or dropping _mini. The style given here therefore has to equal the one in
// that button's row of kButtons, or the button would come back from the compact look with other
// faces. The right margin of 10 lasts for Btn_Chasing and Btn_Favorite; Arrange sets those of
// Btn_Download and Btn_PhoneWatch.
constexpr ElementLayout StyledButton(const wchar_t* name, const wchar_t* style, const wchar_t* tooltip = nullptr) {
    return {.kind = Kind::Button, .name = name, .anchor = Anchor::RightCenter, .margin = {0, 0, 10, 0}, .autoWidth = true, .autoHeight = true,
            .style = style, .tooltip = tooltip, .cursor = L"hand"};
}

// TopBarButtons finds its elements by these names, so a renamed one must be changed in its tables
// too. In the right panel the order counts as well: Arrange looks for the rightmost wanted video
// button in the sequence Btn_More, Btn_Share, Btn_PhoneWatch, Btn_Download. The window buttons
// start with the margins that Arrange calls wide, for example 0 and 12 for Btn_Close. In the left
// panel Btn_Awaken and system_time take turns: the full screen hides the button and shows the
// clock, and the other looks keep the clock hidden.
constexpr ElementLayout kLayout{
    .name = L"CtrlWndTopToolbar", .fillParent = true, .children = {
        {.name = L"frm_title", .fillParent = true, .children = {
            {.name = L"frm_live_rotation_logo", .anchor = Anchor::LeftCenter, .size = {55, 32}, .margin = {0, 7, 0, 0}, .hidden = true, .children = {
                {.kind = Kind::Picture, .name = L"live_rotation_logo", .anchor = Anchor::TopLeft, .size = {48, 32}, .text = CTRLBAR(L"live_logo.png")},
            }},
            {.kind = Kind::Static, .name = L"ctrl_program_name", .anchor = Anchor::LeftCenter, .autoWidth = true, .autoHeight = true,
             .textColor = 0xFFEEEEEE, .font = {12, L"Tahoma"}, .endEllipsis = true, .hidden = true},
            {.kind = Kind::Picture, .name = L"live_tail_logo", .anchor = Anchor::LeftCenter, .size = {34, 20}, .margin = {0, 4, 0, 0}, .hidden = true},
        }},
        {.kind = Kind::StackPanel, .name = L"LeftPanel", .anchor = Anchor::LeftCenter, .autoWidth = true, .autoHeight = true,
         .orientation = Orientation::Horizontal, .children = {
            {.kind = Kind::Button, .name = L"Btn_Awaken", .anchor = Anchor::LeftCenter, .size = {88, 23}, .margin = {16, 7, 7, 0},
             .text = L"打开主界面", .textColors = {0xFFEEEEEE, kAccent, kAccent}, .font = {9},
             .images = {CTRLBAR(L"bg_backhome_normal.svg"), CTRLBAR(L"bg_backhome_hover.svg"), CTRLBAR(L"bg_backhome_click.svg")},
             .icons = {CTRLBAR(L"btn_home_simple_normal.svg"), CTRLBAR(L"btn_home_simple_hover.svg"), CTRLBAR(L"btn_home_simple_click.svg")},
             .tooltip = L"打开主界面", .cursor = L"hand"},
            {.kind = Kind::Static, .name = L"system_time", .anchor = Anchor::LeftCenter, .margin = {20, 7, 0, 0}, .autoWidth = true, .autoHeight = true,
             .textColor = 0xFFEEEEEE, .font = {10, L"Tahoma", 600}, .hidden = true},
        }},
        {.kind = Kind::StackPanel, .name = L"RightPanel", .anchor = Anchor::RightCenter, .autoWidth = true, .autoHeight = true,
         .orientation = Orientation::Horizontal, .children = {
            {.name = L"frmFullScreenTopRightAd", .anchor = Anchor::RightCenter, .size = {0, 32},
             .margin = {0, 0, 10, 0}, .autoWidth = true, .hidden = true, .children = {
                {.kind = Kind::Static, .name = L"staticFullScreenTopRightAd", .anchor = Anchor::LeftCenter,
                 .padding = {12, 7, 12, 8}, .autoWidth = true, .autoHeight = true,
                 .textColor = 0xFF6A4200, .font = {10, L"Microsoft YaHei"}, .cursor = L"hand"},
            }},
            PictureButton(L"btnRefresh", {0, 0, 10, 0}, {CTRLBAR(L"refresh_normal.svg"), CTRLBAR(L"refresh_hover.svg"), CTRLBAR(L"refresh_click.svg")}, L"刷新"),
            PictureButton(L"Btn_GiveCoupon", {0, 0, 10, 0}, {CTRLBAR(L"give_coupon_normal.svg"), CTRLBAR(L"give_coupon_hover.svg"),
                                                             CTRLBAR(L"give_coupon_click.svg")}),
            StyledButton(L"Btn_Chasing", L"normal_chasing_button", L"追剧"),
            StyledButton(L"Btn_Favorite", L"normalfavoritebutton", L"收藏"),
            StyledButton(L"Btn_Download", L"normaldownloadbutton", L"下载"),
            StyledButton(L"Btn_PhoneWatch", L"normal_phone_watch_button"),
            PictureButton(L"Btn_Share", {0, 0, 10, 0}, {CTRLBAR(L"share_normal.svg"), CTRLBAR(L"share_hover.svg"), CTRLBAR(L"share_click.svg")}),
            PictureButton(L"Btn_More", {0, 0, 12, 0}, {CTRLBAR(L"more_normal.svg"), CTRLBAR(L"more_hover.svg"), CTRLBAR(L"more_click.svg")}),
            {.kind = Kind::Button, .name = L"Btn_MiniMode", .anchor = Anchor::RightCenter,
             .margin = {2, 0, 2, 0}, .padding = {8, 8, 8, 8}, .autoWidth = true, .autoHeight = true,
             .images = {CTRLBAR(L"into_mini_normal.svg"), CTRLBAR(L"into_mini_hover.svg"), CTRLBAR(L"into_mini_click.svg")},
             .checkedImages = {CTRLBAR(L"out_mini_normal.svg"), CTRLBAR(L"out_mini_hover.svg"), CTRLBAR(L"out_mini_click.svg")},
             .tooltip = L"精简模式", .checkedTooltip = L"标准模式", .cursor = L"hand"},
            {.kind = Kind::Button, .name = L"Btn_Topmost", .anchor = Anchor::RightCenter,
             .margin = {2, 0, 2, 0}, .padding = {8, 8, 8, 8}, .autoWidth = true, .autoHeight = true,
             .images = {CTRLBAR(L"topmost_normal.svg"), CTRLBAR(L"topmost_hover.svg"), CTRLBAR(L"topmost_click.svg")},
             .checkedImages = {CTRLBAR(L"topmost2_normal.svg"), CTRLBAR(L"topmost2_hover.svg"), CTRLBAR(L"topmost2_click.svg")},
             .tooltip = L"置顶", .checkedTooltip = L"取消置顶", .cursor = L"hand"},
            {.kind = Kind::Button, .name = L"Btn_Min", .anchor = Anchor::RightCenter,
             .margin = {4, 0, 4, 0}, .padding = {8, 8, 8, 8}, .autoWidth = true, .autoHeight = true,
             .style = L"ctrlbar_min", .images = {CTRLBAR(L"min_normal.svg"), CTRLBAR(L"min_hover.svg"), CTRLBAR(L"min_down.svg")},
             .tooltip = L"最小化", .cursor = L"hand"},
            {.kind = Kind::Button, .name = L"Btn_Max", .anchor = Anchor::RightCenter,
             .margin = {0, 0, 4, 0}, .padding = {8, 8, 8, 8}, .autoWidth = true, .autoHeight = true,
             .style = L"ctrlbar_max", .images = {CTRLBAR(L"max_normal.svg"), CTRLBAR(L"max_hover.svg"), CTRLBAR(L"max_click.svg")},
             .checkedImages = {CTRLBAR(L"max2_normal.svg"), CTRLBAR(L"max2_hover.svg"), CTRLBAR(L"max2_click.svg")},
             .tooltip = L"最大化", .checkedTooltip = L"还原", .cursor = L"hand"},
            {.kind = Kind::Button, .name = L"Btn_Close", .anchor = Anchor::RightCenter,
             .margin = {0, 0, 12, 0}, .padding = {8, 8, 8, 8}, .autoWidth = true, .autoHeight = true,
             .style = L"ctrlbar_close", .tooltip = L"关闭", .cursor = L"hand"},
        }},
    }};

#undef CTRLBAR

}  // namespace TopBar
// clang-format on
