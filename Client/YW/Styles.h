// The looks that elements take by name.
#pragma once

#include "Client/YW/Layout.h"

struct Style {
    const wchar_t* name;
    // Buttons.
    FaceImages images{}, checkedImages{};
    FaceImages icons{}, checkedIcons{};
    SIZE size{};  // instead of the picture's own
    // Texts and buttons.
    DWORD textColor = 0;
    DWORD hoverColor = 0;  // of a button's text, or of a scroll bar's thumb
    FontLayout font{};
    // Scroll bars.
    DWORD thumbColor = 0;
    LONG thumbWidth = 0;
};

// Null for an unknown name.
const Style* FindStyle(const wchar_t* name);
