#include "Src/Orvion/CtrlBar/CtrlBarWindow.h"

CCtrlBarWindow::CCtrlBarWindow(const Kind& kind, IYWWnd* player, std::function<void()> onSystemKeyF4)
    : m_subWindow(kind.subWindow), m_onSystemKeyF4(std::move(onSystemKeyF4)) {
    HWND owner{};
    if (player) player->GetHwnd(&owner);
    if (!CreateFromLayout(owner, kind.layout)) return;
    ModifyStyleEx(0, WS_EX_TOOLWINDOW);
    ListenWindowEvents();
    ZV_SetPlayerSubWindow(m_subWindow, m_hWnd);
}

CCtrlBarWindow::~CCtrlBarWindow() {
    ZV_SetPlayerSubWindow(m_subWindow, nullptr);
    DestroyWindow();
}

bool CCtrlBarWindow::PreMessage(IYWElement*, const tagBaseArg& message) {
    if (message.id != YWM_SYSKEYDOWN || message.arg[0] != VK_F4 || !m_onSystemKeyF4) return false;
    m_onSystemKeyF4();
    return true;
}
