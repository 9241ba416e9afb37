// Lists of equal rows. Only the rows that are seen have a frame; frames are used again when the list scrolls.
#pragma once

#include "Client/YW/Element.h"
#include "Client/YW/ScrollBar.h"

#include <optional>

class ListViewElement final : public Element, public virtual IYWListView {
public:
    ListViewElement();

    HRESULT FindOwnInterface(REFIID iid, void** out) override;

    HRESULT GetItemCount(int* count) override { return Give(m_count, count); }
    HRESULT SetItemCount(int count) override;
    HRESULT SetRowHeight(int height) override;
    HRESULT SetScrollStep(int step) override { return Change(m_scrollStep, step, Effect::None); }
    HRESULT SetItemTemplate(const wchar_t* reference) override;
    HRESULT SetItemLayout(const ElementLayout& row) override;
    HRESULT GetScrollBar(int index, IYWElement** bar) override;
    HRESULT SetEventSink(IYWListViewEvent* sink) override;
    HRESULT HitTest(LONG x, LONG y, int* row, int* part) override;
    HRESULT UpdateItem(int row) override;
    HRESULT EnsureItemVisible(int row, int flag) override;
    HRESULT GetScrollOffset(int* y) override { return Give(m_offset, y); }
    HRESULT SetScrollPos(int y) override;

    HRESULT BeginUpdate() override;
    HRESULT EndUpdate() override;
    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override;

protected:
    SIZE MeasureChildren(LONG, LONG) override { return {}; }
    void PlaceChildren(const RECT& area) override;
    bool HasOwnInput() const override { return true; }

private:
    class RowElement;
    struct Row {
        CComPtr<Element> frame;
        int index;  // -1: not in use
    };

    // Gives every row that is seen a frame. `again`: also fills those that have one.
    void ShowRows(bool again);
    void AssignRows(bool again);
    void Fill(const Row& row, bool isNew);
    CComPtr<Element> MakeFrame();
    void SetHotFrame(const Element* frame);  // null: none

    int m_count = 0, m_rowHeight = 40, m_scrollStep = 50;
    LONG m_offset = 0;
    const ElementLayout* m_rowLayout = nullptr;
    CComPtr<IYWListViewEvent> m_sink;
    CComPtr<ScrollBarElement> m_bar;
    std::vector<Row> m_rows;
    const Element* m_hotFrame = nullptr;
    int m_hotRow = -1;
    int m_updates = 0;
    bool m_fillAtEnd = false;
    bool m_showing = false;
    std::optional<bool> m_nextRound;  // of ShowRows, with its argument
};
