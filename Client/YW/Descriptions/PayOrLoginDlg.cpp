// The dialog in which a page asks for a login or a payment.
#include "Client/YW/Description.h"

namespace {

constexpr const wchar_t* kCloseImage = L"platformres:Common\\web_close.svg";

// clang-format off
const ElementLayout kDialog{.kind = Kind::Popup, .name = L"PayOrLoginDlg", .size = {400, 300}, .children = {
    {.name = L"BrowserFrame", .anchor = Anchor::All},
    {.kind = Kind::Button, .name = L"close", .anchor = Anchor::TopRight, .size = {16, 16}, .margin = {0, 10, 10, 0},
     .images = {kCloseImage, kCloseImage, kCloseImage}, .cursor = L"hand"},
}};
// clang-format on

const Description kDescription(L"platformxtml:ZelvanControlWnd.xml|PayOrLoginDlg", kDialog);

}  // namespace
