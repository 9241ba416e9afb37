#pragma once

#include "Client/YW/Interfaces.h"
#include "Windows/Text.h"

// A popup menu for one showing: fill it, show it and get the choice.
class CQJYWMenuEx {
public:
    struct Item {
        const wchar_t* name;
        const wchar_t* text = nullptr;  // null: the name
        const wchar_t* icon = nullptr;
        bool enabled = true;
        bool checked = false;
    };

    explicit CQJYWMenuEx(int minWidth = 0);

    void AppendItem(const Item& item, CQJYWMenuEx* subMenu = nullptr);
    void AppendSeparator();
    // Shows it at a point of the screen (pixels) until the user has chosen. The item's name; empty when it was closed.
    CString TrackPopupMenu(POINT point);

private:
    CComPtr<IYWMenu> m_menu;
};
