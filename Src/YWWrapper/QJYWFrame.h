#pragma once

#include "Src/YWWrapper/QJYWElement.h"

// A frame of a window: one that the window's layout built, or one of its own that it takes out of the window at its end.
class CQJYWFrame : public CQJYWElement<IYWFrame> {
public:
    ~CQJYWFrame() { RemoveOwnFrame(); }

    bool Attach(IYWElement* parent, const wchar_t* name);
    bool CreateFromLayout(IYWElement* parent, const ElementLayout& layout);
    void Destroy();  // takes the frame out of the window, whoever built it

    bool IsVisible() const;  // with all its parents and the window
    void SetRect(const RECT& rect);  // layout units in the parent

private:
    void RemoveOwnFrame();

    bool m_ownsFrame = false;
};
