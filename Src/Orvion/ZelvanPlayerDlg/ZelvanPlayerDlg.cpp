#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"

#include "Client/Mercato/Mercato.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Include/Services/SharedServices.h"
#include "Src/Orvion/ZelvanPlayerDlg/HubNotifications.h"
#include "Src/Orvion/ZelvanPlayerDlg/MediaEvents.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayState.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerClosing.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowMessages.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"
#include "Windows/Dialogs.h"

CZelvanPlayerDlg::CZelvanPlayerDlg()
    : m_road(std::make_unique<PlayRoad>(*this)),
      m_state(std::make_unique<PlayState>(*this)),
      m_media(std::make_unique<MediaEvents>(*this)),
      m_modes(std::make_unique<WindowModes>(*this)),
      m_geometry(std::make_unique<PlayerGeometry>(*this)),
      m_messages(std::make_unique<WindowMessages>(*this)),
      m_closing(std::make_unique<PlayerClosing>(*this)),
      m_notifications(std::make_unique<HubNotifications>(*this)) {}

CZelvanPlayerDlg::~CZelvanPlayerDlg() {
    DestroyWindow();
}

bool CZelvanPlayerDlg::OnMessage(IYWElement* source, const tagBaseArg& message) {
    return m_messages->OnMessage(source, message);
}
bool CZelvanPlayerDlg::PreMessage(IYWElement* source, const tagBaseArg& message) {
    return m_messages->PreMessage(source, message);
}

void CZelvanPlayerDlg::Close() {
    Notify(L"CloseDialogueWebWnd");
    CQJYWWindow::Close();
}

bool CZelvanPlayerDlg::OnUserClose() {
    m_closing->CloseByUser();
    return false;
}

void CZelvanPlayerDlg::OnDestroy() {
    m_notifications.reset();
    RevokeDragDrop(m_hWnd);
    if (IMainModuleService* mainModule = GetSharedSibling<IMainModuleService>()) mainModule->ForgetPlayerWindow(m_hWnd);
    business::RemoveZelvanDlgPopupWindow(m_hWnd);
    m_road->OnWindowDestroyed();
    m_state->OnWindowDestroyed();
    m_media->OnWindowDestroyed();
    m_bottomBar.Destroy();
    m_topBar.Destroy();
    m_callback = nullptr;
    PublishWindow(false);
}
