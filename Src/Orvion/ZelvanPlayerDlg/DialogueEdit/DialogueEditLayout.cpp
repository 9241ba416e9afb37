#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueEditLayout.h"

#include "Src/Controls/Images/Pictures.h"

// Elements without a size take it from their content.
// clang-format off
namespace Dialogue {
namespace {

constexpr DWORD kTipColor = 0xFFFF8214, kStateColor = 0xFFC2C2C2;
constexpr BackgroundLayout kTipBackground{.image = DIALOGUE_PICTURE(L"Tipsbg.gft")};
constexpr ElementLayout kTipIcon{.kind = Kind::ImageStatic, .anchor = Anchor::Center, .margin = {0, 0, 10, 0},
                                 .text = DIALOGUE_PICTURE(L"icon_failed_load.svg")};

constexpr ElementLayout kJigsawCanvas{.name = L"JigsawFrame", .fillParent = true, .children = {
    {.kind = Kind::ScrollView, .name = L"DialoguePicScrollView", .margin = {65, 15, 36, 0}, .fillParent = true, .style = L"DialogueScrollview", .children = {
        {.kind = Kind::StackPanel, .name = L"DialoguePicFrm", .anchor = Anchor::TopCenter, .margin = {0, 0, 14, 0}},
    }},
    {.name = L"PicLoadErrTipFrm", .anchor = Anchor::Center, .size = {0, 70}, .background = kTipBackground, .hidden = true, .children = {
        {.kind = Kind::StackPanel, .anchor = Anchor::Center, .margin = {20, 0, 20, 0}, .orientation = Orientation::Horizontal, .children = {
            kTipIcon,
            {.kind = Kind::Static, .name = L"PicLoadErrTipErrorMessage", .anchor = Anchor::Center,
             .text = kCaptureFailedText, .textColor = kTipColor, .font = {12}},
        }},
    }},
}};

// The poster fills its two slider frames and its row of style buttons from its own tables.
constexpr ElementLayout kPosterCanvas{.name = L"PosterFrame", .fillParent = true, .hidden = true, .children = {
    {.name = L"PicShowFrm", .anchor = Anchor::TopLeft, .size = {kPosterSide, kPosterSide}, .margin = {155, 14, 0, 0}, .children = {
        {.name = L"PicWholeFrm", .anchor = Anchor::Center, .size = {590, kPosterSide}, .cursor = L"hand", .takesMouse = true, .children = {
            {.kind = Kind::ImageStatic, .name = L"poster_picbuf_show", .fillParent = true, .hidden = true, .mouseTransparent = true},
            {.kind = Kind::ImageStatic, .name = L"poster_pic_show", .fillParent = true, .hidden = true, .mouseTransparent = true},
            {.kind = Kind::ImageStatic, .name = L"poster_pic_show_cover", .fillParent = true,
             .text = DIALOGUE_PICTURE(L"defaultpic.svg"), .mouseTransparent = true},
        }},
        {.kind = Kind::ImageStatic, .name = L"Quota_Image", .anchor = Anchor::TopLeft,
         .margin = {20, 0, 20, 0}, .text = DIALOGUE_PICTURE(L"white_medium.svg"), .mouseTransparent = true},
        {.kind = Kind::StackPanel, .name = L"PosterTextVector", .anchor = Anchor::BottomLeftToRight, .margin = {20, 0, 20, 20}, .mouseTransparent = true},
    }},
    {.name = L"BrightnessSliderFrm", .anchor = Anchor::TopLeft, .size = {120, 50}, .margin = {503, 150, 0, 0}},
    {.name = L"ImageSizeSliderFrm", .anchor = Anchor::TopLeft, .size = {120, 50}, .margin = {503, 221, 0, 0}},
    {.kind = Kind::StackPanel, .name = L"lines_style", .anchor = Anchor::TopLeft,
     .size = {642, 0}, .margin = {0, 374, 0, 0}, .orientation = Orientation::Horizontal},
    {.name = L"frm_all_scroll", .anchor = Anchor::TopLeft, .size = {642, 80}, .margin = {0, 428, 0, 0}, .children = {
        {.kind = Kind::StackPanel, .name = L"frm_outer_pic_collection", .anchor = Anchor::TopLeft,
         .size = {527, 80}, .margin = {60, 0, 0, 0}, .orientation = Orientation::Horizontal, .children = {
            {.kind = Kind::ScrollView, .name = L"scroll_pic_collection", .fillParent = true, .scrollBarStyle = L"channel_scrollbar", .children = {
                {.kind = Kind::StackPanel, .name = L"frm_inner_pic_collection", .anchor = Anchor::TopLeftToBottom, .orientation = Orientation::Horizontal},
            }},
        }},
        {.kind = Kind::Button, .name = L"btn_more_left", .anchor = Anchor::TopLeft,
         .margin = {29, 35, 0, 0}, .images = DIALOGUE_FACES(L"icon_more_left", L"_default")},
        {.kind = Kind::Button, .name = L"btn_more_right", .anchor = Anchor::TopRight,
         .margin = {0, 35, 29, 0}, .images = DIALOGUE_FACES(L"icon_more_right", L"_default")},
    }},
    {.name = L"PosterPicLoadErrTipFrm", .anchor = Anchor::Center, .size = {0, 70}, .background = kTipBackground, .hidden = true, .children = {
        {.kind = Kind::StackPanel, .anchor = Anchor::Center, .margin = {20, 0, 20, 0}, .orientation = Orientation::Horizontal, .children = {
            kTipIcon,
            {.kind = Kind::Static, .name = L"PosterPicLoadErrTipFrmErrorMessage",
             .anchor = Anchor::Center, .text = kLoadFailedText, .textColor = kTipColor, .font = {12}},
        }},
    }},
}};

constexpr ElementLayout kSubtitleColumn{.kind = Kind::DockPanel, .name = L"DialogueFrame", .dock = Dock::Fill, .children = {
    {.name = L"DialogueDivider", .dock = Dock::Left, .size = {2, 0}, .margin = {0, 47, 0, 37}, .zOrder = 1, .background = {.color = 0x40979797}},
    {.kind = Kind::Static, .name = L"DialogueTextTitleName", .dock = Dock::Top, .size = {0, 30},
     .margin = {66, 0, 0, 0}, .text = L"选择台词", .textColor = kWhite, .font = {13.5, kFace}},
    {.name = L"DialogueContainer", .dock = Dock::Fill, .margin = {2, 0, 0, 0}, .children = {
        {.kind = Kind::ListView, .name = L"DialogueTextList", .margin = kLineListMargin, .fillParent = true, .scrollBarStyle = L"DialogueText_scrollbar"},
        {.name = L"TextListTipsFrm", .anchor = Anchor::Center, .size = {249, 70}, .zOrder = 9,
         .background = kTipBackground, .hidden = true, .mouseTransparent = true, .children = {
            {.kind = Kind::Static, .name = L"tips", .anchor = Anchor::Center, .textColor = kTipColor, .font = {12}},
        }},
        {.name = L"LoadingTextFrm", .fillParent = true, .hidden = true, .children = {
            {.kind = Kind::StackPanel, .anchor = Anchor::Center, .orientation = Orientation::Horizontal, .children = {
                {.kind = Kind::AnimatedPicture, .anchor = Anchor::LeftCenter, .text = DIALOGUE_PICTURE(L"loading.gif")},
                {.kind = Kind::Static, .anchor = Anchor::LeftCenter, .margin = {9, 0, 0, 0},
                 .text = L"台词正在加载中...", .textColor = kStateColor, .font = {12, kFace}},
            }},
        }},
        {.name = L"LoadiErrTextFrm", .fillParent = true, .children = {
            {.kind = Kind::StackPanel, .anchor = Anchor::Center, .orientation = Orientation::Horizontal, .children = {
                {.kind = Kind::ImageStatic, .anchor = Anchor::Center, .text = DIALOGUE_PICTURE(L"icon_failed_load.svg")},
                {.kind = Kind::Static, .anchor = Anchor::LeftCenter, .margin = {11, 0, 0, 0}, .text = L"台词加载失败", .textColor = kStateColor, .font = {12, kFace}},
                {.kind = Kind::Button, .name = L"Btn_RetryLoad", .margin = {8, 6, 0, 0}, .images = {DIALOGUE_PICTURE(L"btn_retry.svg")}, .cursor = L"hand"},
            }},
        }},
        {.kind = Kind::Button, .name = L"btn_BackToTop", .anchor = Anchor::BottomRight, .margin = {0, 0, 64, 52}, .zOrder = 7,
         .images = DIALOGUE_FACES(L"btn_backtotop", L"_normal"), .tooltip = L"返回已选台词", .cursor = L"hand", .hidden = true},
    }},
}};

constexpr ElementLayout kEditorContent{.name = L"EditorContent", .fillParent = true, .children = {
    {.name = L"chirpaQRCodeFrm", .anchor = Anchor::BottomLeft, .size = {127, 140}, .margin = {535, 0, 0, 75}, .zOrder = 5,
     .background = {.image = DIALOGUE_PICTURE(L"QRCode_bg.svg")}, .hidden = true, .mouseTransparent = true, .children = {
        {.kind = Kind::ImageStatic, .name = L"QRCoode_pic", .anchor = Anchor::TopRight,
         .size = {99, 98}, .margin = {0, 9, 14, 0}, .drawMode = DrawMode::NearestPixel},
    }},
    {.kind = Kind::DockPanel, .name = L"dialogueRootPanel", .margin = {0, 36, 0, 0}, .fillParent = true, .takesMouse = true, .children = {
        {.kind = Kind::DockPanel, .dock = Dock::Left, .size = {642, 0}, .children = {
            {.name = L"sharedControlFrm", .dock = Dock::Bottom, .size = {0, 90}},
            {.name = L"DialogueHeadFrm", .dock = Dock::Top, .size = {0, 34}, .children = {
                {.name = L"linetitle", .anchor = Anchor::TopLeft, .size = {88, 30}, .margin = {65, 0, 0, 0}, .children = {
                    {.kind = Kind::Static, .name = L"LineTitleName", .anchor = Anchor::Center,
                     .textColor = 0xFFECECEC, .font = {16.5, kFace}, .textAlign = 1, .hidden = true},
                }},
                {.kind = Kind::StackPanel, .name = L"DialogueTabContainer", .anchor = Anchor::TopLeft,
                 .margin = {290, 0, 0, 0}, .orientation = Orientation::Horizontal},
            }},
            {.name = L"MiddlePicFrame", .dock = Dock::Fill, .children = {kJigsawCanvas, kPosterCanvas}},
        }},
        kSubtitleColumn,
    }},
    {.kind = Kind::Button, .name = L"Btn_Preview", .anchor = Anchor::TopLeft, .margin = {564, 35, 0, 0}, .images = DIALOGUE_FACES(L"btn_preview", L"_normal"),
     .checkedImages = DIALOGUE_FACES(L"btn_restore", L"_normal"), .cursor = L"hand", .toggle = true},
    {.kind = Kind::Static, .name = L"Btn_Preview_Text", .anchor = Anchor::TopLeft,
     .margin = {582, 34, 0, 0}, .textColor = kLight, .font = {9, kFace}, .cursor = L"hand"},
    {.name = L"image_can_drag_tips_frm", .anchor = Anchor::TopLeft, .size = {114, 30}, .margin = {155, 84, 0, 0}, .mouseTransparent = true, .children = {
        {.kind = Kind::ImageStatic, .anchor = Anchor::TopLeft, .text = DIALOGUE_PICTURE(L"dragPics.svg")},
        {.kind = Kind::Static, .anchor = Anchor::Center, .text = L"按住拖动图片位置", .textColor = kWhite},
    }},
    {.kind = Kind::StackPanel, .name = L"frm_save_path", .anchor = Anchor::BottomLeft, .margin = {60, 0, 0, 70},
     .background = {.image = DIALOGUE_PICTURE(L"pic_path_save.gft")}, .hidden = true, .mouseTransparent = true, .children = {
        {.kind = Kind::Static, .name = L"save_path_text", .margin = {12, 11, 12, 19}, .textColor = kWhite, .font = {9, kFace}},
    }},
}};

}  // namespace

constexpr ElementLayout kEditorLayout{.kind = Kind::Window, .name = L"DialogueEditWindow", .size = kEditorSize, .children = {
    {.name = L"BGFrm", .fillParent = true, .background = {.color = 0xFF000000}, .children = {
        {.kind = Kind::Custom, .classId = IZVBlurImageStatic::ClassId, .name = L"ZVBlurImageStatic", .fillParent = true, .mouseTransparent = true},
    }},
    {.fillParent = true, .background = {.color = 0xE6111111}},
    {.kind = Kind::Button, .name = L"Btn_Close", .anchor = Anchor::TopRight, .margin = {0, 20, 20, 0}, .zOrder = 1, .style = L"ctrlbar_close",
     .images = DIALOGUE_FACES(L"icon_close", L"_default"), .cursor = L"hand"},
    kEditorContent,
}};

}  // namespace Dialogue
// clang-format on
