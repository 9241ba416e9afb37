// The system's property sheet, with one page of read-only texts.
#pragma once

#include "Windows/Text.h"

#include <vector>

struct SheetControl {
    enum Kind { Icon, Label, Box, WrappingBox, Separator };
    Kind kind;
    int id;                   // a box is found as "control" and its id
    int x, y, width, height;  // dialog units
    CString text{};
};

struct PropertySheetRecord {
    CString caption, pageTitle;
    SIZE pageSize;  // dialog units
    std::vector<SheetControl> controls;
};

// Modal; returns when the user has closed it.
INT_PTR ShowPropertySheet(HWND parent, const PropertySheetRecord& sheet);
