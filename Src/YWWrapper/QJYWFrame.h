#pragma once

#include "Src/YWWrapper/QJYWElement.h"

// A frame of a window: one that the window's layout built, or one of its own that it takes out of the window at its end.
class CQJYWFrame : public CQJYWElement<IYWFrame> {
public:
    using CQJYWElement::CQJYWElement;
    ~CQJYWFrame() { RemoveOwnFrame(); }

    bool Attach(IYWElement* parent, const wchar_t* name);
    bool CreateFromLayout(IYWElement* parent, const ElementLayout& layout);
    bool CreateChild(IYWElement* parent, const RECT& rect);  // an empty one
    void Destroy();                                          // takes the frame out of the window, whoever built it

    void AddChild(IYWElement* child, int position = 0);  // a child of another parent moves; below 0: last
    void RemoveChild(IYWElement* child);
    void DestroyChildren();

    bool IsVisible() const { return IsShown(); }
    void SetRect(const RECT& rect);  // layout units in the parent

private:
    void RemoveOwnFrame();

    bool m_ownsFrame = false;
};
