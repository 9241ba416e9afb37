// The player's bottom control bar, wherever it lives.
#pragma once

#include "Src/Orvion/CtrlBar/CtrlWndController.h"
#include "Src/Orvion/CtrlBar/OrvionCtrlFrame.h"
#include "Src/Orvion/CtrlBar/SliderBarProgressWnd.h"

class CCtrlWndBottomController final : public CCtrlWndController, private BarCompanion {
public:
    CCtrlWndBottomController(IPlayerWindow& player, BarPopups& popups);

    void FollowView(const PlayerView& view, const PlayerView& before) override;
    SIZE GetBarSize() const override;
    COrvionCtrlFrame& Frame() { return m_frame; }
    bool IsMouseOnBarControl() const { return m_frame.IsMouseOnBarControl(); }

private:
    static const Twin kTwin;

    void Relayout() override;
    void OnModeChanged() override;
    void OnBarShown() override;
    void OnCommandEnabledChanged(CommandId command, bool enabled) override;
    bool KeepsBarShown(BarSide side) const override { return side == BarSide::Bottom && m_frame.IsDanmuPopupVisible(); }
    void OnBarPopupsHidden(BarSide side) override;

    COrvionCtrlFrame m_frame;
    CSliderBarProgressWnd m_progressWindow;
    bool m_toldShown = false;  // what the play control knows
};
