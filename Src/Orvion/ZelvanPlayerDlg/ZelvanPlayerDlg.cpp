// The view that features follow, and what they and the host ask of the window's parts.
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"

#include "Src/Include/Player/PlayerRightPanel.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"
#include "Src/YWWrapper/QJYWMenuEx.h"

CZelvanPlayerDlg::CZelvanPlayerDlg(ZelvanPlayerCallback* callback)
    : m_callback(callback),
      m_geometry(std::make_unique<PlayerGeometry>(*this)),
      m_modes(std::make_unique<WindowModes>(*this, *m_geometry)),
      m_road(std::make_unique<PlayRoad>(*this, *m_modes)) {}

CZelvanPlayerDlg::~CZelvanPlayerDlg() {
    DestroyWindow();
    EndFeatures();
}

void CZelvanPlayerDlg::EndFeatures() {
    while (!m_features.empty()) {
        const auto last = std::move(m_features.back());  // nobody finds it while it ends
        m_features.pop_back();
    }
}

// What a feature changes while it is told makes another round.
void CZelvanPlayerDlg::PublishView() {
    if (m_openChanges > 0) return;
    ++m_openChanges;
    while (m_pWnd) {
        m_geometry->Relayout();
        const bool minimized = m_minimizing || IsIconic(m_hWnd);
        PlayerView view{.onScreen = IsWindowVisible() && !minimized,
                        .minimized = IsWindowVisible() && minimized,
                        .covers = m_covers,
                        .barOverVideo = m_barOverVideo};
        m_geometry->Describe(view);
        m_modes->Describe(view);
        if (view == m_view) break;
        const PlayerView before = std::exchange(m_view, view);
        Tell(&PlayerFeature::OnViewChanged, view, before);
        for (size_t i = 0; i < m_followers.size() && m_pWnd; ++i)
            if (m_followers[i]) m_followers[i]->FollowView();
        std::erase(m_followers, nullptr);
        FollowWriterSoon();  // the next key would do it too, but its letter would be lost: letters come only to a focused text
        if (before.onScreen && !view.onScreen) {
            CQJYWMenuEx::CancelShown();
            CModalScope::CloseOver(m_hWnd);
        }
    }
    --m_openChanges;
}

// The other windows hide first: the system would bring back those that it has taken along, wanted or not.
void CZelvanPlayerDlg::MinimizeWindow() {
    m_minimizing = true;
    PublishView();
    ShowWindow(SW_MINIMIZE);
    m_minimizing = false;
}

void CZelvanPlayerDlg::RemoveFollower(IViewFollower* follower) {
    std::ranges::replace(m_followers, follower, nullptr);
}

void CZelvanPlayerDlg::SetCover(bool Covers::* cover, bool on) {
    if (std::exchange(m_covers.*cover, on) != on) PublishView();
}

void CZelvanPlayerDlg::SetBarOverVideo(LONG height) {
    if (std::exchange(m_barOverVideo, height) != height) PublishView();
}

void CZelvanPlayerDlg::SetPanelPopupWidth(LONG pixels) {
    m_geometry->SetPanelPopupWidth(pixels);
    PublishView();
}

void CZelvanPlayerDlg::ShowRightPanel() {
    const ViewChange change(*this);
    m_geometry->UpdateRightPanelFrame();
}

void CZelvanPlayerDlg::ToggleRightPanel(bool byUser) {
    const ViewChange change(*this);
    if (IPlayerRightPanel* panel = Find<IPlayerRightPanel>()) panel->OnToggle(byUser);
    m_geometry->ToggleRightPanelFrame();
}

bool CZelvanPlayerDlg::SetBottomPanelHeight(LONG height) {
    if (!m_pWnd) return true;
    const ViewChange change(*this);
    return m_geometry->SetBottomPanelHeight(height);
}

void CZelvanPlayerDlg::OpenSSO(const CString& text) {
    for (size_t i = 0; i < m_features.size() && m_pWnd; ++i)
        if (m_features[i]->OnLaunchCommand(text)) return;
}

// clang-format off
void CZelvanPlayerDlg::EnterMiniMode() { m_modes->EnterSmallMode(); }
void CZelvanPlayerDlg::LeaveMiniMode() { m_modes->LeaveSmallMode(); }
void CZelvanPlayerDlg::ExitFullWindow() { m_modes->ExitFullWindow(); }
void CZelvanPlayerDlg::SetShopMode(bool on) { m_modes->SetShopMode(on); }
void CZelvanPlayerDlg::ToggleTopMost() { m_modes->ToggleTopMost(); }
void CZelvanPlayerDlg::SetHostHidden(bool hidden) { m_modes->SetHostHidden(hidden); }
void CZelvanPlayerDlg::SetPlayerHidden(bool hidden) { m_modes->SetPlayerHidden(hidden); }
bool CZelvanPlayerDlg::IsPlayerHidden() const { return m_modes->IsPlayerHidden(); }

const PlayProgram& CZelvanPlayerDlg::GetProgram() const { return m_road->GetProgram(); }
const PlayStatus& CZelvanPlayerDlg::GetPlayStatus() const { return m_road->GetStatus(); }
ICtrl* CZelvanPlayerDlg::GetMediaCtrl() { return m_road->GetMediaCtrl(); }
IPlayerCtrl* CZelvanPlayerDlg::GetPlayCtrl() const { return m_road->GetPlayCtrl(); }
void CZelvanPlayerDlg::PlayVideo(const CString& launchText) { m_road->PlayVideo(launchText); }
void CZelvanPlayerDlg::InitCorePlayer() { m_road->InitCorePlayer(); }
void CZelvanPlayerDlg::HoldPlayback(bool hold) { m_road->HoldPlayback(hold); }
// clang-format on
