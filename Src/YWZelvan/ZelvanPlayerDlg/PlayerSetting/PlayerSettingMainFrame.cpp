/*
 * Builds the rows of the page once in Init and afterwards keeps them in step with the media
 * control and the stored settings. Init attaches the elements and takes the media control that the
 * other methods work with, so it comes first. Clicks leave as commands or as written settings.
 * State comes back by two ways: Update reads it when the page is shown or a video begins to play,
 * and the control's events bring changes of the loop and of the picture enhancement.
 */
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingMainFrame.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Streamhost/PlayControl.h"
#include "Src/Include/Services/DetailPage.h"
#include "Src/Include/Services/MultiWindowMode.h"
#include "Src/Include/Services/PlaySpeeds.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/LanguageInfoHelper.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingLook.h"

namespace {

constexpr DWORD kLabelColor = 0xFFAAAAAA;
// Also the left margin of the speed groups and, in the classic look, of the containers, so that
// their contents begin in one column.
constexpr LONG kClassicLabelWidth = 60;
constexpr int kNormalSpeed = 100;

// clang-format off
constexpr RadioChoice kSpeeds[] = {
    {L"rbtn_1",  L"0.5x",  50,  {0, 0}, 40, -30},
    {L"rbtn_6",  L"0.75x", 75,  {5, 0}, 40, -34},
    {L"rbtn_2",  L"正常",  100, {5, 0}, 40, -30},
    {L"rbtn_3",  L"1.25x", 125, {5, 0}, 40, -34},
    {L"rbtn_4",  L"1.5x",  150, {5, 0}, 36, -30},
    {L"rbtn_7",  L"1.75x", 175, {3, 4}, 40, -34, -1},
    {L"rbtn_5",  L"2x",    200, {2, 4}, 36, -25, 1},
    {L"rbtn_8",  L"2.25x", 225, {9, 4}, 40, -34},
    {L"rbtn_9",  L"2.5x",  250, {5, 4}, 36, -30},
    {L"rbtn_10", L"3x",    300, {9, 4}, 36, -25},
};
// Each of these must also stand in kSpeeds, because AddSpeedRows looks up its radio with RadioOf,
// which needs a match.
constexpr int kHighestSpeeds[] = {250, 300};

constexpr std::array<RadioChoice, 4> kLongPressSpeeds{{
    {L"rhotkeybtn_1", L"1.25x", 125, {0, 0}, 40, -34},
    {L"rhotkeybtn_2", L"1.5x",  150, {5, 0}, 40, -30},
    {L"rhotkeybtn_3", L"2x",    200, {5, 0}, 40, -25},
    {L"rhotkeybtn_4", L"2.25x", 225, {5, 0}, 40, -34},
}};
// Takes the place of the last entry above and keeps its element name, so 3x is offered instead of
// 2.25x and not beside it.
constexpr RadioChoice kHighestLongPressSpeed{L"rhotkeybtn_4", L"3x", 300, {5, 0}, 40, -25};

constexpr struct {
    const wchar_t *row, *label, *caption, *container;
    LONG highQualityLabelWidth;
} kContainerRows[] = {
    {L"videoScale",  L"staticScale",    L"画面比例", L"VideoScaleRadioGroup", 103},
    {L"videoBright", L"staticBright",   L"画面亮度", L"VideoBrightSlider",    100},
    {L"language",    L"staticLanguage", L"播放语言", L"languageTypes",        100},
};
// clang-format on

void Execute(std::optional<CommandId> command) {
    // An empty command, as for a speed that has none, or a missing media control makes this do
    // nothing.
    if (const auto mediaCtrl = ZV_GetMainMediaCtrl(); mediaCtrl && command) mediaCtrl->ExecuteCommand(*command);
}

// Without a media control the answer is a default CommandState. Update therefore checks the
// control before it lets the answer hide the loop row.
CommandState QueryState(ICtrl* mediaCtrl, CommandId command) {
    CommandState state;
    if (mediaCtrl) mediaCtrl->QueryCommandState(command, &state);
    return state;
}

void SetEnhancement(bool on) {
    const auto mediaCtrl = ZV_GetMainMediaCtrl();
    if (!mediaCtrl) return;
    LONG before = 0;
    CComBSTR definition;
    // SetDefinition takes the name and the enhancement together, so the current name is read first
    // and handed back unchanged with the new flag.
    mediaCtrl->GetDefinition(&before, &definition);
    mediaCtrl->SetDefinition(definition, on, TRUE);
}

// In the order of CPlayerSettingMainFrame::Switch.
constexpr struct {
    const wchar_t *row, *label, *caption, *button;
    const wchar_t *reportOn, *reportOff, *reportExtra = L"player";
    bool (*isOn)() = nullptr;  // without it the switch waits for the media control's events
    // Has no default and is called without a check, so each entry must name one.
    void (*set)(bool on);
    const wchar_t* cursor = L"hand";
    // The tooltip of the info picture beside the caption; without it that picture is hidden.
    const wchar_t* hint = nullptr;
    // Not used in the high-quality look, whose rows all take the height from PlayerSettingLook.
    LONG classicHeight = 30;
} kSwitches[] = {
    // clang-format off
    {.row = L"singleRepeat", .label = L"staticSingleRepeat", .caption = L"单片循环", .button = L"btnSingleRepeat",
     .reportOn = L"单片循环", .reportOff = L"取消单片循环",
     .set = [](bool) { Execute(CommandId::SingleLoop); }},
    {.row = L"multiWindow", .label = L"staticMultiWindow", .caption = L"多窗口", .button = L"btnMultiWindowMode",
     .reportOn = L"开启多窗口", .reportOff = L"关闭多窗口", .reportExtra = L"设置浮层",
     .isOn = IsMultiWindowMode, .set = AskForMultiWindowMode},
    {.row = L"autoSkipHeadTail", .label = L"staticSkipHeadTail", .caption = L"自动跳过片头", .button = L"btnSkipHeadTail",
     .reportOn = L"选中跳过片头", .reportOff = L"取消跳过片头",
     .isOn = [] { return GetConfigDword(L"Setup", L"skiptype", 1) != 0; },
     .set = [](bool on) { WriteConfigDword(L"Setup", L"skiptype", on); }},
    {.row = L"supperResolution", .label = L"staticColor", .caption = L"画质增强", .button = L"btnSupperResolution",
     .reportOn = L"选中画质增强", .reportOff = L"取消画质增强",
     .set = SetEnhancement, .cursor = nullptr, .classicHeight = 35},
    {.row = L"frmRecordUserPlayerWndSize", .label = L"staticRecordUserPlayerWndSize", .caption = L"记忆视频窗口尺寸调整",
     .button = L"btnRecordUserPlayerWndSize", .reportOn = L"记忆视频窗口尺寸调整", .reportOff = L"不记忆视频窗口尺寸调整",
     .isOn = business::IsEnableRecordUserPlayerWndSize, .set = business::SetEnableRecordUserPlayerWndSize, .cursor = nullptr,
     .hint = L"关闭后会根据画面比例自动调整窗口尺寸"},
    // clang-format on
};

ElementLayout Label(const wchar_t* name, const wchar_t* caption) {
    return RowText(name, Anchor::LeftCenter, caption, kLabelColor, PlayerSettingLook::Get().font);
}

ElementLayout SpeedGroup(const wchar_t* name) {
    return {.kind = Kind::RadioGroup,
            .name = name,
            .anchor = Anchor::LeftCenterToRight,
            .margin = {kClassicLabelWidth, 0, 0, 0},
            .autoHeight = true,
            .orientation = Orientation::WrappedRows};
}

}  // namespace

