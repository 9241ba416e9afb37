#include "Windows/Process.h"

#include "Windows/ComObject.h"
#include "Windows/Files.h"
#include "Windows/Handles.h"
#include "Windows/Standin.h"
#include "Windows/Text.h"

#include <dlfcn.h>
#include <unistd.h>
#include <algorithm>
#include <cstring>
#include <filesystem>
#include <mutex>
#include <sstream>

namespace {

struct LessIgnoreCase {
    bool operator()(const std::wstring& a, const std::wstring& b) const { return CompareIgnoreCase(a.c_str(), b.c_str()) < 0; }
};

struct Library {
    std::wstring fileName;
    bool isPresent = false;
    void* file = nullptr;  // of a library that was opened from disk
    std::map<std::string, void*> exports;
    std::map<CLSID, Standin::ClassCreator> classes;
};

struct LibraryTable {
    std::mutex mutex;
    std::map<std::wstring, Library, LessIgnoreCase> libraries;  // one that is taken out keeps its row, as not present
    std::wstring folder;                                        // of the program; ends with a backslash
    Library program;
};

std::wstring FileNameOf(const wchar_t* path) {
    const std::wstring text = path ? path : L"";
    return text.substr(text.find_last_of(L"\\/") + 1);
}

void SetProgram(LibraryTable& table, std::wstring path) {
    std::replace(path.begin(), path.end(), L'/', L'\\');
    table.program.fileName = FileNameOf(path.c_str());
    table.folder = path.substr(0, path.size() - table.program.fileName.size());
}

LibraryTable& Libraries() {
    // Never destroyed, because objects that end with the process still ask for libraries.
    static LibraryTable& table = *[] {
        auto* made = new LibraryTable;
        SetProgram(*made, FromUtf8(std::filesystem::read_symlink("/proc/self/exe").native()));
        return made;
    }();
    return table;
}

HINSTANCE HandleOf(Library& library) {
    return reinterpret_cast<HINSTANCE>(&library);
}

// The table's lock is held.
Library* FindLibrary(HINSTANCE module) {
    for (auto& [name, library] : Libraries().libraries)
        if (HandleOf(library) == module && library.isPresent) return &library;
    return nullptr;
}

struct RegisteredClassFactory final : IUnknownImpl<IClassFactory> {
    explicit RegisteredClassFactory(Standin::ClassCreator create) : create(std::move(create)) {}
    HRESULT CreateInstance(IUnknown* outer, REFIID iid, void** out) override {
        if (!out) return E_POINTER;
        *out = nullptr;
        return outer ? CLASS_E_NOAGGREGATION : create(iid, out);
    }
    HRESULT LockServer(BOOL) override { return S_OK; }

    const Standin::ClassCreator create;
};

using GetClassObject = HRESULT (*)(REFCLSID clsid, REFIID iid, void** out);

// The DllGetClassObject of all libraries that registered classes.
HRESULT GetRegisteredClassObject(REFCLSID clsid, REFIID iid, void** out) {
    if (!out) return E_POINTER;
    *out = nullptr;
    LibraryTable& table = Libraries();
    Standin::ClassCreator create;
    {
        const std::lock_guard lock(table.mutex);
        for (const auto& [name, library] : table.libraries)
            if (const auto found = library.classes.find(clsid); found != library.classes.end()) create = found->second;
    }
    return create ? MakeCounted<RegisteredClassFactory>(std::move(create))->QueryInterface(iid, out) : CLASS_E_CLASSNOTAVAILABLE;
}

struct NamedMemory : HandleObject {
    explicit NamedMemory(size_t size) : bytes(size) {}
    std::vector<std::byte> bytes;
};

struct Event : HandleObject {
    Event(bool manualReset, bool isSignalled) : manualReset(manualReset), isSignalled(isSignalled) {}
    const bool manualReset;
    std::mutex mutex;
    bool isSignalled;
};

// Objects with a name are found as long as somebody has them open. `fresh` is used when there is none.
template <class T>
HANDLE OpenNamed(const wchar_t* name, std::shared_ptr<T> fresh = nullptr) {
    static std::mutex mutex;
    static auto& objects = *new std::map<std::wstring, std::weak_ptr<T>>;
    std::shared_ptr<T> object = std::move(fresh);
    if (name && *name) {
        const std::lock_guard lock(mutex);
        std::weak_ptr<T>& known = objects[name];
        if (const std::shared_ptr<T> open = known.lock())
            object = open;
        else
            known = object;
    }
    return object ? AddHandle(object) : nullptr;
}

struct RegistryValue {
    DWORD type;
    std::vector<BYTE> data;
};

using RegistryValues = std::map<std::wstring, RegistryValue, LessIgnoreCase>;

struct RegistryKey : HandleObject {
    explicit RegistryKey(std::wstring path) : path(std::move(path)) {}
    const std::wstring path;
};

// By whole path, such as "\80000001\software".
std::map<std::wstring, RegistryValues, LessIgnoreCase>& Registry() {
    static std::map<std::wstring, RegistryValues, LessIgnoreCase> keys{
        {L"\\80000001\\Software\\Microsoft\\Windows\\CurrentVersion\\Run", {}},
        {L"\\80000002\\Software\\Microsoft\\Windows\\CurrentVersion\\Run", {}}};
    return keys;
}

// Every key on the way to `path`, the last one last; none for a dead root.
std::vector<std::wstring> KeysOnPath(HKEY root, const wchar_t* path) {
    std::wstring whole;
    if (root == HKEY_CLASSES_ROOT || root == HKEY_CURRENT_USER || root == HKEY_LOCAL_MACHINE)
        whole = FormatText(L"\\%x", root);
    else if (const auto key = FindHandle<RegistryKey>(root))
        whole = key->path;
    else
        return {};
    std::vector<std::wstring> keys{whole};
    std::wistringstream parts(path ? path : L"");
    for (std::wstring part; std::getline(parts, part, L'\\');)
        if (!part.empty()) keys.push_back(whole += L"\\" + part);
    return keys;
}

RegistryValues* FindValues(HKEY key) {
    const auto path = KeysOnPath(key, nullptr);
    const auto found = path.empty() ? Registry().end() : Registry().find(path.back());
    return found == Registry().end() ? nullptr : &found->second;
}

LONG OpenKey(const std::wstring& path, HKEY* key) {
    if (key) *key = static_cast<HKEY>(AddHandle(std::make_shared<RegistryKey>(path)));
    return ERROR_SUCCESS;
}

struct Version {
    DWORD major = 10, minor = 0, build = 19045;
} windowsVersion;

}  // namespace

