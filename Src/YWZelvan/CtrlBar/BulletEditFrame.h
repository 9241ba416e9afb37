// The danmu input's place in the bottom bar: folded it is one button, open it holds the input bar.
#pragma once

#include "Src/YWZelvan/CtrlBar/BulletCurtainFrame.h"

class CCtrlFrameMgr;

class CBulletEditFrame final : private CQJYWFrame {
public:
    // Joins the bar's row as its last element, hidden. `relayout` is called when it needs another room.
    CBulletEditFrame(IYWElement* row, CCtrlFrameMgr& widths, CComPtr<ICtrl> mediaCtrl, std::function<void()> relayout);

    CBulletCurtainFrame& InputBar() { return m_inputBar; }
    void AttachCurtainFrame() { m_inputBar.Init(Get()); }  // from now on it hears of the renderer's styles

    bool IsOpen() const { return m_open; }
    bool LacksRoom() const { return m_lacksRoom; }  // in the last FitRow other buttons had to make way
    void FollowSwitch(bool danmuOn);
    void FollowBar(LONG width, const RECT& margin);  // a narrow one hides and folds it
    // Fits the whole row into the bar's width, and itself into what the other controls leave.
    void FitRow(LONG barWidth);

private:
    void UpdateVisibility();
    void SetOpen(bool open);
    void OnFoldClick(bool open);

    CCtrlFrameMgr& m_widths;
    const std::function<void()> m_relayout;
    CQJYWButton m_placeHolder, m_show, m_hide;
    CBulletCurtainFrame m_inputBar;
    bool m_danmuOn = false, m_hasRoom = false, m_lacksRoom = false, m_open = false;
};
