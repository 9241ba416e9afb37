// What both control bars of the player share: where the bar lives, its own window over the video, hiding by itself, and
// the media control.
#pragma once

#include "Client/Fundus/Timer.h"
#include "Client/Viduvade/MediaControl.h"
#include "Src/Include/Events/PlayerEvents.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/Orvion/CtrlBar/CtrlBarWindow.h"
#include "Src/Orvion/IOrvionModel.h"

#include <memory>

// Which bar shows, and where. While no page is loaded the framework's bar stands in for the page's.
enum class CtrlBarMode { FrameInDialog, FrameWindow, PageWindow, PageInDialog };

class CCtrlWndController : protected CCtrlEvent {
public:
    virtual ~CCtrlWndController();

    void SetBarMode(CtrlBarMode mode);
    // In full screen the bar floats over the video, whatever its mode.
    void EnterFullScreenBarMode();
    void LeaveFullScreenBarMode();
    bool IsFrameInWindow() const { return !m_fullScreen && m_mode == CtrlBarMode::FrameWindow; }
    bool IsPageBarInWindow() const { return !m_fullScreen && m_mode == CtrlBarMode::PageWindow; }
    bool IsBarInWindow() const { return m_fullScreen || m_mode == CtrlBarMode::FrameWindow || m_mode == CtrlBarMode::PageWindow; }
    ControlBarType GetControlBarType() const;

    void CreateMediaCtrl();  // takes it, and its events, once there is one
    HWND GetBarWindowHwnd() const { return m_window ? m_window->GetHwnd() : nullptr; }
    bool IsCursorInBarWindow() const;
    IYWElement* GetBarRoot() const { return m_root; }

    virtual void Relayout() = 0;
    SIZE GetBarSize() const;  // layout units
    // The floating bar. A shown one hides after a while without activity.
    void ShowBar(bool show);
    void RestartAutoHideTimer();

protected:
    struct Twin {
        CCtrlBarWindow::Kind window;
        const wchar_t* container;  // where the bar lives in the player's window
        const wchar_t* area;       // as the media control calls it
        const wchar_t* sinkName;
    };
    explicit CCtrlWndController(const Twin& twin) : m_twin(twin) {}

    // The bar's root stands in no window yet.
    void Start(IYWWnd* playerWindow, IYWElement* root);
    void End();

    virtual void OnBarMoved(IYWWnd* /*host*/) {}  // into the player's window or into its own
    virtual void OnBarShown(bool /*shown*/) {}
    virtual bool HasOpenPopup() const { return false; }
    RECT GetHostRect() const;  // of the player's window, pixels
    void PlaceBarWindow(const RECT& pixels);

    void OnControlBarState(ULONG request) override;
    void OnViewStateChanged(bool fullScreen) override;
    void OnLayoutChanged() override { Relayout(); }

    CComPtr<IYWWnd> m_playerWindow;
    CComPtr<ICtrl> m_mediaCtrl;

private:
    friend class CQKTimerCallback<CCtrlWndController>;
    HRESULT OnTimer(UINT id);
    void Update();
    bool IsBusy() const;

    const Twin& m_twin;
    CComPtr<IYWElement> m_root;
    CComPtr<IYWFrame> m_container;
    std::unique_ptr<CCtrlBarWindow> m_window;
    CtrlBarMode m_mode = CtrlBarMode::FrameInDialog;
    bool m_fullScreen = false;
    CQKTimerCallbackPtr<CCtrlWndController> m_timers{this};
};
