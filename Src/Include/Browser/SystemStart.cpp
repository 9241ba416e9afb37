#include "Src/Include/Browser/SystemStart.h"

#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Services/SystemVersion.h"
#include "Windows/Files.h"
#include "Windows/Neighbours.h"
#include "Windows/Process.h"

namespace {

constexpr const wchar_t* kRunKey = L"Software\\Microsoft\\Windows\\CurrentVersion\\Run";
constexpr const wchar_t* kValueName = L"zelvan";

struct AutoStartRecord {
    uint32_t operation = 1;
    uint32_t root = 0x80000001;  // the current user
    char16_t application[50] = u"XJVideo";
    char16_t key[200] = u"Software\\Microsoft\\Windows\\CurrentVersion\\Run";
    char16_t valueName[50] = u"zelvan";
};
static_assert(sizeof(AutoStartRecord) == 608);

HKEY OpenRunKey() {
    HKEY key = nullptr;
    const LONG error =
        RegOpenKeyExW(IsVistaOrLater() ? HKEY_CURRENT_USER : HKEY_LOCAL_MACHINE, kRunKey, 0, KEY_READ | KEY_WRITE, &key);
    if (error) LogInfo(L"Open {} Failed, [{}]", kRunKey, error);
    return key;
}

}  // namespace

bool CZelvanSystemStart::IsSystemStart() {
    const HKEY key = OpenRunKey();
    if (!key) return false;
    wchar_t command[MAX_PATH];
    DWORD type = 0, size = sizeof command;
    const LONG error = RegQueryValueExW(key, kValueName, nullptr, &type, reinterpret_cast<BYTE*>(command), &size);
    RegCloseKey(key);
    return !error && type == REG_SZ;
}

void CZelvanSystemStart::SetSystemStart(bool enable) {
    const HKEY key = OpenRunKey();
    if (!key) return;
    const std::wstring command = FormatText(L"\"%sZelvan.exe\" -system_startup", base::GetExeFolder());
    if (!enable)
        RegDeleteValueW(key, kValueName);
    else if (const LONG error = RegSetValueExW(key, kValueName, 0, REG_SZ, reinterpret_cast<const BYTE*>(command.c_str()),
                                               static_cast<DWORD>((command.size() + 1) * sizeof(wchar_t))))
        LogInfo(L"创建自启动键失败，错误码={}", error);
    else
        LogInfo(L"创建自启动键成功");
    RegCloseKey(key);
}

void CZelvanSystemStart::RequestSystemStart() {
    AutoStartRecord record;
    COPYDATASTRUCT data{.dwData = 1, .cbData = sizeof record, .lpData = &record};
    if (const HWND window = FindWindowW(L"NOTIFY_MSG{F809C224-EB27-48ba-AA7F-EF465B073B73}"))
        SendMessageTimeoutW(window, WM_COPYDATA, 0, reinterpret_cast<LPARAM>(&data), 500);
}
