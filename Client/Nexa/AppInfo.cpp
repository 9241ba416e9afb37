#include "Client/Nexa/AppInfo.h"

#include "Client/Corva/Corva.h"
#include "Client/Keyway/Control.h"
#include "Client/SharedObject.h"

using Standin::GetAnswer;
using Standin::Record;

namespace {

class AppInfo final : public IUnknownImpl<IAppInfo> {
public:
    HRESULT GetVersion(int* version) override { return GiveValue(GetAnswer(L"GetVersion", 1100), version); }
    HRESULT GetVersionDescription(BSTR* text) override {
        return GiveText(GetAnswer(L"GetVersionDescription", CString(L"11.0")), text);
    }
    HRESULT GetProtocolVersion(int* version) override { return GiveValue(GetAnswer(L"GetProtocolVersion", 3), version); }
    HRESULT GetDownloadCount(int* count) override { return GiveValue(GetAnswer(L"GetDownloadCount", 0), count); }
    HRESULT GetFacePath(BSTR* folder) override { return GiveText(GetAppDataPath() + L"Face\\", folder); }
    HRESULT GetWebTemplatePath(BSTR* folder) override { return GiveText(GetAppDataPath() + L"WebTemplate\\", folder); }
    HRESULT OpenUrl(const wchar_t* url, int* result) override { return OpenZelvan(url) ? GiveValue(0, result) : E_FAIL; }
    HRESULT LogIn() override { return Record(L"LogIn"), S_OK; }
    HRESULT LogOut() override { return Standin::LogOut(), S_OK; }
    HRESULT LogInWithPay(const wchar_t* text) override { return Record(L"LogInWithPay", {text}), S_OK; }
    HRESULT LogInWithChirpaPay(const wchar_t* text) override { return Record(L"LogInWithChirpaPay", {text}), S_OK; }
};

const bool registered = (Standin::RegisterModule(IAppInfo::Library, {}, {{IAppInfo::ClassId, GiveSharedObject<AppInfo>}}), true);

}  // namespace
