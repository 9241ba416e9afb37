// The title bar as a script page. Its clicks are those of the framework bar's buttons.
#pragma once

#include "Src/Include/Player/PlayerDrag.h"
#include "Src/Orvion/PageBar/PageBar.h"

class TopBarButtons;

class CCtrlWndPXTopController final : public PageBar {
public:
    CCtrlWndPXTopController(IPlayerWindow& player, BarPopups& popups, IPageBarOwner& owner, TopBarButtons& buttons);

    void UpdateTitle(const CString& title);
    void UpdateButton(CommandId command) { CallWhenReady("updateButton", command); }
    void UpdatePlayerMode(int mode) { CallWhenReady("updatePlayerMode", mode); }
    void UpdatePlayerRect(const RECT& rect) { CallWhenReady("updatePlayerRect", rect.left, rect.top, rect.right, rect.bottom); }
    void SetBtnCloseAndMinimizeHidden(bool hidden) { CallWhenReady("setBtnCloseAndMinimizeHidden", hidden); }
    void SetShareBtnEnable(bool enabled);
    void SetDownloadBtnEnable(bool enabled);
    // A drag that the page has begun, also when the pointer slips off the bar.
    void DragMove();
    void DragEnd() { m_drag.End(); }

private:
    void registerJavascriptInterface2(JsBridge& bridge) override;
    void AddDragNatives(JsBridge& bridge);
    void ClickMaximum();
    void SetPlayerHidden(bool hidden);
    void BeginDrag(POINT pointer, bool followsCursor);
    void DragTo(POINT pointer);

    TopBarButtons& m_buttons;
    CString m_title;
    bool m_shareEnabled = false, m_downloadEnabled = false;

    PlayerDrag m_drag{m_player};
    bool m_followsCursor = false;  // else the page names the points
    POINT m_lastPointer{};
};
