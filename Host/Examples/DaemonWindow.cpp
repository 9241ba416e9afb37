/*
 * Keeps an invisible window that takes the player's command to use one window or many, stores the
 * choice and has the model show the tip for it.
 */
#include "Host/Examples/DaemonWindow.h"

#include "Client/Corva/Corva.h"
#include "Src/Orvion/IOrvionModel.h"
#include "Windows/Messages.h"

namespace {

constexpr const wchar_t *kClassName = L"ZelvanDaemon", *kModelProperty = L"Model";

LRESULT Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_CLOSE) return 0;  // the client keeps it
    // 439 stores 1 and 440 stores 0; other commands go to the default procedure.
    const bool single = wParam == DaemonWindow::kToSingleWindow;
    if (message != WM_COMMAND || (!single && wParam != DaemonWindow::kToManyWindows))
        return DefWindowProcW(window, message, wParam, lParam);
    WriteConfigInt(L"Player", L"enableSingle", single);
    static_cast<IOrvionModel*>(GetPropW(window, kModelProperty))->ShowSingleWndModeTips(single);
    return 0;
}

}  // namespace

DaemonWindow::DaemonWindow(IOrvionModel& model) {
    const WNDCLASSEXW description{.lpfnWndProc = Procedure, .lpszClassName = kClassName};
    RegisterClassExW(&description);
    m_window = CreateWindowExW(WS_EX_TOOLWINDOW, kClassName, L"", WS_POPUP, 0, 0, 0, 0);
    // Messages sent during creation come before this and fall through to the default procedure,
    // which needs no model. The model has to outlive the window.
    SetPropW(m_window, kModelProperty, &model);
    Standin::SetAnswer(L"GetZelvanDaemonWnd", m_window);
}

DaemonWindow::~DaemonWindow() {
    DestroyWindow(m_window);
}
