// What both control bars of the player share: where the bar lives, its windows over the video, hiding by itself, and the
// media control.
#pragma once

#include "Client/Fundus/Timer.h"
#include "Client/Viduvade/MediaControl.h"
#include "Client/YW/Listeners.h"
#include "Src/Include/Events/PlayerEvents.h"
#include "Src/Include/Player/BarPopup.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/Orvion/CtrlBar/CtrlBarWindow.h"
#include "Src/Orvion/IOrvionModel.h"

#include <memory>

class BarPopups;

// Which bar shows, and where. While no page is loaded the framework's bar stands in for the page's.
enum class CtrlBarMode {
    FrameInDialog,  // the classic player
    FrameWindow,    // mini mode
    PageWindow,     // mini mode for long videos
    PageInDialog,   // the high-quality player, whose bars float over its video
};

class CCtrlWndController : protected CCtrlEvent {
public:
    virtual ~CCtrlWndController();

    void SetBarMode(CtrlBarMode mode);
    // In full screen the bar is in its own window, whatever its mode.
    void EnterFullScreenBarMode();
    void LeaveFullScreenBarMode();
    bool IsFrameInWindow() const { return !m_fullScreen && m_mode == CtrlBarMode::FrameWindow; }
    bool IsPageBarInWindow() const { return !m_fullScreen && m_mode == CtrlBarMode::PageWindow; }
    bool IsBarInWindow() const { return m_fullScreen || IsFrameInWindow() || IsPageBarInWindow(); }
    bool IsFloating() const { return m_fullScreen || m_mode != CtrlBarMode::FrameInDialog; }
    ControlBarType GetControlBarType() const;

    void UsePopups(BarPopups& popups);
    bool IsAnyPopupVisible() const;

    void CreateMediaCtrl();         // takes it, and its events, once there is one
    HWND GetBarWindowHwnd() const;  // the window in which it floats now, or did last
    bool IsCursorInBarWindow() const;
    bool IsCursorInBar() const { return IsCursorInBarWindow() || IsAnyPopupVisible(); }
    IYWElement* GetBarRoot() const { return m_root; }
    bool IsBarShown() const;

    virtual void Relayout() = 0;
    virtual SIZE GetBarSize() const;  // layout units
    // The floating bar. One that comes hides again after a while.
    void ShowBar(bool show);
    void RestartAutoHideTimer();

protected:
    struct Twin {
        BarSide side;
        ElementLayout window, highQualityWindow;
        CCtrlBarWindow::Registration registration;
        const wchar_t* container;  // where the bar lives in the player's window or in the high-quality window
        const wchar_t* area;       // as the media control calls it
        const wchar_t* sinkName;
    };
    explicit CCtrlWndController(const Twin& twin) : m_twin(twin) {}

    // The bar's root stands in no window yet.
    void Start(IYWWnd* playerWindow, IYWElement* root);
    void End();

    virtual void OnStartUp() {}  // a second after the start
    virtual void OnBarWindowCreated(HWND) {}
    virtual void OnModeChanged() {}
    virtual void OnBarShown(bool /*shown*/) {}
    virtual bool IsCursorInArea() const = 0;  // as the media control wants to know

    CtrlBarMode GetMode() const { return m_mode; }
    bool IsFullScreen() const { return m_fullScreen; }
    HWND GetPlayerHwnd() const;
    RECT GetHostRect() const;   // the player's window, pixels
    RECT GetVideoArea() const;  // the same without its panels
    // Along the player's edge. In a window higher than itself the bar stays at that edge. Layout units.
    void PlaceBarWindow(LONG windowHeight, LONG barHeight);
    void CloseOnF4(IYWWnd* window);

    void OnControlBarState(ULONG request) override;
    void OnViewStateChanged(bool fullScreen) override;
    void OnLayoutChanged() override { Relayout(); }

    CComPtr<IYWWnd> m_playerWindow;
    CComPtr<IYWElement> m_root;
    CComPtr<ICtrl> m_mediaCtrl;
    BarPopups* m_popups = nullptr;
    std::unique_ptr<CCtrlBarWindow> m_window;

private:
    friend class CQKTimerCallback<CCtrlWndController>;
    HRESULT OnTimer(UINT id);
    void Update();
    CComPtr<IYWFrame> MakeHost();
    CCtrlBarWindow* GetFloatingWindow() const;
    bool IsUserInOtherBar() const;

    const Twin& m_twin;
    std::unique_ptr<CCtrlBarWindow> m_highQualityWindow;
    CtrlBarMode m_mode = CtrlBarMode::FrameInDialog;
    bool m_fullScreen = false;
    CYWMessageListenerHelper m_keys;
    CQKTimerCallbackPtr<CCtrlWndController> m_timers{this};
};
