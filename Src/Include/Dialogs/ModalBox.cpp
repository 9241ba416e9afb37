#include "Src/Include/Dialogs/ModalBox.h"

#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/ModalWindowNotifier.h"
#include "Src/Include/Services/ModuleState.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/YWWrapper/ModalScope.h"

namespace {

bool isWaiting = false;

// Some ask in the name of the client's main window, which may lie behind the player or not be there.
HWND FindOwner(HWND asked) {
    if (const HWND dialog = CModalScope::FindDialog()) return dialog;
    const HWND player = business::GetZelvanPlayerDlgHwnd();
    const bool isOverPlayer = asked && asked != business::GetZelvanDlgHwnd();
    return isOverPlayer || !IsWindowVisible(player) || IsIconic(player) ? asked : player;
}

}  // namespace

bool CModalBox::Create(HWND owner, const wchar_t* description) {
    if (!CreateFromXml(FindOwner(owner), description)) return false;
    ListenWindowEvents();
    return true;
}

void CModalBox::AwaitAnswer(const wchar_t* name) {
    if (!m_pWnd || HasPlayerEnded()) return;
    if (isWaiting) return LogInfo(L"another question is open");
    m_pWnd->UpdateLayout();  // it has its size now
    CenterWindow(m_hWnd);
    // The owner cannot be moved meanwhile, so a box beyond the screen's edge would lock the user out.
    SetWindowRect(MoveInto(GetWindowRect(), base::GetWindowWorkArea(m_hWnd)));
    isWaiting = true;
    const CModalWindowNotifier notifier(name);
    if (m_pWnd) DoModal();  // else a listener has ended the player
    isWaiting = false;
}

bool CModalBox::OnMessage(IYWElement* source, const tagBaseArg& message) {
    if (message.id == YWM_HITTEST) return !QueryFor<IYWButton>(source);
    if (message.id != YWM_WINDOWKEY || message.arg[0] != VK_ESCAPE) return false;
    Close();
    return true;
}
