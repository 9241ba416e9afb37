/*
 * Runs Win32 calls for modules, system version, named memory, events and the registry against
 * Standin, which supplies what they answer from. A test sets the stage through Standin or plain
 * Win32 calls, then compares what comes back. Order counts inside a test, because later checks
 * rely on handles that earlier lines opened, closed or took away. The event test alone runs a
 * second thread, and the clock it steers decides when that thread's waits run out.
 */
#include "Windows/ComObject.h"
#include "Windows/Files.h"
#include "Windows/Messages.h"
#include "Windows/Process.h"
#include "Windows/Standin.h"
#include "Windows/Text.h"

#include <gtest/gtest.h>
#include <filesystem>

namespace {

constexpr CLSID kThing = "{00000000-1111-2222-3333-444444444444}"_guid;

struct Thing final : IUnknownImpl<IDispatchImpl<IDispatch>> {};

int Double(int value) {
    return 2 * value;
}

TEST(Process, LibrariesAnswerByNameUntilTheyAreTakenAway) {
    Standin::SetProgramPath(L"C:/Client/client.exe");
    Standin::RegisterModule(L"Things.dll", {{"Double", reinterpret_cast<void*>(&Double)}},
                            {{kThing, [](REFIID iid, void** out) { return MakeCounted<Thing>()->QueryInterface(iid, out); }}});

    // Neither folder nor letter case counts, so this path finds the module registered as
    // Things.dll.
    const HINSTANCE library = LoadLibraryW(L"D:\\anywhere\\THINGS.dll");
    ASSERT_NE(library, nullptr);
    EXPECT_EQ(GetModuleHandleW(L"things.dll"), library);
    EXPECT_EQ(reinterpret_cast<int (*)(int)>(GetProcAddress(library, "Double"))(4), 8);
    EXPECT_EQ(GetProcAddress(library, "Triple"), nullptr);

    wchar_t path[MAX_PATH];
    // The count leaves out the closing null: ten characters of folder and ten of file name make
    // 20.
    EXPECT_EQ(GetModuleFileNameW(library, path, MAX_PATH), 20u);
    EXPECT_STREQ(path, L"C:\\Client\\Things.dll");
    EXPECT_EQ(GetModuleFileNameW(nullptr, path, MAX_PATH), 20u);
    EXPECT_STREQ(path, L"C:\\Client\\client.exe");
    // Twenty characters need 21 places with the closing null, so a buffer of 20 fails with 0.
    EXPECT_EQ(GetModuleFileNameW(GetModuleHandleW(nullptr), path, 20), 0u);

    CComPtr<IDispatch> object;
    EXPECT_EQ(Standin::CreateFromModule(L"Things.dll", kThing, IDispatch::Iid, object.Out()), S_OK);
    EXPECT_NE(object, nullptr);
    // object still holds the first instance here; after the failures it must be null, not the old
    // pointer.
    EXPECT_EQ(Standin::CreateFromModule(L"Things.dll", kThing, IClassFactory::Iid, object.Out()), E_NOINTERFACE);
    EXPECT_EQ(Standin::CreateFromModule(L"Things.dll", IID_NULL, IDispatch::Iid, object.Out()), CLASS_E_CLASSNOTAVAILABLE);
    EXPECT_EQ(object, nullptr);

    Standin::UnregisterModule(L"things.dll");
    EXPECT_EQ(LoadLibraryW(L"Things.dll"), nullptr);
    EXPECT_EQ(GetProcAddress(library, "Double"), nullptr);
    EXPECT_EQ(Standin::CreateFromModule(L"Things.dll", kThing, IDispatch::Iid, object.Out()), E_FAIL);
}

TEST(Process, ALibraryFileInTheProgramFolderAnswersLikeARegisteredOne) {
    // /proc/self/exe leads to the running test program, so the library is looked for in that
    // program's folder.
    Standin::SetProgramPath(FromUtf8(std::filesystem::canonical("/proc/self/exe").native()).c_str());
    const HINSTANCE library = LoadLibraryW(L"Orvion.dll");
    EXPECT_NE(GetProcAddress(library, "DllGetClassObject"), nullptr);
    EXPECT_EQ(GetModuleHandleW(L"orvion.dll"), library);
    EXPECT_EQ(LoadLibraryW(L"Missing.dll"), nullptr);
    EXPECT_EQ(LoadLibraryW(L""), nullptr);
}

TEST(Process, TheSystemHasAVersion) {
    DWORD major, minor, build;
    EXPECT_TRUE(GetWindowsVersion(&major, &minor, &build));
    EXPECT_EQ((std::array{major, minor, build}), (std::array<DWORD, 3>{10, 0, 19045}));
}

TEST(Process, NamedMemoryLivesWhileItIsOpen) {
    const auto open = [] { return OpenFileMappingW(FILE_MAP_ALL_ACCESS, FALSE, L"memory"); };
    EXPECT_EQ(open(), nullptr);
    const HANDLE first = CreateFileMappingW(INVALID_HANDLE_VALUE, nullptr, PAGE_READWRITE, 0, 8, L"memory");
    auto* number = static_cast<int64_t*>(MapViewOfFile(first, FILE_MAP_ALL_ACCESS, 0, 0, 0));
    // Fresh memory reads as 0, and the 5 written here is what the second handle must find.
    EXPECT_EQ(std::exchange(*number, 5), 0);
    const HANDLE second = open();
    CloseHandle(first);
    // The memory still lives through second, yet a closed handle can no longer map it.
    EXPECT_EQ(MapViewOfFile(first, FILE_MAP_ALL_ACCESS, 0, 0, 0), nullptr);
    EXPECT_EQ(*static_cast<int64_t*>(MapViewOfFile(second, FILE_MAP_ALL_ACCESS, 0, 0, 0)), 5);
    CloseHandle(second);
    EXPECT_EQ(open(), nullptr);
}

TEST(Process, EventsWakeWaitersAndRunOutByTheClock) {
    Standin::FreezeClock();
    // automatic starts unset and is reset by the wait that takes it; manual starts set and stays
    // so.
    const HANDLE automatic = CreateEventW(nullptr, FALSE, FALSE, L"EVENT_Loaded"), manual = CreateEventW(nullptr, TRUE, TRUE);
    std::atomic<int> woken = 0, late = 0;
    // Counts wakes until a wait of 100 runs out, then waits without limit.
    std::thread thread = StartThread([&] {
        while (WaitForSingleObject(automatic, 100) == WAIT_OBJECT_0) ++woken;
        ++late;
        EXPECT_EQ(WaitForSingleObject(automatic, INFINITE), WAIT_OBJECT_0);
    });
    Standin::AdvanceClock(99);
    EXPECT_TRUE(SetEvent(OpenEventW(2, FALSE, L"EVENT_Loaded")));
    // No time passes, but the thread must have counted its wake before the next line reads woken.
    Standin::AdvanceClock(0);
    EXPECT_EQ(woken, 1);
    // The wake started a fresh wait of 100, so 99 is still short of it and the 1 below completes
    // it.
    Standin::AdvanceClock(99);
    EXPECT_EQ(late, 0);
    Standin::AdvanceClock(1);
    EXPECT_EQ(late, 1);
    // Ends the wait without limit; otherwise join would hang.
    SetEvent(automatic);
    thread.join();

    EXPECT_EQ(WaitForSingleObject(manual, 0), WAIT_OBJECT_0);
    EXPECT_EQ(WaitForSingleObject(manual, 0), WAIT_OBJECT_0);
    EXPECT_EQ(WaitForSingleObject(nullptr, 0), WAIT_FAILED);
    EXPECT_EQ(OpenEventW(2, FALSE, L"EVENT_None"), nullptr);
}

TEST(Process, TheRegistryKeepsValuesBelowTheirKeys) {
    HKEY key{}, same{};
    // The keys on the way are made too: Software\Client is opened by itself further down.
    EXPECT_EQ(RegCreateKeyExW(HKEY_CURRENT_USER, L"Software\\Client\\other", 0, nullptr, 0, KEY_WRITE, nullptr, &key, nullptr),
              ERROR_SUCCESS);
    const wchar_t text[] = L"值";
    EXPECT_EQ(RegSetValueExW(key, L"first", 0, REG_SZ, reinterpret_cast<const BYTE*>(text), sizeof text), ERROR_SUCCESS);
    EXPECT_EQ(RegOpenKeyExW(HKEY_CURRENT_USER, L"software\\CLIENT", 0, KEY_READ, &same), ERROR_SUCCESS);
    EXPECT_EQ(RegOpenKeyExW(same, L"Other", 0, KEY_READ, &same), ERROR_SUCCESS);

    wchar_t buffer[2];
    DWORD type = 0, size = sizeof buffer;
    EXPECT_EQ(RegQueryValueExW(same, L"FIRST", nullptr, &type, reinterpret_cast<BYTE*>(buffer), &size), ERROR_SUCCESS);
    EXPECT_STREQ(buffer, text);
    EXPECT_EQ(type, REG_SZ);
    // Two wide characters of 4 bytes need 8. The call refuses the 4 and writes the needed size
    // back.
    size = 4;
    EXPECT_EQ(RegQueryValueExW(same, L"first", nullptr, nullptr, reinterpret_cast<BYTE*>(buffer), &size), ERROR_MORE_DATA);
    EXPECT_EQ(size, 8u);
    EXPECT_EQ(RegQueryValueExW(same, nullptr, nullptr, nullptr, nullptr, &size), ERROR_FILE_NOT_FOUND);

    // This name begins like Software\Client, so deleting that tree must go by whole key names, not
    // by the beginning of the text.
    EXPECT_EQ(RegCreateKeyExW(HKEY_CURRENT_USER, L"Software\\Clients", 0, nullptr, 0, KEY_WRITE, nullptr, nullptr, nullptr),
              ERROR_SUCCESS);
    EXPECT_EQ(RegDeleteTreeW(HKEY_CURRENT_USER, L"Software\\Client"), ERROR_SUCCESS);
    EXPECT_EQ(RegQueryValueExW(same, L"first", nullptr, nullptr, nullptr, &size), ERROR_FILE_NOT_FOUND);
    EXPECT_EQ(RegOpenKeyExW(HKEY_CURRENT_USER, L"Software\\Client", 0, KEY_READ, &same), ERROR_FILE_NOT_FOUND);
    EXPECT_EQ(RegOpenKeyExW(HKEY_CURRENT_USER, L"Software\\Clients", 0, KEY_READ, &same), ERROR_SUCCESS);
}

}  // namespace
