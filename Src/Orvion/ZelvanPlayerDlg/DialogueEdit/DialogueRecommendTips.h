// A bubble over the quote button that each user sees once, for five seconds.
#pragma once

#include "Src/YWWrapper/QJYWElement.h"
#include "Src/YWWrapper/QJYWWindow.h"

class CDialogueRecommendTips final : public CQJYWWindow {
public:
    // When the bubble is due, it appears as soon as the user can see the button.
    void Offer(HWND owner, IYWElement* button);

private:
    void OnTimer(UINT id) override;
    void UpdatePosition();

    CQJYWElement<IYWFrame> m_anchor;
};
