/*
 * Builds the bottom bar from a layout, ties its buttons to commands, and keeps what they show in
 * step with the reports of the media control. Create has to run first: it fills the button map,
 * hands the controls to the width manager and then subscribes to the reports. Click handlers send
 * a command and its statistics but leave the button's state to the report handlers. Changes of
 * visibility, text length or selection end in Relayout, which chooses margins and priorities so
 * that a narrow row drops the least needed controls.
 */
#include "Src/Orvion/CtrlBar/OrvionCtrlFrame.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Streamhost/PlayControl.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/PlayStat/ElementReports.h"
#include "Src/Include/Services/PlugInAds.h"
#include "Src/Include/Services/ProcessObjectRegistry.h"
#include "Src/Orvion/CtrlBar/BottomBarLayout.h"
#include "Src/Orvion/OnlySeeHim/OnlySeeHimButton.h"
#include "Src/YWZelvan/CtrlBar/BulletEditFrame.h"

namespace {

// The slider counts in whole steps of this scale. Positions, buffering and seeks are exchanged
// with the media control in percent, but the marked ranges arrive as fractions of 1, so the
// conversions below differ by a factor of 100.
constexpr int kProgressScale = ISeekSlider::kScale;
constexpr DWORD kDanmuSwitchAction = 178;

// The bar's groups keep their distances by mode; a narrow window draws them closer together.
struct Margins {
    // Each name is a group of controls, not a side; `right` covers the volume and the buttons that
    // Relayout counts neither to play nor to next. The numbers run left, top, right, bottom, as in
    // RECT: {12, 17, 0, 19} leaves 12 before the control and 17 above it.
    RECT right, play, next, time, danmu, danmuInput;
};
constexpr Margins kMini{{0, 17, 8, 19}, {12, 17, 0, 19}, {5, 17, 0, 19}, {7, 17, 0, 19}, {10, 17, 0, 19}, {4, 11, 10, 13}};
constexpr Margins kFullScreen{{0, 15, 16, 14}, {24, 15, 0, 14}, {10, 15, 0, 14},
                              {20, 15, 0, 14}, {20, 15, 0, 14}, {4, 15, 10, 14}};
constexpr Margins kNarrow{{0, 0, 8, 14}, {12, 0, 0, 14}, {5, 0, 0, 14}, {7, 0, 0, 14}, {10, 0, 0, 14}, {4, 0, 10, 13}};
constexpr Margins kWide{{0, 0, 16, 14}, {24, 0, 0, 14}, {10, 0, 0, 14}, {20, 0, 0, 14}, {20, 0, 0, 14}, {4, 0, 10, 14}};
constexpr LONG kNarrowBelow = 820;
// The gift's buttons go only where they would lie over the controls that stay. The popups of the danmu input point to the
// settings, so beside the open input these go late. While the play follows stars or repeats one video, the button for that is the
// only way to end it. In the smallest bars the time makes way for it, and of both the loop's goes first.
constexpr int kLoopPriorityWhileFollowing = 1, kGiftPriority = 2, kGiftEffectPriority = 3, kSettingsPriorityWhileWriting = 4,
              kTimePriorityBesideWayOut = 5;
constexpr int kSettingsPriority = 20, kOnlySeeHimPriority = 60, kLoopPriority = 70;

constexpr SliderTextures kClassicSlider{
    .background = L"platformres:progress_slider\\bg.png",
    .progress = L"platformres:progress_slider\\progress.svg",
    .bufferProgress = L"platformres:progress_slider\\bufferprogress.png",
    .thumbNormal = L"platformres:progress_slider\\thumb_normal.svg",
    .thumbOver = L"platformres:progress_slider\\thumb_hover.svg",
    .thumbDown = L"platformres:progress_slider\\thumb_down.svg",
};
constexpr SliderTextures kFanSlider{
    .background = L"platformres:progress_slider\\bg.png",
    .progress = L"platformres:progress_slider\\zuvi_progress.svg",
    .bufferProgress = L"platformres:progress_slider\\bufferprogress.png",
    .thumbNormal = L"platformres:progress_slider\\zuvi_thumb_normal.svg",
    .thumbOver = L"platformres:progress_slider\\zuvi_thumb_hover.svg",
    .thumbDown = L"platformres:progress_slider\\zuvi_thumb_down.svg",
};

#define CTRLBAR(file) L"platformres:ctrlbar_btn\\" file
#define PLAYING(file) L"platformres:ctrl_btn2\\" file

struct ButtonSkin {
    CommandId command;
    // An empty classicChecked means that the button has no checked look, and SetBottomSkin tests
    // only that set. A row that fills it must fill fanChecked too, or the fan skin would set empty
    // images.
    FaceImages classic, classicChecked, fan, fanChecked;
};
// clang-format off
constexpr ButtonSkin kSkins[] = {
    {CommandId::PlayPause, BottomBar::kPlay, BottomBar::kPause,
     {PLAYING(L"btn_play_normal.svg"), PLAYING(L"zuvi_btn_play_hover.svg"), PLAYING(L"zuvi_btn_play_click.svg")},
     {PLAYING(L"btn_pause_normal.svg"), PLAYING(L"zuvi_btn_pause_hover.svg"), PLAYING(L"zuvi_btn_pause_down.svg")}},
    {CommandId::Definition, BottomBar::kTextButton, {},
     {CTRLBAR(L"PlayerBtn_normal.gft"), CTRLBAR(L"zuvi_PlayerBtn_hover.gft"), CTRLBAR(L"zuvi_PlayerBtn_hover.gft")}, {}},
    {CommandId::FullScreen, BottomBar::kFullScreen, BottomBar::kLeaveFullScreen,
     {CTRLBAR(L"fullscreen_normal_big.svg"), CTRLBAR(L"zuvi_fullscreen_hover.svg"), CTRLBAR(L"zuvi_fullscreen_click.svg")},
     {CTRLBAR(L"fullscreen_selected_normal_big.svg"), CTRLBAR(L"zuvi_fullscreen_selected_hover.svg"), CTRLBAR(L"zuvi_fullscreen_selected_click.svg")}},
    {CommandId::Settings, BottomBar::kSettings, {},
     {CTRLBAR(L"play_config_normal.svg"), CTRLBAR(L"zuvi_play_config_hover.svg"), CTRLBAR(L"zuvi_play_config_hover.svg")}, {}},
};
// clang-format on
#undef CTRLBAR
#undef PLAYING

}  // namespace

