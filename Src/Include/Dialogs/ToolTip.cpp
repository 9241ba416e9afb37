/*
 * Creates its window at the first tip and afterwards only refills, resizes and moves it.
 */
#include "Src/Include/Dialogs/ToolTip.h"

#include "Client/YW/Framework.h"
#include "Src/Include/Services/SystemVersion.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"

namespace {

constexpr UINT kHideTimer = 1, kShownMs = 1000;
constexpr LONG kRoom = 14;

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"TipWindow", .size = {40, 24}, .background = {.color = 0xF03A3A44, .corners = {4, 4}},
    .transparent = true, .children = {
        {.kind = Kind::Static, .name = L"text", .anchor = Anchor::Center, .textColor = 0xFFEEEEEE, .font = {9}},
    }};
// clang-format on

}  // namespace

void CToolTip::ShowTip(const CString& text, int x, int y) {
    if (!m_pWnd) {
        if (!CreateFromLayout(nullptr, kLayout)) return;
        ModifyStyleEx(0, WS_EX_TOOLWINDOW | WS_EX_TRANSPARENT);
        m_text.Attach(m_pWnd, L"text");
    }
    m_text.SetText(text);
    // The text must be set before its size is read. A text 50 wide gives 64 by 24 before scaling.
    SIZE size{m_text.GetSize().cx + kRoom, kLayout.size.cy};
    Util::YW::DPI::ScaleSIZE(size);
    // Limits the top edge: on a monitor ending at 1080, y is at most 1055 from Vista on.
    const LONG lowest = GetNearestMonitorRect(RectAt({x, y}, {1, 1})).bottom - (IsVistaOrLater() ? 25 : 18);
    SetWindowRect(KeepOnScreen(RectAt({x, std::min<LONG>(y, lowest)}, size), POINT{x, y}), ZOrder::Topmost);
    // A visible tip keeps its running timer.
    if (IsWindowVisible()) return;
    ShowWindow(SW_SHOWNOACTIVATE);
    SetTimeout(kHideTimer, kShownMs);
}

// Stops the timer too, or after an early hide it would cut the next tip short.
void CToolTip::Hide() {
    KillTimer(kHideTimer);
    ShowWindow(SW_HIDE);
}
