// The page engine, which runs script pages inside frames. All on the user-interface thread; texts are UTF-8.
#pragma once

#include "Client/Plexa/Texts.h"
#include "Windows/Com.h"

struct IV8Function;
struct IYWElement;
struct IYWFrame;

// Who gets a value from a call releases it. Who passes one in keeps it; null stands for the script's null.
struct IZPXJsValue {
    virtual bool IsBool() = 0;
    virtual bool IsNumber() = 0;
    virtual bool IsString() = 0;
    virtual bool IsObject() = 0;
    virtual bool IsArray() = 0;
    virtual bool IsFunction() = 0;

    virtual bool ToBool() = 0;
    virtual int ToInt() = 0;
    virtual double ToDouble() = 0;
    virtual void GetUtf8(char** text) = 0;  // of any kind of value; freed with PXFreeUtf8String

    virtual int Length() = 0;
    virtual IZPXJsValue* GetAt(int index) = 0;
    virtual void SetAt(int index, IZPXJsValue* value) = 0;  // grows the array
    virtual IZPXJsValue* GetValue(const char* name) = 0;
    virtual void SetValue(const char* name, IZPXJsValue* value) = 0;
    virtual void SetV8Function(const char* name, IV8Function* function) = 0;
    virtual IZPXJsValue* CallValue(IZPXJsValue** values, int count) = 0;  // does nothing once the function's page has ended

    virtual IZPXJsValue* Duplicate() = 0;
    virtual void Release() = 0;

protected:
    ~IZPXJsValue() = default;
};

struct IZPXJsContext {
    virtual IZPXJsValue* NewArray() = 0;
    virtual IZPXJsValue* NewObject() = 0;
    virtual IZPXJsValue* NewString(const char* text) = 0;
    virtual IZPXJsValue* NewBool(bool value) = 0;
    virtual IZPXJsValue* NewNumber(double value) = 0;
    virtual IZPXJsValue* NewInt(int value) = 0;
    virtual bool IsValid() = 0;  // until the page is closed or starts again

protected:
    ~IZPXJsContext() = default;
};

// A native function. The engine owns the result.
struct IV8Function : virtual IUnknown {
    static constexpr IID Iid = "{32F6A054-4A30-48E9-9B78-D1DAB01F4241}"_guid;
    virtual IZPXJsValue* Invoke(IZPXJsContext* context, IZPXJsValue* arguments) = 0;
};

struct IZPXJSHandlerProtocol : virtual IUnknown {
    static constexpr IID Iid = "{8EE46AC1-90EB-450D-AB9B-4201345FB6C7}"_guid;
    virtual void OnRegisterHandler(IZPXJsValue* bridge) = 0;
};

struct IZPXPageContext : virtual IUnknown {
    static constexpr IID Iid = "{C47A0E19-5B3D-4F62-8E94-71D0B6A2F358}"_guid;
    virtual IZPXJsValue* CallFunction(const char* name, IZPXJsValue** values, int count) = 0;  // null for a missing function
    // Makes a new, empty bridge object and hands it to the protocol before it returns.
    virtual HRESULT RegisterJSHandler(IZPXJSHandlerProtocol* handler, const char* bridgeName) = 0;
    virtual IZPXJsContext* GetJsContext() = 0;  // borrowed; null when the page is closed
    virtual HRESULT Reload(const char* rootUrl, const char* entry) = 0;
    virtual HRESULT GetView(IYWElement** view) = 0;  // shows the page inside its host frame
    virtual HRESULT ClosePage() = 0;                 // fires nothing
};

// Loads and reloads are answered later, from the main loop. Code 0 is success.
struct IPXLoadPageCallback : virtual IUnknown {
    static constexpr IID Iid = "{13A885FA-4690-4848-850D-4FC1530F3B74}"_guid;
    virtual void OnPageLoaded(IZPXPageContext* page, int errorCode) = 0;
    virtual void OnPageReleased(IZPXPageContext* page) = 0;  // the engine itself has dropped it
    virtual void OnPageReloaded(IZPXPageContext* page, int errorCode) = 0;
};

struct IZPXAppDelegate : virtual IUnknown {
    static constexpr IID Iid = "{0056A59F-EBF2-43D2-8F07-08147596E0F8}"_guid;
    virtual void OnPageLoaded(IZPXPageContext* page, int errorCode, IUnknown* userData) = 0;
    virtual void OnPageReleased(IZPXPageContext* page) = 0;
    virtual void OnQueryPageInfo(IZPXPageContext* page, char** rootUrl, char** entry) = 0;  // the engine frees both
    virtual void OnPageReloaded(IZPXPageContext* page, int errorCode) = 0;
};

// Pages that start again together.
struct IZPXApp : virtual IUnknown {
    static constexpr IID Iid = "{8D25F7B4-0C61-49AE-A3D8-5E92C17B604F}"_guid;
    virtual HRESULT LoadPage(const char* rootUrl, const char* entry, IYWFrame* host, IUnknown* userData) = 0;
    virtual HRESULT Relaunch() = 0;
};

struct IZPXPlexa : virtual IUnknown {
    static constexpr const wchar_t* Library = L"PXBase.dll";
    static constexpr IID Iid = "{3F90C6D1-7E48-4B25-9A0C-E61B54D8273A}"_guid;
    virtual HRESULT CreateApp(IZPXAppDelegate* delegate, IZPXApp** app) = 0;
    virtual HRESULT LoadPage(const char* rootUrl, const char* entry, IYWFrame* host, IPXLoadPageCallback* callback) = 0;
};

namespace business {

CComPtr<IZPXPlexa> GetZPXPlexa();  // empty while its library is missing
void ReportZelvanPXLoad(const wchar_t* componentId, bool success, int version, const wchar_t* text);

}  // namespace business
