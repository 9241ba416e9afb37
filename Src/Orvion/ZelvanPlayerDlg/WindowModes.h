// Normal window, full screen, mini mode and tiny mode; topmost and hidden. Where the window then stands is the geometry's matter.
#pragma once

#include "Src/Include/Player/PlayerView.h"

#include <optional>

class CZelvanPlayerDlg;
class PlayerGeometry;
struct SSOParam;

class WindowModes {
public:
    WindowModes(CZelvanPlayerDlg& player, PlayerGeometry& geometry) : m_player(player), m_geometry(geometry) {}
    void Describe(PlayerView& view) const;

    // The place of a window that the host shows; with a size it comes in mini mode. The rectangle is in pixels.
    void PrepareToShow(std::optional<SIZE> miniSize, const std::optional<RECT>& miniRect);
    void PlaceFirst(bool withRightPanel);  // in its default size, or as the user had it last time
    void HideForClose();                   // restored, and out of full screen and mini mode
    void RecordUserWndSize() const;
    void TakeRequest(const SSOParam& request);        // what a play request says about the window
    bool FitWindowToVideoScale(const CString& size);  // "1920_1080"; false: the window stays as it is

    // Mini mode of the classic player, tiny mode of the high-quality one.
    void EnterSmallMode();
    void LeaveSmallMode();

    void OnPlayerFullScreen(bool fullScreen);  // the play control has changed over
    void ExitFullWindow();
    void SetShopMode(bool on);
    void SetWindowStyle(bool fullScreen);

    void BeforeMaximize();
    void BeforeRestore();

    void ToggleTopMost();
    void SetHostHidden(bool hidden);
    void SetPlayerHidden(bool hidden);
    void OnShown();  // by whomever
    void Hide();     // until somebody shows it
    bool IsPlayerHidden() const { return m_playerHidden; }

private:
    bool IsIn(WindowMode mode) const;
    SIZE GetDefaultSize(bool asRecorded) const;
    void PlaceAround(const RECT& area, SIZE video, bool withRightPanel);
    void PlaceOnScreen(SIZE video, bool withRightPanel);
    bool CanRecordUserWndSize() const;
    void ApplyPendantOrigin(const CString& origin);

    void SetMiniMode(const std::optional<RECT>& rect, SIZE size, bool quiet);
    void ExitMiniMode(bool byUserClose);
    void EnterTinyMode();
    void ExitTinyMode();
    void BecomeNormalWindow();
    void EnterFullScreen();
    void LeaveFullScreen();
    void CoverMonitor();
    void UpdateHiddenState();
    void Announce(const wchar_t* text);

    CZelvanPlayerDlg& m_player;
    PlayerGeometry& m_geometry;

    WindowMode m_modeBeforeFullScreen = WindowMode::Normal;
    bool m_panelBeforeMaximize = true;
    CString m_origin;  // the desktop pendant that asked for the play

    bool m_topMost = false;
    bool m_hostHidden = false, m_playerHidden = false, m_hidden = false;
    bool m_comesBack = false;  // when nobody wants it hidden any more
};
