/*
 * Shows a clickable bubble above a mark on the seek slider, as wide as its text needs. Create has
 * to succeed before ShowAt, which fills, sizes and places the bubble. StartHoverCheck then starts
 * a timer that hides it once the pointer has gone, and a click hides it too; each case is told to
 * the callback.
 */
#include "Src/Orvion/HideHighlight303/Highlight303HoverWnd.h"

#include "Client/YW/Framework.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/YWWrapper/QJYWControls.h"

namespace {

constexpr UINT kHoverTimer = 310, kHoverMs = 100;
constexpr LONG kLeftOfMark = 35, kAboveMark = 55, kGapToMark = 20;
constexpr FontLayout kFont{9, L"MicrosoftYaHei", 500};

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"HideHighlight303HoverWnd",
    .background = {.image = L"platformres:hide_highlight_303\\highlight_303_hover_bg.gft"}, .transparent = true, .children = {
        {.kind = Kind::StackPanel, .name = L"HideHighligh303StackHolder", .autoWidth = true, .autoHeight = true,
         .orientation = Orientation::Horizontal, .children = {
            {.size = {90, 36}, .children = {
                {.kind = Kind::Static, .anchor = Anchor::LeftCenter, .margin = {32, 0, 0, 0}, .text = L"隐藏视角", .textColor = 0xFFFFFFFF, .font = kFont},
            }},
            {.kind = Kind::Static, .name = L"bubble_text_right", .anchor = Anchor::LeftCenter, .sizeBound = {225, 0}, .margin = {5, 0, 0, 0},
             .autoWidth = true, .autoHeight = true, .textColor = 0xFFFFFFFF, .font = kFont, .endEllipsis = true},
            {.size = {25, 36}},
        }},
        {.kind = Kind::Button, .name = L"HideHighligh303Ctrl", .fillParent = true, .cursor = L"hand"},
    }};
// clang-format on

}  // namespace

bool CHighlight303HoverWnd::Create(HWND owner) {
    if (m_pWnd) return true;
    if (!owner || !CreateFromLayout(owner, kLayout)) return false;
    ModifyStyleEx(0, WS_EX_TOOLWINDOW);
    m_caches.Add(m_hWnd);
    m_clickSurface.Attach(m_pWnd, L"HideHighligh303Ctrl");
    // The button fills the whole bubble, so a click anywhere on it counts for the mark last given
    // to ShowAt.
    m_clickSurface.WhenClicked([this] {
        m_callback.OnHighlight303Click(m_markIndex);
        Hide();
    });
    return true;
}

void CHighlight303HoverWnd::ShowAt(const RECT& mark, int markIndex, const CString& text) {
    KillTimer(kHoverTimer);  // the check knows nothing of the mark and would hide the bubble above the pointer
    m_markIndex = markIndex;
    CQJYWStatic(m_pWnd, L"bubble_text_right").SetText(text);
    // Measured after the new text is in, or the bubble would keep the width of the previous one.
    const SIZE size = CQJYWElement<IYWElement>(m_pWnd, L"HideHighligh303StackHolder").SizeToContent();
    SetSize(size.cx, size.cy);
    const float scale = Util::YW::DPI::GetDPIScale();
    // The offsets grow with the display scale and lose their fraction: at 1.5 they are 52 and 82,
    // so a mark at (400, 900) puts the corner at (348, 818).
    const POINT corner{mark.left - static_cast<LONG>(scale * kLeftOfMark), mark.top - static_cast<LONG>(scale * kAboveMark)};
    const RECT rect = GetWindowRect();
    SetWindowRect(KeepOnScreen(RectAt(corner, {Width(rect), Height(rect)}), mark));
    ShowWindow(SW_SHOWNOACTIVATE);
}

void CHighlight303HoverWnd::StartHoverCheck() {
    if (m_pWnd) SetInterval(kHoverTimer, kHoverMs);
}

void CHighlight303HoverWnd::OnTimer(UINT) {
    RECT area = GetWindowRect();
    // Stretches the tested area down over the gap, so the pointer can pass between mark and bubble
    // without losing it.
    area.bottom += Util::YW::DPI::ScaleY(kGapToMark);
    if (IsCursorIn(area)) return;
    KillTimer(kHoverTimer);
    Hide();
    m_callback.OnHighlight303MouseOut();
}
