// The user's danmu settings: one record for the process, kept in the client's configuration and told to pages and renderer.
// Each of the two renderers has its own section of the configuration and its own font levels.
#pragma once

#include "Windows/Text.h"

#include <set>

struct DanmuSettingData {
    int fontNumber = 10, speed = 150;
    int alpha = 100;  // opacity in percent
    int adaptArea = 0;
    bool disableColors = false, disableAutoAdapt = false;
    bool hideTop = false, hideBottom = false, hideFlow = false;
    int sendColor = 0, sendPos = 0;
    bool alwaysShowSendSetting = true, defaultStatus = true;
    int userSelectMaxLine = 4;
    bool disableVerticalDanmu = true, eggDanmuEnable = true;

    // These are not stored.
    float lifeTimeFactor = 1;  // the play speed
    float lineTopMargin = 0;   // as a share of the height
    std::set<std::wstring> banWords{};
};

// Speeds run from the least to this.
constexpr int kDanmuLeastSpeed = 50;
int GetDanmuMaxSpeedConfig();

// Levels count from 1 and indexes from 0. An index that does not exist has no name and sets nothing.
namespace DanmuSettingHelper {

// Whoever changes it calls NotifyDanmuPageDisplay.
DanmuSettingData& Data();
void ResetToDefault();  // play speed and top margin are the player's, and stay

void Init();  // reads the configuration and notifies
void WriteConfig();
void NotifyDanmuPageDisplay();  // tells the pages, then the renderer
void ApplyRendererSettings();   // tells only the renderer

int GetFontLevel(int fontNumber);
CString GetFontLevelName(int fontNumber);
CString GetFontLevelNameByIndex(int index);
int GetFontLevelCount();
constexpr int GetFontLevelStep() {
    return 10;
}

constexpr int kSpeedLevelCount = 5;
int GetSpeedLevel(int speed);
CString GetSpeedLevelName(int index);
int GetSpeedLevelStep();

// These notify.
void SetFontLevel(int index);
void SetSpeedLevel(int index);
void SetLineTopMargin(float margin);
void SetLifeTimeFactor(float factor);

}  // namespace DanmuSettingHelper
