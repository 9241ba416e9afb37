// Tells the host, the client's libraries and the play control where the player's window stands and whether it is in front.
#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Controls/Images/PictureCacheWindow.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/ModuleState.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/Orvion/IOrvionModel.h"
#include "Windows/Desktop.h"

namespace {

enum Activation { ACTIVE = 0, INACTIVE = 1, SHOWN = 2 };
constexpr INT_PTR kActivatedByClick = 2;

class ClientNotices final : public PlayerFeature {
public:
    explicit ClientNotices(IPlayerWindow& player) : PlayerFeature(player) {
        m_pictureCaches.Add(player.GetHwnd(), PictureCacheWindow::Caches::Both);
    }

private:
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        if (view.IsVisible() && !before.IsVisible()) OnShown();
        if (view.minimized) return;
        if (view.panelPopupWidth != before.panelPopupWidth) TellOfLayout();
        if (view.window == before.window && view.video == before.video) return;
        if (IPlayerCtrl* control = m_player.GetPlayCtrl()) {
            const HMONITOR monitor = MonitorFromWindow(m_player.GetHwnd(), MONITOR_DEFAULTTONEAREST);
            if (std::exchange(m_monitor, monitor) != monitor) control->SetMonitor(monitor);
            if (view.window.left != before.window.left || view.window.top != before.window.top) control->OnWindowMoved();
        }
        TellOfLayout();
        if (IWindowCoordinator* coordinator = GetSharedSibling<IWindowCoordinator>()) coordinator->OnWindowChanged();
    }

    void OnStopped() override {
        if (!m_player.GetProgram().IsLocal()) TellOfLayout();
    }

    static void TellOfLayout() { NotifyHub(L"PlayerDlgMoveOrSizeChange"); }

    void OnShown() {
        BOOL needsRightPanel = FALSE;  // the bars have their colours whatever it says
        if (const auto host = GetModelHostObject()) host->NeedsRightPanel(&needsRightPanel);
        // None any more when the answer was to end the player.
        if (const auto host = GetModelHostObject()) host->SetOption6(1, 0);
        BecomeTopWindow();
    }

    void OnShowRequested() override {
        IWindowCoordinator* const coordinator = GetSharedSibling<IWindowCoordinator>();
        if (!coordinator) return;
        if (GetConfigInt(L"Player", L"enableSingle", 0)) coordinator->HandOverWindow(business::GetZelvanDlgIYWWnd());
        coordinator->SetActivation(SHOWN);
        coordinator->SetOption11();
        if (m_player.GetView().panelDocked) coordinator->SetOption7(m_player.GetFrameworkWindow(), 0);
    }

    void OnWindowMessage(IYWElement*, const tagBaseArg& message) override {
        if (message.id != YWM_ACTIVATED) return;
        const bool active = message.arg[0] != 0;
        const HWND window = m_player.GetHwnd(), other = reinterpret_cast<HWND>(message.arg[1]);
        const bool wasOwn = std::exchange(m_ownWindowActive, active || IsChild(window, other) || GetParent(other) == window);
        if (message.arg[0] == kActivatedByClick && !wasOwn) SetXPMenuState(true);
        if (active && m_player.GetView().IsFullScreen()) SetXPMenuState(false);
        if (active) BecomeTopWindow();
        if (IWindowCoordinator* coordinator = GetSharedSibling<IWindowCoordinator>())
            coordinator->SetActivation(active ? ACTIVE : INACTIVE);
    }

    void OnZelvanPlayerGetVInfo() override { NotifyHub(L"OnOrvionFormatChange"); }

    void BecomeTopWindow() {
        if (!m_player.GetHwnd() || business::GetZelvanTopWindow() == m_player.GetHwnd()) return;
        business::SetZelvanTopWindow(m_player.GetHwnd());
        NotifyHub(L"OnMainProcessTopWindowChange", L"player");
    }

    PictureCacheWindow m_pictureCaches;
    HMONITOR m_monitor = nullptr;
    bool m_ownWindowActive = false;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeClientNotices(IPlayerWindow& player) {
    return std::make_unique<ClientNotices>(player);
}