// It stands outside the unnamed namespace because the header declares it for ShowDefinition. The
// text is borrowed: OnTextChanged wraps the reported string, which has to live as long as the
// call.
struct DefinitionLabel {
    const wchar_t* text;
    LONG width;
};
// One definition has a name that needs a wider button, and a short one for a bar without that room.
constexpr DefinitionLabel kLongDefinition{L"Lumaxa 1080P", 105}, kShortDefinition{L"1080P", 50};

// What a click reports; `actionId` 0: no action.
struct ClickReport {
    const wchar_t* element = nullptr;
    DWORD actionId = 0;
    const wchar_t* status = L"";
};

// One table of these rows drives the creation, the clicks and the reports. The click handlers keep
// a reference to their row, so the rows need static storage.
struct COrvionCtrlFrame::Button {
    const wchar_t* name;
    CommandId command;
    int priority;  // the highest goes first when the bar gets narrow; 0 stays
    bool runsCommand = false;
    const wchar_t* title = nullptr;       // for the data report
    const wchar_t* shownStatus = L"";     // when a video starts
    // For PlayPause the unchecked click means play, so it sends 114 and status 1, and the checked
    // one sends 111 and 0. The loop button counts the other way: unchecked is repeating, so its
    // plain click reports the end of the loop.
    ClickReport click{}, clickChecked{};  // by its state at the click
};

