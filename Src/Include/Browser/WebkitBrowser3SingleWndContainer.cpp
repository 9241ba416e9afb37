/*
 * Runs the browser in a popup laid over a placeholder element of the owner's window. The
 * constructor attaches the placeholder, creates the popup on its host window, moves it into place
 * and then builds the browser in the popup's root frame; if one of the first two steps fails, no
 * browser is created. Nothing here listens for layout changes, so the popup follows the
 * placeholder only when UpdateWindowPos or ShowWebkit3SingleWnd is called.
 */
#include "Src/Include/Browser/WebkitBrowser3SingleWndContainer.h"

namespace {

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"WebkitBrowser3SingleWndContainerDlg", .size = {16, 16},
    .style = L"WebkitBrowser3SingleWndContainerWnd", .children = {
        {.name = L"frame_root", .fillParent = true, .background = {.color = 0xFF000000}},
    },
};
// clang-format on

}  // namespace

CWebkitBrowser3SingleWndContainer::CWebkitBrowser3SingleWndContainer(IYWElement* parent, const WebBrowserOptions& options,
                                                                     std::vector<HostMethod> methods, IWebkitCallBack* owner)
    : CWebkitBrowser3(options, std::move(methods), owner) {
    if (!m_place.Attach(parent, options.frame) || !m_window.CreateFromLayout(m_place.GetHostHwnd(), kLayout)) return;
    UpdateWindowPos();
    m_cache.Add(GetSingleWnd());
    CreateWebkit(m_window.GetWnd(), L"frame_root");
}

CWebkitBrowser3SingleWndContainer::~CWebkitBrowser3SingleWndContainer() {
    // The members, and with them the popup, are destroyed before the base class. The element lives
    // in that popup, so it has to go here, while the window still exists.
    DestroyElement();
}

void CWebkitBrowser3SingleWndContainer::UpdateWindowPos() {
    const RECT place = m_place.GetScreenRect();
    MoveWindow(GetSingleWnd(), place.left, place.top, Width(place), Height(place), TRUE);
}

// The owner goes right behind it, so that no other window lies between the two.
void CWebkitBrowser3SingleWndContainer::ShowWebkit3SingleWnd() {
    UpdateWindowPos();
    m_window.ShowWindow(SW_SHOWNOACTIVATE);
    SetWindowPos(GetWindow(GetSingleWnd(), GW_OWNER), GetSingleWnd(), 0, 0, 0, 0,
                 SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
}
