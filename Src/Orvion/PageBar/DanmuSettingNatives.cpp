#include "Src/Orvion/PageBar/DanmuSettingNatives.h"

#include "Client/Mercato/Danmu.h"
#include "Client/Mercato/Mercato.h"
#include "Src/Include/DanmuDataMgr/DanmuSender.h"
#include "Src/Include/Pages/JsValue.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuSettingHelper.h"

using namespace DanmuSettingHelper;

namespace {

using S = DanmuSettingData;

template <class T>
void Change(T S::* field, T value) {
    Data().*field = std::move(value);
    NotifyDanmuPageDisplay();
}

// A field that the page sees as it is, and whose change is not reported.
template <class T>
void AddField(JsBridge& bridge, const char* getter, const char* setter, T S::* field) {
    bridge.Add({{getter, [field] { return Data().*field; }}, {setter, [field](T value) { Change(field, value); }}});
}

// The page switches on what the record disables.
struct Switch {
    const char *getter, *setter;
    bool S::* disabled;
    const wchar_t *report, *whenOn, *whenOff;
};
constexpr Switch kSwitches[] = {
    {"getColorful", "setColorful", &S::disableColors, L"color_invisible", L"off", L"on"},
    {"getAutoAdaptEnable", "setAutoAdaptEnable", &S::disableAutoAdapt, L"adaptive_black_edge", L"on", L"off"},
    {"getTopPositionEnable", "setTopPositionEnable", &S::disableVerticalDanmu, L"top_invisible", L"off", L"on"},
};

void AddSwitch(JsBridge& bridge, const Switch& row) {
    const auto set = [&row](bool on) {
        Change(row.disabled, !on);
        NotifyClickDanmuSetting(row.report, on ? row.whenOn : row.whenOff);
    };
    bridge.Add({{row.getter, [&row] { return !(Data().*row.disabled); }}, {row.setter, set}});
}

// Only the high-quality player blocks words.
std::optional<std::vector<std::wstring>> ReadBanWords(const JsValue& list) {
    if (!list.IsArray() || !business::UseHighQualityPlayer()) return std::nullopt;
    std::vector<std::wstring> words;
    for (const JsValue& item : list.Items())
        if (const auto word = item.As<CString>()) words.push_back(word->Str());
    return words;
}

}  // namespace

void AddDanmuSettingNatives(JsBridge& bridge) {
    AddField(bridge, "getTopHidden", "setTopHidden", &S::hideTop);
    AddField(bridge, "getBottomHidden", "setBottomHidden", &S::hideBottom);
    AddField(bridge, "getFlowHidden", "setFlowHidden", &S::hideFlow);
    AddField(bridge, "getAutoAdaptArea", "setAutoAdaptArea", &S::adaptArea);
    AddField(bridge, "getEffectEnable", "setEffectEnable", &S::eggDanmuEnable);
    for (const Switch& row : kSwitches) AddSwitch(bridge, row);
    bridge.Add({
        {"getFontNumberLevelSize", [] { return GetFontLevelCount(); }},
        {"getCurrentFontNumberLevel", [] { return GetFontLevel(Data().fontNumber) - 1; }},
        {"getFontNumberLevelName", [](int index) { return GetFontLevelNameByIndex(index); }},
        {"setFontNumberLevel",
         [](int index) {
             SetFontLevel(index);
             NotifyClickDanmuSetting(L"font_size", GetFontLevelNameByIndex(index));
         }},

        {"getSpeedLevelSize", [] { return kSpeedLevelCount; }},
        {"getCurrentSpeedLevel", [] { return GetSpeedLevel(Data().speed) - 1; }},
        {"getSpeedLevelName", [](int index) { return GetSpeedLevelName(index); }},
        {"setSpeedLevel",
         [](int index) {
             SetSpeedLevel(index);
             NotifyClickDanmuSetting(L"speed", GetSpeedLevelName(index));
         }},

        {"getUserSelectMaxLine", [] { return Data().userSelectMaxLine; }},
        {"setUserSelectMaxLine",
         [](int lines) {
             Change(&S::userSelectMaxLine, lines);
             NotifyClickDanmuSetting(L"display_area", FormatText(L"{}", lines));
         }},
        {"getOpacity", [] { return Data().alpha; }},
        {"setOpacity",
         [](int percent) {
             Change(&S::alpha, percent);
             NotifyClickDanmuSetting(L"transparency", FormatText(L"{}%", int64_t{100} - percent));
         }},

        {"isNewDanmuEnable", [] { return business::IsNewDanmuEnable(); }},
        {"getEffectHidden", [] { return !business::IsNewDanmuEnable(); }},
        {"notifyResetDanmuSetting", [] { NotifyClickDanmuSetting(L"default_setting"); }},

        {"notifyOpenDanmuBanWordView", [] { NotifyClickDanmuSetting(L"add_block_word"); }},
        {"notifyDanmuBanWord",
         [](const JsValue& list) {
             if (const auto words = ReadBanWords(list)) Change(&S::banWords, {words->begin(), words->end()});
         }},
        {"reportClickAddDanmuBanWordBtn",
         [](const JsValue& list) {
             const auto words = ReadBanWords(list);
             if (!words) return;
             std::wstring status;
             for (const std::wstring& word : *words) status += word + L'|';
             NotifyClickDanmuSetting(L"add_blacklist", status);
         }},
    });
}
