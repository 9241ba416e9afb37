// Pictures from the network, kept in a folder of the client.
#pragma once

#include "Windows/Text.h"

struct IPicDataCallback {
    // An empty file: the picture could not be fetched, or nobody could show it.
    virtual void OnGetPicDataFinished(const CString& url, const CString& file) = 0;

protected:
    ~IPicDataCallback() = default;
};

struct IPictureData : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Larder.dll";
    static constexpr IID Iid = "{EA5257DD-191A-428D-BCA9-F35A6639E5B3}"_guid;
    static constexpr CLSID ClassId = "{0D0CCA30-EF82-485F-93E6-891DF7F72223}"_guid;

    // True: the callback follows later. False: `file` is the picture on disk, or empty when it cannot be fetched.
    virtual bool FetchPicture(const CString& url, IPicDataCallback* callback, CString* file) = 0;
    virtual void StopCallbacks(IPicDataCallback* callback) = 0;
};
