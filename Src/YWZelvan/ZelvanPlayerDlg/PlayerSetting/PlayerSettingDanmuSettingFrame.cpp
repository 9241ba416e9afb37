/*
 * Builds the rows of the danmu page and ties them to the shared settings in Data(). The tables
 * kShowTypes and kSliders describe the controls, so the same code serves each button and each
 * slider. UpdateFromSetting carries the settings into the controls whenever the page is shown or
 * reset. In the other direction a handler writes its field first and then calls
 * NotifyDanmuPageDisplay, so that the display works with the new value. Create has to run before
 * the page is shown, because the other methods use the controls it attaches.
 */
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingDanmuSettingFrame.h"

#include "Client/Mercato/Danmu.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/Viduvade/MediaControl.h"
#include "Src/Include/DanmuDataMgr/DanmuSender.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuSettingHelper.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingLook.h"
#include "Windows/Desktop.h"

#include <algorithm>
#include <charconv>
#include <climits>

using namespace DanmuSettingHelper;

namespace {

constexpr DWORD kLabelColor = 0xFFEEEEEE, kValueColor = 0xFFDDDDDD;
constexpr LONG kRowHeight = 35, kLabelWidth = 70, kShowTypesLeft = 85;
// Ten slider positions stand for one line, so the thumb glides instead of jumping from line to
// line.
constexpr int kStepsInLine = 10;
// How often a slider's timer looks whether the mouse button is up again, so that its report can go
// out.
constexpr UINT kReportDelayMs = 100;

// The lines that the renderer has room for.
int maxSupportLine = 20;

// clang-format off
constexpr struct {
    const wchar_t *button, *caption, *offImage, *onImage;
    LONG sideMargin;
    // The setting says hidden while a checked button means shown, so the value is inverted
    // wherever the two meet.
    bool DanmuSettingData::*hidden;
    const wchar_t *reportHidden, *reportShown;
} kShowTypes[] = {
    {L"btnShowScroll", L"滚动", SETTING_PICTURE(L"danmu_position_scroll_normal.svg"), SETTING_PICTURE(L"danmu_position_scroll_hover.svg"), 0,
     &DanmuSettingData::hideFlow, L"屏蔽滚动弹幕", L"显示滚动弹幕"},
    {L"btnShowTop", L"顶部", SETTING_PICTURE(L"danmu_position_top_normal.svg"), SETTING_PICTURE(L"danmu_position_top_hover.svg"), 30,
     &DanmuSettingData::hideTop, L"屏蔽顶部弹幕", L"显示顶部弹幕"},
    {L"btnShowBottom", L"底部", SETTING_PICTURE(L"danmu_position_bottom_normal.svg"), SETTING_PICTURE(L"danmu_position_bottom_hover.svg"), 0,
     &DanmuSettingData::hideBottom, L"屏蔽底部弹幕", L"显示底部弹幕"},
};

// Both parts of the track use the same picture, so a slider with levels shows no filled part.
constexpr SliderImages kLevelImages{SETTING_PICTURE(L"setting_bg.svg"), SETTING_PICTURE(L"setting_bg.svg"), SETTING_PICTURE(L"setting_drop_normal.svg")};

// In the order of CPlayerSettingDanmuSettingFrame::Slider.
constexpr struct SliderRow {
    const wchar_t *row, *label, *caption, *slider, *valueLabel;
    SliderImages images;
    int DanmuSettingData::*field;
    // A function rather than a fixed pair, because the ends can change while the program runs: the
    // line limit comes from the renderer and the font levels depend on which renderer is in use.
    std::pair<int, int> (*range)();  // of the field
    int steps = 1;                   // of the slider for each one of the field; a thumb with several stays where it is dropped
    int (*level)(int value) = nullptr;  // with these two the thumb snaps to levels
    int (*levelStep)() = nullptr;
    CString (*text)(int value);
    // Rows that leave this out send the same text that their label shows. It has to be declared
    // after text, since its default reads that member.
    CString (*status)(int value) = text;  // for the hub
    const wchar_t *type, *report;
} kSliders[] = {
    {.row = L"pos", .label = L"staticDanmuPos", .caption = L"显示行数", .slider = L"sliderPos", .valueLabel = L"staticDanmuPosValue",
     .images = {SETTING_PICTURE(L"setting_bg.svg"), SETTING_PICTURE(L"bright_bg_top3.svg"), SETTING_PICTURE(L"bright_anchor_normal2.svg")},
     .field = &DanmuSettingData::userSelectMaxLine,
     .range = [] { return std::pair(1, maxSupportLine); },
     .steps = kStepsInLine,
     .text = [](int lines) -> CString { return FormatText(L"{}行", lines); },
     .status = [](int lines) -> CString { return FormatText(L"{}", lines); },
     .type = L"display_area", .report = L"调节弹幕显示区域"},
    {.row = L"fontNumber", .label = L"staticFontNumberText", .caption = L"字号区间", .slider = L"sliderFontNumber", .valueLabel = L"staticFontNumberValue",
     .images = kLevelImages,
     .field = &DanmuSettingData::fontNumber,
     .range = [] { return std::pair(0, (GetFontLevelCount() - 1) * GetFontLevelStep()); },
     .level = GetFontLevel, .levelStep = GetFontLevelStep,
     .text = GetFontLevelName,
     .type = L"font_size", .report = L"调节字号区间"},
    {.row = L"alpha", .label = L"staticAlpha", .caption = L"不透明度", .slider = L"sliderAlpha", .valueLabel = L"staticAlphaValue",
     .images = {SETTING_PICTURE(L"bright_bg_bottom3.svg"), SETTING_PICTURE(L"bright_bg_top3.svg"), SETTING_PICTURE(L"bright_anchor_normal2.svg")},
     .field = &DanmuSettingData::alpha,
     .range = [] { return std::pair(20, 100); },
     .text = [](int alpha) -> CString { return FormatText(L"{}%", alpha); },
     .status = [](int alpha) -> CString { return FormatText(L"{}%", 100 - alpha); },
     .type = L"transparency", .report = L"调节弹幕不透明度"},
    {.row = L"speed", .label = L"staticSpeedText", .caption = L"弹幕速度", .slider = L"sliderSpeed", .valueLabel = L"staticSpeedValue",
     .images = kLevelImages,
     .field = &DanmuSettingData::speed,
     .range = [] { return std::pair(kDanmuLeastSpeed, GetDanmuMaxSpeedConfig()); },
     .level = GetSpeedLevel, .levelStep = GetSpeedLevelStep,
     .text = [](int speed) { return GetSpeedLevelName(GetSpeedLevel(speed) - 1); },
     .type = L"speed", .report = L"调节弹幕速度"},
};
// clang-format on

// The marks of the levels between a slider's ends, by the left edge of the thumb when it stands there.
constexpr const wchar_t* kFontMarks[] = {L"font_dot1", L"font_dot2", L"font_dot3", L"font_dot4", L"font_dot5"};
// The speed marks stand at about the quarters of the same 150 units, counted from the slider's
// left edge at 70: 70 + 37.5, 70 + 75 and 70 + 112.5. The font marks have no fixed places, as
// PlaceFontMarks computes them.
constexpr LONG kFontLevelsWidth = 150, kSpeedMarks[] = {107, 145, 183};

RECT MarkMargin(LONG thumbLeft) {
    constexpr LONG kToMiddleOfThumb = 4;
    return {thumbLeft + kToMiddleOfThumb, 0, 0, 0};
}

// It lies below the slider, which takes the clicks.
void AddMark(IYWElement* row, const wchar_t* name, LONG thumbLeft) {
    BuildLayout(row, {.kind = Kind::ImageStatic,
                      .name = name,
                      .anchor = Anchor::LeftCenter,
                      .size = {3, 9},
                      .margin = MarkMargin(thumbLeft),
                      .zOrder = -1,
                      .text = SETTING_PICTURE(L"setting_dot.svg")});
}

// Wheel and keys move a thumb by less than a level, so each of their moves counts as a whole one.
int SnapToLevel(const SliderRow& row, int position) {
    // Levels count from 1. Suppose they are 10 apart from 0 and the setting is 20, which is level
    // 3. A wheel move to 21 has no button down, so it becomes level 4 and the result is 0 + 3 * 10
    // = 30. While the button is down the level under the thumb is taken instead.
    const auto [least, most] = row.range();
    // This has to be the value from before the move, so the caller stores the new one only after
    // this function has returned.
    const int before = Data().*row.field;
    const bool dragged = GetKeyState(VK_LBUTTON) < 0;
    const int level = dragged ? row.level(position) : row.level(before) + (position > before ? 1 : -1);
    // The clamp keeps a step beyond the first or last level on that level.
    return least + (std::clamp(level, 1, row.level(most)) - 1) * row.levelStep();
}

void ReportClick(const wchar_t* element) {
    ReportSettingClick(element, L"弹幕设置浮层", L"弹幕显示设置");
}

std::optional<int> ParseLineCount(const CString& text) {
    const std::string digits = ToUtf8(text.Str());
    const char* const end = digits.data() + digits.size();
    int count = 0;
    // The number must take up the whole text, so "12a" is refused. An empty text, or a number too
    // large for int, leaves count at 0 and fails the check for at least 1.
    const bool isWhole = std::from_chars(digits.data(), end, count).ptr == end;
    // The upper bound keeps the slider's end, which is count * kStepsInLine, within int.
    return isWhole && count >= 1 && count < INT_MAX / kStepsInLine ? std::optional(count) : std::nullopt;
}

}  // namespace

