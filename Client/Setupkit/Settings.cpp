/*
 * Serves settings from the core library's configuration through one shared object, and fires event
 * 1 on that same object when a setting changes, so every listener hears it.
 */
#include "Client/Setupkit/Settings.h"

#include "Client/Setupkit/Control.h"
#include "Client/SharedObject.h"
#include "Client/Viduvade/TestPicture.h"
#include "Windows/Events.h"

namespace {

class Settings final : public EventSource, public IUnknownImpl<ISettings> {
public:
    Settings() : EventSource(EventIid) {}
    // Adds the connection point container, through which listeners reach the events.
    HRESULT QueryInterface(REFIID iid, void** out) override {
        return FindInterface<ISettings, IConnectionPointContainer>(this, iid, out);
    }
    HRESULT GetConfigInt(const wchar_t* section, const wchar_t* key, int* value, ConfigStore store) override {
        // The present `*value` serves as the default, so null must be ruled out before `GiveValue`
        // could do it. The leading `::` avoids calling this method itself.
        return value ? GiveValue(::GetConfigInt(section, key, *value, store), value) : E_POINTER;
    }
    HRESULT GetConfigString(const wchar_t* section, const wchar_t* key, BSTR* value) override {
        return GiveText(::GetConfigString(section, key, L""), value);
    }
};

const bool registered =
    (Standin::RegisterModule(ISettings::Library, {}, {{ISettings::ClassId, GiveSharedObject<Settings>}}), true);

}  // namespace

void Standin::TellSettingChanged(const wchar_t* key) {
    if (std::wstring_view(key) == L"brightness") RepaintVideo();
    SharedObject<Settings>().FireEvent(1, {key});
}
