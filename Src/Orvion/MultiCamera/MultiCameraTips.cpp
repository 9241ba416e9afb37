#include "Src/Orvion/MultiCamera/MultiCameraTips.h"

#include "Client/YW/Framework.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"

using namespace Util::YW;

namespace {

constexpr int kMostTips = 3;
constexpr UINT kStayMs = 5000;
constexpr LONG kArrowCenter = 208, kLift = 10;

// clang-format off
constexpr const wchar_t* kExit = L"platformres:ctrlbar_btn\\MultiCamera\\btn_exit.svg";
constexpr ElementLayout kLayout{.kind = Kind::Popup, .name = L"MultiCameraTips", .size = {252, 36}, .transparent = true, .children = {
    {.position = {52, 0}, .size = {200, 28}, .background = {.image = L"platformres:ctrlbar_btn\\MultiCamera\\tips.svg"}, .children = {
        {.kind = Kind::Static, .anchor = Anchor::LeftCenter, .margin = {10, 0, 0, 0}, .autoWidth = true, .autoHeight = true,
         .text = L"点击此处查看更多精彩机位哦", .textColor = 0xFFFFFFFF, .font = {9, L"Microsoft YaHei"}},
    }},
    {.kind = Kind::Button, .name = L"btnMultiCameraTipsExit", .position = {232, 9}, .size = {10, 10}, .images = {kExit, kExit, kExit}, .cursor = L"hand"},
    {.kind = Kind::ImageStatic, .position = {204, 28}, .autoWidth = true, .autoHeight = true,
     .text = L"platformres:ctrlbar_btn\\MultiCamera\\tips_arrow.svg"},
}};
// clang-format on

std::optional<RECT> PlaceTip(const CQJYWPlainButton& anchor, SIZE own) {
    if (!anchor.IsShown()) return std::nullopt;
    const RECT button = anchor.GetScreenRect();
    const LONG left = button.left + Width(button) / 2 - DPI::ScaleX(kArrowCenter);
    const LONG top = button.top - Height(button) - DPI::ScaleY(kLift);
    return RectAt({left, top}, own);
}

void WriteTipsCount(int count) {
    WriteConfigInt(L"MultiCamera", L"TipsCnt", count);
}

}  // namespace

CMultiCameraTips::CMultiCameraTips(IPlayerWindow& player, const CQJYWPlainButton& anchor)
    : COverlayWnd(player, kLayout, [&anchor](const PlayerView&, SIZE own) { return PlaceTip(anchor, own); }) {}

void CMultiCameraTips::ShowNewUserTip() {
    const int count = GetConfigInt(L"MultiCamera", L"TipsCnt", 0);
    if (count >= kMostTips) return;
    WriteTipsCount(count + 1);
    SetWanted(true);
}

void CMultiCameraTips::Cancel() {
    m_timer.Stop();
    SetWanted(false);
}

void CMultiCameraTips::OnCreate() {
    m_close.Attach(m_pWnd, L"btnMultiCameraTipsExit", [this] {
        Cancel();
        WriteTipsCount(kMostTips);
    });
}

void CMultiCameraTips::OnShown(bool shown) {
    if (shown && !m_timer.IsRunning()) m_timer.Start(kStayMs, [this] { Cancel(); });
}