CPlayerSettingDanmuSettingFrame::CPlayerSettingDanmuSettingFrame() {
    m_hub.On(L"SetInfo_OnDanmuMaxLineSupport", [this](const CString& value) {
        LogInfo(L"[info][%s] max_support_line=%s", L"CPlayerSettingDanmuSettingFrame::Observe", value);
        // A text that is no usable count keeps the limit known so far. The limit belongs to the
        // process, so a frame made later starts with it.
        const int count = ParseLineCount(value).value_or(maxSupportLine);
        // The slider is touched only when the limit really changes.
        if (std::exchange(maxSupportLine, count) != count) UpdateSlider(Lines);
    });
}

CPlayerSettingDanmuSettingFrame::~CPlayerSettingDanmuSettingFrame() {
    // A running timer means that a slider was moved and its report has not gone out yet; without
    // this loop it would be lost with the timer.
    for (const Slider which : {Lines, Font, Opacity, Speed}) {
        if (m_sliders[which].report.IsRunning()) ReportClick(kSliders[which].report);
    }
}

void CPlayerSettingDanmuSettingFrame::Create(IYWElement* parent) {
    // clang-format off
    CreateFromLayout(parent,
        {.name = L"frmDanmu", .anchor = Anchor::All, .hidden = true, .children = {
            {.kind = Kind::StackPanel, .name = L"stackpanelLayoutHelper", .anchor = Anchor::All, .margin = {0, 20, 0, 0}},
        }});
    // clang-format on
    const auto rows = FindElement(m_element, L"stackpanelLayoutHelper");
    AddShowTypes(rows);
    for (const Slider which : {Lines, Font, Opacity, Speed}) AddSlider(rows, which);
    // The marks go into rows that AddSlider has just made, so these loops must follow it. The font
    // marks start at 0 and get their names so that PlaceFontMarks can find and move them; the
    // speed marks stay put and need no name.
    for (const wchar_t* name : kFontMarks) AddMark(FindElement(rows, kSliders[Font].row), name, 0);
    for (const LONG left : kSpeedMarks) AddMark(FindElement(rows, kSliders[Speed].row), L"", left);
    AddColorSwitch(rows);
}

