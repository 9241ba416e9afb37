// Pictures from the network, kept in a folder of the client.
#pragma once

#include "Windows/Text.h"

struct IPicDataCallback {
    // An empty file: the picture could not be fetched, or nobody could show it.
    virtual void OnGetPicDataFinished(int a, const wchar_t* url, const wchar_t* file, int b) = 0;

protected:
    ~IPicDataCallback() = default;
};

struct IPictureData : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Larder.dll";
    static constexpr IID Iid = "{EA5257DD-191A-428D-BCA9-F35A6639E5B3}"_guid;
    static constexpr CLSID ClassId = "{0D0CCA30-EF82-485F-93E6-891DF7F72223}"_guid;

    static constexpr int kFetching = 1;
    // With the status kFetching the callback follows later. Else `path` is the picture on disk, or empty when it cannot be
    // fetched. Callers give 0 for the others.
    virtual HRESULT FetchPicture(int a, const wchar_t* url, IPicDataCallback* callback, int* status, BSTR* path, int b,
                                 int c) = 0;
    virtual HRESULT StopCallbacks(IPicDataCallback* callback) = 0;
};