void CPlayerSettingMainFrame::Init(IYWElement* container, std::function<void()> showDanmuPage) {
    const PlayerSettingLook& look = PlayerSettingLook::Get();
    CreateFromLayout(container,
                     {.name = look.highQuality ? L"frmMainHighQuality" : L"frmMain",
                      .anchor = Anchor::All,
                      .children = {{.kind = Kind::StackPanel, .name = L"stackpanelLayoutHelper", .anchor = Anchor::All}}});
    // Must come before the first row is added, since every row is built below m_rows. The rows
    // stand in the order in which they are added.
    m_rows.Attach(m_element, L"stackpanelLayoutHelper");
    // Only the classic look has these rows. In the other one m_speeds stays without radios, and
    // its Select finds nothing and returns false.
    if (!look.highQuality) {
        AddSpeedRows();
        AddDanmuRow(std::move(showDanmuPage));
    }
    for (const auto& row : kContainerRows) {
        const LONG left = look.highQuality ? row.highQualityLabelWidth : kClassicLabelWidth;
        AddSettingRow(m_rows.Get(), row.row, look.rowHeight,
                      {Label(row.label, row.caption), {.name = row.container, .anchor = Anchor::All, .margin = {left, 0, 0, 0}}});
    }
    // The order here is the order on the page and differs between the looks. It is free of the
    // enum's order, because AddSwitch looks up its entry by the enum value.
    for (const Switch which : look.highQuality ? std::vector{MultiWindow, Loop, Skip, Enhancement, RememberSize}
                                               : std::vector{Loop, MultiWindow, Skip, Enhancement})
        AddSwitch(which);
    m_switches[Enhancement].row.SetHidden(business::IsOrvionEnableMxpPlayer());
    // The loop has no isOn, so Update never sets its check. The stored mode gives the first state,
    // and OnCommandCheckChanged follows it from then on.
    m_switches[Loop].button.SetCheck(GetConfigInt(L"Player", L"LoopMode", 0) != 0);

    m_mediaCtrl = ZV_GetMainMediaCtrl();
    DispEventAdvise(m_mediaCtrl);
    // Update leaves the enhancement alone, so its first state is read here and later ones come
    // with the events.
    UpdateSuperResolution();
}