void CPlayerSettingDanmuSettingFrame::AddShowTypes(IYWElement* rows) {
    AddSettingRow(rows, L"frmShowDanmuType", 38, {RowText(L"", Anchor::LeftCenter, L"展示弹幕类型", kLabelColor)});
    m_showTypeRow.Attach(rows, L"frmShowDanmuType");
    const auto buttons =
        BuildLayout(m_showTypeRow.Get(),
                    {.kind = Kind::StackPanel, .margin = {kShowTypesLeft, 0, 0, 0}, .orientation = Orientation::Horizontal});
    for (size_t index = 0; index < std::size(kShowTypes); ++index) {
        const auto& kind = kShowTypes[index];
        BuildLayout(buttons, {.kind = Kind::Button,
                              .name = kind.button,
                              .size = {35, 38},
                              .margin = {kind.sideMargin, 0, kind.sideMargin, 0},
                              .text = kind.caption,
                              .textColors = {0xFF999999, kAccent, kAccent},
                              .images = SameFaces(kind.offImage),
                              .checkedImages = SameFaces(kind.onImage),
                              .contentOffset = {0, 11},
                              .toggle = true});
        CQJYWButton& button = m_showTypes[index];
        button.Attach(buttons, kind.button, [&kind, &button] {
            // This counts on the check still being as it was before the click. A type that is
            // shown is checked, so GetCheck gives true, the type becomes hidden, and the next line
            // clears the check.
            const bool hidden = Data().*kind.hidden = button.GetCheck();
            button.SetCheck(!hidden);
            NotifyDanmuPageDisplay();
            ReportClick(hidden ? kind.reportHidden : kind.reportShown);
        });
    }
}

