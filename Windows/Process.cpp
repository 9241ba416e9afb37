// The program and the table of its libraries.
#include "Windows/Process.h"

#include "Windows/ComObject.h"
#include "Windows/Files.h"
#include "Windows/LessIgnoreCase.h"
#include "Windows/Standin.h"
#include "Windows/Text.h"

#include <dlfcn.h>
#include <execinfo.h>
#include <unistd.h>
#include <algorithm>
#include <cstring>
#include <filesystem>
#include <mutex>

namespace {

// The address of this object is the module's handle. Rows of a std::map do not move when others
// are added, so handles last.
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
    const std::wstring_view text = path ? path : L"";
    // Without a separator the search gives npos, and adding one wraps to 0, which keeps the whole
    // text. Null and a path that ends in a separator give an empty name.
    return std::wstring(text.substr(text.find_last_of(L"\\/") + 1));
}

void SetProgram(LibraryTable& table, std::wstring path) {
    std::replace(path.begin(), path.end(), L'/', L'\\');
    table.program.fileName = FileNameOf(path.c_str());
    // The folder is what remains before the name: "/opt/app/run" becomes "\opt\app\" and "run".
    table.folder = path.substr(0, path.size() - table.program.fileName.size());
}

LibraryTable& Libraries() {
    // Never destroyed, because objects that end with the process still ask for libraries.
    static LibraryTable& table = *[] {
        auto* made = new LibraryTable;
        // Until SetProgramPath is called, the running executable counts as the program.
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
    // The handle is compared and not dereferenced, so a stale or invented one gives null. The
    // program has no row here and is not found either.
    for (auto& [name, library] : Libraries().libraries)
        if (HandleOf(library) == module && library.isPresent) return &library;
    return nullptr;
}

struct RegisteredClassFactory final : IUnknownImpl<IClassFactory> {
    explicit RegisteredClassFactory(Standin::ClassCreator create) : create(std::move(create)) {}
    HRESULT CreateInstance(IUnknown* outer, REFIID iid, void** out) override {
        if (!out) return E_POINTER;
        *out = nullptr;
        // The new object cannot become part of an outer one.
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
    // The creator is copied under the lock and runs after it is released. Creating an object may
    // load a library, which takes the same mutex and would block for ever.
    Standin::ClassCreator create;
    {
        const std::lock_guard lock(table.mutex);
        for (const auto& [name, library] : table.libraries)
            if (const auto found = library.classes.find(clsid); found != library.classes.end()) create = found->second;
    }
    // The factory's first reference ends with this statement; the caller keeps the one that
    // QueryInterface adds.
    return create ? MakeCounted<RegisteredClassFactory>(std::move(create))->QueryInterface(iid, out) : CLASS_E_CLASSNOTAVAILABLE;
}

}  // namespace

void Standin::RegisterModule(const wchar_t* fileName, std::map<std::string, void*> exports,
                             std::map<CLSID, ClassCreator> classes) {
    const std::wstring name = FileNameOf(fileName);
    LibraryTable& table = Libraries();
    const std::lock_guard lock(table.mutex);
    Library& library = table.libraries[name];
    // merge adds just the names that are missing. A new registration thus replaces entries of the
    // same name and keeps the others from before.
    exports.merge(library.exports);
    classes.merge(library.classes);
    // Assigning to the existing row keeps its address, and with it the handles already given out.
    library = {.fileName = name, .isPresent = true, .exports = std::move(exports), .classes = std::move(classes)};
}

void Standin::UnregisterModule(const wchar_t* fileName) {
    LibraryTable& table = Libraries();
    const std::lock_guard lock(table.mutex);
    // The row stays, marked as not present. LoadLibraryW then reports the library as missing
    // instead of looking for it on disk.
    table.libraries[FileNameOf(fileName)] = {};
}

HRESULT Standin::CreateFromModule(const wchar_t* fileName, REFCLSID clsid, REFIID iid, void** out) {
    if (!out) return E_POINTER;
    *out = nullptr;
    // A library that cannot be loaded gives a null module, for which GetProcAddress returns null,
    // so one check covers both failures. Registered classes and libraries from disk take the same
    // path.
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
    // A known row settles the answer without the disk, also when it says that the library is gone.
    if (const auto found = table.libraries.find(name); found != table.libraries.end())
        return found->second.isPresent ? HandleOf(found->second) : nullptr;
    const std::wstring place = table.folder + name;
    lock.unlock();  // a library registers others while it is opened
    void* const file = dlopen(NativePath(place.c_str()).c_str(), RTLD_NOW);
    // No row is made for a failure, so a later call tries the disk again.
    if (!file) return nullptr;
    lock.lock();
    // The row may exist by now, if the library registered itself while it was opened. Its members
    // are therefore set one by one, which keeps its exports and classes.
    Library& library = table.libraries[name];
    library.fileName = name;
    library.isPresent = true;
    library.file = file;
    return HandleOf(library);
}

HINSTANCE GetModuleHandleW(const wchar_t* name) {
    // Unlike a pure lookup, asking by name also opens a library that is not loaded yet.
    return name ? LoadLibraryW(name) : HandleOf(Libraries().program);
}

void* GetProcAddress(HINSTANCE module, const char* name) {
    if (!name) return nullptr;
    const std::lock_guard lock(Libraries().mutex);
    const Library* library = FindLibrary(module);
    if (!library) return nullptr;
    // Registered exports come first, so they can stand in for functions of a library from disk.
    // For such a library dlsym has the last word. Otherwise DllGetClassObject is supplied if
    // classes were registered.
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
    // Every library is reported in the program's folder, since the table keeps file names without
    // their paths.
    const std::wstring path = table.folder + library->fileName;
    // The closing null needs room, too: a path of 10 characters wants a count of 11. If it does
    // not fit, the buffer stays untouched.
    if (path.size() >= count) return 0;
    std::wcscpy(buffer, path.c_str());
    return static_cast<DWORD>(path.size());
}

WORD CaptureStackBackTrace(DWORD, DWORD count, void** callers, DWORD*) {
    return static_cast<WORD>(backtrace(callers, static_cast<int>(count)));
}

void* RtlPcToFileHeader(void* code, void** image) {
    dl_find_object found{};
    // Gives the start of the loaded file that contains the address. For an address outside of all
    // of them, both the result and *image are null.
    return *image = _dl_find_object(code, &found) == 0 ? found.dlfo_map_start : nullptr;
}

DWORD GetCurrentProcessId() {
    return static_cast<DWORD>(getpid());
}