// clang-format off
const COrvionCtrlFrame::Button COrvionCtrlFrame::kButtons[] = {
    {L"Btn_Stop", CommandId::Stop, 0, true},
    {L"Btn_Play", CommandId::PlayPause, 0, true, L"play", L"1", {L"点击播放", 114, L"1"}, {L"点击暂停", 111, L"0"}},
    {L"Btn_Next", CommandId::Next, 0, true, L"next_vid", L"", {L"点击下一集", 124}},
    {L"Btn_Loop", CommandId::SingleLoop, kLoopPriority, true, nullptr, L"", {L"取消单片循环"}, {L"单片循环"}},
    {L"btnFullScreen", CommandId::FullScreen, 0, true, L"full", L"2", {L"点击全屏按钮", 401, L"1"}, {L"退出全屏按钮", 0, L"2"}},
    {L"Btn_Video_Format", CommandId::Definition, 0, false, L"resolution"},
    {L"btnVideoBrief", CommandId::Episodes, 10, false, L"series"},
    {L"Btn_PlayConfig", CommandId::Settings, kSettingsPriority, false, L"setup"},
    {L"Btn_DialogueEdit", CommandId::QuoteEditor, 40, false, L"dialogue_share"},
    {L"btnMultiCamera", CommandId::MultiCamera, 50},
    {L"btn_OnlySee", CommandId::OnlySeeHim, kOnlySeeHimPriority, false, L"only_TA"},
    {L"Btn_Boostly", CommandId::Gift, kGiftPriority},
    {L"Btn_Boostly_Effect_Switch", CommandId::GiftEffect, kGiftEffectPriority},
};
// clang-format on

COrvionCtrlFrame::COrvionCtrlFrame() = default;

COrvionCtrlFrame::~COrvionCtrlFrame() = default;

// Returns false with m_root still null when the layout cannot be built; Relayout, SetBottomSkin
// and SetOnlineVideoMode then turn back at once. Subscribing to the media control and the hub
// comes last, since their handlers use the buttons and the danmu input without asking whether they
// exist.
bool COrvionCtrlFrame::Create() {
    zv_meta::yw::UIElement builder(BottomBar::kLayout);
    if (!builder.Build(nullptr)) return false;
    m_root = builder.GetRoot();

    for (const Button& row : kButtons) {
        auto& button = m_buttons[row.command] = std::make_unique<CQJYWButton>();
        button->Attach(m_root, row.name, [this, &row] { OnClick(row); });
        m_widthManager.AddManagedObject(button->Get(), row.priority);
    }
    m_danmuSwitch.Attach(m_root, L"Btn_BulletCurtain", [this] { OnDanmuSwitchClick(); });
    m_volume.Init(m_root, L"btnVolume");
    IYWElement* const next = m_buttons[CommandId::Next]->Get();
    m_events.Listen(next, YWE_MOUSEENTER, [this](IYWElement*, IQKData*) { ShowNextVideoTip(true); });
    m_events.Listen(next, YWE_MOUSELEAVE, [this](IYWElement*, IQKData*) { ShowNextVideoTip(false); });
    m_time.Attach(m_root, L"static_time");
    for (IYWElement* element : {static_cast<IYWElement*>(m_danmuSwitch.Get()), static_cast<IYWElement*>(m_volume.Button().Get()),
                                static_cast<IYWElement*>(m_time.Get())})
        m_widthManager.AddManagedObject(element, 0);

    m_progressContainer = FindElement(m_root, L"Frame_NormalProgressSliderBarContainer");
    m_progressFrame = FindElement(m_root, L"Frame_NormalProgressSliderBar");
    m_progress.Create(m_progressFrame, kClassicSlider);
    m_progress.SetMode(1);
    m_progress.SetName(L"NewPlayerProgressSliderBar");
    m_progress.SetTotalProgress(kProgressScale);
    m_progress.SetEnabled(false);
    ListenToProgress();

    m_mediaCtrl = ZV_GetMainMediaCtrl();
    m_danmuInput = std::make_unique<CBulletEditFrame>(FindElement(m_root, L"LeftPanel"), m_widthManager, m_mediaCtrl,
                                                      [this] { Relayout(); });
    DispEventAdvise(m_mediaCtrl, L"COrvionCtrlFrame::CCtrlEvent");
    ListenToHub();
    m_hub.Notify(L"SetMultiCameraBtnHidden", L"1");
    return true;
}

// Null for a command without a button, such as TimeText or the danmu switches. Indexing the map
// instead would insert an empty pointer, which the loop in Relayout would dereference.
CQJYWButton* COrvionCtrlFrame::Find(CommandId command) {
    const auto found = m_buttons.find(command);
    return found == m_buttons.end() ? nullptr : found->second.get();
}

