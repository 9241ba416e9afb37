// The choice of the picture's shape. The media control keeps it.
#pragma once

#include "Src/YWWrapper/QJYWFrame.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/SettingRadioGroup.h"

class CPlayerSettingScaleSettingFrame : private CQJYWFrame {
public:
    void Create(IYWElement* parent);
    void Refresh();

private:
    CSettingRadioGroup m_group;
    int m_shownMode = 0;
};
