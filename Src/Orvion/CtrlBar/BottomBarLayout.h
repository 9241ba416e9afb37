// The bottom control bar: the seek slider above, playing on the left, what belongs to the video and the window on the right.
#pragma once

#include "Client/YW/Layout.h"

// clang-format off
namespace BottomBar {

// These three join wide string literals at compile time, so they take a literal and not a variable
// or a constant. PLATFORM leaves the folder to the caller, as in
// PLATFORM(L"OnlySeeHim\\PlayerBtn_normal.gft"), while the other two have their folder built in.
// They are undefined again at the end of the header, because macros ignore the namespace and would
// otherwise reach every file that includes it.
#define PLATFORM(path) L"platformres:" path
// CTRLBAR(L"boostly.png") becomes L"platformres:ctrlbar_btn\\boostly.png", with the doubled
// backslash standing for a single one in the path.
#define CTRLBAR(file) L"platformres:ctrlbar_btn\\" file
// A different folder from CTRLBAR, so an image moved between the two macros is looked for in the
// wrong place even if its file name is right.
#define PLAYING(file) L"platformres:ctrl_btn2\\" file

// Three equal values, so the text of a button keeps its color while its images change. The sets of
// images below list their files in the order normal, hover, pressed; a button with a single look,
// such as Btn_Boostly, repeats the same file three times.
constexpr FaceColors kWhite{0xFFFFFFFF, 0xFFFFFFFF, 0xFFFFFFFF};
// Shared by the time and the text buttons, so a change here reaches all of them. Most of these
// take their width from their content, but Btn_Video_Format is fixed at 50 and btn_OnlySee at 64;
// a larger font or a longer text has to fit into those widths.
constexpr FontLayout kFont{9, L"Tahoma"};

// Those that another look of the bar replaces have names.
constexpr FaceImages kTextButton{CTRLBAR(L"PlayerBtn_normal.svg"), CTRLBAR(L"PlayerBtn_hover.svg"), CTRLBAR(L"PlayerBtn_hover.svg")},
    kPlay{PLAYING(L"btn_play_normal.svg"), PLAYING(L"btn_play_hover.svg"), PLAYING(L"btn_play_down.svg")},
    kPause{PLAYING(L"btn_pause_normal.svg"), PLAYING(L"btn_pause_hover.svg"), PLAYING(L"btn_pause_down.svg")},
    kSettings{CTRLBAR(L"play_config_normal.svg"), CTRLBAR(L"play_config_select_hover.svg"), CTRLBAR(L"play_config_select_hover.svg")},
    kVolume{CTRLBAR(L"btn_volume2_normal.svg"), CTRLBAR(L"btn_volume2_hover.svg"), CTRLBAR(L"btn_volume2_click.svg")},
    kMuted{CTRLBAR(L"btn_mute2_normal.svg"), CTRLBAR(L"btn_mute2_hover.svg"), CTRLBAR(L"btn_mute2_click.svg")},
    kFullScreen{CTRLBAR(L"fullscreen_normal_big.svg"), CTRLBAR(L"fullscreen_hover_big.svg"), CTRLBAR(L"fullscreen_down_big.svg")},
    kLeaveFullScreen{CTRLBAR(L"fullscreen_selected_normal_big.svg"), CTRLBAR(L"fullscreen_selected_hover_big.svg"),
                     CTRLBAR(L"fullscreen_selected_down_big.svg")};

// The one child that the three stars share, a ring that fills its parent and so takes the 24 by 24
// of the star. It stands at namespace scope because an initializer_list does not own its elements:
// the array behind this one lasts as long as the program, while the array of a list written inside
// Star could be gone once Star returns.
constexpr std::initializer_list<ElementLayout> kRing{
    {.name = L"frm_circle", .fillParent = true, .background = {.image = PLATFORM(L"OnlySeeHim\\single_avatar_button.svg")}}};

// Makes one of the round pictures in btn_OnlySee. A negative left margin pulls a star over the one
// before it: with a width of 24 and a margin of -14 each further star adds 10, so one star takes
// 24, two take 34 and three take 44.
constexpr ElementLayout Star(const wchar_t* name, LONG left) {
    // Each star starts hidden, so the button shows just its text until code finds a star by name
    // and shows it. The name therefore has to be different for each star.
    return {.name = name, .anchor = Anchor::Center, .size = {24, 24}, .margin = {left, 0, 0, 0}, .hidden = true, .children = kRing};
}

// ctrlbar_frame starts 14 below the top and SliderReach is 22 high, so the two overlap by 8; in a
// bar 60 high the frame keeps 46. SliderReach comes after the frame in the list to lie over it.
// The side margins of -14 let Frame_NormalProgressSliderBar reach 14 past its container at both
// ends. Code finds elements by name, as CCtrlWndBottomController::OnModeChanged does with
// SliderReach, so a rename here needs one there. What is marked hidden or disabled stays so until
// code changes it.
constexpr ElementLayout kLayout{
    .name = L"CtrlWndBottomOrvionCtrlBar", .fillParent = true, .children = {
        {.name = L"ctrlbar_frame", .anchor = Anchor::All, .margin = {0, 14, 0, 0}, .children = {
            {.kind = Kind::StackPanel, .name = L"LeftPanel", .anchor = Anchor::LeftCenter, .autoWidth = true, .autoHeight = true,
             .orientation = Orientation::Horizontal, .children = {
                {.kind = Kind::Button, .name = L"Btn_Stop", .anchor = Anchor::LeftCenter, .margin = {24, 0, 0, 14}, .autoWidth = true, .autoHeight = true,
                 .images = {PLAYING(L"btn_stop_normal.svg"), PLAYING(L"btn_stop_hover.svg"), PLAYING(L"btn_stop_click.svg")},
                 .checkedImages = {PLAYING(L"zuvi_btn_stop_nor.svg"), PLAYING(L"zuvi_btn_stop_hover.svg"), PLAYING(L"zuvi_btn_stop_click.svg")},
                 .tooltip = L"停止", .cursor = L"hand", .hidden = true},
                {.kind = Kind::Button, .name = L"Btn_Play", .anchor = Anchor::LeftCenter, .margin = {24, 0, 0, 14}, .autoWidth = true, .autoHeight = true,
                 .images = kPlay, .checkedImages = kPause,
                 .tooltip = L"播放", .checkedTooltip = L"暂停", .cursor = L"hand"},
                {.kind = Kind::Button, .name = L"Btn_Next", .anchor = Anchor::LeftCenter, .margin = {10, 0, 0, 14}, .autoWidth = true, .autoHeight = true,
                 .images = {PLAYING(L"btn_next_normal.svg"), PLAYING(L"btn_next_hover.svg"), PLAYING(L"btn_next_down.svg")},
                 .tooltip = L"下一个", .cursor = L"hand"},
                {.kind = Kind::Button, .name = L"Btn_Loop", .anchor = Anchor::LeftCenter, .margin = {10, 0, 0, 14}, .autoWidth = true, .autoHeight = true,
                 .images = {CTRLBAR(L"btn_Loop_open_normal.svg"), CTRLBAR(L"btn_Loop_open_hover.svg"), CTRLBAR(L"btn_Loop_open_clicked.svg")},
                 .checkedImages = {CTRLBAR(L"btn_Loop_close_normal.svg"), CTRLBAR(L"btn_Loop_close_hover.svg"), CTRLBAR(L"btn_Loop_close_clicked.svg")},
                 .tooltip = L"关闭循环播放", .checkedTooltip = L"打开循环播放", .cursor = L"hand", .hidden = true},
                {.kind = Kind::Static, .name = L"static_time", .anchor = Anchor::LeftCenter, .margin = {20, 0, 0, 14}, .autoWidth = true, .autoHeight = true,
                 .textColor = 0xFFFFFFFF, .font = kFont},
                {.kind = Kind::Button, .name = L"Btn_BulletCurtain", .anchor = Anchor::LeftCenter,
                 .margin = {20, 0, 0, 14}, .autoWidth = true, .autoHeight = true,
                 .style = L"BulletCurtain", .cursor = L"hand", .toggle = true, .hidden = true, .disabled = true, .children = {
                    {.kind = Kind::AnimatedPicture, .name = L"Danmuku_Loading_frm", .anchor = Anchor::LeftCenter, .margin = {10, 0, 0, 0},
                     .autoWidth = true, .autoHeight = true, .text = CTRLBAR(L"danmu_loading.gif"), .hidden = true, .mouseTransparent = true},
                }},
            }},
            {.kind = Kind::StackPanel, .name = L"RightPanel", .anchor = Anchor::RightCenter, .autoWidth = true, .autoHeight = true,
             .orientation = Orientation::Horizontal, .children = {
                {.kind = Kind::Button, .name = L"btn_OnlySee", .anchor = Anchor::Center, .size = {64, 0}, .margin = {0, 0, 16, 14}, .autoHeight = true,
                 .textColors = kWhite,
                 .images = {PLATFORM(L"OnlySeeHim\\PlayerBtn_normal.gft"), PLATFORM(L"OnlySeeHim\\PlayerBtn_hover.gft"),
                            PLATFORM(L"OnlySeeHim\\PlayerBtn_hover.gft")},
                 .cursor = L"hand", .hidden = true, .children = {
                    {.kind = Kind::StackPanel, .name = L"starlist", .anchor = Anchor::Center, .autoWidth = true, .autoHeight = true,
                     .orientation = Orientation::Horizontal, .mouseTransparent = true, .children = {
                        {.kind = Kind::Button, .name = L"OnlySeeText", .anchor = Anchor::LeftCenter,
                         .margin = {5, 0, 5, 0}, .autoWidth = true, .autoHeight = true,
                         .text = L"只看TA", .textColors = kWhite, .font = kFont},
                        Star(L"star1", 0), Star(L"star2", -14), Star(L"star3", -14),
                    }},
                }},
                {.kind = Kind::Button, .name = L"Btn_DialogueEdit", .anchor = Anchor::Center, .margin = {0, 0, 16, 14}, .autoWidth = true, .autoHeight = true,
                 .text = L"台词分享", .textColors = kWhite, .font = kFont, .images = kTextButton, .cursor = L"hand", .hidden = true},
                {.kind = Kind::Button, .name = L"Btn_Boostly", .anchor = Anchor::Center, .size = {36, 36}, .margin = {0, 0, 16, 14},
                 .images = {CTRLBAR(L"boostly.png"), CTRLBAR(L"boostly.png"), CTRLBAR(L"boostly.png")}, .cursor = L"hand", .hidden = true},
                {.kind = Kind::Button, .name = L"Btn_Boostly_Effect_Switch", .anchor = Anchor::Center, .size = {43, 26}, .margin = {0, 0, 16, 14},
                 .images = {CTRLBAR(L"boostly_effect_off.svg"), CTRLBAR(L"boostly_effect_off.svg"), CTRLBAR(L"boostly_effect_off.svg")},
                 .checkedImages = {CTRLBAR(L"boostly_effect_on.svg"), CTRLBAR(L"boostly_effect_on.svg"), CTRLBAR(L"boostly_effect_on.svg")},
                 .tooltip = L"开启Boostly特效", .checkedTooltip = L"关闭Boostly特效", .cursor = L"hand", .hidden = true},
                {.kind = Kind::Button, .name = L"Btn_Video_Format", .anchor = Anchor::Center, .size = {50, 0}, .margin = {0, 0, 16, 14}, .autoHeight = true,
                 .text = L"画质", .textColors = kWhite, .font = kFont,
                 .images = {CTRLBAR(L"PlayerBtn_normal.gft"), CTRLBAR(L"PlayerBtn_hover.gft"), CTRLBAR(L"PlayerBtn_hover.gft")},
                 .cursor = L"hand", .hidden = true, .disabled = true},
                {.kind = Kind::Button, .name = L"btnVideoBrief", .anchor = Anchor::LeftCenter, .margin = {0, 0, 16, 14}, .autoWidth = true, .autoHeight = true,
                 .text = L"选集", .textColors = kWhite, .font = kFont, .images = kTextButton, .cursor = L"hand", .hidden = true, .disabled = true},
                {.kind = Kind::Button, .name = L"btnMultiCamera", .anchor = Anchor::LeftCenter, .margin = {0, 0, 16, 14}, .autoWidth = true, .autoHeight = true,
                 .text = L"多视角", .textColors = kWhite, .font = kFont, .images = kTextButton, .cursor = L"hand", .hidden = true, .disabled = true},
                {.kind = Kind::Button, .name = L"Btn_PlayConfig", .anchor = Anchor::Center, .margin = {0, 0, 16, 14}, .autoWidth = true, .autoHeight = true,
                 .images = kSettings, .tooltip = L"播放设置", .cursor = L"hand", .hidden = true},
                {.kind = Kind::Button, .name = L"btnVolume", .anchor = Anchor::Center, .margin = {0, 0, 16, 14}, .autoWidth = true, .autoHeight = true,
                 .images = kVolume, .checkedImages = kMuted, .tooltip = L"音量", .cursor = L"hand"},
                {.kind = Kind::Button, .name = L"btnFullScreen", .anchor = Anchor::Center, .margin = {0, 0, 16, 14}, .autoWidth = true, .autoHeight = true,
                 .images = kFullScreen, .checkedImages = kLeaveFullScreen, .tooltip = L"全屏", .checkedTooltip = L"取消全屏", .cursor = L"hand"},
            }},
        }},
        // Over the frame of the buttons, which would take the mouse from the lower half of the track. It ends with the thumb.
        {.name = L"SliderReach", .anchor = Anchor::TopLeftToRight, .size = {0, 22}, .children = {
            {.name = L"Frame_NormalProgressSliderBarContainer", .anchor = Anchor::TopLeftToRight, .size = {0, 27}, .children = {
                {.name = L"Frame_NormalProgressSliderBar", .anchor = Anchor::BottomLeftToRight, .size = {0, 27}, .margin = {-14, -1, -14, 0}},
            }},
        }},
    }};

#undef PLATFORM
#undef CTRLBAR
#undef PLAYING

}  // namespace BottomBar
// clang-format on
