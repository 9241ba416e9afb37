#include "Src/YWWrapper/QJYWListView.h"

#include "Windows/ComObject.h"

#include <map>

// What the list calls. A handler may end the wrapper, so it lives by itself.
class CQJYWListView::Rows final : public IUnknownImpl<IYWListViewEvent> {
public:
    HRESULT OnItemEvent(YWListItemEvent* event) override {
        IYWElement* const frame = event->frame;
        m_rowOf[frame] = event->row;
        if (event->flags & YWLI_FILLROW && fill) fill(event->row, frame);
        if (!(event->flags & YWLI_FRAMEMADE)) return S_OK;
        for (const auto& [name, handler] : clicks)
            for (const LONG click : {YWE_CLICK, YWE_TOGGLE})
                m_events.Listen(FindElement(frame, name.c_str()), click,
                                [this, frame, handler](IYWElement*, IQKData*) { handler(m_rowOf[frame]); });
        return S_OK;
    }

    std::function<void(int, IYWElement*)> fill;
    std::map<std::wstring, std::function<void(int)>> clicks;

private:
    std::map<IYWElement*, int> m_rowOf;
    CYWEventListenerHelper m_events;
};

CQJYWListView::CQJYWListView() = default;

CQJYWListView::~CQJYWListView() {
    Release();
}

bool CQJYWListView::Attach(IYWElement* parent, const wchar_t* name) {
    Release();
    if (!CQJYWElement::Attach(parent, name)) return false;
    m_rows = MakeCounted<Rows>();
    m_element->SetEventSink(m_rows);
    return true;
}

void CQJYWListView::Release() {
    if (m_element) m_element->SetEventSink(nullptr);
    m_rows.Release();
    CQJYWElement::Release();
}

void CQJYWListView::SetItemTemplate(const ElementLayout& row) {
    if (m_element) m_element->SetItemLayout(row);
}

void CQJYWListView::SetItemTemplate(const wchar_t* reference) {
    if (m_element) m_element->SetItemTemplate(reference);
}

void CQJYWListView::SetRowHeight(int height) {
    if (m_element) m_element->SetRowHeight(height);
}

void CQJYWListView::WhenRowShown(std::function<void(int, IYWElement*)> fill) {
    if (m_rows) m_rows->fill = std::move(fill);
}

void CQJYWListView::WhenClickedInRow(const wchar_t* name, std::function<void(int)> handler) {
    if (m_rows) m_rows->clicks[name] = std::move(handler);
}

void CQJYWListView::WhenHotRowChanged(std::function<void(int, int)> handler) {
    ListenWithData(YWE_HOTROWCHANGED,
                   [handler](IQKData* data) { handler(GetEventInt(data, L"nItem", -1), GetEventInt(data, L"nOldItem", -1)); });
}

int CQJYWListView::GetItemCount() const {
    int count = -1;
    if (m_element) m_element->GetItemCount(&count);
    return count;
}

void CQJYWListView::SetItemCount(size_t count) {
    if (m_element) m_element->SetItemCount(static_cast<int>(count));
}

void CQJYWListView::UpdateItem(int row) {
    if (m_element) m_element->UpdateItem(row);
}

int CQJYWListView::HitTest(POINT point) const {
    int row = -1, part = 0;
    if (m_element) m_element->HitTest(point.x, point.y, &row, &part);
    return row;
}

void CQJYWListView::EnsureItemVisible(int row) {
    if (m_element) m_element->EnsureItemVisible(row, 0);
}

int CQJYWListView::GetScrollOffset() const {
    int y = 0;
    if (m_element) m_element->GetScrollOffset(&y);
    return y;
}

void CQJYWListView::SetScrollPos(int y) {
    if (m_element) m_element->SetScrollPos(y);
}

void CQJYWListView::SetScrollStep(int step) {
    if (m_element) m_element->SetScrollStep(step);
}

void CQJYWListView::SetScrollBarStyle(const wchar_t* style) {
    CComPtr<IYWElement> bar;
    if (m_element) m_element->GetScrollBar(1, &bar);
    if (bar) bar->SetStyleName(style);
}
