#include "Src/YWWrapper/CtrlFrameMgr.h"

#include "Client/Scribo/Log.h"

#include <algorithm>
#include <map>

namespace {

bool IsHidden(IYWElement* element) {
    BOOL hidden = FALSE;
    element->IsHidden(&hidden);
    return hidden;
}

}  // namespace

int CCtrlFrameMgr::ManagedObject::Width() const {
    if (getWidth) return getWidth();
    SIZE size;
    RECT margin;
    element->GetSize(&size);
    element->GetMargin(&margin);
    return size.cx + margin.left + margin.right;
}

void CCtrlFrameMgr::AddManagedObject(IYWElement* element, int priority, std::function<void(bool hide)> apply,
                                     std::function<int()> getWidth) {
    if (element) m_objects.push_back({element, priority, IsHidden(element), std::move(apply), std::move(getWidth)});
}

CCtrlFrameMgr::ManagedObject* CCtrlFrameMgr::Find(IYWElement* element) {
    const auto found =
        std::find_if(m_objects.begin(), m_objects.end(), [&](const auto& object) { return object.element == element; });
    return found == m_objects.end() ? nullptr : &*found;
}

void CCtrlFrameMgr::SetObjectHidden(IYWElement* element, bool hidden) {
    if (!element) return;
    if (ManagedObject* object = Find(element)) object->hidden = hidden;
    element->SetHidden(hidden);
}

bool CCtrlFrameMgr::IsObjectHidden(IYWElement* element) const {
    return std::ranges::any_of(m_objects, [&](const auto& object) { return object.element == element && object.hidden; });
}

void CCtrlFrameMgr::SetObjectPriority(IYWElement* element, int priority) {
    if (ManagedObject* object = Find(element)) object->priority = priority;
}

int CCtrlFrameMgr::GetManagedObjectsWidth(const std::vector<IYWElement*>& excluded, bool withDropped) const {
    int width = 0;
    for (const ManagedObject& object : m_objects) {
        if (object.hidden || std::count(excluded.begin(), excluded.end(), object.element.Get())) continue;
        if (withDropped || !IsHidden(object.element)) width += object.Width();
    }
    return width;
}

void CCtrlFrameMgr::AdjustFrame(int width) {
    if (m_objects.empty()) LogError(L"m_vecSpManagedObject is empty");
    if (width < 1) return;
    // First, because it may change sizes and priorities.
    for (const ManagedObject& object : m_objects)
        if (object.apply && !object.hidden) object.apply(false);

    std::map<int, int> widths;  // of the elements of each priority
    for (const ManagedObject& object : m_objects)
        if (!object.hidden) widths[object.priority] += object.Width();

    m_firstDropped = std::numeric_limits<int>::max();
    int total = 0;
    for (const auto& [priority, groupWidth] : widths) {
        total += groupWidth;
        if (total <= width) continue;
        m_firstDropped = priority;
        break;
    }
    for (const ManagedObject& object : m_objects) {
        const bool fits = object.priority < m_firstDropped;
        if (object.apply) {
            if (!fits) object.apply(true);
        } else if (fits ? !object.hidden : object.priority != 0) {
            object.element->SetHidden(!fits);
        }
    }
}
