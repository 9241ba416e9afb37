// Hidden videos: other views of single scenes, which the full video leads to. While one of them plays, the manager still
// lists those of its full video.
#pragma once

#include "Windows/Text.h"

#include <optional>
#include <vector>

struct HideHighlight303Point {
    int start, end, total;  // seconds; the total is that of the full video
    struct Item {
        CString text, vid;
    };
    std::vector<Item> items;
};

struct HideHighlight303VideoItem {
    CString title, pictureUrl, vid;
    int playTime;  // seconds
};

struct IHideHighlight303Mgr {
    virtual int GetCount() = 0;
    virtual std::optional<HideHighlight303Point> GetPoint(int index) = 0;
    virtual std::optional<HideHighlight303VideoItem> GetItem(int index) = 0;
    virtual void SetReturnUrl(const wchar_t* url) = 0;  // leads back to the full video
    virtual CString GetFullVideoLaunchText() = 0;       // may be empty
    virtual bool IsHideHighlightVid(const wchar_t* vid) = 0;
    virtual bool MustDisableButtons() = 0;  // a hidden video plays: no favourite, chasing, share or download

protected:
    ~IHideHighlight303Mgr() = default;
};

// Export "GetHideHighlight303Mgr" of "Streamhost.dll".
using GetHideHighlight303MgrExport = IHideHighlight303Mgr*();

namespace Standin {

struct HiddenVideo {
    int start = 0, end = 0;  // of its scene in the full video, in seconds
    CString vid{}, title{}, pictureUrl{};
};
bool IsHiddenVideo(const CString& vid);

}  // namespace Standin
