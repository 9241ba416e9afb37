#include "Src/YWWrapper/QJYWFrame.h"

#include "Client/Fundus/Assert.h"

bool CQJYWFrame::Attach(IYWElement* parent, const wchar_t* name) {
    RemoveOwnFrame();
    return CQJYWElement::Attach(parent, name);
}

bool CQJYWFrame::CreateFromLayout(IYWElement* parent, const ElementLayout& layout) {
    if (!parent) {
        QK_FAIL(L"pParent");
        return false;
    }
    RemoveOwnFrame();
    zv_meta::yw::UIElement elements(layout);
    elements.Build(parent);
    m_element = QueryFor<IYWFrame>(elements.GetRoot());
    m_ownsFrame = m_element != nullptr;
    if (!m_element) QK_FAIL(L"m_pFrame");
    return m_ownsFrame;
}

void CQJYWFrame::Destroy() {
    m_ownsFrame = false;
    if (m_element) m_element->Remove();
    m_element.Release();
}

void CQJYWFrame::RemoveOwnFrame() {
    if (m_ownsFrame) Destroy();
}

bool CQJYWFrame::IsVisible() const {
    BOOL shown = FALSE;
    if (m_element) m_element->IsShown(&shown);
    return shown;
}

void CQJYWFrame::SetRect(const RECT& rect) {
    if (!m_element) return;
    m_element->SetPosition(rect.left, rect.top);
    m_element->SetSize(Width(rect), Height(rect));
}