void COrvionCtrlFrame::Execute(CommandId command) {
    // The local pointer holds a reference of its own, so the media control outlives the call even
    // if the command leads to m_mediaCtrl being replaced.
    if (const CComPtr<ICtrl> mediaCtrl = m_mediaCtrl) mediaCtrl->ExecuteCommand(command);
}

void COrvionCtrlFrame::SetHidden(IYWElement* element, bool hidden) {
    m_widthManager.SetObjectHidden(element, hidden);
    Relayout();
}

// Commands go out, and their state comes back as a report.
void COrvionCtrlFrame::OnClick(const Button& row) {
    const bool isFullScreen = row.command == CommandId::FullScreen;
    if (!row.runsCommand || (!m_mediaCtrl && !isFullScreen)) return;
    const CQJYWButton& button = *m_buttons[row.command];
    // Chosen before the command runs: the report that comes back may flip the check, and a click
    // on play would then be told as a click on pause.
    const ClickReport& report = button.GetCheck() ? row.clickChecked : row.click;
    const CComPtr<IYWElement> element = button.Get();
    if (!isFullScreen) Execute(row.command);
    if (report.actionId) ReportActionId(report.actionId);
    if (report.element) ReportPlayControlClick(report.element);
    if (row.title && *report.status) SetElementReportParams(element, row.title, report.status, ReportPolicy::Click);
    if (isFullScreen) Execute(row.command);  // last, so that the reports name the mode that is left
}

void COrvionCtrlFrame::OnDanmuSwitchClick() {
    // Read before Execute, whose answer may already change the check. An unchecked switch gives
    // true, and so value 2 and status 1; a checked one gives 1 and 0.
    const bool turnsOn = !m_danmuSwitch.GetCheck();
    Execute(DanmuCommand());
    ReportActionValue(kDanmuSwitchAction, turnsOn ? 2 : 1);
    ReportPlayControlClick(turnsOn ? L"打开弹幕" : L"关闭弹幕");
    SetElementReportParams(m_danmuSwitch.Get(), L"bullet", turnsOn ? L"1" : L"0", ReportPolicy::Click);
    NotifyDanmuSwitchClick(turnsOn);
}

// The media control knows what comes next, and shows it.
void COrvionCtrlFrame::ShowNextVideoTip(bool show) {
    constexpr LONG kNextVideoTip = 13;
    if (!m_mediaCtrl) return;
    LONG playType = PLAYTYPE_NONE;
    m_mediaCtrl->GetPlayType(&playType);
    // The tip opens only for a video on demand, but closing is sent for any play type, so an open
    // tip still goes when the type has changed under the cursor.
    if (playType == PLAYTYPE_VOD || !show) m_mediaCtrl->ShowTip(kNextVideoTip, L"", CComVariant(show), CComVariant(LONG{0}));
}

// A drag seeks once, at its end; meanwhile the media control shows where the play would go.
void COrvionCtrlFrame::ListenToProgress() {
    IYWElement* slider = m_progress.Get();
    m_events.Listen(slider, SLIDERBAR_DRAGSTARTED, [this](IYWElement*, IQKData*) {
        if (m_mediaCtrl) m_mediaCtrl->SetDragState(DRAGSTATE_DRAGGING);
    });
    m_events.Listen(slider, SLIDERBAR_PROGRESS, [this](IYWElement*, IQKData* values) {
        int progress = 0;
        if (m_mediaCtrl && values && values->GetInt(L"SliderBar_Progress", &progress) == S_OK)
            m_mediaCtrl->Seek(progress * 100.0 / kProgressScale);
    });
    m_events.Listen(slider, SLIDERBAR_DRAGENDED, [this](IYWElement*, IQKData*) {
        if (const HWND player = business::GetZelvanPlayerDlgHwnd(); player != business::GetZelvanTopWindow())
            BringWindowToTop(player);
        if (m_mediaCtrl) m_mediaCtrl->SetDragState(DRAGSTATE_NONE);
        ReportPlayControlClick(L"点击进度条");
    });
}

