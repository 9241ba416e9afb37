// The volume button, which mutes. The slider above it is one of the bars' popups.
#pragma once

#include "Src/Orvion/CtrlBar/CtrlEventImpl.h"
#include "Src/YWWrapper/QJYWControls.h"

class CVolumeButton final : private ICtrlEventImpl {
public:
    explicit CVolumeButton(MediaCtrlKind kind) : ICtrlEventImpl(kind) {}

    void Init(IYWElement* parent, const wchar_t* name);
    void SetSkin(bool fanCommunity);
    CQJYWButton& Button() { return m_button; }

private:
    void OnCommandCheckChanged(CommandId command, bool checked) override;
    void OnClick();

    CQJYWButton m_button;  // checked: muted
};
