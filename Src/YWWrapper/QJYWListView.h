#pragma once

#include "Src/YWWrapper/QJYWElement.h"

// A list of equal rows. Only the rows that are seen have a frame, and frames are used again: filling a row sets all that
// differs between rows.
//
//     m_list.SetItemTemplate(kRow);
//     m_list.WhenRowShown([this](int row, IYWElement* frame) { CQJYWStatic(frame, L"title").SetText(m_titles[row]); });
//     m_list.WhenClickedInRow(L"remove", [this](int row) { Remove(row); });
//     m_list.SetItemCount(m_titles.size());
class CQJYWListView : public CQJYWElement<IYWListView> {
public:
    CQJYWListView();
    ~CQJYWListView();

    bool Attach(IYWElement* parent, const wchar_t* name);
    void Release();

    // A table that outlives the list, or one of the client's descriptions.
    void SetItemTemplate(const ElementLayout& row);
    void SetItemTemplate(const wchar_t* reference);
    void SetRowHeight(int height);

    // Handlers are given after Attach and before the first count.
    void WhenRowShown(std::function<void(int row, IYWElement* frame)> fill);
    void WhenClickedInRow(const wchar_t* name, std::function<void(int row)> handler);
    void WhenHotRowChanged(std::function<void(int row, int before)> handler);  // -1: none

    int GetItemCount() const;         // -1 while no list is bound
    void SetItemCount(size_t count);  // fills the rows that are seen again
    void ClearItems() { SetItemCount(0); }
    void UpdateItem(int row);
    int HitTest(POINT point) const;  // layout units in the list; -1: no row

    void EnsureItemVisible(int row);
    int GetScrollOffset() const;
    void SetScrollPos(int y);
    void SetScrollStep(int step);  // of one notch of the wheel
    void SetScrollBarStyle(const wchar_t* style);

private:
    class Rows;
    CComPtr<Rows> m_rows;
};