void COrvionCtrlFrame::OnCommandEnabledChanged(CommandId command, bool enabled) {
    if (command == CommandId::ProgressSlider) {
        LONG playType = PLAYTYPE_NONE;
        if (m_mediaCtrl) m_mediaCtrl->GetPlayType(&playType);
        // A live stream keeps the slider off even when the command is enabled. Without a media
        // control the type stays PLAYTYPE_NONE, and the report alone decides.
        m_progress.SetEnabled(enabled && playType != PLAYTYPE_LIVE);
    } else if (command == CommandId::DanmuSwitch && !m_fanCommunity) {
        // In the fan community this branch is passed over and Find knows no such button, so the
        // report has no effect; SetBottomSkin has set the flag to true there.
        m_danmu.enabled = enabled;
        UpdateDanmuSwitch();
    } else if (command == CommandId::QuoteEditor) {
        // Kept even during an advertisement, so that SetInPlugInAd can give the button its
        // reported state back.
        m_quoteEnabled = enabled;
        m_buttons[command]->Enable(enabled && !m_inPlugInAd);
    } else if (CQJYWButton* button = Find(command)) {
        button->Enable(enabled);
        if (command == CommandId::MultiCamera) m_hub.Notify(L"SetMultiCameraBtnEnable", enabled ? L"1" : L"0");
    }
}

void COrvionCtrlFrame::OnCommandCheckChanged(CommandId command, bool checked) {
    // Only the switch of the present skin counts; a report for the other one passes the branches
    // without effect.
    if (command == DanmuCommand()) {
        m_danmu.checked = checked;
        UpdateDanmuSwitch();
    } else if (command == CommandId::DanmuLoading) {
        checked ? m_danmuSwitch.BeginSwitch() : m_danmuSwitch.CancelSwitch();
    } else if (command == CommandId::HoldPlayback) {
        if (!checked) m_danmuInput->InputBar().HideStarsInfo();
    } else if (command == CommandId::PlayPause || command == CommandId::SingleLoop || command == CommandId::GiftEffect) {
        // Only these three buttons take their check from such reports. Full screen gets its own
        // from OnViewStateChanged, and Stop from the skin.
        m_buttons[command]->SetCheck(checked);
        if (command != CommandId::SingleLoop) return;
        Relayout();
        m_hub.Notify(L"OnSingleLoopModeChanged", checked ? L"1" : L"0");
    }
}

void COrvionCtrlFrame::OnCommandVisibleChanged(CommandId command, bool visible) {
    if (command == DanmuCommand()) {
        m_danmu.visible = visible;
        SetHidden(m_danmuSwitch.Get(), !visible);
        UpdateDanmuSwitch();
    } else if (command == CommandId::Gift) {
        m_giftWanted = visible;
        UpdateGift();
    } else if (CQJYWButton* button = Find(command); button && command != CommandId::FullScreen) {
        // Once hidden, the button takes its check from the settings: LoopMode 0 gives checked,
        // which stands for no loop.
        if (command == CommandId::SingleLoop && !visible) button->SetCheck(GetConfigInt(L"Player", L"LoopMode", 0) == 0);
        SetHidden(button->Get(), !visible);
        if (command == CommandId::MultiCamera) m_hub.Notify(L"SetMultiCameraBtnHidden", visible ? L"0" : L"1");
    }
}

// On only while it works.
void COrvionCtrlFrame::UpdateDanmuSwitch() {
    EnableDanmuSwitch();
    // An advertisement is no part of this: it disables the switch through EnableDanmuSwitch, while
    // on or off stays as it was.
    const bool isOn = m_danmu.enabled && m_danmu.visible && m_danmu.checked;
    isOn ? m_danmuSwitch.SetOn() : m_danmuSwitch.SetOff();
    m_danmuInput->FollowSwitch(isOn);
}

void COrvionCtrlFrame::HideDanmuPopups() {
    if (m_danmuInput) m_danmuInput->InputBar().HideDanmuPopups();
}

bool COrvionCtrlFrame::HasDanmuPopup(bool underCursor) const {
    return m_danmuInput && m_danmuInput->InputBar().HasDanmuPopup(underCursor);
}

// The gift button waits for its picture; one that cannot be had leaves the client's own.
void COrvionCtrlFrame::OnUpdateButtonImage(CommandId command, const CString& url) {
    if (command != CommandId::Gift) return;
    m_giftReady = false;
    m_giftPicture.Load(m_buttons[command]->Get(), url, [this](const CString&) {
        m_giftReady = true;
        UpdateGift();
    });
}

