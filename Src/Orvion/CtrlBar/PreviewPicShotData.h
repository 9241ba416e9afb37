// Where the thumbnails of a video are: in sheets, each a grid of pictures that were taken at a fixed interval.
#pragma once

#include "Windows/Text.h"

#include <vector>

struct PreviewPicShotInfo {
    int interval;  // seconds
    int columns, rows;
    CString urlPrefix, linkId, fileName;

    CString BuildSheetUrl(int second) const;
    POINT FindCell(int second) const;  // column and row in its sheet
};

// The formats that a description offers, the coarsest first; none for a text that is no usable description.
std::vector<PreviewPicShotInfo> GetPreviewPicShotData(const CString& description);
