/*
 * Keeps the shared values in a map inside one object for all callers. A missing key is no error:
 * `GetValue` succeeds and hands out null.
 */
#include "Client/Plexa/Storage.h"

#include "Client/Plexa/Plexa.h"
#include "Client/SharedObject.h"

namespace {

class Storage final : public IUnknownImpl<IPXStorage> {
public:
    HRESULT GetValue(const char* key, char** value) override {
        if (!key || !value) return E_POINTER;
        const auto found = m_values.find(key);
        *value = found == m_values.end() ? nullptr : PXAllocUtf8String(found->second.c_str());
        return S_OK;
    }
    HRESULT SetValue(const char* key, const char* value) override {
        // Null is refused, so a key once set can be overwritten but not removed.
        if (!key || !value) return E_POINTER;
        m_values[key] = value;
        return S_OK;
    }

private:
    std::map<std::string, std::string> m_values;
};

}  // namespace

CComPtr<IPXStorage> business::GetStorage() {
    return GetZPXPlexa() ? &SharedObject<Storage>() : nullptr;
}