void CPlayerSettingMainFrame::AddSpeedRows() {
    AddSettingRow(m_rows.Get(), L"frmPlaySpeedRate", 66, {Label(L"", L"播放倍速"), SpeedGroup(L"rbgPlayRate")});
    // The value of a radio is the speed in percent, so 1.25x arrives here as 125 and is turned
    // into the matching command.
    m_speeds.Create(m_element, L"rbgPlayRate", kSpeeds, [](int speed) {
        ReportSettingClick(L"切换倍速", L"设置浮层");
        Execute(PlaySpeedCommandId(speed));
    });

    const bool offersHighest = AreHighestSpeedsOffered();
    // The main speeds are all created and the highest ones then hidden, while the long-press list
    // is changed before its radios are made.
    for (const int speed : kHighestSpeeds) m_speeds.RadioOf(speed).SetHidden(!offersHighest);
    // A copy, because the table itself is constant and its last entry may have to be replaced.
    auto longPressSpeeds = kLongPressSpeeds;
    if (offersHighest) longPressSpeeds.back() = kHighestLongPressSpeed;

    AddSettingRow(m_rows.Get(), L"frmHotKeyPlaySpeedRate", 27, {Label(L"", L"长按倍速"), SpeedGroup(L"rbgHotKeyPlayRate")});
    m_longPressSpeeds.Create(m_element, L"rbgHotKeyPlayRate", longPressSpeeds,
                             [](int speed) { Execute(LongPressSpeedCommandId(speed)); });
    // The media control stores the choice.
    const CString stored = GetConfigString(L"HotKeyPlaySpeed", L"user_hotkeyplayspeed" + GetUserGuid(), L"");
    // The stored text is a factor, while the radios go by percent. If the last choice is now 3x, a
    // stored 2.25 finds no radio and Select changes nothing.
    m_longPressSpeeds.Select(SpeedPercentOf(TextToDouble(stored)));
}

