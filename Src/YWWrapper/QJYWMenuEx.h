#pragma once

#include "Client/YW/Interfaces.h"
#include "Windows/Text.h"

// A popup menu for one showing: fill it, show it and get the choice.
class CQJYWMenuEx {
public:
    struct Item {
        const wchar_t* name;
        const wchar_t* text = nullptr;  // null or empty: the name
        const wchar_t* icon = nullptr;
        bool enabled = true;
        bool checked = false;
    };

    // It stays above the parent's window and ends with it.
    explicit CQJYWMenuEx(IYWElement* parent, int minWidth = 0);
    ~CQJYWMenuEx();
    CQJYWMenuEx(const CQJYWMenuEx&) = delete;
    CQJYWMenuEx& operator=(const CQJYWMenuEx&) = delete;

    // A further menu belongs to this one from then on.
    void AppendItem(const Item& item, CQJYWMenuEx* subMenu = nullptr);
    void AppendSeparator();
    // Shows it at a point of the screen (pixels) until the user has chosen. The item's name; empty when it was closed.
    CString TrackPopupMenu(POINT point);
    static void CancelShown();  // ends the one that shows, if any, without a choice

private:
    CComPtr<IYWMenu> m_menu;
    bool m_isSubMenu = false;
};
