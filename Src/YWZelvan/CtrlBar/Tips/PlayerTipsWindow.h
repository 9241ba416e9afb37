// The bubble of a tip. It keeps one steady tip; a notice shows over that for its time.
#pragma once

#include "Src/Include/Player/OverlayWnd.h"
#include "Src/Include/Services/WorkerTimer.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"
#include "Src/YWZelvan/CtrlBar/Tips/TipKinds.h"

class CPlayerTipsWindow final : public COverlayWnd {
public:
    // `picture` is the element in which the video plays.
    CPlayerTipsWindow(IPlayerWindow& player, const CQJYWFrame& picture);

    void ShowTips(const TipKind& kind, const CString& text);
    void HideSpeedFrame() { m_speedFrame.SetHidden(true); }
    void CloseTips();
    void CloseTypeTips(PlayerTipsType type);  // when it is the steady tip's
    void CloseAutoHideTips();
    void FollowView() override;

private:
    struct Tip {
        TipKind kind;
        CString text;
    };

    void OnCreate() override;
    void ShowAutoHideTips(const Tip& notice);
    void ShowSteadyTips(const Tip& tip);
    void EndNotice();
    void ShowSpeedFrame();
    void Fill();
    void FillText();
    void OnButtonClick(size_t index);
    void OnLinkClick(const CString& label);
    TipPlace GetPlace() const;
    RECT FitAndPlace(const PlayerView& view);

    const CQJYWFrame& m_picture;
    std::optional<Tip> m_steady, m_notice;
    bool m_small = false;

    CQJYWFrame m_panel, m_speedFrame, m_hintFrame;
    CQJYWRichStatic m_text;
    CQJYWButton m_buttons[2], m_close;
    WorkerTimer m_noticeTime;
    Helpers::Timer m_steadyTime, m_hintTime;
};
