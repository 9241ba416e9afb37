#pragma once

#include "Client/YW/Interfaces.h"

#include <functional>
#include <limits>
#include <vector>

// Fits the elements of a one-row bar into the bar's width. Elements of one priority are shown or hidden together; those
// with the lowest value stay longest, and 0 stays always.
class CCtrlFrameMgr {
public:
    // An element that is hidden now counts as hidden by its owner. With callbacks the owner hides or shows the element, or
    // tells its width, itself; `apply` may change the element's priority.
    void AddManagedObject(IYWElement* element, int priority, std::function<void(bool hide)> apply = {},
                          std::function<int()> getWidth = {});
    // The owner's own wish, which holds however wide the bar is. Fit again afterwards.
    void SetObjectHidden(IYWElement* element, bool hidden);
    bool IsObjectHidden(IYWElement* element) const;
    void SetObjectPriority(IYWElement* element, int priority);
    // Of the elements that their owner does not hide; `withDropped` counts those too that did not fit.
    int GetManagedObjectsWidth(const std::vector<IYWElement*>& excluded, bool withDropped) const;

    void AdjustFrame(int width);
    int GetFirstDropped() const { return m_firstDropped; }  // the lowest priority that did not fit then

private:
    struct ManagedObject {
        CComPtr<IYWElement> element;
        int priority;
        bool hidden;
        std::function<void(bool hide)> apply;
        std::function<int()> getWidth;

        int Width() const;
    };
    ManagedObject* Find(IYWElement* element);

    std::vector<ManagedObject> m_objects;
    int m_firstDropped = std::numeric_limits<int>::max();
};
