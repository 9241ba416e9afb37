// The choice of the audio language. Each language is a video of its own, which the client opens where the user was.
#pragma once

#include "Src/Include/Events/HubTopics.h"
#include "Src/YWWrapper/QJYWFrame.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/LanguageInfoHelper.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/SettingRadioGroup.h"

// Keeps the language list up to date from its construction on.
class CPlayerSettingLanguageSettingFrame : private CQJYWFrame {
public:
    CPlayerSettingLanguageSettingFrame();

    void Create(IYWElement* parent);
    void UpdateIfVisible();

private:
    void Update();
    void FitCaptions();
    void OnLanguageSelected(int index);

    CSettingRadioGroup m_group;
    std::vector<LanguageInfo> m_languages;  // as the radios show them
    int m_selected = -1;
    HubTopics m_hub;
};
