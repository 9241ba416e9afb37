// The player's main window. The user's close only hides it; the host ends it.
//
// It knows none of the other windows: it publishes a view of itself and the moments of its play, and features follow. What
// has state of its own is a part: the geometry, the modes on top of it, and the play on top of both.
#pragma once

#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/InternalInclude/Helpers/AliveToken.h"
#include "Src/InternalInclude/Helpers/ModuleHold.h"
#include "Src/YWWrapper/ModalScope.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Src/YWWrapper/QJYWWindow.h"

#include <optional>
#include <vector>

class PlayerGeometry;
class WindowModes;
class PlayRoad;

// What the window tells the model, which tells the host.
class ZelvanPlayerCallback {
public:
    virtual void NotifyShowHome(bool closed) = 0;
    virtual void NotifyObject(IUnknown* object) = 0;

protected:
    ~ZelvanPlayerCallback() = default;
};

class CZelvanPlayerDlg final : public CQJYWWindow, public IPlayerWindow {
public:
    explicit CZelvanPlayerDlg(ZelvanPlayerCallback* callback);
    ~CZelvanPlayerDlg() override;

    // For the host.
    struct CreateOptions {
        bool miniModeOnShow = false;
        const RECT* miniRect = nullptr;  // pixels; null: a default place
        bool delayShow = false;          // the host shows it later
    };
    void Create(const CreateOptions& options);
    void InitCorePlayer();
    void Show(bool show);
    void SetMiniModeOnShow(bool on) { m_miniModeOnShow = on; }
    void SetHostHidden(bool hidden);
    bool IsPlayerHidden() const;
    void OnSwitchDisplayOfZelvanPlayerDlg(bool show);  // the play goes on
    void RequestUserClose();                           // unless it is closed already
    void HoldPlayback(bool hold);
    void OpenSSO(const CString& text);
    // Every message of the host's loop. Answers whether it was taken.
    bool TakeMessage(UINT message, WPARAM wParam, LPARAM lParam);

    // IPlayerWindow
    HWND GetHwnd() const override { return m_hWnd; }
    IYWWnd* GetFrameworkWindow() const override { return m_pWnd; }
    const PlayerView& GetView() const override { return m_view; }
    void AddFollower(IViewFollower* follower) override { m_followers.push_back(follower); }
    void RemoveFollower(IViewFollower* follower) override;
    void SetCover(bool Covers::* cover, bool on) override;
    void SetBarOverVideo(LONG height) override;
    void SetPanelPopupWidth(LONG pixels) override;
    const PlayProgram& GetProgram() const override;
    const PlayStatus& GetPlayStatus() const override;
    ICtrl* GetMediaCtrl() override;
    IPlayerCtrl* GetPlayCtrl() const override;
    void PlayVideo(const CString& launchText) override;
    bool IsWriting(bool alsoHidden = false) const override;
    void EndWriting() override;
    void EnterMiniMode() override;
    void LeaveMiniMode() override;
    void ExitFullWindow() override;
    void SetShopMode(bool on) override;
    void ToggleTopMost() override;
    void SetPlayerHidden(bool hidden) override;
    void ShowRightPanel() override;
    void ToggleRightPanel(bool byUser) override;
    bool SetBottomPanelHeight(LONG height) override;
    void SetClosedByButton(bool byButton) override { m_closedByButton = byButton; }
    void Close() override;
    void CloseByUser() override;
    void GoHome() override;

    // For its parts.
    ZelvanPlayerCallback* GetCallback() const { return m_callback; }
    std::span<const std::unique_ptr<PlayerFeature>> GetFeatures() const override { return m_features; }
    // Tells every feature, and stops when one of them has ended the player.
    template <class... Parameters, class... Arguments>
    void Tell(void (PlayerFeature::*moment)(Parameters...), const Arguments&... arguments) {
        for (size_t i = 0; i < m_features.size() && m_pWnd; ++i) (*m_features[i].*moment)(arguments...);
    }
    // Features see none of the steps of a change, only the view at its end.
    class ViewChange {
    public:
        explicit ViewChange(CZelvanPlayerDlg& player) : m_player(player) { ++m_player.m_openChanges; }
        ~ViewChange() {
            --m_player.m_openChanges;
            m_player.PublishView();
        }
        ViewChange(const ViewChange&) = delete;

    private:
        CZelvanPlayerDlg& m_player;
    };

private:
    bool OnMessage(IYWElement* source, const tagBaseArg& message) override;
    bool PreMessage(IYWElement* source, const tagBaseArg& message) override;
    bool OnUserClose() override;
    void OnDestroy() override;

    void PublishView();
    void PublishWindow(bool on);
    void ListenToHub();
    void EndFeatures();
    void OnPress();
    bool IsInInput(POINT point) const;
    bool Owns(HWND window) const;
    bool RememberWriter();  // the one that has the focus, if any
    void FollowWriter();
    void FollowWriterSoon();  // after whatever may have moved the focus
    bool ForwardWheel(const tagBaseArg& message);
    void FollowMouse(IYWElement* source, const tagBaseArg& message);
    bool OnSystemCommand(UINT command);
    void Minimize();
    void MinimizeWindow();
    bool WithdrawFromClient();
    void TellDaemon() const;

    const std::shared_ptr<void> m_module = HoldModule();  // the client's window tables lead to it
    ZelvanPlayerCallback* m_callback;
    const std::unique_ptr<PlayerGeometry> m_geometry;
    const std::unique_ptr<WindowModes> m_modes;
    const std::unique_ptr<PlayRoad> m_road;
    HubTopics m_hub;
    std::optional<CModalScope> m_agreement;  // while the client asks for it in a window of its own

    PlayerView m_view;  // as the features know it
    Covers m_covers;
    LONG m_barOverVideo = 0;
    int m_openChanges = 0;
    std::vector<IViewFollower*> m_followers;  // null: gone meanwhile
    std::vector<std::unique_ptr<PlayerFeature>> m_features;

    bool m_miniModeOnShow = false;
    std::optional<RECT> m_miniRect;  // pixels
    bool m_minimizing = false, m_shownAfterClose = false;
    bool m_closedByButton = true, m_pausedByMinimize = false, m_hostWasToldOfMinimize = false;
    POINT m_lastMouse;
    CQJYWElement<IYWElement> m_writer;  // a text, or a web page that was clicked
    AliveToken m_alive;
};
