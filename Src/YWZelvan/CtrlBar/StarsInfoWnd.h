// The stars of a live, listed beside the caret for a mention. The edit box keeps the keys and passes them on.
#pragma once

#include "Src/Include/Downloads/PictureSlot.h"
#include "Src/YWWrapper/QJYWListView.h"
#include "Src/YWWrapper/QJYWWindow.h"

#include <deque>

class CStarsInfoWnd final : private CQJYWWindow {
public:
    CStarsInfoWnd(std::function<void(const CString& name)> onSelected, std::function<void()> onPointerLeft)
        : m_onSelected(std::move(onSelected)), m_onPointerLeft(std::move(onPointerLeft)) {}

    void ShowInfo(POINT above);  // screen pixels; without stars it stays hidden
    void Hide() { ShowWindow(SW_HIDE); }
    void OnKeyDown(int key);  // while it shows
    using CQJYWWindow::IsUnderCursor;
    using CQJYWWindow::IsWindowVisible;

private:
    struct Star {
        CString name, pictureUrl, pictureFile{};
        PictureSlot picture{};
        bool isPictureAsked = false;
    };

    void Create();
    void LoadData();
    void FillRow(int row, IYWElement* frame);
    void MoveSelection(int step);
    void Choose(int row);

    const std::function<void(const CString&)> m_onSelected;
    const std::function<void()> m_onPointerLeft;
    CYWEventListenerHelper m_events;
    CQJYWListView m_list;
    std::deque<Star> m_stars;
    int m_selected = 0;  // what Enter chooses
    int m_pointerRow = -1, m_pointerRowAtKey = -1;
};
