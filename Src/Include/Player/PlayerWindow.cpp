#include "Src/Include/Player/PlayerWindow.h"

#include "Client/Mercato/Mercato.h"
#include "Windows/Desktop.h"

void IPlayerWindow::Execute(CommandId command) {
    if (const CComPtr<ICtrl> media = GetMediaCtrl()) media->ExecuteCommand(command);
}

void IPlayerWindow::TakeKeyboard() {
    if (const CComPtr<IYWWnd> window = GetFrameworkWindow()) window->SetFocus();
}

LONG IPlayerWindow::GetPlayState() const {
    LONG state = 0;
    if (IPlayerCtrl* control = GetPlayCtrl()) control->GetPlayState(&state);
    return state;
}

HWND IPlayerWindow::GetPlayCtrlHwnd() const {
    HWND window{};
    if (IPlayerCtrl* control = GetPlayCtrl()) control->GetHwnd(&window);
    return window;
}

IPlayerWindow* FindPlayerWindow() {
    return static_cast<IPlayerWindow*>(GetPropW(business::GetZelvanPlayerDlgHwnd(), kPlayerWindowProperty));
}
