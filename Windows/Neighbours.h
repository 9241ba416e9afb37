// What lies around the module: the program's start, its user, and windows that others made.
#pragma once

#include "Windows/Desktop.h"

#include <functional>
#include <string>
#include <vector>

std::vector<std::wstring> GetCommandLineItems();  // item 0 is the program
std::wstring GetUserNameW();                      // whose account the process runs under

HWND FindWindowW(const wchar_t* className);                                  // the first top-level window of that class
void EnumChildWindows(HWND parent, const std::function<void(HWND)>& visit);  // all below it, from the top of the order
DWORD GetWindowProcessId(HWND window);                                       // 0 for a dead window
LRESULT SendMessageTimeoutW(HWND window, UINT message, WPARAM wParam, LPARAM lParam, UINT ms);
BOOL GetWindowPlacement(HWND window, WINDOWPLACEMENT* placement);

namespace Standin {
void SetCommandLineItems(std::vector<std::wstring> items);
void SetWindowProcessId(HWND window, DWORD id);  // until then a window is the process's own
}  // namespace Standin
