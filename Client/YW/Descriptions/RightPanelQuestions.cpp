// The right panel's questions: whether to clear the local list, and whether to download a program.
#include "Client/YW/Colors.h"
#include "Client/YW/Description.h"

namespace {

// clang-format off
constexpr BackgroundLayout kCard{.color = 0xFF2E2E38, .corners = {8, 8}};
// It ends at 16 + 290 = 306, so in the 360 wide download popup it stays clear of the cross, which
// starts at 360 - 16 - 16 = 328.
constexpr ElementLayout kCaption{.kind = Kind::Static, .name = L"caption", .position = {16, 12}, .size = {290, 20},
                                 .textColor = 0xFFAAAAB4, .font = {9}, .endEllipsis = true};

// Shared by both popups, which differ only in the name that the text is later found by.
constexpr ElementLayout Content(const wchar_t* name) {
    return {.kind = Kind::Static, .name = name, .anchor = Anchor::Center, .sizeBound = {300, 66}, .margin = {0, 0, 0, 16},
            .textColor = 0xFFEEEEEE, .font = {10.5}, .multiLine = true, .endEllipsis = true};
}

// `fromRight` is the right margin, counted from the popup's edge and not from the next button.
constexpr ElementLayout Answer(const wchar_t* name, const wchar_t* text, LONG width, LONG fromRight, DWORD color) {
    return {.kind = Kind::Button, .name = name, .anchor = Anchor::BottomRight, .size = {width, 28}, .margin = {0, 0, fromRight, 14},
            .background = {.color = color, .corners = {4, 4}}, .text = text, .textColors = {0xFFF4F4F4, 0xFFFFFFFF, 0xFFCCCCCC},
            .cursor = L"hand"};
}

// From the right edge, the second answer takes 16 to 96 and the first starts at 108, which leaves
// a gap of 12 between them.
const ElementLayout kClearConfirm{
    .kind = Kind::Popup, .name = L"LocalPlayPanelClearConfirmDlg", .size = {340, 160}, .background = kCard, .transparent = true, .children = {
        kCaption,
        Content(L"static_confirm_content"),
        Answer(L"btn_ok", L"确定", 80, 108, kAccent),
        Answer(L"btn_cancel", L"取消", 80, 16, 0xFF4A4A56),
    }};

// Here `btn_cancel` is the cross in the corner, not an answer in the bottom row, so `btn_ok`
// stands there alone at the margin of 16.
const ElementLayout kSoftWareDownload{
    .kind = Kind::Popup, .name = L"SoftWareDownloadDlg", .size = {360, 180}, .background = kCard, .transparent = true, .children = {
        kCaption,
        {.kind = Kind::Button, .name = L"btn_cancel", .anchor = Anchor::TopRight, .size = {16, 16}, .margin = {0, 14, 16, 0},
         .style = L"ctrlbar_close", .tooltip = L"关闭", .cursor = L"hand"},
        Content(L"static_content"),
        Answer(L"btn_ok", L"确定", 112, 16, kAccent),
    }};
// clang-format on

const Description kClearDescription(L"platformxtml:ZelvanWnd.xml|LocalPlayPanelClearConfirmDlg", kClearConfirm);
// The layout has to be defined above this line, since objects of one file are initialised in the
// order of their definitions.
const Description kDownloadDescription(L"platformxtml:ZelvanWnd.xml|SoftWareDownloadDlg", kSoftWareDownload);

}  // namespace
