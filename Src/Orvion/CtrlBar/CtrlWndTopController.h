// The player's title bar, wherever it lives.
#pragma once

#include "Src/Orvion/CtrlBar/CtrlWndController.h"

class CCtrlWndTopController final : public CCtrlWndController {
public:
    CCtrlWndTopController();
    ~CCtrlWndTopController() override;

    void Create(IYWWnd* playerWindow);
    void Destroy();

    void Relayout() override;
    SIZE GetBarSize() const override;

    void UpdateDanmuTop(bool show);  // the floating bar, and the room that danmu leave for it
    void OnFullScreenChanged(bool fullScreen);
    void OnPlayerMoveOrSize();
    void DestroyCouponWnd();
    IYWElement* GetToolbarRoot() const;

    void SetTitleLogoState(int state);
    void SetTailLogo(const CString& pictureUrl, float ratio);  // beside the title; width to height
    void ShowSingleWndModeTips(bool show);

    void SetMaxBtnCheck(bool checked);
    void SetTopmostBtnCheck(bool checked);
    void SetMiniModeBtnCheck(bool checked);
    void EnableMiniModeBtn();
    void UpdateMiniModeBtnTip(bool jumpsToPendant);
    RECT GetMiniModeBtnRect() const;  // screen pixels
};
