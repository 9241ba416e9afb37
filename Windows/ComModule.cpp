#include "Windows/ComModule.h"

#include "Windows/Files.h"
#include "Windows/Process.h"
#include "Windows/Text.h"

#include <algorithm>

namespace {

// What an outer object holds of the object inside it. The object's own interfaces answer for the outer one.
class AggregatedObject final : public IUnknownImpl<IUnknown> {
public:
    AggregatedObject(CComObjectRoot* object, IUnknown* outer) : m_object(object) { object->SetOuterUnknown(outer); }
    HRESULT QueryInterface(REFIID iid, void** out) override {
        return iid == IUnknown::Iid ? IUnknownImpl::QueryInterface(iid, out) : m_object->FindOwnInterface(iid, out);
    }

private:
    const std::unique_ptr<CComObjectRoot> m_object;
};

std::wstring GuidText(const GUID& id) {
    const uint8_t* tail = id.data4;
    return FormatText(L"{%08X-%04X-%04X-%02X%02X-%02X%02X%02X%02X%02X%02X}", id.data1, id.data2, id.data3, tail[0], tail[1],
                      tail[2], tail[3], tail[4], tail[5], tail[6], tail[7]);
}

struct RegistryRow {
    std::wstring key;  // below the class root
    const wchar_t* name{};
    std::wstring text;
};

LONG Write(const RegistryRow& row) {
    HKEY key{};
    LONG result = RegCreateKeyExW(HKEY_CLASSES_ROOT, row.key.c_str(), 0, nullptr, 0, KEY_WRITE, nullptr, &key, nullptr);
    if (result != ERROR_SUCCESS) return result;
    const auto size = static_cast<DWORD>((row.text.size() + 1) * sizeof(wchar_t));
    result = RegSetValueExW(key, row.name, 0, REG_SZ, reinterpret_cast<const BYTE*>(row.text.c_str()), size);
    RegCloseKey(key);
    return result;
}

HRESULT ResultOf(LONG error) {
    return error == ERROR_SUCCESS ? S_OK : static_cast<HRESULT>(0x80070000 | static_cast<DWORD>(error));
}

// A key that is not there is no failure.
HRESULT Remove(const std::wstring& key) {
    const LONG error = RegDeleteTreeW(HKEY_CLASSES_ROOT, key.c_str());
    return error == ERROR_FILE_NOT_FOUND ? S_OK : ResultOf(error);
}

std::wstring VersionIndependent(const wchar_t* progId) {
    const std::wstring text = progId;
    return text.substr(0, text.rfind(L'.'));
}

std::wstring ClassKey(const ObjectMapEntry& entry) {
    return L"CLSID\\" + GuidText(entry.clsid);
}

}  // namespace

class CAtlDllModule::Factory final : public IUnknownImpl<IClassFactory> {
public:
    Factory(const ObjectMapEntry& entry, std::atomic<LONG>& locks) : m_class(entry), m_locks(locks) {}

    HRESULT CreateInstance(IUnknown* outer, REFIID iid, void** out) override {
        if (!out) return E_POINTER;
        *out = nullptr;
        if (outer && (m_class.makeSingleton || iid != IUnknown::Iid)) return CLASS_E_NOAGGREGATION;
        if (m_class.makeSingleton) {
            if (!m_shared) m_shared = m_class.makeSingleton();
            return m_shared->QueryInterface(iid, out);
        }
        CComObjectRoot* const object = m_class.make();
        object->LockModule(m_locks);
        return outer ? MakeCounted<AggregatedObject>(object, outer)->QueryInterface(iid, out)
                     : CComPtr<CComObjectRoot>(object)->QueryInterface(iid, out);
    }
    HRESULT LockServer(BOOL lock) override {
        m_locks += lock ? 1 : -1;
        return S_OK;
    }

    bool IsSharedObjectInUse() const {
        if (!m_shared) return false;
        m_shared->AddRef();
        return m_shared->Release() > 1;
    }

private:
    const ObjectMapEntry& m_class;
    std::atomic<LONG>& m_locks;
    CComPtr<IUnknown> m_shared;
};

CAtlDllModule::CAtlDllModule(const Identity& identity, std::vector<ObjectMapEntry> classes)
    : m_identity(identity), m_classes(std::move(classes)) {
    for (const ObjectMapEntry& entry : m_classes) m_factories.push_back(MakeCounted<Factory>(entry, m_locks));
}

CAtlDllModule::~CAtlDllModule() = default;

LONG CAtlDllModule::GetLockCount() const {
    return m_locks + static_cast<LONG>(std::ranges::count_if(
                         m_factories, [](const Factory* factory) { return factory->IsSharedObjectInUse(); }));
}

HRESULT CAtlDllModule::DllGetClassObject(REFCLSID clsid, REFIID iid, void** out) {
    if (!out) return E_POINTER;
    *out = nullptr;
    for (size_t i = 0; i < m_classes.size(); ++i)
        if (m_classes[i].clsid == clsid) return m_factories[i]->QueryInterface(iid, out);
    return CLASS_E_CLASSNOTAVAILABLE;
}

HRESULT CAtlDllModule::DllRegisterServer() {
    wchar_t path[MAX_PATH] = L"";
    GetModuleFileNameW(GetModuleHandleW(m_identity.fileName), path, MAX_PATH);
    const std::wstring library = GuidText(m_identity.libraryId);
    for (const ObjectMapEntry& entry : m_classes) {
        const auto& [progId, name, className, typeLibrary, threadingModel] = entry.registration;
        if (!progId) continue;
        const std::wstring general = VersionIndependent(progId), clsid = GuidText(entry.clsid), key = ClassKey(entry);
        const RegistryRow rows[] = {
            {progId, nullptr, name},
            {progId + std::wstring(L"\\CLSID"), nullptr, clsid},
            {general, nullptr, name},
            {general + L"\\CLSID", nullptr, clsid},
            {general + L"\\CurVer", nullptr, progId},
            {key, nullptr, className ? className : name},
            {key, L"AppID", GuidText(m_identity.applicationId)},
            {key + L"\\ProgID", nullptr, progId},
            {key + L"\\VersionIndependentProgID", nullptr, general},
            {key + L"\\Programmable", nullptr, L""},
            {key + L"\\InprocServer32", nullptr, path},
            {key + L"\\InprocServer32", L"ThreadingModel", threadingModel},
            {key + L"\\TypeLib", nullptr, typeLibrary ? typeLibrary : library},
        };
        if (const HRESULT removed = Remove(key); FAILED(removed)) return removed;  // nothing of an older version stays
        for (const RegistryRow& row : rows)
            if (const HRESULT written = ResultOf(Write(row)); FAILED(written)) return written;
    }
    return S_OK;
}

HRESULT CAtlDllModule::DllUnregisterServer() {
    HRESULT result = S_OK;
    for (const ObjectMapEntry& entry : m_classes) {
        const wchar_t* const progId = entry.registration.progId;
        if (!progId) continue;
        for (const std::wstring& key : {std::wstring(progId), VersionIndependent(progId), ClassKey(entry)}) {
            const HRESULT removed = Remove(key);
            if (SUCCEEDED(result)) result = removed;
        }
    }
    return result;
}
