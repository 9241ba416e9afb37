// The player's title bar, wherever it lives. Its buttons are in TopBarButtons, what stands between them in TopBarTitle.
#pragma once

#include "Src/Include/Events/ClientEvents.h"
#include "Src/Orvion/CtrlBar/CtrlWndController.h"
#include "Src/Orvion/CtrlBar/TopBarButtons.h"
#include "Src/Orvion/CtrlBar/TopBarTitle.h"

#include <optional>

class CCtrlWndTopController final : public CCtrlWndController, private CZelvanAppLoginEvent {
public:
    CCtrlWndTopController() : CCtrlWndController(kTwin) {}
    ~CCtrlWndTopController() override;

    void Create(IYWWnd* playerWindow);
    void Destroy();

    void Relayout() override;
    void UpdateDanmuTop(bool show) { ShowBar(show); }  // danmu leave room for the floating bar
    void OnFullScreenChanged(bool) {}
    void OnPlayerMoveOrSize() { Relayout(); }
    IYWElement* GetToolbarRoot() const { return m_root; }

    TopBarButtons& Buttons() { return m_buttons; }
    TopBarTitle& Title() { return m_title; }

    void SetTitleLogoState(int state) { m_title.ShowRotationLogo(state != 0); }
    void SetTailLogo(const CString& pictureUrl, float ratio) { m_title.SetTailLogo(pictureUrl, ratio); }
    void SetMaxBtnCheck(bool checked) { m_buttons[L"Btn_Max"].SetCheck(checked); }
    void SetTopmostBtnCheck(bool checked) { m_buttons[L"Btn_Topmost"].SetCheck(checked); }
    void SetMiniModeBtnCheck(bool checked) { m_buttons[L"Btn_MiniMode"].SetCheck(checked); }
    void CancelTopmost() { m_buttons.CancelTopmost(); }
    void EnableMiniModeBtn() { m_buttons[L"Btn_MiniMode"].Enable(true); }
    void UpdateMiniModeBtnTip(bool jumpsToPendant) {
        m_buttons[L"Btn_MiniMode"].SetTooltip(jumpsToPendant ? L"迷你模式" : L"精简模式");
    }

private:
    static const Twin kTwin;

    void OnStartUp() override;
    void OnBarWindowCreated(HWND window) override;
    void OnModeChanged() override;
    void OnBarShown(bool shown) override;
    bool IsCursorInArea() const override { return IsCursorInBar(); }

    void OnCommandEnabledChanged(CommandId command, bool enabled) override;
    void OnCommandCheckChanged(CommandId command, bool checked) override;
    void OnCommandVisibleChanged(CommandId command, bool visible) override;
    void OnTextChanged(CommandId command, const CString& text) override;
    void OnZelvanPlayerStatus(LONG status) override;

    bool IsCompact() const { return IsFrameInWindow() || IsPageBarInWindow(); }
    bool CanDownload() const;
    void ListenToDrag();
    bool MovesWindowAt(POINT point) const;

    TopBarButtons m_buttons;
    TopBarTitle m_title;
    CYWMessageListenerHelper m_mouse;
    HWND m_mouseChecked = nullptr;  // the window about which the main module asks

    // A drag places the window by the way from its start, so that no pixel is lost.
    struct Drag {
        POINT cursor, window;
    };
    std::optional<Drag> m_drag;
};
