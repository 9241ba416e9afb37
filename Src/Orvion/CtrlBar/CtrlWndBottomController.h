// The player's bottom control bar, wherever it lives.
#pragma once

#include "Src/Orvion/CtrlBar/CtrlWndController.h"
#include "Src/Orvion/CtrlBar/OrvionCtrlFrame.h"
#include "Src/Orvion/CtrlBar/SliderBarProgressWnd.h"
#include "Src/Orvion/PageBar/CtrlWndPXBottomController.h"

// The popups of both bars reach this class through its private base BarCompanion. It answers for
// the danmu popups of the frame, which hold input.
class CCtrlWndBottomController final : public CCtrlWndController, private BarCompanion {
public:
    CCtrlWndBottomController(IPlayerWindow& player, BarPopups& popups);

    void FollowView(const PlayerView& view, const PlayerView& before) override;
    SIZE GetBarSize() const override;
    COrvionCtrlFrame& Frame() { return m_frame; }
    // Null until EnsurePageBar has succeeded once.
    CCtrlWndPXBottomController* GetPageBar() const override { return m_page.get(); }
    CCtrlWndPXBottomController* EnsurePageBar() override;

private:
    static const Twin kTwin;

    void Relayout() override;
    void OnModeChanged() override;
    void OnBarShown() override;
    void OnCommandEnabledChanged(CommandId command, bool enabled) override;
    // Passes false, so an open danmu popup keeps the bar shown wherever the cursor is.
    bool KeepsBarShown(BarSide side) const override { return side == BarSide::Bottom && HasInputPopup(false); }
    bool HasInputPopup(bool underCursor) const override { return m_frame.HasDanmuPopup(underCursor); }
    void CloseInputPopup() override { m_frame.HideDanmuPopups(); }
    // Keeps a danmu popup from staying open beside a popup of the bar.
    void OnBarPopupOpened() override { CloseInputPopup(); }
    void OnCommandCheckChanged(CommandId, bool) override { UpdatePageButtons(); }
    void OnCommandVisibleChanged(CommandId, bool) override { UpdatePageButtons(); }
    void OnTextChanged(CommandId command, const CString& text) override;
    void OnCommandValueChanged(CommandId command, LONG code, double value) override;
    void OnBarPopupsHidden(BarSide side) override;
    bool IsHoveringWindow() const override { return IsCursorInBarWindow() || m_player.IsWriting(); }  // the page then stays
    void OnSetExtendWndHeight(LONG height) override;
    void UpdatePageButtons();

    COrvionCtrlFrame m_frame;
    // Shows the slider that m_frame owns while the bar is docked, and is destroyed before that
    // frame.
    CSliderBarProgressWnd m_progressWindow;
    // Destroyed first of these three, as it is declared last; it holds this controller as its
    // owner.
    std::unique_ptr<CCtrlWndPXBottomController> m_page;
    // Extra height that the page asked for, added in PageInDialog only.
    LONG m_extendHeight = 0;
    bool m_toldShown = false;  // what the play control knows
};
