/*
 * Builds a popup window from its layout once and loads a script page into it; later openings only
 * make sure the page is there.
 */
#include "Src/Include/Pages/PagePopupWnd.h"

#include "Src/YWWrapper/QJYWElement.h"

#include <algorithm>

CPagePopupWnd::CPagePopupWnd(PXPageInfo page, const ElementLayout& layout, const wchar_t* hostFrame)
    : PXComponentBase(std::move(page)), m_layout(layout), m_hostFrame(hostFrame) {}

bool CPagePopupWnd::Create(HWND owner) {
    if (m_pWnd) return EnsurePage(), true;
    if (!owner || !CreateFromLayout(owner, m_layout)) return false;
    ModifyStyleEx(0, WS_EX_TOOLWINDOW);
    LoadPage(m_hostFrame ? FindElement<IYWFrame>(m_pWnd, m_hostFrame) : QueryFor<IYWFrame>(m_pWnd));
    return true;
}

void CPagePopupWnd::SetSizeForPage(int width, int height) {
    // A page may ask for any size, so 0 or a negative side becomes 1 and 5000 becomes 4096.
    constexpr int kLongestSide = 4096;
    SetSize(std::clamp(width, 1, kLongestSide), std::clamp(height, 1, kLongestSide));
}

void CPagePopupWnd::OnPXPageLoaded(int errorCode) {
    if (errorCode == 0 && IsWindowVisible()) TellPageShown(true);
}