// Adds one row of kSliders: caption, slider and value. The right margin of 50 leaves room for the
// value's text, and the enumerator selects both the table row and the entry of m_sliders, so the
// two must stay in the same order.
void CPlayerSettingDanmuSettingFrame::AddSlider(IYWElement* rows, Slider which) {
    const auto& row = kSliders[which];
    // clang-format off
    AddSettingRow(rows, row.row, kRowHeight, {
        RowText(row.label, Anchor::LeftCenter, row.caption, kLabelColor),
        {.kind = Kind::Slider, .name = row.slider, .anchor = Anchor::LeftCenterToRight, .size = {0, 9}, .margin = {kLabelWidth, 0, 50, 0},
         .sliderImages = row.images, .cursor = L"hand"},
        RowText(row.valueLabel, Anchor::RightCenter, L"", kValueColor),
    });
    // clang-format on
    m_sliders[which].label.Attach(rows, row.valueLabel);
    m_sliders[which].slider.Attach(rows, row.slider);
    m_sliders[which].slider.WhenMoved([this, which](int position) { OnSliderMoved(which, position); });
}

void CPlayerSettingDanmuSettingFrame::AddColorSwitch(IYWElement* rows) {
    AddSettingRow(rows, L"danmuColor", kRowHeight,
                  {RowText(L"staticColor", Anchor::LeftCenter, L"彩色弹幕", kLabelColor),
                   PlayerSettingLook::Classic().Switch(L"btnDanmuColor", nullptr)});
    m_colorRow.Attach(rows, L"danmuColor");
    m_color.Attach(rows, L"btnDanmuColor", [this] {
        // Works as for the buttons of the types: a checked switch means that colours are shown,
        // and clicking it turns them off. The hub hears "on" in that case, because its topic is
        // the hiding.
        const bool hidden = Data().disableColors = m_color.GetCheck();
        m_color.SetCheck(!hidden);
        NotifyClickDanmuSetting(L"color_invisible", hidden ? L"on" : L"off");
        NotifyDanmuPageDisplay();
        ReportClick(hidden ? L"屏蔽彩色弹幕" : L"取消屏蔽彩色弹幕");
    });
}

void CPlayerSettingDanmuSettingFrame::Show(bool show) {
    if (show) {
        NotifyClickDanmuSetting(L"open_setting_panel");
        // The marks and controls are brought up to date while the page is still hidden, so old
        // values do not flash up.
        PlaceFontMarks();
        UpdateFromSetting();
    }
    SetHidden(!show);
}