void Standin::RegisterModule(const wchar_t* fileName, std::map<std::string, void*> exports,
                             std::map<CLSID, ClassCreator> classes) {
    const std::wstring name = FileNameOf(fileName);
    LibraryTable& table = Libraries();
    const std::lock_guard lock(table.mutex);
    Library& library = table.libraries[name];
    exports.merge(library.exports);
    classes.merge(library.classes);
    library = {.fileName = name, .isPresent = true, .exports = std::move(exports), .classes = std::move(classes)};
}

void Standin::UnregisterModule(const wchar_t* fileName) {
    LibraryTable& table = Libraries();
    const std::lock_guard lock(table.mutex);
    table.libraries[FileNameOf(fileName)] = {};
}

HRESULT Standin::CreateFromModule(const wchar_t* fileName, REFCLSID clsid, REFIID iid, void** out) {
    if (!out) return E_POINTER;
    *out = nullptr;
    const auto getClassObject = reinterpret_cast<GetClassObject>(GetProcAddress(LoadLibraryW(fileName), "DllGetClassObject"));
    if (!getClassObject) return E_FAIL;
    CComPtr<IClassFactory> factory;
    const HRESULT found = getClassObject(clsid, IClassFactory::Iid, factory.Out());
    return FAILED(found) ? found : factory->CreateInstance(nullptr, iid, out);
}

void Standin::SetProgramPath(const wchar_t* path) {
    LibraryTable& table = Libraries();
    const std::lock_guard lock(table.mutex);
    SetProgram(table, path);
}

HINSTANCE LoadLibraryW(const wchar_t* path) {
    const std::wstring name = FileNameOf(path);
    if (name.empty()) return nullptr;
    LibraryTable& table = Libraries();
    std::unique_lock lock(table.mutex);
    if (const auto found = table.libraries.find(name); found != table.libraries.end())
        return found->second.isPresent ? HandleOf(found->second) : nullptr;
    const std::wstring place = table.folder + name;
    lock.unlock();  // a library registers others while it is opened
    void* const file = dlopen(NativePath(place.c_str()).c_str(), RTLD_NOW);
    if (!file) return nullptr;
    lock.lock();
    Library& library = table.libraries[name];
    library.fileName = name;
    library.isPresent = true;
    library.file = file;
    return HandleOf(library);
}

HINSTANCE GetModuleHandleW(const wchar_t* name) {
    return name ? LoadLibraryW(name) : HandleOf(Libraries().program);
}

void* GetProcAddress(HINSTANCE module, const char* name) {
    if (!name) return nullptr;
    const std::lock_guard lock(Libraries().mutex);
    const Library* library = FindLibrary(module);
    if (!library) return nullptr;
    if (const auto found = library->exports.find(name); found != library->exports.end()) return found->second;
    if (library->file) return dlsym(library->file, name);
    const bool makesObjects = !library->classes.empty() && std::strcmp(name, "DllGetClassObject") == 0;
    return makesObjects ? reinterpret_cast<void*>(&GetRegisteredClassObject) : nullptr;
}

DWORD GetModuleFileNameW(HINSTANCE module, wchar_t* buffer, DWORD count) {
    LibraryTable& table = Libraries();
    const std::lock_guard lock(table.mutex);
    const bool isProgram = !module || module == HandleOf(table.program);
    const Library* library = isProgram ? &table.program : FindLibrary(module);
    if (!library || !buffer) return 0;
    const std::wstring path = table.folder + library->fileName;
    if (path.size() >= count) return 0;
    std::wcscpy(buffer, path.c_str());
    return static_cast<DWORD>(path.size());
}

