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
    FontLayout font{};
};

// Null for an unknown name.
const Style* FindStyle(const wchar_t* name);
