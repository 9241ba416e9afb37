// The player's main window. The user's close only hides it; the host ends it.
//
// Each concern is a part of its own: the road from a request to a playing video, the play's state, what the media control
// and the hub report, the window's modes and geometry, closing. The parts know the window, and each other through it.
#pragma once

#include "Client/Sevenfeat/Taskbar.h"
#include "Client/Streamhost/PlayControl.h"
#include "Client/Viduvade/MediaControl.h"
#include "Client/YW/Listeners.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/Orvion/CtrlBar/CtrlWndBottomController.h"
#include "Src/Orvion/CtrlBar/CtrlWndTopController.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"
#include "Src/YWWrapper/QJYWWindow.h"

#include <memory>

class PlayRoad;
class PlayState;
class MediaEvents;
class HubNotifications;
class WindowModes;
class PlayerGeometry;
class WindowMessages;
class PlayerClosing;

// What the window tells the model, which tells the host. The host may end the player inside.
class ZelvanPlayerCallback {
public:
    virtual void NotifyShowHome(bool closed) = 0;
    virtual void NotifyObject(IUnknown* object) = 0;

protected:
    ~ZelvanPlayerCallback() = default;
};

// The containers of the layout, bound by their names.
struct PlayerFrames {
    CQJYWFrame wrapper, mainContainer, topBar, bottomBar, rightPanel, middlePanel, playerMainContainer, endPanel,
        playerBackground, liveLoading, playerContainer, loading;
    CQJYWImageStatic largeBackground, smallBackground, loadingImage;
    CQJYWStatic loadingText;
    CQJYWButton goHome, localVideoList;  // on the end panel
};

class CZelvanPlayerDlg final : public CQJYWWindow, public IPlayerWindow {
public:
    CZelvanPlayerDlg();
    ~CZelvanPlayerDlg() override;

    struct CreateOptions {
        bool miniModeOnShow = false;
        const RECT* miniRect = nullptr;  // pixels; null: a default place
        bool delayShow = false;          // the host shows it later
    };
    void Create(const CreateOptions& options);
    void Show(bool show);
    void SetMiniModeOnShow(bool on) { m_miniModeOnShow = on; }
    void SetCallback(ZelvanPlayerCallback* callback) { m_callback = callback; }
    ZelvanPlayerCallback* GetCallback() const { return m_callback; }
    void Close() override;
    // Keys and the wheel control the play, unless the user types a text. Answers whether the message was taken.
    bool TakeMessage(UINT message, WPARAM wParam, LPARAM lParam);
    void HoldPlayback(bool hold);

    // IPlayerWindow
    HWND GetHwnd() const override { return m_hWnd; }
    IYWWnd* GetFrameworkWindow() const override { return m_pWnd; }
    bool GetPlayerMainContainerRect(RECT* rect) const override;
    HWND GetPlayCtrlHwnd() const override;
    bool IsFullScreen() const override;
    bool IsMiniMode() const override;
    bool IsNearlyMaximizedState() const override;
    bool IsRightPanelFrameShown() const override { return !m_frames.rightPanel.IsHidden(); }
    bool IsCursorOverControlBars(bool bottomOnly) const override;
    void SetClosedByButton(bool byButton) override;
    void GoHome() override;
    void UpdateTipsPosition(bool aboveBar) override;

    // For its parts.
    PlayRoad& Road() { return *m_road; }
    PlayState& State() { return *m_state; }
    MediaEvents& Media() { return *m_media; }
    WindowModes& Modes() { return *m_modes; }
    PlayerGeometry& Geometry() { return *m_geometry; }
    WindowMessages& Messages() { return *m_messages; }
    PlayerClosing& Closing() { return *m_closing; }

    PlayerFrames& Frames() { return m_frames; }
    CCtrlWndTopController& TopBar() { return m_topBar; }
    CCtrlWndBottomController& BottomBar() { return m_bottomBar; }
    const CComPtr<ICtrl>& GetMediaCtrl();                          // takes it, and its events, once there is one
    const CComPtr<IPlayerCtrl>& GetPlayCtrl() const;               // null until the first play or the host makes it
    void Notify(const wchar_t* name, const wchar_t* value = L"");  // through the hub
    void StopPlay();
    void RedrawPlayer();
    void StartSizeReport();  // reports the window's size unless it changes again

protected:
    bool OnMessage(IYWElement* source, const tagBaseArg& message) override;
    bool PreMessage(IYWElement* source, const tagBaseArg& message) override;
    void OnTimer(UINT id) override;
    bool OnUserClose() override;
    void OnDestroy() override;

private:
    void BindFrames();
    void PublishWindow(bool on);
    void PlaceOnScreen();
    bool HasKeyboard() const;
    void ReportSize() const;
    void CheckCovered();

    ZelvanPlayerCallback* m_callback = nullptr;
    PlayerFrames m_frames;
    CCtrlWndTopController m_topBar;
    CCtrlWndBottomController m_bottomBar;
    std::unique_ptr<PlayRoad> m_road;
    std::unique_ptr<PlayState> m_state;
    std::unique_ptr<MediaEvents> m_media;
    std::unique_ptr<WindowModes> m_modes;
    std::unique_ptr<PlayerGeometry> m_geometry;
    std::unique_ptr<WindowMessages> m_messages;
    std::unique_ptr<PlayerClosing> m_closing;
    std::unique_ptr<HubNotifications> m_notifications;

    bool m_miniModeOnShow = false;
    std::optional<RECT> m_miniRect;     // layout units
    std::optional<LONG> m_resumeToken;  // while the host holds the play
    SIZE m_reportedSize;                // pixels
    int m_coveredSeconds = 0;
    CComPtr<ITaskbar> m_taskbar;
};
