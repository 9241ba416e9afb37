/*
 * Creates the window of a bar from a layout and, when given a registration, makes it known to the
 * main module as a border window and a sub window of the player; OnDestroy takes both back. The
 * registration is kept by pointer and read again there, so it has to outlive the window. In
 * between, PreMessage hands presses and cursor requests on the border to the player.
 */
#include "Src/Orvion/CtrlBar/CtrlBarWindow.h"

#include "Client/YW/Framework.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Windows/Messages.h"

CCtrlBarWindow::CCtrlBarWindow(const ElementLayout& layout, IPlayerWindow& player, const Registration* registration)
    : m_player(player), m_registration(registration) {
    if (!CreateFromLayout(player.GetHwnd(), layout)) return;
    ModifyStyleEx(0, WS_EX_TOOLWINDOW);
    ListenWindowEvents();
    if (!registration) return;
    if (IMainModuleService* service = GetSharedSibling<IMainModuleService>())
        service->RegisterBorderWindow(m_hWnd, player.GetHwnd(), registration->borderMargins, registration->borderSizes);
    ZV_SetPlayerSubWindow(registration->subWindow, m_hWnd);
}

CCtrlBarWindow::~CCtrlBarWindow() {
    // Done here because the OnDestroy of this class can no longer be reached once the base
    // destructor runs.
    DestroyWindow();
}

// The bar covers a part of the player's border, which still sizes the player.
bool CCtrlBarWindow::PreMessage(IYWElement*, const tagBaseArg& message) {
    if ((message.id != YWM_LBUTTONDOWN && message.id != YWM_CURSORWANTED) || !IsCursorOnPlayersBorder()) return false;
    // A captured mouse belongs to a drag in progress, whose cursor is left alone.
    if (message.id == YWM_CURSORWANTED && GetCapture()) return false;
    SendMessageW(m_player.GetHwnd(), message.id == YWM_LBUTTONDOWN ? WM_LBUTTONDOWN : WM_MOUSEMOVE, 0, 0);
    return true;
}

bool CCtrlBarWindow::IsCursorOnPlayersBorder() const {
    const PlayerView& view = m_player.GetView();
    const LONG border = Util::YW::DPI::ScaleX(5);
    const RECT inside{view.window.left + border, view.window.top + border, view.window.right - border,
                      view.window.bottom - border};
    return !view.IsFullScreen() && !view.maximized && !IsCursorIn(inside);
}

void CCtrlBarWindow::OnDestroy() {
    if (!m_registration) return;
    if (IMainModuleService* service = GetSharedSibling<IMainModuleService>()) service->UnregisterBorderWindow(m_hWnd);
    ZV_SetPlayerSubWindow(m_registration->subWindow, nullptr);
}
