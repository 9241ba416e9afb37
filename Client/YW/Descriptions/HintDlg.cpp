// The message box.
#include "Client/YW/Description.h"

namespace {

// clang-format off
constexpr ElementLayout HintButton(const wchar_t* name) {
    return {.kind = Kind::Button, .name = name, .size = {80, 28}, .margin = {12, 0, 0, 0},
            .background = {.color = 0xFF4A4A56, .corners = {4, 4}}, .textColors = {0xFFEEEEEE, 0xFFFFFFFF, 0xFFCCCCCC},
            .cursor = L"hand", .hidden = true};
}

// As high as its text needs, within limits. The picture stands left of the middle and the text is narrow enough not to meet
// it, also when a module moves them.
const ElementLayout kHintDialog{
    .kind = Kind::Popup, .name = L"HintDlg", .size = {360, 0}, .minSize = {360, 180}, .maxSize = {360, 480},
    .background = {.color = 0xFF2E2E38, .corners = {8, 8}}, .transparent = true, .children = {
        {.kind = Kind::Static, .name = L"caption", .anchor = Anchor::TopLeftToRight, .margin = {16, 12, 44, 0},
         .textColor = 0xFFAAAAB4, .font = {9}, .endEllipsis = true},
        {.margin = {0, 28, 0, 12}, .fillParent = true, .children = {
            {.name = L"static_frame", .margin = {0, 0, 0, 40}, .padding = {0, 12, 0, 0}, .fillParent = true, .children = {
                {.kind = Kind::ImageStatic, .name = L"imgStatic", .anchor = Anchor::Center, .margin = {-300, 0, 0, 0},
                 .hidden = true},
                {.kind = Kind::Static, .name = L"staticContent", .anchor = Anchor::Center, .sizeBound = {176, 360},
                 .textColor = 0xFFEEEEEE, .font = {.points = 10.5}, .multiLine = true, .endEllipsis = true},
            }},
            {.kind = Kind::StackPanel, .anchor = Anchor::BottomRight, .margin = {0, 0, 16, 0},
             .orientation = Orientation::Horizontal, .children = {
                HintButton(L"button1"),
                HintButton(L"button2"),
                HintButton(L"button3"),
            }},
        }},
        {.kind = Kind::Button, .name = L"close", .anchor = Anchor::TopRight, .size = {16, 16}, .margin = {0, 14, 16, 0},
         .style = L"ctrlbar_close", .tooltip = L"关闭", .cursor = L"hand"},
    },
};
// clang-format on

const Description kDescription(L"platformxtml:ZelvanWnd.xml|HintDlg", kHintDialog);

}  // namespace
