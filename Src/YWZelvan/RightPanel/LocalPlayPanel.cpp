#include "Src/YWZelvan/RightPanel/LocalPlayPanel.h"

#include "Client/Scribo/Log.h"
#include "Src/Include/Dialogs/OpenVideoFile.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Player/PauseAndResume.h"
#include "Src/Include/Services/PathUtils.h"
#include "Src/YWZelvan/RightPanel/QuestionDlg.h"

namespace {

constexpr DWORD kPlayingColor = 0xFFFF6200, kNameColor = 0xFFDDDDDD, kTabColor = 0xFFFF5C3B;
constexpr int kScrollStep = 50;

#define PICTURE(name) L"platformres:localRightList\\" name ".svg"
#define FACES(name) {PICTURE(name "_normal"), PICTURE(name "_hover"), PICTURE(name "_hover")}

// clang-format off
constexpr ElementLayout kPanel{.kind = Kind::DockPanel, .name = L"LoacalPlayerPanel", .fillParent = true, .background = {.color = 0xFF26262B}, .children = {
    {.kind = Kind::DockPanel, .name = L"RightPanelLocalFrameControlbar", .dock = Dock::Top, .size = {0, 46}},
    {.name = L"TabList", .dock = Dock::Top, .size = {300, 50}, .children = {
        {.kind = Kind::Button, .name = L"btn_PlayList", .anchor = Anchor::LeftCenter, .size = {100, 33}, .text = L"播放列表",
         .textColors = {kTabColor, kTabColor, kTabColor}, .font = {11}, .checkedImages = {PICTURE("tabbtn_select")}},
    }},
    {.name = L"LocalPanelContent", .dock = Dock::Fill, .children = {
        {.kind = Kind::DockPanel, .name = L"PlayList", .fillParent = true, .children = {
            {.dock = Dock::Top, .size = {0, 34}, .children = {
                {.kind = Kind::Static, .name = L"static_totalProgram", .anchor = Anchor::LeftCenter, .size = {100, 20},
                 .margin = {20, 0, 0, 0}, .text = L"共0个视频", .textColor = 0xFF999999, .font = {9}},
                {.kind = Kind::Button, .name = L"btn_AddProgram", .anchor = Anchor::RightCenter, .size = {24, 24}, .margin = {0, 0, 80, 0},
                 .images = FACES("btn_add"), .tooltip = L"打开文件", .cursor = L"hand"},
                {.kind = Kind::Button, .name = L"btn_PlayMode", .anchor = Anchor::RightCenter, .size = {24, 24}, .margin = {0, 0, 48, 0},
                 .images = FACES("btn_cycleorder"), .checkedImages = FACES("btn_cycleone"), .tooltip = L"顺序播放",
                 .checkedTooltip = L"单视频循环", .cursor = L"hand"},
                {.kind = Kind::Button, .name = L"btn_Clear", .anchor = Anchor::RightCenter, .size = {24, 24}, .margin = {0, 0, 16, 0},
                 .images = FACES("btn_delete"), .tooltip = L"清空", .cursor = L"hand"},
                {.anchor = Anchor::BottomLeftToRight, .size = {0, 1}, .background = {.color = 0xFF333333}},
            }},
            {.kind = Kind::ListView, .name = L"local_watch_history", .dock = Dock::Fill, .scrollBarStyle = L"channel_scrollbar", .rowHeight = 70},
        }},
        {.name = L"MoreList", .fillParent = true, .hidden = true},
    }},
}};

constexpr ElementLayout kRow{.name = L"local_play_list_item", .anchor = Anchor::All, .background = {.color = 0xFF26262B}, .children = {
    {.name = L"frm_list_item_basic", .margin = {0, 0, 0, 1}, .fillParent = true, .children = {
        {.kind = Kind::Button, .name = L"list_item_btn_name", .anchor = Anchor::LeftCenter, .size = {0, 32}, .sizeBound = {170, 0},
         .margin = {20, 0, 0, 0}, .autoWidth = true, .style = L"Button_Title", .font = {11, L"Microsoft YaHei"}, .cursor = L"hand"},
        {.kind = Kind::Button, .name = L"list_item_btn_playing", .anchor = Anchor::LeftCenter, .size = {12, 12}, .margin = {7, 0, 0, 0},
         .images = {PICTURE("icon_playing_12")}, .hidden = true},
        {.kind = Kind::Button, .name = L"list_item_btn_delete", .anchor = Anchor::RightCenter, .size = {20, 20}, .margin = {0, 0, 20, 0},
         .images = {PICTURE("btn_del_normal"), PICTURE("btn_del_hover"), PICTURE("btn_del_down")}, .tooltip = L"删除记录",
         .cursor = L"hand", .hidden = true},
        {.kind = Kind::Static, .name = L"list_item_static_watch_progress", .anchor = Anchor::RightCenter, .size = {80, 20},
         .margin = {0, 0, 20, 0}, .text = L"总时间", .textColor = 0xFFDDDDDD, .font = {9}, .textAlign = 2},
    }},
    {.anchor = Anchor::BottomLeftToRight, .size = {0, 1}, .background = {.color = 0xFF333333}},
}};
// clang-format on

}  // namespace