void Standin::SetWindowsVersion(DWORD major, DWORD minor, DWORD build) {
    windowsVersion = {major, minor, build};
}

BOOL GetWindowsVersion(DWORD* major, DWORD* minor, DWORD* build) {
    if (major) *major = windowsVersion.major;
    if (minor) *minor = windowsVersion.minor;
    if (build) *build = windowsVersion.build;
    return windowsVersion.major != 0;
}

DWORD GetCurrentProcessId() {
    return static_cast<DWORD>(getpid());
}

HANDLE CreateFileMappingW(HANDLE, void*, DWORD, DWORD sizeHigh, DWORD sizeLow, const wchar_t* name) {
    const size_t size = size_t{sizeHigh} << 32 | sizeLow;
    return size ? OpenNamed(name, std::make_shared<NamedMemory>(size)) : nullptr;
}

HANDLE OpenFileMappingW(DWORD, BOOL, const wchar_t* name) {
    return OpenNamed<NamedMemory>(name);
}

void* MapViewOfFile(HANDLE mapping, DWORD, DWORD, DWORD, size_t) {
    const auto memory = FindHandle<NamedMemory>(mapping);
    return memory ? memory->bytes.data() : nullptr;
}

BOOL UnmapViewOfFile(const void* address) {
    return address != nullptr;
}

HANDLE CreateEventW(void*, BOOL manualReset, BOOL signalled, const wchar_t* name) {
    return OpenNamed(name, std::make_shared<Event>(manualReset, signalled));
}

HANDLE OpenEventW(DWORD, BOOL, const wchar_t* name) {
    return OpenNamed<Event>(name);
}

BOOL SetEvent(HANDLE handle) {
    const auto event = FindHandle<Event>(handle);
    if (!event) return FALSE;
    {
        const std::lock_guard lock(event->mutex);
        event->isSignalled = true;
    }
    Standin::WakeClockWaiters();
    return TRUE;
}

DWORD WaitForSingleObject(HANDLE handle, DWORD ms) {
    const auto event = FindHandle<Event>(handle);
    if (!event) return WAIT_FAILED;
    std::unique_lock lock(event->mutex);
    if (!Standin::WaitOnClock(lock, ms, [&] { return event->isSignalled; })) return WAIT_TIMEOUT;
    event->isSignalled = event->manualReset;
    return WAIT_OBJECT_0;
}

LONG RegCreateKeyExW(HKEY root, const wchar_t* path, DWORD, const wchar_t*, DWORD, DWORD, void*, HKEY* key, DWORD*) {
    const auto keys = KeysOnPath(root, path);
    if (keys.empty()) return ERROR_FILE_NOT_FOUND;
    for (const std::wstring& each : keys) Registry()[each];
    return OpenKey(keys.back(), key);
}

LONG RegOpenKeyExW(HKEY root, const wchar_t* path, DWORD, DWORD, HKEY* key) {
    if (key) *key = nullptr;
    const auto keys = KeysOnPath(root, path);
    return !keys.empty() && Registry().contains(keys.back()) ? OpenKey(keys.back(), key) : ERROR_FILE_NOT_FOUND;
}

LONG RegSetValueExW(HKEY key, const wchar_t* name, DWORD, DWORD type, const BYTE* data, DWORD size) {
    RegistryValues* values = FindValues(key);
    if (!values) return ERROR_FILE_NOT_FOUND;
    (*values)[name ? name : L""] = {type, {data, data + size}};
    return ERROR_SUCCESS;
}

LONG RegQueryValueExW(HKEY key, const wchar_t* name, DWORD*, DWORD* type, BYTE* data, DWORD* size) {
    const RegistryValues* values = FindValues(key);
    if (!values || !values->contains(name ? name : L"")) return ERROR_FILE_NOT_FOUND;
    const auto& [storedType, stored] = values->at(name ? name : L"");
    if (type) *type = storedType;
    const DWORD room = size ? std::exchange(*size, static_cast<DWORD>(stored.size())) : 0;
    if (!data) return ERROR_SUCCESS;
    if (room < stored.size()) return ERROR_MORE_DATA;
    std::copy(stored.begin(), stored.end(), data);
    return ERROR_SUCCESS;
}

LONG RegDeleteValueW(HKEY key, const wchar_t* name) {
    RegistryValues* values = FindValues(key);
    return values && values->erase(name ? name : L"") ? ERROR_SUCCESS : ERROR_FILE_NOT_FOUND;
}

LONG RegDeleteTreeW(HKEY root, const wchar_t* path) {
    const auto keys = KeysOnPath(root, path);
    if (keys.empty() || !Registry().contains(keys.back())) return ERROR_FILE_NOT_FOUND;
    const std::wstring below = keys.back() + L"\\";
    std::erase_if(Registry(), [&](const auto& entry) {
        return CompareIgnoreCase((entry.first + L"\\").substr(0, below.size()).c_str(), below.c_str()) == 0;
    });
    return ERROR_SUCCESS;
}

LONG RegCloseKey(HKEY key) {
    return CloseHandle(key) ? ERROR_SUCCESS : ERROR_FILE_NOT_FOUND;
}
