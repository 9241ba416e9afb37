// The player's bottom control bar, wherever it lives.
#pragma once

#include "Src/Orvion/CtrlBar/CtrlWndController.h"
#include "Src/Orvion/CtrlBar/OrvionCtrlFrame.h"
#include "Src/Orvion/CtrlBar/SliderBarProgressWnd.h"

class CCtrlWndBottomController final : public CCtrlWndController {
public:
    CCtrlWndBottomController() : CCtrlWndController(kTwin) {}
    ~CCtrlWndBottomController() override;

    void Create(IYWWnd* playerWindow);
    void Destroy();

    void Relayout() override;
    void ShowSliderBarProgressWnd(bool show);  // the seek slider over the video's lower edge, in a normal window
    bool IsBarShown() const;
    bool IsMouseOnBarControl() const { return m_frame.IsMouseOnBarControl(); }
    bool IsAnyPopupVisible() const { return m_frame.IsAnyPopupVisible(); }
    void HideAllPopups() { m_frame.HideAllPopups(); }
    // The tip that invites the user to log in for a better definition comes with its window.
    void ShowFormatTips() {}
    void HideFormatTips() {}

    void SetOnlineVideoMode(bool online) { m_frame.SetOnlineVideoMode(online); }  // false: a local file

private:
    static const Twin kTwin;

    void OnBarMoved(IYWWnd* host) override;
    bool HasOpenPopup() const override { return IsAnyPopupVisible(); }
    void OnBarShown(bool shown) override;
    void OnCommandEnabledChanged(CommandId command, bool enabled) override;

    COrvionCtrlFrame m_frame;
    CSliderBarProgressWnd m_progressWindow;
};