CLocalPlayPanel::CLocalPlayPanel(IPlayerWindow& player)
    : m_player(player),
      m_programs({.onDuration = [this](int row) { m_list.UpdateItem(row); },
                  .onNextChanged = [this] { TellPlayer(FrameCommand::RefreshNextFile); }}),
      m_windowButtons(player) {}

void CLocalPlayPanel::Create(IYWElement* wrapper) {
    if (m_frame.Get() || !m_frame.CreateFromLayout(wrapper, kPanel)) return;
    m_windowButtons.Create(FindElement(wrapper, L"RightPanelLocalFrameControlbar"));
    m_tab.Attach(wrapper, L"btn_PlayList");
    m_tab.SetCheck(true);  // the only tab
    m_total.Attach(wrapper, L"static_totalProgram");
    m_add.Attach(wrapper, L"btn_AddProgram", [this] { AddLocalFile(); });
    m_clear.Attach(wrapper, L"btn_Clear", [this] { AskAndClear(); });
    m_playMode.Attach(wrapper, L"btn_PlayMode", [this] {
        SetSingleLoop(!m_loops);
        NotifyHub(L"OnSingleLoopModeChanged2");
    });
    m_playMode.SetCheck(m_loops);
    CreateList();
}

void CLocalPlayPanel::ReportPlayListTab() {
    if (!std::exchange(m_tabReported, true))
        ReportClickExposure(L"player", L"player_right_panel", L"", L"播放列表", kExposureEvent, L"player_right_panel");
}

void CLocalPlayPanel::TellPlayer(FrameCommand command, WPARAM value) {
    if (IYWWnd* window = m_player.GetFrameworkWindow()) CQJYWWindow::DispatchFrameCommand(window, command, value, 0);
}

// The list.

void CLocalPlayPanel::CreateList() {
    m_list.Attach(m_frame.Get(), L"local_watch_history");
    m_list.SetItemTemplate(kRow);
    m_list.SetScrollStep(kScrollStep);
    m_list.WhenRowShown([this](int row, IYWElement* frame) { FillRow(row, frame); });
    m_list.WhenClickedInRow(L"list_item_btn_name", [this](int row) {
        if (Plays(row))
            ResumeIfPaused(m_player);
        else
            m_programs.SwitchProgram(row);
    });
    m_list.WhenClickedInRow(L"list_item_btn_delete", [this](int row) { DeleteRow(row); });
    m_list.WhenHotRowChanged([this](int row, int before) {
        m_hotRow = row;
        m_list.UpdateItem(before);
        m_list.UpdateItem(row);
    });
    Refresh();
}

void CLocalPlayPanel::FillRow(int row, IYWElement* frame) {
    if (row >= m_programs.GetCount()) return;  // the list has yet to hear of its new length
    const CLocalProgramList::Program& program = m_programs.GetProgram(row);
    const bool plays = Plays(row), isHot = row == m_hotRow;

    CQJYWPlainButton name(frame, L"list_item_btn_name");
    name.SetText(program.name);
    name.SetTooltip(program.name);
    name.SetTextColors({plays ? kPlayingColor : kNameColor, kPlayingColor, kPlayingColor});
    CQJYWPlainButton(frame, L"list_item_btn_playing").SetHidden(!plays);
    CQJYWPlainButton(frame, L"list_item_btn_delete").SetHidden(!isHot);
    CQJYWStatic duration(frame, L"list_item_static_watch_progress");
    duration.SetText(program.duration);
    duration.SetHidden(isHot || GetLowerExtension(program.name) == L".url");
}

void CLocalPlayPanel::Refresh() {
    m_list.SetItemCount(m_programs.GetCount());
    m_total.SetText(FormatText(L"共%d个视频", m_programs.GetCount()).c_str());
    m_programs.AnnounceNext();
}

void CLocalPlayPanel::SetCurLocalProgramName(const CString& path) {
    LogInfo(L"playLocalVideoName:%s", path);
    m_programs.SetCurrentFile(path);
    Refresh();
    m_list.EnsureItemVisible(m_programs.GetCurrent());
    m_morePage.SetCurLocalProgramName(path);
    m_morePage.NotifyVideoChange();
}

void CLocalPlayPanel::DeleteRow(int row) {
    if (row == m_programs.GetCurrent()) TellPlayer(FrameCommand::StopLocalFile);
    m_programs.DeleteProgram(row);
    Refresh();
}

void CLocalPlayPanel::Clear() {
    m_programs.Clear();
    Refresh();
}

void CLocalPlayPanel::OnPlayerClosed() {
    Clear();
    ReportPlayListTab();
}

// The buttons.

void CLocalPlayPanel::AddLocalFile() {
    AskForVideoFile(m_player.GetHwnd(), m_programs.GetFolder());
}

void CLocalPlayPanel::SetSingleLoop(bool on) {
    if (std::exchange(m_loops, on) != on) m_programs.AnnounceNext();
    m_playMode.SetCheck(on);
    TellPlayer(FrameCommand::SetSingleLoop, on);
}

void CLocalPlayPanel::AskAndClear() {
    if (!CQuestionDlg(CQuestionDlg::kClearLocalList, m_player.GetHwnd(), L"温馨提示", L"确定删除全部本地视频？", L"确定").Ask())
        return;
    LogInfo(L"ready clear locallist");
    Clear();
    TellPlayer(FrameCommand::StopLocalFile);
}
