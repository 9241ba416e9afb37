// The bubble that shows a new user where the camera strip has gone: three times at most, and never after its own close button.
#pragma once

#include "Src/Include/Player/OverlayWnd.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/YWWrapper/QJYWControls.h"

class CMultiCameraTips final : public COverlayWnd {
public:
    // It points at that button, and shows only while the button does.
    CMultiCameraTips(IPlayerWindow& player, const CQJYWPlainButton& anchor);

    void ShowNewUserTip();
    void Cancel();

private:
    void OnCreate() override;
    void OnShown(bool shown) override;

    CQJYWButton m_close;
    Helpers::Timer m_timer;
};
