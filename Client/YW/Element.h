// The element that all others build on: its place in the tree, its size rules, listeners, looks and state.
//
// A new kind of control derives from it and overrides what it does itself, mostly MeasureContent, Paint and HandleMessage.
#pragma once

#include "Client/YW/Interfaces.h"
#include "Client/YW/Painter.h"
#include "Windows/ComObject.h"

#include <string>
#include <vector>

class WindowElement;

class Element : public CComObjectRoot, public virtual IYWControl {
public:
    Element();
    ~Element() override;

    HRESULT FindOwnInterface(REFIID iid, void** out) override;

    // Everything of IYWElement, IYWFrame and IYWControl.

    // For controls. Sizes are layout units.

    // Natural size of what the element itself shows, without padding and children; -1 = not given.
    virtual SIZE MeasureContent(LONG cx, LONG cy);
    // Gives the children their rectangles inside `area`; panels have their own rules.
    virtual void PlaceChildren(const RECT& area);
    // Draws between the background and the children.
    virtual void Paint(Painter& painter);
    // Whether it is a target of the mouse without cursor, tooltip and listeners.
    virtual bool HasOwnInput() const;
};
