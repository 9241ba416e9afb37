// The player's bottom control bar, wherever it lives.
#pragma once

#include "Src/Orvion/CtrlBar/BarPopups.h"
#include "Src/Orvion/CtrlBar/CtrlWndController.h"
#include "Src/Orvion/CtrlBar/OrvionCtrlFrame.h"
#include "Src/Orvion/CtrlBar/SliderBarProgressWnd.h"

class CCtrlWndBottomController final : public CCtrlWndController, private BarCompanion {
public:
    CCtrlWndBottomController() : CCtrlWndController(kTwin) {}
    ~CCtrlWndBottomController() override;

    void Create(IYWWnd* playerWindow);
    void Destroy();

    void Relayout() override;
    SIZE GetBarSize() const override;
    void ShowSliderBarProgressWnd(bool show);  // the seek slider over the video's lower edge, in a normal window
    bool IsMouseOnBarControl() const { return m_frame.IsMouseOnBarControl(); }
    BarPopups* GetPopups() const { return m_popups; }  // of both bars; the top bar uses them too
    void HideAllPopups();
    // The tip that invites the user to log in for a better definition comes with its window.
    void ShowFormatTips() {}
    void HideFormatTips() {}

    void SetOnlineVideoMode(bool online) { m_frame.SetOnlineVideoMode(online); }  // false: a local file

private:
    static const Twin kTwin;

    void OnModeChanged() override;
    bool IsCursorInArea() const override { return IsCursorInBarWindow(); }
    void OnCommandEnabledChanged(CommandId command, bool enabled) override;
    void OnBarPopupsHidden(BarSide side) override;

    COrvionCtrlFrame m_frame;
    CSliderBarProgressWnd m_progressWindow;
    std::optional<BarPopups> m_ownPopups;
};
