// The title bar as a script page. Its clicks are those of the framework bar's buttons.
#pragma once

#include "Src/Orvion/PageBar/PageBar.h"

#include <optional>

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
    void DragEnd() { m_drag.reset(); }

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

    // A drag places the window by the way from its start, so that no pixel is lost.
    struct Drag {
        POINT pointer, window;
        bool followsCursor;  // else the page names the points
    };
    std::optional<Drag> m_drag;
    POINT m_lastPointer{};
};