void CPlayerSettingMainFrame::AddDanmuRow(std::function<void()> showDanmuPage) {
    // clang-format off
    AddSettingRow(m_rows.Get(), L"danmu", 30, {
        Label(L"staticScale", L"弹幕设置"),
        {.kind = Kind::Static, .anchor = Anchor::RightCenter, .size = {12, 12}, .background = {.image = SETTING_PICTURE(L"right_arrow_normal.svg")}},
        {.kind = Kind::Button, .name = L"btnShowDanmuSetting", .anchor = Anchor::LeftCenterToRight, .size = {0, 20}, .cursor = L"hand"},
    });
    // clang-format on
    m_danmuRow.Attach(m_element, L"danmu");
    // The button lies across the whole row, so a click on the caption or the arrow counts too. The
    // function is called without a check, so Init must be given one that is not empty.
    m_danmuEntry.Attach(m_element, L"btnShowDanmuSetting", [showDanmuPage] {
        showDanmuPage();
        ReportSettingClick(L"点击弹幕设置", L"设置浮层", L"弹幕发送设置");
    });
}

// Adds the row first and attaches to its elements by name afterwards, since they do not exist
// before.
void CPlayerSettingMainFrame::AddSwitch(Switch which) {
    const PlayerSettingLook& look = PlayerSettingLook::Get();
    const auto& row = kSwitches[which];
    // clang-format off
    AddSettingRow(m_rows.Get(), row.row, look.highQuality ? look.rowHeight : row.classicHeight, {
        {.kind = Kind::StackPanel, .anchor = Anchor::LeftCenter, .autoWidth = true, .autoHeight = true, .orientation = Orientation::Horizontal, .children = {
            Label(row.label, row.caption),
            {.kind = Kind::ImageStatic, .anchor = Anchor::Center, .size = {16, 16}, .margin = {8, 2, 0, 0},
             .background = {.image = SETTING_PICTURE(L"info.svg")}, .tooltip = row.hint, .hidden = !row.hint},
        }},
        look.Switch(row.button, row.cursor),
    });
    // clang-format on
    m_switches[which].row.Attach(m_element, row.row);
    CQJYWButton& button = m_switches[which].button;
    // The handler keeps references to the table entry, which is static, and to the button, a
    // member of this object. The object must therefore stay where it is once Init has run.
    button.Attach(m_element, row.button, [&row, &button] {
        const bool on = !button.GetCheck();
        // A switch without isOn keeps its check until the control answers. A click on the loop
        // while it is off sends the command; the event then reports the command as unchecked, and
        // OnCommandCheckChanged sets the check.
        if (row.isOn) button.SetCheck(on);
        ReportSettingClick(on ? row.reportOn : row.reportOff, row.reportExtra);
        row.set(on);
    });
}

void CPlayerSettingMainFrame::Show(bool show) {
    // Comes before the page appears, so that it opens with current values; while hidden it skips
    // the updates that a starting video would bring.
    if (show) Update();
    SetHidden(!show);
}

void CPlayerSettingMainFrame::SetOnlineVideoMode(bool online) {
    EnableDanmuEntry(online);
    m_switches[Skip].button.Enable(online);
    if (online) return;
    // The common info is the source from which the language frame refills the helper. Both are
    // emptied, or the next reading would bring the old languages back.
    business::SetCommonInfo(kPlayerLanguageInfo, L"");
    CLanguageInfoHelper::ClearLanguageInfo();
}

// The high-quality rows are all alike and close up where the room is low.
LONG CPlayerSettingMainFrame::FitRows(LONG room) {
    constexpr LONG kLeastHeight = 24;
    const PlayerSettingLook& look = PlayerSettingLook::Get();
    auto rows = GetChildren(m_rows.Get());
    // Hidden rows take no share of the room.
    std::erase_if(rows, [](IYWFrame* row) { return CQJYWFrame(row).IsHidden(); });
    // With 8 rows a room of 240 gives each 30. A room of 400 would give 50, which is held at the
    // look's 40, and one of 160 would give 20, which is raised to 24. The rows then need 192, so
    // the answer can exceed the room. With no rows left the loop does not run and nothing is
    // divided by zero.
    if (look.highQuality)
        for (IYWFrame* row : rows) row->SetSize(0, std::clamp<LONG>(room / std::ssize(rows), kLeastHeight, look.rowHeight));
    SIZE size;
    if (m_rows.Get()) m_rows.Get()->CalcSize(-1, -1, &size);
    return size.cy;
}