void COrvionCtrlFrame::UpdateGift() {
    // The wish and the picture may come in either order; the button shows once both are there.
    SetHidden(m_buttons[CommandId::Gift]->Get(), !m_giftWanted || !m_giftReady);
}

void COrvionCtrlFrame::OnTextChanged(CommandId command, const CString& text) {
    if (command == CommandId::TimeText) {
        // Compared before the text is replaced. A change from 09:59 to 10:00 keeps five characters
        // and skips the layout, while 59:59 to 1:00:00 grows from five to seven and asks for it.
        const bool needsOtherRoom = m_time.GetText().GetLength() != text.GetLength();
        m_time.SetText(text);
        if (needsOtherRoom) Relayout();
    } else if (command == CommandId::Episodes) {
        m_buttons[command]->SetText(text);
        Relayout();
    } else if (command == CommandId::Definition) {
        // The flag outlives the text on the button: Relayout may swap the long name for the short
        // one, and needs to know that it can go back.
        m_hasLongDefinition = text == kLongDefinition.text;
        ShowDefinition(m_hasLongDefinition ? kLongDefinition : DefinitionLabel{text, kShortDefinition.width});
        Relayout();
    }
}

void COrvionCtrlFrame::ShowDefinition(const DefinitionLabel& label) {
    CQJYWButton& button = *m_buttons[CommandId::Definition];
    button.SetSize(label.width, 0);
    button.SetText(label.text);
}

void COrvionCtrlFrame::OnCommandValueChanged(CommandId command, LONG code, double value) {
    if (command != CommandId::ProgressSlider) return;
    // Meant for the two codes that carry a percentage: 25 becomes a quarter of the scale, cut to a
    // whole step. The duration goes on as it came.
    const int progress = static_cast<int>(value * kProgressScale / 100);
    switch (code) {
        case SLIDER_BUFFERED: m_progress.SetBufferProgress(progress); break;
        case SLIDER_POSITION: m_progress.SetProgress(progress); break;
        case SLIDER_DURATION:
            // No duration means nothing to seek in. A positive one does not enable the slider;
            // that is left to OnCommandEnabledChanged.
            if (value <= 0) m_progress.SetEnabled(false);
            m_progress.SetDuration(value);
            break;
        case SLIDER_SHOWS_POSITION: m_progress.SetTimeMode(CSliderBarProgress::TimeMode::Position); break;
        case SLIDER_SHOWS_CLOCK: m_progress.SetTimeMode(CSliderBarProgress::TimeMode::Clock); break;
        case SLIDER_SHOWS_DATE: m_progress.SetTimeMode(CSliderBarProgress::TimeMode::Date); break;
        default: break;
    }
}

void COrvionCtrlFrame::OnViewStateChanged(bool fullScreen) {
    m_buttons[CommandId::FullScreen]->SetCheck(fullScreen);
    if (IDataReport* const report = GetDataReport()) report->Refresh();
}

// Until the new video's own state comes; a live may tell no time at all.
void COrvionCtrlFrame::OnZelvanPlayerStartPlaySession(const CString&) {
    m_progress.SetEnabled(false);
    m_progress.SetProgress(0);
    m_progress.SetBufferProgress(0);
    m_time.SetText(L"");
    SetInPlugInAd(false);
}

void COrvionCtrlFrame::OnZelvanPlayerGetVInfo() {
    LONG playType = PLAYTYPE_NONE;
    m_mediaCtrl->GetPlayType(&playType);
    m_danmuInput->InputBar().SetStyleButtonsHidden(playType != PLAYTYPE_VOD);
    for (const Button& row : kButtons) {
        IYWButton* const button = m_buttons[row.command]->Get();
        CComBSTR remark;
        if (row.command == CommandId::Definition) {
            button->GetText(&remark);
            if (m_hasLongDefinition) remark = kLongDefinition.text;  // the button may show the short one
        }
        if (row.title) SetElementReportParams(button, row.title, row.shownStatus, ReportPolicy::Exposure, remark);
    }
    // The check counts the other way round than for the danmu switch below: a checked volume
    // button reports 0.
    SetElementReportParams(m_volume.Button().Get(), L"volume", m_volume.Button().GetCheck() ? L"0" : L"1",
                           ReportPolicy::Exposure);
    SetElementReportParams(m_danmuSwitch.Get(), L"bullet", m_danmuSwitch.GetCheck() ? L"1" : L"0", ReportPolicy::Exposure);
    if (IDataReport* const report = GetDataReport()) report->Refresh();
}

