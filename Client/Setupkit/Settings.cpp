#include "Client/Setupkit/Settings.h"

#include "Client/Corva/Corva.h"
#include "Client/SharedObject.h"

namespace {

class Settings final : public IUnknownImpl<ISettings> {
public:
    HRESULT GetConfigInt(const wchar_t* section, const wchar_t* key, int* value) override {
        return value ? GiveValue(::GetConfigInt(section, key, *value), value) : E_POINTER;
    }
    HRESULT GetConfigString(const wchar_t* section, const wchar_t* key, BSTR* value) override {
        return GiveText(::GetConfigString(section, key, L""), value);
    }
};

const bool registered =
    (Standin::RegisterModule(ISettings::Library, {}, {{ISettings::ClassId, GiveSharedObject<Settings>}}), true);

}  // namespace
