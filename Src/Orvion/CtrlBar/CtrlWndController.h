// What both control bars of the player share: where the bar lives, its windows over the video, hiding by itself, and the
// media control.
#pragma once

#include "Client/YW/Listeners.h"
#include "Src/Include/Events/PlayerEvents.h"
#include "Src/Include/Player/OverlayWnd.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/Orvion/CtrlBar/CtrlBarWindow.h"
#include "Src/Orvion/PageBar/PageBar.h"

#include <memory>

class BarPopups;

// Which bar shows, and where; in full screen it is in its own window whatever the mode.
enum class CtrlBarMode {
    FrameInDialog,  // the classic player
    FrameWindow,    // mini mode
    PageWindow,     // mini mode for long videos
    PageInDialog,   // the high-quality player, whose bars float over its video
};

// Pages that lie over the video take the bottom bar's place, but leave the way to the window's buttons.
inline bool HasRoomForBar(const PlayerView& view, BarSide side) {
    return view.onScreen && (side == BarSide::Top || !IsCoveredByPage(view));
}

class CCtrlWndController : protected CCtrlEvent, protected IPageBarOwner {
public:
    virtual ~CCtrlWndController();

    virtual void FollowView(const PlayerView& view, const PlayerView& before);
    void UpdateBarMode();  // by the view and the kind of the programme
    CtrlBarMode GetBarMode() const { return m_mode; }
    bool IsBarInWindow() const { return m_fullScreen || m_mode == CtrlBarMode::FrameWindow || m_mode == CtrlBarMode::PageWindow; }
    bool IsFloating() const { return m_fullScreen || m_mode != CtrlBarMode::FrameInDialog; }

    bool IsPageMode() const { return m_mode == CtrlBarMode::PageWindow || m_mode == CtrlBarMode::PageInDialog; }
    virtual PageBar* GetPageBar() const = 0;  // null until it is first needed; it then stays, also while it does not show

    void CreateMediaCtrl();         // takes it, and its events, once there is one
    HWND GetBarWindowHwnd() const;  // the window in which it floats
    IYWElement* GetBarRoot() const { return m_root; }
    IYWElement* GetShownBar() const;  // the page while one draws the bar
    virtual SIZE GetBarSize() const;  // layout units
    bool IsBarShown() const;
    bool IsCursorInBar() const;  // or one of its popups is open

    // The floating bar. One that comes hides again after a while, but not as long as the user is in either bar.
    // A page is told that its bar comes; when the media control asks for it, the page brings it itself.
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
    CCtrlWndController(const Twin& twin, IPlayerWindow& player, BarPopups& popups);

    void SetBarRoot(IYWElement* root);  // it stands in no window until the first view

    virtual PageBar* EnsurePageBar() = 0;
    bool EnsureBarWindow();  // false once the player has ended

    virtual void Relayout() = 0;
    virtual void OnStartUp() {}  // a second after the start
    virtual void OnBarWindowCreated(HWND) {}
    virtual void OnModeChanged() = 0;
    virtual void OnBarShown() = 0;  // or hidden

    // Along the player's edge. In a window higher than itself the bar stays at that edge. Layout units.
    void PlaceBarWindow(LONG windowHeight, LONG barHeight);
    RECT GetBarArea() const;           // of which the floating bar takes the width; pixels
    bool IsCursorInBarWindow() const;  // or at its place while it is hidden

    void OnControlBarState(ULONG request) override;
    void OnViewStateChanged(bool fullScreen) override;
    void OnLayoutChanged() override { Relayout(); }

    IPlayerWindow& m_player;
    BarPopups& m_popups;
    CComPtr<IYWElement> m_root;
    CComPtr<ICtrl> m_mediaCtrl;
    std::unique_ptr<CCtrlBarWindow> m_window;
    CtrlBarMode m_mode = CtrlBarMode::FrameInDialog;
    bool m_fullScreen = false;

private:
    void FollowCoverPage(const PlayerView& view);
    CComPtr<IYWFrame> MakeHost();
    CCtrlBarWindow* GetFloatingWindow() const;
    void PutBarInto(IYWFrame* host);
    void TellPageItsMode();
    void SetShown(bool show);
    void OnPageShown(bool shown) override;
    bool IsUserInOtherBar() const;

    const Twin& m_twin;
    CComPtr<IYWFrame> m_host;
    std::unique_ptr<CCtrlBarWindow> m_highQualityWindow;
    Helpers::Timer m_startUp, m_cursorReport, m_autoHide;
};
