#include "Src/Include/Services/ProcessObjectRegistry.h"

#include "Windows/Files.h"
#include "Windows/Process.h"

void** GetProcessObjectRegistry() {
    const std::wstring name = FormatText(L"%s_%ld", L"{3E180BF6-4481-45EA-8E17-CEDCB6414907}", GetCurrentProcessId());
    if (const HANDLE published = OpenFileMappingW(FILE_MAP_ALL_ACCESS, FALSE, name.c_str())) {
        void** const address = static_cast<void**>(MapViewOfFile(published, FILE_MAP_ALL_ACCESS, 0, 0, sizeof(void*)));
        void** const places = address ? static_cast<void**>(*address) : nullptr;
        UnmapViewOfFile(address);
        CloseHandle(published);
        return places;
    }
    // Both outlive this library: the places, and the mapping with its name.
    void** const places = new void*[4]{};
    const HANDLE mapping = CreateFileMappingW(INVALID_HANDLE_VALUE, nullptr, PAGE_READWRITE, 0, sizeof(void*), name.c_str());
    if (void** const address = static_cast<void**>(MapViewOfFile(mapping, FILE_MAP_ALL_ACCESS, 0, 0, sizeof(void*)))) {
        *address = places;
    }
    return places;
}

IDataReport* GetDataReport() {
    static void** const places = GetProcessObjectRegistry();
    return places ? static_cast<IDataReport*>(places[1]) : nullptr;
}
