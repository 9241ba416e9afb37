// What the right panel shows for a local file: the list of its folder, with buttons to add, loop and clear.
#pragma once

#include "Src/YWWrapper/QJYWListView.h"
#include "Src/YWZelvan/RightPanel/LocalProgramList.h"
#include "Src/YWZelvan/RightPanel/LocalRightPanelBrowser.h"
#include "Src/YWZelvan/RightPanel/PanelWindowButtons.h"

class CLocalPlayPanel {
public:
    explicit CLocalPlayPanel(IPlayerWindow& player);

    void Create(IYWElement* wrapper);  // once; the other operations need no elements
    void SetHostWnd(HWND window) { m_morePage.SetHostWnd(window); }
    void ReportPlayListTab();

    void SetCurLocalProgramName(const CString& path);  // the file begins to play
    void Refresh();                                    // the play, or the folder's files, may have changed
    void SetSingleLoop(bool on);
    void AddLocalFile();
    void OnPlayerClosed();

private:
    void CreateList();
    bool Plays(int row) const { return row == m_programs.GetCurrent() && m_player.GetPlayState() != PLAYSTATE_STOPPED; }
    void FillRow(int row, IYWElement* frame);
    void DeleteRow(int row);
    void AskAndClear();
    void Clear();
    void TellPlayer(FrameCommand command, WPARAM value = 0);

    IPlayerWindow& m_player;
    CLocalProgramList m_programs;
    CQJYWFrame m_frame;
    PanelWindowButtons m_windowButtons;
    CQJYWButton m_tab, m_add, m_playMode, m_clear;
    CQJYWStatic m_total;
    CQJYWListView m_list;
    CLocalRightPanelBrowser m_morePage;

    int m_hotRow = CLocalProgramList::kNone;
    bool m_loops = false, m_tabReported = false;
};
