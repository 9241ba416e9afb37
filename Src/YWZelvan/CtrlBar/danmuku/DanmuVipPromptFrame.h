// Tells the user that an emoji, role or colour needs a membership or a higher level, and leads to the page for that.
#pragma once

#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"

class CDanmuVipPromptFrame final : private CQJYWFrame {
public:
    void Create(IYWElement* parent, std::function<void()> onHide);
    void ShowPrompt(unsigned requiredLevel);

private:
    void OnBtnVipPromptClick() const;

    CQJYWPlainButton m_action, m_hide;
    bool m_isMember = false;
};
