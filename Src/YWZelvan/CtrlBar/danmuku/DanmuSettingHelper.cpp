/*
 * Keeps the one set of danmu settings in memory, moves it to and from the config, and hands it to
 * the page and the renderer. There are two renderers, each with its own config section, keys and
 * font levels, and the current one is asked for at each use. The setters change Data() and pass
 * the result on, but do not store it; WriteConfig does that, and only after Init has read the
 * config once. Levels are numbered from 1, while the setters and the lookups of names take an
 * index from 0.
 */
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuSettingHelper.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Danmu.h"
#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/Include/Services/Json.h"
#include "Windows/Desktop.h"

int GetDanmuMaxSpeedConfig() {
    constexpr int kUsual = 250, kLeastWithLevels = 54;
    // A limit that is too small is replaced, not raised: 54 stays 54, but 53 becomes 250.
    const int speed = GetConfigInt(L"Setup", L"danmu_max_speed", kUsual);
    return speed < kLeastWithLevels ? kUsual : speed;
}

namespace DanmuSettingHelper {
namespace {

// A level holds the values up to its last one, which is also what choosing it stores.
struct FontLevel {
    const wchar_t* name;
    int last;
    int forOtherRenderer;  // the font number when the user's choice moves there
};
constexpr FontLevel kNewFontLevels[] = {{L"小", 4, 24},  {L"适中", 14, 34}, {L"较大", 24, 54},
                                        {L"大", 34, 60}, {L"极大", 44, 60}, {L"最大", 50, 60}};
constexpr FontLevel kOldFontLevels[] = {{L"最小", 4, 4}, {L"极小", 14, 4},  {L"小", 24, 4},   {L"适中", 34, 14},
                                        {L"大", 44, 24}, {L"极大", 54, 24}, {L"最大", 60, 24}};

struct Renderer {
    const wchar_t *section, *fontKey;
    int usualFont;
    std::span<const FontLevel> fontLevels;

    int IndexOf(int fontNumber) const {
        const auto holds = [&](const FontLevel& level) { return fontNumber <= level.last; };
        // The search leaves out the last level and so falls back to it: with the new levels, 10
        // gives index 1 and 99 gives index 5. The result is a valid index for every number, as
        // long as the list is not empty.
        return static_cast<int>(std::find_if(fontLevels.begin(), fontLevels.end() - 1, holds) - fontLevels.begin());
    }
};
// The usual fonts differ in number but mean the same level: 10 here and 30 in the old list are
// both 适中.
constexpr Renderer kNewRenderer{L"CocosDanmukuSetting", L"CocosFontNumberNew", 10, kNewFontLevels};
constexpr Renderer kOldRenderer{L"DanmukuSetting", L"FontNumber", 30, kOldFontLevels};

const Renderer& CurrentRenderer() {
    return business::IsNewDanmuEnable() ? kNewRenderer : kOldRenderer;
}

// A stored field is a number or a flag.
struct StoredField {
    // A null oldKey marks a setting that the old renderer does not store; whoever uses Key() has
    // to check for it.
    const wchar_t *newKey, *oldKey;
    // In the stored form, before any inversion: ShowTop is 1 when unset, which makes hideTop
    // false.
    int unset;
    int DanmuSettingData::* number = nullptr;
    bool DanmuSettingData::* flag = nullptr;
    bool inverted = false;

