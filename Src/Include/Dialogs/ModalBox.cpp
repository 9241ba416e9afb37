#include "Src/Include/Dialogs/ModalBox.h"

#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"

bool CModalBox::Create(HWND owner, const wchar_t* description) {
    if (!CreateFromXml(owner, description)) return false;
    ListenWindowEvents();
    return true;
}

void CModalBox::AwaitAnswer() {
    if (!m_pWnd) return;
    m_pWnd->UpdateLayout();  // it has its size now
    CenterWindow(m_hWnd);
    // The owner cannot be moved meanwhile, so a box beyond the screen's edge would lock the user out.
    SetWindowRect(MoveInto(GetWindowRect(), base::GetWindowWorkArea(m_hWnd)));
    DoModal();
}

bool CModalBox::OnMessage(IYWElement* source, const tagBaseArg& message) {
    if (message.id == YWM_HITTEST) return !QueryFor<IYWButton>(source);
    if (message.id != YWM_WINDOWKEY || message.arg[0] != VK_ESCAPE) return false;
    Close();
    return true;
}
