// Where the frames of the player's window stand: the docked bars, the two panels and the video between them.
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
    static bool IsSmall(SIZE video) { return video.cx < kLeastFullSize.cx || video.cy < kLeastFullSize.cy; }

    explicit PlayerGeometry(CQJYWWindow& window) : m_window(window) {}
    void Bind(bool highQuality, bool withRightPanel);

    bool IsHighQuality() const { return m_highQuality; }
    bool IsSmallSize() const { return m_sizeClass == SizeClass::Small; }
    bool IsMaximized() const;  // fills the work area
    // Normal, Mini or FullScreen. The last two leave the whole window to the video.
    void SetMode(WindowMode mode);
    WindowMode GetMode() const { return m_mode; }

    void Relayout();  // after every change of the window
    void Describe(PlayerView& view) const;
    bool IsVideoArea(IYWElement* element) const { return element == static_cast<IYWElement*>(m_video.Get()); }
    bool IsOverPanel(POINT pixel) const;

    bool IsRightPanelFrameShown() const { return !m_rightPanel.IsHidden(); }
    LONG GetRightPanelWidth() const;
    bool HasScreenRoomForRightPanel() const;
    void UpdateRightPanelFrame(bool show);  // stays hidden in mini mode, in full screen and in a tiny player
    void DockRightPanel(bool show);         // for a window that is about to get its size
    void ToggleRightPanelFrame();
    void LoseWidth(LONG lost);                                                            // the window has, to a smaller screen
    bool SetBottomPanelHeight(LONG height, bool userSizes);                               // false: no room
    LONG GetAddedHeight() const { return m_bottomPanel.IsHidden() ? 0 : m_addedHeight; }  // the window's, for that panel

    void HandOverWindow() const;  // tells the client's window coordinator

    RECT GetWorkArea() const;  // of the window's monitor, layout units
    // From pixels to layout units on the nearest monitor.
    static RECT BringIntoWorkArea(const RECT& pixels);
    static RECT TakePlaceFromHost(RECT pixels);  // the same for one that is out of sight or absurd; any other stays
    // A remembered place, or one nearby when the screen has become too small for it.
    static RECT ReturnToPlace(const RECT& units);

private:
    void FitWindowToRightPanel();
    bool FitWindowToBottomPanel();
    std::optional<RECT> Grow(RECT window, LONG amount, LONG videoHeight) const;
    RECT Shrink(RECT window) const;
    SizeClass FindSizeClass() const;
    bool IsSqueezedByScreen() const;

    CQJYWWindow& m_window;
    CQJYWFrame m_wrapper, m_topBar, m_bottomBar, m_rightPanel, m_bottomPanel, m_video;
    bool m_highQuality = false;
    WindowMode m_mode = WindowMode::Normal;
    SizeClass m_sizeClass = SizeClass::None;
    std::optional<LONG> m_addedWidth;  // by how much the high-quality window has grown for its docked right panel
    LONG m_bottomPanelHeight = 0, m_fittedPanelHeight = 0;  // the latter: for which the window last got its size
    LONG m_addedHeight = 0;                                 // by how much it is higher; the video may have given the rest
};
