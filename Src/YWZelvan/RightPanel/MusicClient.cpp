#include "Src/YWZelvan/RightPanel/MusicClient.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Browser/HostMethod.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Services/PathUtils.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/YWZelvan/RightPanel/QuestionDlg.h"
#include "Windows/Desktop.h"
#include "Windows/Files.h"
#include "Windows/Process.h"
#include "Windows/Shell.h"

namespace {

// Nothing while the client is not installed; empty when it does not say where.
std::optional<CString> FindInstallFolder() {
    HKEY key = nullptr;
    if (RegOpenKeyExW(HKEY_LOCAL_MACHINE, L"SOFTWARE\\Quenlo\\Tunora", 0, KEY_READ, &key) != ERROR_SUCCESS) return std::nullopt;
    wchar_t text[MAX_PATH + 1]{};
    DWORD type = 0, size = MAX_PATH * sizeof(wchar_t);
    const LONG error = RegQueryValueExW(key, L"Install", nullptr, &type, reinterpret_cast<BYTE*>(text), &size);
    RegCloseKey(key);
    return CString(error == ERROR_SUCCESS && type == REG_SZ ? text : L"");
}

void StartProgram(const CString& path, const CString& parameters, int showCommand) {
    if (base::CheckFileExist(path)) ShellExecuteW(nullptr, L"open", path, parameters, nullptr, showCommand);
}

void DownloadTunora(const CString& title, const CString& text) {
    if (IsPortingAppPack()) return LogInfo(L"应用商店的包，就不要下载Tunora");
    if (title.IsEmpty() || text.IsEmpty()) return;
    const HWND mainWindow = business::GetZelvanDlgHwnd();
    const HWND owner = mainWindow ? mainWindow : business::GetZelvanPlayerDlgHwnd();
    if (!CQuestionDlg(CQuestionDlg::kSoftWareDownload, owner, title, text, L"下载客户端").Ask()) return;

    const CString folder = base::GetExeFolder();
    StartProgram(folder + L"TunoraDownloader.exe", L"-name Tunoramvsp -channelid 14", SW_HIDE);
    const CString report = FormatText(L"sortaid=ze900002800&token=%s&iSta=3555&idx=30&int1=3&str1=%s&int6=1",
                                      GetReportToken(L"ze900002800"), GetUserGuid());
    StartProgram(folder + L"Tallyrun.exe", report, SW_HIDE);
}

// A page names it, and the shell would start any program or file for it.
void OpenAddress(const CString& address) {
    if (business::IsHttpProtocol(address) || HasScheme(address, GetConfigString(L"Tunora", L"scheme", L"tunora")))
        ShellExecuteW(nullptr, L"open", AsOneArgument(address), nullptr, nullptr, SW_SHOW);
    else
        LogError(L"not an address for the music client: {}", address);
}

}  // namespace

void OpenMusicClient(HostCall& call) {
    if (call.Count() < 2) return call.PassOn();
    const auto argument = [&](size_t index) { return call.At<DecodedText>(index).value_or(DecodedText()); };
    std::optional<CString> folder = FindInstallFolder();
    if (!folder) {
        DownloadTunora(argument(0), argument(1));
    } else if (call.Count() == 3) {
        OpenAddress(argument(2));
    } else if (!folder->IsEmpty()) {
        AppendBackslash(*folder);
        StartProgram(*folder + L"Tunora.exe", L"", SW_SHOW);
    }
}
