// Where the player's window stands, and in it the docked bars, the two panels and the video between them.
//
// The user, the host or a default gives the window its place for the screen that there is. All else follows from that: the window
// grows by its panels, each along its own axis, as far as the screen has room, and the video gives the rest; another screen shows
// as much of the window. Whatever has changed it meanwhile, the same question has the same answer afterwards. Nothing is undone.
// Places are pixels.
#pragma once

#include "Src/Include/Player/PlayerView.h"
#include "Src/YWWrapper/QJYWFrame.h"
#include "Src/YWWrapper/QJYWWindow.h"

class PlayerGeometry {
public:
    static constexpr SIZE kHighQualityMinSize{480, 270};
    static constexpr LONG kWidePanel = 350;  // the right panel of the high-quality player

    static SIZE ToPixels(SIZE units);  // rounded up, so that none gets lost on the way back
    static SIZE ToUnits(const RECT& pixels);
    static bool IsTinyVideo(SIZE units) { return units.cx < kLeastFullVideo.cx || units.cy < kLeastFullVideo.cy; }
    static bool IsTinyVideo(const RECT& pixels) { return IsTinyVideo(ToUnits(pixels)); }

    explicit PlayerGeometry(CQJYWWindow& window) : m_window(window) {}
    void Bind(bool highQuality);

    bool IsHighQuality() const { return m_highQuality; }
    bool IsSmallSize() const { return m_sizeClass == SizeClass::Small; }
    bool IsMaximized() const;  // fills the work area
    // Mini is the small player of the classic variant, Tiny that of the high-quality one.
    void SetMode(WindowMode mode);
    WindowMode GetChosenMode() const { return m_mode; }  // Normal also of a window that the user has dragged small
    void SetShopMode(bool on) { m_shopMode = on; }       // in full screen
    bool IsInShopMode() const { return m_shopMode; }

    // By the user, who drags its border or the title.
    void SetDragged(bool dragged) { m_drag = dragged ? UserDrag::Moves : UserDrag::None; }
    void Relayout();  // after every change of the window
    void Describe(PlayerView& view) const;
    bool IsVideoArea(IYWElement* element) const { return element == static_cast<IYWElement*>(m_video.Get()); }
    bool IsOverPanel(POINT pixel) const;

    // Of the normal window or of the small player, whichever it is, without panels. The small one has none at first.
    const RECT& GetPlace() const { return m_places[IsInSmallMode()].bare; }
    void SetPlace(const RECT& bare);
    RECT FindPlace(SIZE panels) const;  // on the screen that there is, beside these panels
    SIZE GetPanels() const;             // for which it makes room now

    bool IsPanelDocked() const { return m_docked; }  // also while its mode shows none
    void DockRightPanel(bool dock) { m_docked = dock; }
    void UpdateRightPanelFrame();  // docks it, but not in mini mode, in full screen and in a tiny player
    void ToggleRightPanelFrame();
    void SetPanelPopupWidth(LONG pixels) { m_panelPopupWidth = pixels; }
    bool HasScreenRoomForRightPanel() const;
    bool SetBottomPanelHeight(LONG height);  // false: no room

    void HandOverWindow() const;  // tells the client's window coordinator

private:
    struct Place {
        RECT bare;    // without panels
        RECT window;  // as it was given, with these panels; it may hang over the screen's edge
        SIZE panels;
        RECT screen;  // the work area for which it was given
    };
    struct Stand {
        RECT window, screen;
        bool operator==(const Stand&) const = default;
    };
    struct Axis {
        LONG RECT::*from, RECT::*to;
        LONG SIZE::* panel;
    };
    static constexpr Axis kAcross{&RECT::left, &RECT::right, &SIZE::cx}, kDown{&RECT::top, &RECT::bottom, &SIZE::cy};
    enum class UserDrag { None, Moves, Sizes };

    bool IsInSmallMode() const { return m_mode == WindowMode::Mini || m_mode == WindowMode::Tiny; }
    bool HasRightPanel() const;
    Stand FindStand() const;
    RECT KeepWithinReach(const RECT& window) const;
    void Give(const Axis& axis, const RECT& window, LONG bare);
    void Follow(const RECT& rect);
    SizeClass FindSizeClass() const;

    CQJYWWindow& m_window;
    CQJYWFrame m_wrapper, m_topBar, m_bottomBar, m_rightPanel, m_bottomPanel, m_video;
    bool m_highQuality = false;
    WindowMode m_mode = WindowMode::Normal;
    SizeClass m_sizeClass = SizeClass::None;
    UserDrag m_drag = UserDrag::None;
    bool m_docked = false, m_shopMode = false;
    LONG m_bottomPanelHeight = 0, m_panelPopupWidth = 0;

    Place m_places[2];  // of the normal window and of the small player
    Stand m_stands;     // where it was put; empty while it is maximised or minimised
};
