#include "Src/Orvion/CtrlBar/ProgressTips.h"

#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/Include/Services/SharedServices.h"

namespace {

constexpr LONG kEdge = 14;

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"ZelvanCtrlWndProgressTips", .size = {74, 29}, .transparent = true, .children = {
        {.name = L"frmSeekTime", .fillParent = true, .background = {.color = 0xFF26262B, .corners = {4, 4}}, .children = {
            {.kind = Kind::Static, .name = L"static_seek_time", .anchor = Anchor::Center, .autoWidth = true, .autoHeight = true,
             .textColor = 0xFFFFFFFF, .font = {10.5}},
        }},
    }};
// clang-format on

}  // namespace

void CProgressTips::ShowTips(int second, const CString& text, POINT cursor, const RECT& slider) {
    if (IsPlayPosInPlugInAd(second)) {
        HideTips();
        return;
    }
    if (!m_pWnd) {
        if (!CreateFromLayout(business::GetZelvanPlayerDlgHwnd(), kLayout)) return;
        ModifyStyleEx(0, WS_EX_TOOLWINDOW | WS_EX_TRANSPARENT);
        m_seekTime.Attach(m_pWnd, L"static_seek_time");
    }
    m_seekTime.SetText(text);
    constexpr LONG kRoom = 20;
    SIZE size{std::max<LONG>(kLayout.size.cx, m_seekTime.GetSize().cx + kRoom), kLayout.size.cy};
    Util::YW::DPI::ScaleSIZE(size);
    const LONG least = slider.left + kEdge, most = std::max(least, slider.right - kEdge - size.cx);
    SetWindowPos(m_hWnd, nullptr, std::clamp(cursor.x - size.cx / 2, least, most), slider.top - size.cy, size.cx, size.cy,
                 SWP_NOOWNERZORDER | SWP_NOACTIVATE);
    if (!IsWindowVisible()) ShowWindow(SW_SHOWNOACTIVATE);
}