    const wchar_t* Key() const { return business::IsNewDanmuEnable() ? newKey : oldKey; }
    // Exactly one of the two pointers is set. Flags are stored as 0 or 1, and an inverted one as
    // its opposite: hideTop == true is written as ShowTop 0. ReadConfig turns it back in the same
    // way.
    int Value() const { return number ? Data().*number : Data().*flag != inverted; }
};
using S = DanmuSettingData;
constexpr StoredField kStoredFields[] = {
    {L"CocosNewSpeed", L"NewSpeed", 150, &S::speed},
    {L"CocosAlpha", L"Alpha", 100, &S::alpha},
    {L"CocosAdaptArea", L"AdaptArea", 0, &S::adaptArea},
    {L"CocosDisableColors", L"DisableColors", 0, nullptr, &S::disableColors},
    {L"CocosDisableAutoAdapt", L"DisableAutoAdapt", 0, nullptr, &S::disableAutoAdapt},
    {L"CocosShowTop", L"ShowTop", 1, nullptr, &S::hideTop, true},
    {L"CocosShowBottom", L"ShowBottom", 1, nullptr, &S::hideBottom, true},
    {L"CocosShowFlow", L"ShowFlow", 1, nullptr, &S::hideFlow, true},
    {L"CocosSendColor", L"SendColor", 0, &S::sendColor},
    {L"CocosAlwaysShowSendSetting", L"AlwaysShowSendSetting", 1, nullptr, &S::alwaysShowSendSetting},
    {L"CocosSendPos", L"SendPos", 1, &S::sendPos},
    {L"CocosDefaultStatus", L"DefaultStatus", 0, nullptr, &S::defaultStatus},
    {L"cocos_user_select_max_line", L"user_select_max_line", 4, &S::userSelectMaxLine},
    {L"CocosDisableVerticalDanmu", nullptr, 0, nullptr, &S::disableVerticalDanmu},
    {L"CocosEggDanmuEnable", nullptr, 1, nullptr, &S::eggDanmuEnable},
};

// A font that was chosen only for the other renderer moves over.
int ReadFontNumber() {
    // Passed as the default, so that a missing key can be told from a stored number.
    constexpr int kAbsent = -1;
    const Renderer& own = CurrentRenderer();
    const Renderer& other = &own == &kNewRenderer ? kOldRenderer : kNewRenderer;
    const int others = GetConfigInt(other.section, other.fontKey, kAbsent);
    // With 30 stored for the old renderer and nothing for the new one, 30 falls into the old 适中
    // and becomes 14, the new 适中. Once the current renderer has a number of its own, that one
    // counts.
    if (others != kAbsent && GetConfigInt(own.section, own.fontKey, kAbsent) == kAbsent)
        return other.fontLevels[other.IndexOf(others)].forOtherRenderer;
    return GetConfigInt(own.section, own.fontKey, own.usualFont);
}

// The font comes first, then the fields in the order of the table, including those without a key,
// so two such lists can be compared as a whole.
std::vector<int> GetValuesToStore() {
    std::vector<int> values{Data().fontNumber};
    for (const StoredField& field : kStoredFields) values.push_back(field.Value());
    return values;
}

// As they were last read or written; empty before the first read.
std::vector<int> storedValues;

void ReadConfig() {
    DanmuSettingData& data = Data();
    data.fontNumber = ReadFontNumber();
    for (const StoredField& field : kStoredFields) {
        if (!field.Key()) continue;
        const int value = GetConfigInt(CurrentRenderer().section, field.Key(), field.unset);
        if (field.number)
            data.*field.number = value;
        else
            data.*field.flag = (value != 0) != field.inverted;
    }
    // These override what was read: the old renderer runs without automatic adapting, and the new
    // one without the high-quality player has no vertical danmu and keeps egg danmu on.
    if (!business::IsNewDanmuEnable())
        data.disableAutoAdapt = true;
    else if (!business::UseHighQualityPlayer())
        data.disableVerticalDanmu = data.eggDanmuEnable = true;
    data.userSelectMaxLine = std::max(data.userSelectMaxLine, 1);
    data.alpha = std::clamp(data.alpha, 20, 100);
    // Taken after the corrections above; otherwise Init would mistake them for changes by the
    // user.
    storedValues = GetValuesToStore();
}

constexpr struct {
    const wchar_t* name;
    float addedSeconds;
} kSpeedLevels[kSpeedLevelCount] = {{L"超慢", 4}, {L"慢", 2}, {L"正常", 0}, {L"快", -2}, {L"超快", -4}};

int GetLastSpeedOf(int index) {
    const int step = GetSpeedLevelStep();
    // The limits lie half a step above the multiples of the step. With a step of 50, the first
    // four levels end 24, 74, 124 and 174 above kDanmuLeastSpeed. The last one ends at the maximum
    // itself, so what the division in GetSpeedLevelStep drops is not lost.
    return index == kSpeedLevelCount - 1 ? GetDanmuMaxSpeedConfig() : kDanmuLeastSpeed + step / 2 + index * step - 1;
}

// The font grows with the player; its usual size is that for a width of 1920.
int GetFontSize(int playerWidth) {
    constexpr struct {
        int divisor, usual, least;
    } kSizes[] = {{96, 20, 16}, {64, 30, 20}, {48, 40, 26}, {38, 50, 33}, {32, 60, 40}, {27, 70, 46}, {64, 30, 20}};
    // The seven rows are enough for either list of levels, which have six and seven.
    const auto& size = kSizes[GetFontLevel(Data().fontNumber) - 1];
    // For the second level, a width of 1440 gives -480 / 64 = -7 and so a size of 23; at 960 the
    // sum is 15, and the least size of 20 holds.
    return std::max((playerWidth - 1920) / size.divisor + size.usual, size.least);
}

Json::Value GetBanWords() {
    Json::Value words;
    for (const std::wstring& word : Data().banWords) words.append(ToUtf8(word));
    return words;
}

}  // namespace

DanmuSettingData& Data() {
    // The font is that of the renderer in use at the first call; a later change of renderer does
    // not touch it until the config is read or the settings are reset.
    static DanmuSettingData data{.fontNumber = CurrentRenderer().usualFont};
    return data;
}

void ResetToDefault() {
    DanmuSettingData& data = Data();
    // The life time factor and the top margin survive; everything else, the banned words included,
    // returns to its default. Nothing is stored or passed on here, so the caller has to do that.
    data = {
        .fontNumber = CurrentRenderer().usualFont, .lifeTimeFactor = data.lifeTimeFactor, .lineTopMargin = data.lineTopMargin};
}

void Init() {
    // At the first call the lists differ too, as storedValues is still empty, but WriteConfig then
    // returns without writing.
    if (GetValuesToStore() != storedValues) WriteConfig();  // what the user has changed since the last stop would be lost
    ReadConfig();
    NotifyDanmuPageDisplay();
}

void WriteConfig() {
    if (storedValues.empty()) return;  // after only local files, the defaults would replace what the user has stored
    storedValues = GetValuesToStore();
    const Renderer& renderer = CurrentRenderer();
    WriteConfigInt(renderer.section, renderer.fontKey, Data().fontNumber);
    for (const StoredField& field : kStoredFields) {
        if (field.Key()) WriteConfigInt(renderer.section, field.Key(), field.Value());
    }
}

void NotifyDanmuPageDisplay() {
    const DanmuSettingData& data = Data();
    webinterface::ReplyData page;
    page["fontNumber"] = GetFontLevel(data.fontNumber);
    page["alpha"] = data.alpha;
    page["speed"] = data.speed;
    page["user_select_max_line"] = data.userSelectMaxLine;
    page["adaptArea"] = data.adaptArea;
    // The page asks what is shown, the settings hold what is hidden, hence the negations here and
    // below.
    page["topShow"] = !data.hideTop;
    page["bottomShow"] = !data.hideBottom;
    page["flowShow"] = !data.hideFlow;
    page["colorShow"] = !data.disableColors;
    page["autoAdapt"] = !data.disableAutoAdapt;
    page["banWords"] = GetBanWords();
    business::SetCommonInfo(L"DanmukuProperty", JsonToBSTR(page));
    // The renderer is served from here as well, so a setter needs only this one call.
    ApplyRendererSettings();
}

void ApplyRendererSettings() {
    const DanmuSettingData& data = Data();
    const CComPtr<IYWFrame> container = business::GetZelvanPlayerContainerIYWFrame();
    // Without a container the width stays 0, which leads to the least font size of the level.
    SIZE size{};
    if (container) container->GetSize(&size);
    const int fontSize = GetFontSize(size.cx);
    const bool isLarge = fontSize >= 40;

    // Seconds to cross the whole screen.
    const auto screenWidth = static_cast<float>(Util::YW::DPI::UnscaleX(GetSystemMetrics(SM_CXSCREEN)));
    const float baseLifeTime = screenWidth / 1545 * 12;
    constexpr float kLeastLifeTime = 0.5f;  // on a small screen a quick play and quick danmu would leave none
    const float addedSeconds = kSpeedLevels[GetSpeedLevel(data.speed) - 1].addedSeconds;
    // A factor of 1 adds nothing, and 1.5 takes half a second off. On a screen 1920 wide the base
    // is about 14.9 s; the level 快 makes it 12.9 s, which gives a danmu_speed of about 1.15.
    const float lifeTime = std::max(baseLifeTime + (1 - data.lifeTimeFactor) + addedSeconds, kLeastLifeTime);
    const float widthRatio = container ? static_cast<float>(size.cx) / screenWidth : 1;

    Json::Value settings;
    settings["max_line"] = data.userSelectMaxLine;
    // The size was reckoned in layout units: 30 at a scale of 1.5 is sent as 45.
    settings["font_size"] = static_cast<int>(static_cast<float>(fontSize) * Util::YW::DPI::GetDPIScale());
    // In milliseconds and by the player's share of the screen: half of 14.9 s is about 7456. The
    // chosen speed is left out here because danmu_speed carries it.
    settings["default_life_time"] = widthRatio * baseLifeTime * 1000;
    settings["danmu_speed"] = baseLifeTime / lifeTime;
    settings["opacity"] = static_cast<float>(data.alpha) / 100;
    settings["is_color_danmu"] = !data.disableColors;
    settings["line_top_margin"] = data.lineTopMargin;
    settings["line_bottom_margin"] = 0.0;
    settings["is_vertical_danmu"] = !data.disableVerticalDanmu;
    settings["left_right_margin"] = isLarge ? 20.0 : 0.0;
    settings["thickness"] = isLarge ? 0.3f : 0.2f;
    // Without the high-quality player this is on whatever the setting says, also for the old
    // renderer.
    settings["is_egg_danmu"] = data.eggDanmuEnable || !business::UseHighQualityPlayer();
    settings["ban_words"] = GetBanWords();
    business::SendDanmuSetting(WriteIndentedJson(settings));
}

int GetFontLevel(int fontNumber) {
    return CurrentRenderer().IndexOf(fontNumber) + 1;
}

CString GetFontLevelName(int fontNumber) {
    return GetFontLevelNameByIndex(GetFontLevel(fontNumber) - 1);
}

CString GetFontLevelNameByIndex(int index) {
    return index >= 0 && index < GetFontLevelCount() ? CurrentRenderer().fontLevels[index].name : L"";
}

int GetFontLevelCount() {
    return static_cast<int>(CurrentRenderer().fontLevels.size());
}

int GetSpeedLevel(int speed) {
    // The loop ends at the last level, so a speed above the maximum still gets a valid one.
    int level = 1;
    while (level < kSpeedLevelCount && speed > GetLastSpeedOf(level - 1)) ++level;
    return level;
}

CString GetSpeedLevelName(int index) {
    return index >= 0 && index < kSpeedLevelCount ? kSpeedLevels[index].name : L"";
}

int GetSpeedLevelStep() {
    return (GetDanmuMaxSpeedConfig() - kDanmuLeastSpeed) / (kSpeedLevelCount - 1);
}

void SetFontLevel(int index) {
    if (index < 0 || index >= GetFontLevelCount()) return;
    // The last value of a level lies inside it, so GetFontLevel finds the same level again: 适中 of
    // the new renderer stores 14, which is level 2.
    Data().fontNumber = CurrentRenderer().fontLevels[index].last;
    NotifyDanmuPageDisplay();
}

void SetSpeedLevel(int index) {
    if (index < 0 || index >= kSpeedLevelCount) return;
    Data().speed = GetLastSpeedOf(index);
    NotifyDanmuPageDisplay();
}

void SetLineTopMargin(float margin) {
    // An unchanged margin is not passed on, which spares the page and the renderer a needless
    // update.
    if (std::exchange(Data().lineTopMargin, margin) != margin) NotifyDanmuPageDisplay();
}

void SetLifeTimeFactor(float factor) {
    Data().lifeTimeFactor = factor;
    NotifyDanmuPageDisplay();
}

}  // namespace DanmuSettingHelper
