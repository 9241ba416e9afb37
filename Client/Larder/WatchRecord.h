// Where the user stopped watching.
#pragma once

#include "Windows/Text.h"

#include <optional>

struct WatchRecord {
    CString vid;
    int position = 0;  // seconds
};

struct IWatchHistory : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Larder.dll";
    static constexpr IID Iid = "{59A80C3B-A64D-4174-8503-E0AA0C1F3C2B}"_guid;
    static constexpr CLSID ClassId = "{894C2E33-9389-4948-A655-F408CE74A04E}"_guid;

    // A programme has one record, which may be that of another episode.
    virtual std::optional<WatchRecord> GetWatchRecord(const wchar_t* cid, const wchar_t* vid) = 0;
};

namespace Standin {
void SetWatchRecord(const CString& cid, WatchRecord record);  // the media control does so as it plays
}
