// The player's title bar, wherever it lives. Its buttons are in TopBarButtons, what stands between them in TopBarTitle.
#pragma once

#include "Src/Include/Events/ClientEvents.h"
#include "Src/Include/Player/PlayerDrag.h"
#include "Src/Orvion/CtrlBar/CtrlWndController.h"
#include "Src/Orvion/CtrlBar/TopBarButtons.h"
#include "Src/Orvion/CtrlBar/TopBarTitle.h"
#include "Src/Orvion/PageBar/CtrlWndPXTopController.h"

class CCtrlWndTopController final : public CCtrlWndController, private CZelvanAppLoginEvent {
public:
    CCtrlWndTopController(IPlayerWindow& player, BarPopups& popups);
    ~CCtrlWndTopController() override;

    void FollowView(const PlayerView& view, const PlayerView& before) override;
    TopBarButtons& Buttons() { return m_buttons; }
    TopBarTitle& Title() { return m_title; }
    CCtrlWndPXTopController* GetPageBar() const override { return m_page.get(); }
    void CancelTopmost();  // somebody else has taken the player down from the top
    void OnUserClose();

private:
    static const Twin kTwin;

    PageBar* EnsurePageBar() override;
    bool IsHoveringWindow() const override { return IsCursorInBar(); }
    void OnSetExtendWndHeight(LONG height) override;

    void Relayout() override;
    void OnStartUp() override;
    void OnBarWindowCreated(HWND window) override;
    void OnModeChanged() override;
    void OnBarShown() override;
    void PlaceMiniModeOffer();

    void OnCommandEnabledChanged(CommandId command, bool enabled) override;
    void OnCommandCheckChanged(CommandId command, bool checked) override;
    void OnCommandVisibleChanged(CommandId command, bool visible) override;
    void OnTextChanged(CommandId command, const CString& text) override;
    void OnZelvanPlayerStatus(LONG status) override;

    bool IsCompact() const;
    TopBarShape GetShape() const;
    bool CanDownload() const;
    void ListenToDrag();
    bool MovesWindowAt(POINT point) const;

    CCtrlFrameMgr m_widths;
    TopBarButtons m_buttons{m_player, m_widths};
    TopBarTitle m_title{m_widths};
    CString m_titleText;
    std::unique_ptr<CCtrlWndPXTopController> m_page;
    LONG m_extendHeight = 0;  // of the bar's own window
    CYWMessageListenerHelper m_mouse;
    HWND m_mouseChecked = nullptr;  // the window about which the main module asks
    PlayerDrag m_drag{m_player};
};
