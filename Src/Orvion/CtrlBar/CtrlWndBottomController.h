// The player's bottom control bar, wherever it lives.
#pragma once

#include "Src/Orvion/CtrlBar/CtrlWndController.h"

class CCtrlWndBottomController final : public CCtrlWndController {
public:
    CCtrlWndBottomController();
    ~CCtrlWndBottomController() override;

    void Create(IYWWnd* playerWindow);
    void Destroy();

    void Relayout() override;
    SIZE GetBarSize() const override;

    void ShowBar(bool show);                  // the floating bar; a shown one hides again by itself
    void RestartAutoHideTimer();
    void ShowSliderBarProgressWnd(bool show);  // the thin progress line of a player without bars
    bool IsBarShown() const;
    bool IsMouseOnBarControl() const;
    bool IsAnyPopupVisible() const;
    void HideAllPopups();
    IYWElement* GetRootFrame() const;

    void SetOnlineVideoMode(bool online);  // false: a local file
    void SetVideoSize(LONG width, LONG height);
    void SetHiddenState(bool hidden);
    void OnUserClose();

    // The tip that invites the user to log in for a better definition.
    void ShowFormatTips();
    void HideFormatTips();
    void ResetFormatTips();
    void UpdateFormatTipsPosition();
    void SetFormat1080pFreeAfterLogin(bool free);
};