void CPlayerSettingMainFrame::Update() {
    // Stays in place when there is no media control, so the page then counts as showing a video on
    // demand.
    LONG playType = PLAYTYPE_VOD;
    if (m_mediaCtrl) m_mediaCtrl->GetPlayType(&playType);
    // Either sign is enough: a live program may be playing although the play type does not say so.
    const bool live = playType == PLAYTYPE_LIVE || IsPlayingLiveProgram();
    UpdateSpeeds(live);

    const CommandState loop = QueryState(m_mediaCtrl, CommandId::SingleLoop);
    if (m_mediaCtrl) m_switches[Loop].row.SetHidden(!loop.enabled || !loop.visible);
    // Only switches that can be asked are set here; the loop and the enhancement follow events.
    for (int which = 0; which < SwitchCount; ++which)
        if (kSwitches[which].isOn) m_switches[which].button.SetCheck(kSwitches[which].isOn());
    m_switches[Skip].button.Enable(playType == PLAYTYPE_VOD && !live);

    const CommandState danmu = QueryState(m_mediaCtrl, CommandId::DanmuSwitch);
    // The way to the danmu page is open only while danmu is both available and switched on.
    EnableDanmuEntry(danmu.enabled && danmu.checked);
}

void CPlayerSettingMainFrame::UpdateSpeeds(bool live) {
    LONG capabilities = 0;
    // The order matters: the control is checked before it is called, and the capabilities are read
    // only after the call has succeeded.
    const bool canChange =
        !live && m_mediaCtrl && SUCCEEDED(m_mediaCtrl->GetCapabilities(&capabilities)) && capabilities & CAPABILITY_SPEED;
    m_speeds.Enable(canChange);
    m_longPressSpeeds.Enable(canChange);
    // Keeps this value when the speed cannot change, so a live program shows the normal speed.
    float rate = 1;
    if (canChange) m_mediaCtrl->GetPlayRate(&rate);
    // A rate of 1.5 selects the radio for 150. One of 1.1 gives 110, which no radio has, so the
    // normal speed is marked instead.
    if (!m_speeds.Select(SpeedPercentOf(rate))) m_speeds.Select(kNormalSpeed);
}

// Sets the check from the control and the enabled state from the definition that is playing. It
// runs at the end of Init and on events, as the video's definitions can change in between.
void CPlayerSettingMainFrame::UpdateSuperResolution() {
    if (!m_mediaCtrl) return;
    const auto video = business::GetCurrentVideo();
    const bool hasDefinitions = video && !video->definitions.empty();
    LONG on = 0;
    CComBSTR current;
    // Without definitions the control is not asked, and the switch ends up unchecked and disabled.
    if (hasDefinitions) m_mediaCtrl->GetDefinition(&on, &current);

    CQJYWButton& button = m_switches[Enhancement].button;
    button.SetCheck(on);
    if (!hasDefinitions || business::IsOrvionEnableMxpPlayer()) return button.Enable(false);
    // The status belongs to each definition, so the one now playing decides. If no name matches,
    // the button stays enabled or disabled as it was.
    for (const VideoDefinition& definition : video->definitions)
        if (definition.name == CString(current)) return button.Enable(definition.superResolutionStatus != 0);
}

// The button has no face, so the row shows that it is off.
void CPlayerSettingMainFrame::EnableDanmuEntry(bool enabled) {
    m_danmuEntry.Enable(enabled);
    m_danmuRow.Enable(enabled);
}

// The command is checked while the loop is off.
void CPlayerSettingMainFrame::OnCommandCheckChanged(CommandId command, bool checked) {
    if (command == CommandId::SingleLoop) m_switches[Loop].button.SetCheck(!checked);
}

void CPlayerSettingMainFrame::OnCommandVisibleChanged(CommandId command, bool visible) {
    if (command == CommandId::SingleLoop) m_switches[Loop].row.SetHidden(!visible);
}

// Another video may begin while the page is open.
void CPlayerSettingMainFrame::OnZelvanPlayerStatus(LONG status) {
    // A hidden page needs nothing here, because Show updates it before it appears.
    if (status == PLAYSTATE_PLAYING && IsVisible()) Update();
}
