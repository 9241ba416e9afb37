// The videos that the user downloads. Nothing is fetched here: a test or a scene says how far each one is.
#pragma once

#include "Windows/Text.h"

// What the events of the manager carry, as its IDispatch; it has no id of its own.
struct IVideoDownloadTask : IDispatch {
    virtual HRESULT GetId(BSTR* id) = 0;  // may be empty
};

// There are two classes, with events of their own and the same tasks.
struct IVideoDownloadManager : virtual IUnknown {
    static constexpr const wchar_t* Library = L"ZelvanDownload.dll";
    static constexpr IID Iid = "{BBFF814A-9136-475C-B9B7-CAFB9A331EFE}"_guid;
    static constexpr CLSID OldClassId = "{AD903981-47E5-4C3A-996F-CDECBDF0CA61}"_guid;
    static constexpr CLSID NewClassId = "{5A50A5E5-42B6-48F2-BFF7-33AF71F8B391}"_guid;

    // 1 paused; 2, 4, 8, 9 queued; 3, 5 downloading; 6 completed; 7 error; any other: no such download.
    virtual HRESULT GetStatus(const wchar_t* taskId, int* code) = 0;
};

namespace business {
CLSID GetWorkingDownloadManagerClsid();  // the new one while the answer "UseNewDownloadManager" is true
}

namespace Standin {
void SetVideoDownloadStatus(const CString& taskId, int code);  // tells the listeners of both classes
}
