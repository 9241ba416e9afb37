// The client's base library: texts of launch commands, windows and monitors, files.
#pragma once

#include "Client/Answers.h"

namespace base {

constexpr UINT CP_UTF8 = 65001;  // the only code page here

// Launch texts such as "vid=a0012&active=1". The key ends in "="; it counts at the start of the text or behind a character
// that is no letter, digit or underscore, and a key with a leading "/" or "&" wherever it stands. Without the key `value`
// stays as it was.
bool GetKeyValue(const wchar_t* text, const wchar_t* key, CString& value, wchar_t separator);
void SetKeyValue(CString& text, const wchar_t* key, const wchar_t* value);  // replaces it, up to the next "&"
CString UrlDecode(const wchar_t* text, UINT codePage = CP_UTF8);            // "+" stays, and so do broken sequences
CString URLDecodeUTF8(const char* text);                                    // the same; empty when the bytes are no UTF-8
CString UrlEncode(const wchar_t* text, UINT codePage = CP_UTF8);            // all but letters, digits and "-_.~"
inline void FormUrlEncode(CString& text, UINT codePage = CP_UTF8) {
    text = UrlEncode(text, codePage);
}
bool IsNumber(const wchar_t* text);  // only digits, at least one

// clang-format off

// The computer and the client.
inline bool GetOnLine() { return Standin::GetAnswer(L"GetOnLine", true); }
int GetOsVersion();            // 7, 8, 10
CString GetOsVersionNumber();  // "10.0.19045"
inline bool IsWin7OrLator() { return GetOsVersion() >= 7; }
inline bool IsWin10OrLator() { return GetOsVersion() >= 10; }
inline bool IsEnableUAC() { return Standin::GetAnswer(L"IsEnableUAC", false); }
inline CString GetCurSessionUserName() { return Standin::GetAnswer(L"GetCurSessionUserName", CString()); }
inline CString GetZelvanFriendlyVersion() { return Standin::GetAnswer(L"GetZelvanFriendlyVersion", CString()); }
inline CString GetDevBrand() { return Standin::GetAnswer(L"GetDevBrand", CString()); }
inline CString GetDevModel() { return Standin::GetAnswer(L"GetDevModel", CString()); }
inline CString GetOfficialWebview2PathFromReg() { return Standin::GetAnswer(L"GetOfficialWebview2PathFromReg", CString()); }
inline CString GetRegZelvanRootPath() { return Standin::GetAnswer(L"GetRegZelvanRootPath", CString(L"Software\\Zelvan")); }  // of the user

// Feedback.
inline bool IsUploadLogEnable() { return Standin::GetAnswer(L"IsUploadLogEnable", false); }
inline CString GetHistoryFeedbackPageUrl() { return Standin::GetAnswer(L"GetHistoryFeedbackPageUrl", CString()); }
inline CString GetCurrentFeedbackPageUrl(int kind, const wchar_t* source, const wchar_t* tip, const wchar_t* mode, int d2dLevel,
                                         bool playerKit, bool windowless, bool forceLegacy, bool newDanmu) {
    Standin::Record(L"GetCurrentFeedbackPageUrl", {kind, source, tip, mode, d2dLevel, playerKit, windowless, forceLegacy, newDanmu});
    return Standin::GetAnswer(L"GetCurrentFeedbackPageUrl", CString());
}

// clang-format on

// Both open an http or https address in the user's browser and refuse all others.
HRESULT NavigateURL(const wchar_t* url, int way = 5);
HRESULT OpenURLUsingIEW(const wchar_t* url);

// Windows and monitors, in screen pixels.
void FocusToTop(HWND window);                   // shows or restores it first
void BringWndToTop(HWND window);                // leaves the focus where it is
void BringBehindTopMostWindow(HWND window);     // right below the topmost windows
RECT GetFullScreenRect(HWND window);            // the whole monitor of the window
RECT GetWindowWorkArea(HWND window);            // the same without the taskbar
RECT GetWorkingAreaFromRect(const RECT& rect);  // of the monitor that holds most of it
SIZE GetDesktopResolution();                    // of the first monitor
RECT ResizeRect(const RECT& rect, SIZE size);   // around the same centre
int GetMonitorCount();

// Files.
CString GetModuleFolder(HMODULE module = nullptr);  // the same for all of the client; it ends in a backslash
inline CString GetExeFolder() {
    return GetModuleFolder();
}
CString GetFolderByPath(const wchar_t* path);    // without the last backslash
CString GetFileNameByPath(const wchar_t* path);  // with its extension
bool CheckFileExist(const wchar_t* path);        // false for a folder
bool IsDirectoryExist(const wchar_t* path);
bool IsPathIsWritable(const wchar_t* path);
int64_t GetFileSize(const wchar_t* path);                  // 0 when it is missing
bool CreateAllDirectory(const wchar_t* folder);            // with every missing folder above it
bool CreateFileDirectory(const wchar_t* filePath);         // makes every missing folder above the file
bool DeleteDirectory(const wchar_t* folder, int all = 1);  // with all that it holds
bool ReadFileToString(const wchar_t* path, std::string& bytes, int flag = 0);
bool WriteFileToString(const wchar_t* path, const std::string& bytes, int flag = 0);  // the old file stays when it fails

size_t GetProcessWorkSetUsage();  // bytes of memory in use

}  // namespace base
