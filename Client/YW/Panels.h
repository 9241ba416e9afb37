// Frames that place their children by rules of their own.
#pragma once

#include "Client/YW/Element.h"
#include "Client/YW/ScrollBar.h"

// Children take their side one after the other, each from the room that is left.
class DockPanel final : public Element, public virtual IYWDockPanel {
public:
    HRESULT FindOwnInterface(REFIID iid, void** out) override;
    HRESULT SetDock(IYWElement* child, int side) override;

protected:
    SIZE MeasureChildren(LONG cx, LONG cy) override;
    void PlaceChildren(const RECT& area) override;
};

// Children follow one another. Those that fill their parent share what the others leave.
class StackPanel : public Element, public virtual IYWStackPanel {
public:
    HRESULT FindOwnInterface(REFIID iid, void** out) override;
    HRESULT SetOrientation(int mode) override;
    HRESULT SetSortProxy(StandsBefore standsBefore) override;
    HRESULT AddChild(IYWElement* child, int position) override;
    HRESULT LayoutNow() override;
    bool IsHorizontal() const { return m_orientation == Orientation::Horizontal; }

protected:
    SIZE MeasureChildren(LONG cx, LONG cy) override;
    void PlaceChildren(const RECT& area) override;

private:
    struct Row {
        std::vector<Element*> children;
        LONG height = 0;
    };
    std::vector<Row> BreakRows(LONG width) const;

    Orientation m_orientation = Orientation::Vertical;
    StandsBefore m_standsBefore;
};

// Shows one child, its content, and scrolls when that is larger: sideways when the content is a horizontal stack panel, else
// up and down, then with a bar while the pointer is inside.
class ScrollView final : public Element, public virtual IYWScrollView {
public:
    ScrollView();

    HRESULT FindOwnInterface(REFIID iid, void** out) override;
    HRESULT AddChild(IYWElement* child, int position) override;
    HRESULT ScrollTo(LONG x, LONG y) override;
    HRESULT GetScrollPos(POINT* offset) override { return Give(m_offset, offset); }
    HRESULT SetScrollBarStyle(const wchar_t* style) override { return m_bar->SetStyleName(style); }
    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override;

protected:
    SIZE MeasureChildren(LONG cx, LONG cy) override;
    void PlaceChildren(const RECT& area) override;

private:
    Element* Content() const;  // null while it is empty
    bool IsHorizontal() const;
    SIZE MeasureContentRoom(LONG cx, LONG cy) const;

    const CComPtr<ScrollBarElement> m_bar;
    POINT m_offset;
};
