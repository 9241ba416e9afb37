// Where the player's window stands, and in it the docked bars, the two panels and the video between them.
//
// The user, the host or a default gives the window its place. All else follows from that: the window grows by its panels as far
// as the screen has room, the video gives the rest, and whatever has changed the window meanwhile, the same question has the
// same answer afterwards. Nothing is undone. Places are pixels.
#pragma once

#include "Src/Include/Player/PlayerView.h"
#include "Src/YWWrapper/QJYWFrame.h"
#include "Src/YWWrapper/QJYWWindow.h"

#include <optional>

class PlayerGeometry {
public:
    static constexpr SIZE kLeastFullSize{590, 328};  // a smaller video makes the high-quality player tiny
    static constexpr SIZE kHighQualityMinSize{480, 270};
    static constexpr LONG kWidePanel = 350;  // the right panel of the high-quality player

    static SIZE ToPixels(SIZE units);  // rounded up, so that none gets lost on the way back
    static SIZE ToUnits(const RECT& pixels);
    static bool IsTinyVideo(SIZE units) { return units.cx < kLeastFullSize.cx || units.cy < kLeastFullSize.cy; }
    static bool IsTinyVideo(const RECT& pixels) { return IsTinyVideo(ToUnits(pixels)); }

    explicit PlayerGeometry(CQJYWWindow& window) : m_window(window) {}
    void Bind(bool highQuality);

    bool IsHighQuality() const { return m_highQuality; }
    bool IsSmallSize() const { return m_sizeClass == SizeClass::Small; }
    bool IsMaximized() const;  // fills the work area
    // Mini is the small player of the classic variant, Tiny that of the high-quality one.
    void SetMode(WindowMode mode);
    WindowMode GetMode() const { return m_mode; }

    void SetSizing(bool sizing) { m_sizing = sizing; }  // by the user, who drags its border or the title
    void Relayout();                                    // after every change of the window
    void Describe(PlayerView& view) const;
    bool IsVideoArea(IYWElement* element) const { return element == static_cast<IYWElement*>(m_video.Get()); }
    bool IsOverPanel(POINT pixel) const;

    // Of the normal window or of the small player, whichever it is, without panels. The small one has none at first.
    const RECT& GetPlace() const { return m_places[IsInSmallMode()].bare; }
    void SetPlace(const RECT& bare);
    SIZE GetPanels() const;  // by which the window grows now

    bool IsPanelDocked() const { return m_docked; }  // also while its mode shows none
    void DockRightPanel(bool dock);
    void UpdateRightPanelFrame();  // docks it, but not in mini mode, in full screen and in a tiny player
    void ToggleRightPanelFrame();
    LONG GetRightPanelWidth() const;
    bool HasScreenRoomForRightPanel() const;
    bool SetBottomPanelHeight(LONG height);  // false: no room

    void HandOverWindow() const;  // tells the client's window coordinator

private:
    struct Place {
        RECT bare;    // without panels
        RECT window;  // as it was given, with these panels; it may stand partly outside the screen
        SIZE panels;
    };

    bool IsInSmallMode() const { return m_mode == WindowMode::Mini || m_mode == WindowMode::Tiny; }
    bool HasRightPanel() const;
    RECT FindPlace() const;
    RECT KeepWithinReach(const RECT& window) const;
    void Follow(const RECT& window);
    SizeClass FindSizeClass() const;

    CQJYWWindow& m_window;
    CQJYWFrame m_wrapper, m_topBar, m_bottomBar, m_rightPanel, m_bottomPanel, m_video;
    bool m_highQuality = false, m_sizing = false;
    WindowMode m_mode = WindowMode::Normal;
    SizeClass m_sizeClass = SizeClass::None;
    bool m_docked = false;
    LONG m_bottomPanelHeight = 0;

    Place m_places[2];             // of the normal window and of the small player
    std::optional<RECT> m_stands;  // where it was put; empty: it has to be put to its place
};
