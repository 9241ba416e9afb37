// The player's title bar, wherever it lives.
#pragma once

#include "Client/YW/Listeners.h"
#include "Src/Include/Downloads/PicDownloadMgr.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Orvion/CtrlBar/CtrlWndController.h"
#include "Src/YWWrapper/CtrlFrameMgr.h"
#include "Src/YWWrapper/QJYWControls.h"

#include <map>
#include <string>

class CCtrlWndTopController final : public CCtrlWndController, private IPicDownloadMgrCallback {
public:
    CCtrlWndTopController() : CCtrlWndController(kTwin) {}
    ~CCtrlWndTopController() override;

    void Create(IYWWnd* playerWindow);
    void Destroy();

    void Relayout() override;
    void UpdateDanmuTop(bool show) { ShowBar(show); }  // danmu leave room for the floating bar
    void OnFullScreenChanged(bool fullScreen);
    void OnPlayerMoveOrSize() { Relayout(); }
    IYWElement* GetToolbarRoot() const { return m_root; }

    void SetTitleLogoState(int state);                         // 0: none
    void SetTailLogo(const CString& pictureUrl, float ratio);  // beside the title; width to height

    void SetMaxBtnCheck(bool checked) { Button(L"Btn_Max").SetCheck(checked); }
    void SetTopmostBtnCheck(bool checked) { Button(L"Btn_Topmost").SetCheck(checked); }
    void SetMiniModeBtnCheck(bool checked) { Button(L"Btn_MiniMode").SetCheck(checked); }
    void EnableMiniModeBtn() { Button(L"Btn_MiniMode").Enable(true); }
    void UpdateMiniModeBtnTip(bool jumpsToPendant) {
        Button(L"Btn_MiniMode").SetTooltip(jumpsToPendant ? L"迷你模式" : L"精简模式");
    }

private:
    static const Twin kTwin;

    struct ButtonRow;

    void OnBarShown(bool shown) override;
    void OnCommandEnabledChanged(CommandId command, bool enabled) override;
    void OnCommandCheckChanged(CommandId command, bool checked) override;
    void OnCommandVisibleChanged(CommandId command, bool visible) override;
    void OnTextChanged(CommandId command, const CString& text) override;
    void OnPicDownloadFinished(CPicDownloadMgr* manager) override;

    CQJYWButton& Button(const wchar_t* name) { return m_buttons[name]; }
    void OnClick(const ButtonRow& row);
    void ClosePlayer();
    void ListenToDrag();
    void LayoutTitle();
    void UpdateClock();

    static const ButtonRow kButtons[];

    CComPtr<IYWElement> m_root;
    std::map<std::wstring, CQJYWButton> m_buttons;
    CQJYWStatic m_title, m_clock;
    bool m_hasTitle = false;
    CQJYWImageStatic m_tailLogo;
    CQJYWElement<IYWFrame> m_leftPanel, m_rightPanel, m_rotationLogo;
    CCtrlFrameMgr m_widthManager;
    CYWMessageListenerHelper m_mouse;
    CPicDownloadMgr m_logoDownload{this};
    CQKTimerCallbackPtr<CCtrlWndTopController> m_clockTimer{this};
    const ReportPageInfo m_report{L"player", L"player", L"top_ctrl"};

    // A drag places the window by the way from its start, so that no pixel is lost.
    struct Drag {
        POINT cursor, window;
    };
    std::optional<Drag> m_drag;

    friend class CQKTimerCallback<CCtrlWndTopController>;
    HRESULT OnTimer(UINT) {
        UpdateClock();
        return S_OK;
    }
};
