// What web pages may ask of the client itself.
#pragma once

#include "Windows/Com.h"

struct IAppInfo : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Nexa.dll";
    static constexpr IID Iid = "{C909C68C-AD70-469E-8221-39EBF448912E}"_guid;
    static constexpr CLSID ClassId = "{D9EBCF5D-3F8F-4B6A-89BA-70577BE73C62}"_guid;

    virtual HRESULT GetVersion(int* version) = 0;
    virtual HRESULT GetVersionDescription(BSTR* text) = 0;
    virtual HRESULT OpenUrl(const wchar_t* url, int* result) = 0;  // an application address; 0 when it was accepted
    virtual HRESULT GetFacePath(BSTR* folder) = 0;                 // the users' pictures
    virtual HRESULT GetWebTemplatePath(BSTR* folder) = 0;
    virtual HRESULT LogIn() = 0;
    virtual HRESULT LogOut() = 0;
    virtual HRESULT GetDownloadCount(int* count) = 0;
    virtual HRESULT GetProtocolVersion(int* version) = 0;
    virtual HRESULT LogInWithPay(const wchar_t* text) = 0;
    virtual HRESULT LogInWithChirpaPay(const wchar_t* text) = 0;
};
