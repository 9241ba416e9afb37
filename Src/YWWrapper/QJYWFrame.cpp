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
    m_ownsFrame = CQJYWElement::Attach(BuildLayout(parent, layout));
    if (!m_element) QK_FAIL(L"m_pFrame");
    return m_ownsFrame;
}

bool CQJYWFrame::CreateChild(IYWElement* parent, const RECT& rect) {
    return CreateFromLayout(parent, {.position = {rect.left, rect.top}, .size = {Width(rect), Height(rect)}});
}

void CQJYWFrame::Destroy() {
    m_ownsFrame = false;
    Remove();
    Release();
}

void CQJYWFrame::RemoveOwnFrame() {
    if (m_ownsFrame) Destroy();
}

void CQJYWFrame::AddChild(IYWElement* child, int position) {
    if (m_element) m_element->AddChild(child, position);
}

void CQJYWFrame::RemoveChild(IYWElement* child) {
    if (m_element) m_element->RemoveChild(child);
}

void CQJYWFrame::DestroyChildren() {
    for (const auto& child : GetChildren(m_element)) child->Destroy();
}

void CQJYWFrame::SetRect(const RECT& rect) {
    if (!m_element) return;
    m_element->SetPosition(rect.left, rect.top);
    m_element->SetSize(Width(rect), Height(rect));
}
