// The client's base library: texts of launch commands, windows and monitors, files.
#pragma once

#include "Client/Answers.h"

namespace base {

// Launch texts such as "vid=a0012&active=1". The key ends in "="; it counts at the start of the text or behind a character
// that is no letter, digit or underscore, and a key with a leading "/" or "&" wherever it stands. Without the key `value`
// stays as it was.
bool GetKeyValue(const wchar_t* text, const wchar_t* key, CString& value, wchar_t separator);
CString UrlDecode(const wchar_t* text);  // "+" stays, and so do broken sequences
CString UrlEncode(const wchar_t* text);  // all but letters, digits and "-_.~"
bool IsNumber(const wchar_t* text);      // only digits, at least one

inline bool GetOnLine() { return Standin::GetAnswer(L"GetOnLine", true); }
int GetOsVersion();  // 7, 8, 10

// Windows and monitors, in screen pixels.
void FocusToTop(HWND window);                  // shows or restores it first
void BringWndToTop(HWND window);               // leaves the focus where it is
RECT GetFullScreenRect(HWND window);           // the whole monitor of the window
RECT GetWindowWorkArea(HWND window);           // the same without the taskbar
RECT ResizeRect(const RECT& rect, SIZE size);  // around the same centre
int GetMonitorCount();

// Files. Folders end in a backslash.
CString GetModuleFolder();                          // where the client's libraries and programs lie
bool CheckFileExist(const wchar_t* path);           // false for a folder
bool CreateFileDirectory(const wchar_t* filePath);  // makes every missing folder above the file

size_t GetProcessWorkSetUsage();  // bytes of memory in use

}  // namespace base
