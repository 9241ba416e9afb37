// Keeps what the detail page knows about the video for the player and the next-video tip.
#pragma once

#include "Windows/Com.h"

struct IPlayerPageDetailInfoMgr : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Larder.dll";
    static constexpr IID Iid = "{CF7203FD-2C67-48BB-A99B-72E157CBBF51}"_guid;
    static constexpr CLSID ClassId = "{D3D8B1E8-2294-4B57-AF24-43ADF709CC43}"_guid;
    static constexpr IID EventIid = "{3B65D4E9-0747-4434-8A81-4A8D73B90614}"_guid;

    // Its listeners get the six values, and the media control plays it next.
    virtual HRESULT SetNextVideo(const wchar_t* playerKey, const wchar_t* cid, const wchar_t* vid, const wchar_t* title,
                                 const wchar_t* pictureUrl, const wchar_t* task) = 0;
    virtual HRESULT GetPreviousVid(const wchar_t* playerKey, BSTR* vid) = 0;  // empty: there was none
    virtual HRESULT SetLoadingTime(const wchar_t* playerKey, int milliseconds) = 0;
    virtual HRESULT SetVideoDetail(const wchar_t* json) = 0;
    virtual HRESULT SetPureVersion(const wchar_t* playerKey, const wchar_t* vid, int pure) = 0;
    virtual HRESULT SetPlayerTitle(const wchar_t* title) = 0;
    virtual HRESULT SetVideoDetailTitle(const wchar_t* title) = 0;
    virtual HRESULT UseBackupPlayerTitle() = 0;  // back to the video's own
};
