#include "Src/Include/Player/PlayerWindow.h"

#include "Client/Mercato/Mercato.h"
#include "Windows/Desktop.h"

#include <cstdlib>
#include <iostream>

void IPlayerWindow::Execute(CommandId command) {
    if (const CComPtr<ICtrl> media = GetMediaCtrl()) media->ExecuteCommand(command);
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

void IPlayerWindow::EndForMissingFeature(const std::source_location& needed) {
    const std::string_view path = needed.file_name();
    std::cerr << path.substr(path.rfind('/') + 1) << " needs a feature that Src/Orvion/Features.cpp lists below it\n";
    std::abort();
}

IPlayerWindow* FindPlayerWindow() {
    return static_cast<IPlayerWindow*>(GetPropW(business::GetZelvanPlayerDlgHwnd(), kPlayerWindowProperty));
}
