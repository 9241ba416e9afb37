// The highlights of the video that plays.
#pragma once

#include "Windows/Text.h"

#include <optional>

struct HighlightPoint {
    unsigned time, duration;  // milliseconds: of the point, and of the whole video
    CString title, pictureUrl;
};

struct IHighlight1408Mgr {
    virtual bool IsEnabled() = 0;
    virtual bool IsPreviewEnabled() = 0;  // the bubble may show
    virtual std::optional<HighlightPoint> GetPoint(int index) = 0;

protected:
    ~IHighlight1408Mgr() = default;
};

// Export "GetHighlight1408Mgr" of "Streamhost.dll".
using GetHighlight1408MgrExport = IHighlight1408Mgr*();

namespace Standin {

struct Highlight {
    int second = 0;
    CString title{}, pictureUrl{};
};

}  // namespace Standin
