#include "Src/Orvion/CtrlBar/CtrlBarWindow.h"

#include "Client/ZelvanMainModule/MainModule.h"

CCtrlBarWindow::CCtrlBarWindow(const ElementLayout& layout, HWND player, const Registration* registration)
    : m_registration(registration) {
    if (!CreateFromLayout(player, layout)) return;
    ModifyStyleEx(0, WS_EX_TOOLWINDOW);
    if (!registration) return;
    if (const auto service = CreateSibling<IMainModuleService>())
        service->RegisterBorderWindow(m_hWnd, player, registration->borderMargins, registration->borderSizes);
    ZV_SetPlayerSubWindow(registration->subWindow, m_hWnd);
}

CCtrlBarWindow::~CCtrlBarWindow() {
    DestroyWindow();
}

void CCtrlBarWindow::OnDestroy() {
    if (!m_registration) return;
    if (const auto service = CreateSibling<IMainModuleService>()) service->UnregisterBorderWindow(m_hWnd);
    ZV_SetPlayerSubWindow(m_registration->subWindow, nullptr);
}