void CPlayerSettingDanmuSettingFrame::ResetDanmuSetting() {
    ResetToDefault();
    NotifyClickDanmuSetting(L"default_setting");
    NotifyDanmuPageDisplay();
    // The controls hold their own state and must be read in again after the settings were replaced
    // beneath them.
    UpdateFromSetting();
    ReportClick(L"恢复弹幕默认设置");
}

// The two renderers differ in their number of levels.
void CPlayerSettingDanmuSettingFrame::PlaceFontMarks() {
    // There must be at least two levels, or the division below would be by zero. With four levels
    // lastLevel is 3, so the first two marks have their thumb edge at 70 + 50 = 120 and 70 + 100 =
    // 170, and the other three are hidden.
    const int lastLevel = GetFontLevelCount() - 1;
    for (int level = 1; const wchar_t* name : kFontMarks) {
        CQJYWImageStatic mark(m_element, name);
        mark.SetMargin(MarkMargin(kLabelWidth + kFontLevelsWidth * level / lastLevel));
        // The counter moves on here, after the margin above has used it. The first and last level
        // get no mark, as they are the ends of the slider.
        mark.SetHidden(level++ >= lastLevel);
    }
}

void CPlayerSettingDanmuSettingFrame::UpdateFromSetting() {
    const bool live = VideoInfoHelper::GetCurrentVideoType() == PLAYTYPE_LIVE;
    // The row of types is left out for live video, and also in the classic look when the new danmu
    // is enabled.
    m_showTypeRow.SetHidden(live || (!PlayerSettingLook::Get().highQuality && business::IsNewDanmuEnable()));
    m_colorRow.SetHidden(live);
    for (size_t index = 0; index < std::size(kShowTypes); ++index)
        m_showTypes[index].SetCheck(!(Data().*kShowTypes[index].hidden));
    for (const Slider which : {Lines, Font, Opacity, Speed}) UpdateSlider(which);
    m_color.SetCheck(!Data().disableColors);
}

// A setting beyond the slider's end is shown as that end, and stays as it is.
void CPlayerSettingDanmuSettingFrame::UpdateSlider(Slider which) {
    const auto& row = kSliders[which];
    const auto [least, most] = row.range();
    // With room for 20 lines a stored 25 is shown as 20, at slider position 200. As the setting
    // keeps its 25, it shows again once the renderer reports room for that many.
    const int value = std::clamp(Data().*row.field, least, most);
    // The range is set before the position, so that the position fits into it.
    m_sliders[which].slider.SetRange(least * row.steps, most * row.steps);
    m_sliders[which].slider.SetPos(value * row.steps);
    m_sliders[which].label.SetText(row.text(value));
}

void CPlayerSettingDanmuSettingFrame::OnSliderMoved(Slider which, int position) {
    const auto& row = kSliders[which];
    auto& [slider, label, report] = m_sliders[which];
    // Without levels the position is rounded to the nearest value: at ten steps a line, 44 gives 4
    // lines and 45 gives 5. With one step the half is 0 and the position is the value itself.
    const int value = Data().*row.field = row.level ? SnapToLevel(row, position) : (position + row.steps / 2) / row.steps;
    // Puts the thumb onto its level. The line slider is left out, which is why its thumb can rest
    // between two lines.
    if (row.level) slider.SetPos(value);
    label.SetText(row.text(value));
    // The timer ticks until the mouse button is up, so a long drag is reported when it ends. After
    // a wheel or key move the button is already up and the first tick reports.
    report.Repeat(kReportDelayMs, [&row, timer = &report] {
        if (GetAsyncKeyState(VK_LBUTTON) < 0) return;
        timer->Stop();
        ReportClick(row.report);
    });
    // The status can differ from the label: an opacity of 80 is shown as 80% but sent as 20%,
    // because its type is the transparency.
    NotifyClickDanmuSetting(row.type, row.status(value));
    NotifyDanmuPageDisplay();
}