void COrvionCtrlFrame::OnZelvanPlayerStatus(LONG status) {
    if (status != PLAYSTATE_STOPPED) return;
    m_danmuInput->InputBar().HideStarsInfo();
    m_progress.ClearDotButtons();
}

void COrvionCtrlFrame::OnProgressRangeAdded(double start, double end) {
    // Start and end are fractions, not percent: 0.25 to 0.5 marks the second quarter of the bar.
    m_progress.AddSegment(static_cast<int>(start * kProgressScale), static_cast<int>(end * kProgressScale));
}

void COrvionCtrlFrame::OnOnlySeeHimSelected(ULONG index) {
    if (!m_onlySeeHim) m_onlySeeHim = std::make_unique<COnlySeeHimButton>(m_buttons[CommandId::OnlySeeHim]->Get());
    m_onlySeeHim->SetSelection(FindStarGroup(index));
    Relayout();
}

void COrvionCtrlFrame::ListenToHub() {
    // The bar listens to a topic of another name than the OnSingleLoopModeChanged it sends, so its
    // own notice does not run the command again.
    m_hub.On(L"OnSingleLoopModeChanged2", [this] { Execute(CommandId::SingleLoop); });
    m_hub.On(L"OnXJPlayerRecommandWndClose", [this] {
        BOOL rests = FALSE;
        if (m_mediaCtrl) m_mediaCtrl->IsNotPlaying(&rests);
        // The command toggles, so it goes out only when the play rests; a running video would be
        // paused.
        if (rests) Execute(CommandId::PlayPause);
    });
    m_hub.On(L"PlayPosChangeForPlugInAd",
             [this](const CString& second) { SetInPlugInAd(IsPlayPosInPlugInAd(TextToInt(second))); });
    m_hub.On(L"COrvionCtrlFrame::FocusStartButtonOrStopButton", [this] { FocusPlayButton(); });
}

// An advertisement inside the video takes danmu and quotes away for its time.
void COrvionCtrlFrame::SetInPlugInAd(bool inAd) {
    // Positions may keep coming with the same answer, and only a change goes on. The flag is
    // stored first because EnableDanmuSwitch reads it.
    if (std::exchange(m_inPlugInAd, inAd) == inAd) return;
    EnableDanmuSwitch();
    m_buttons[CommandId::QuoteEditor]->Enable(m_quoteEnabled && !inAd);
    m_danmuInput->InputBar().SetInPlugInAd(inAd);
}

void COrvionCtrlFrame::FocusPlayButton() {
    for (const CommandId command : {CommandId::PlayPause, CommandId::Stop})
        if (CQJYWButton& button = *m_buttons[command]; button.IsVisible()) return button.SetFocus();
}

void COrvionCtrlFrame::Relayout(LONG width, Place place) {
    m_width = width;
    m_place = place;
    Relayout();
}

// Over the video the seek slider is part of the bar, and the buttons stand lower.
void COrvionCtrlFrame::Relayout() {
    // Calls before Create, or before the controller has told a width, do nothing.
    if (!m_root || m_width < 1) return;
    const bool isNarrow = m_width < kNarrowBelow;
    // At 819 a docked bar takes kNarrow and one over the video kMini; at 820 they take kWide and
    // kFullScreen. Full screen keeps kFullScreen at any width, and mini mode comes before all of
    // this.
    const Margins& margins = GetMiniModeGStatus() || (m_place == Place::OverVideo && isNarrow) ? kMini
                             : m_place != Place::Docked                                        ? kFullScreen
                             : isNarrow                                                        ? kNarrow
                                                                                               : kWide;
    m_root->BeginUpdate();
    for (const auto& [command, button] : m_buttons) {
        const bool plays = command == CommandId::Stop || command == CommandId::PlayPause;
        const bool follows = command == CommandId::Next || command == CommandId::SingleLoop;
        button->SetMargin(plays ? margins.play : follows ? margins.next : margins.right);
    }
    m_volume.Button().SetMargin(margins.right);
    m_danmuSwitch.SetMargin(margins.danmu);
    m_time.SetMargin(margins.time);
    // Each pass starts from the long name, so a bar that has grown gets it back, and the test for
    // tightness below measures with it.
    if (m_hasLongDefinition) ShowDefinition(kLongDefinition);
    m_root->EndUpdate();  // first: sizes are stale during an update
    m_danmuInput->FollowBar(m_width, margins.danmuInput);
    const CQJYWButton& loop = *m_buttons[CommandId::SingleLoop];
    // An unchecked loop button means that the video repeats; a hidden one does not count as
    // repeating.
    const bool repeats = !m_widthManager.IsObjectHidden(loop.Get()) && !loop.GetCheck();
    const bool follows = m_onlySeeHim && m_onlySeeHim->HasSelection();
    // With a star followed and the loop on, OnlySeeHim gets 0, the loop 1 and the time 5: of these
    // the time goes first and the loop after it. With the loop alone, the loop gets 0 and the time
    // 5. With neither, the loop goes at 70, OnlySeeHim at 60, and the time stays.
    const std::pair<IYWElement*, int> priorities[] = {
        {m_buttons[CommandId::Settings]->Get(), m_danmuInput->IsOpen() ? kSettingsPriorityWhileWriting : kSettingsPriority},
        {m_buttons[CommandId::OnlySeeHim]->Get(), follows ? 0 : kOnlySeeHimPriority},
        {loop.Get(), !repeats  ? kLoopPriority
                     : follows ? kLoopPriorityWhileFollowing
                               : 0},
        {m_time.Get(), follows || repeats ? kTimePriorityBesideWayOut : 0},
    };
    // Set before FitRow, since the danmu input was given the same width manager and would
    // otherwise fit the row by the priorities of the last pass.
    for (const auto& [element, priority] : priorities) m_widthManager.SetObjectPriority(element, priority);
    m_danmuInput->FitRow(m_width);
    // The limit 5 parts the ordinary priorities, from 10 up, from those that are given up last.
    // Once the dropping has reached these, or the input lacks room, the bar counts as tight.
    const bool isTight = m_widthManager.GetFirstDropped() <= kTimePriorityBesideWayOut || m_danmuInput->LacksRoom();
    if (!m_hasLongDefinition || !isTight) return;
    // The short name is 50 wide instead of 105, so the second fit has 55 more to share out and may
    // keep a control that the first one dropped.
    ShowDefinition(kShortDefinition);
    m_danmuInput->FitRow(m_width);
}

void COrvionCtrlFrame::SetOnlineVideoMode(bool online) {
    if (!m_root) return;
    if (online) return m_danmuInput->AttachCurtainFrame();
    // Handled like a report, so that the flag, the button and the input agree. Going online shows
    // nothing again here; that waits for the visibility reports.
    OnCommandVisibleChanged(DanmuCommand(), false);
    for (const CommandId command : {CommandId::Definition, CommandId::Gift, CommandId::GiftEffect})
        SetHidden(m_buttons[command]->Get(), true);
}

void COrvionCtrlFrame::SetBottomSkin(bool fanCommunity) {
    // A call before Create stores nothing, so the skin has to be set after it; the same skin again
    // is dropped.
    if (!m_root || std::exchange(m_fanCommunity, fanCommunity) == fanCommunity) return;
    for (const ButtonSkin& skin : kSkins) {
        CQJYWButton& button = *m_buttons[skin.command];
        button.SetImages(fanCommunity ? skin.fan : skin.classic);
        if (skin.classicChecked.normal) button.SetCheckedImages(fanCommunity ? skin.fanChecked : skin.classicChecked);
    }
    // Stop has no row in kSkins; its checked state carries the fan look.
    m_buttons[CommandId::Stop]->SetCheck(fanCommunity);
    m_progress.SetTextures(fanCommunity ? kFanSlider : kClassicSlider);
    m_danmuSwitch.SetSkin(fanCommunity);
    // Enabled reports do not reach m_danmu in this skin, so a disabled state from before would
    // otherwise last as long as the skin does.
    if (fanCommunity) m_danmu.enabled = true;
    UpdateDanmuSwitch();
    m_volume.SetSkin(fanCommunity);
    m_danmuInput->InputBar().SetZuviMode(fanCommunity);
}
