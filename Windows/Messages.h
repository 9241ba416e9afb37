// Messages between windows and threads, timers and the one clock.
#pragma once

#include "Windows/Types.h"

#include <functional>
#include <thread>

// The thread that runs the program's message loop. Windows live there.
bool IsUserInterfaceThread();

// One id for each name, from 0xC000.
UINT RegisterWindowMessageW(const wchar_t* name);
// Any thread: handled later, in order, on the window's thread.
BOOL PostMessageW(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
// Any thread: runs the window's procedure on its own thread and waits for the result; 0 when the window is gone.
LRESULT SendMessageW(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

// Repeats until killed, on the starting thread. With a window it sends WM_TIMER with the id; without one it answers a new
// id and calls `tick`. After KillTimer no tick comes, not even one already due.
UINT_PTR SetTimer(HWND window, UINT_PTR id, UINT ms, std::function<void(UINT_PTR id)> tick = {});
BOOL KillTimer(HWND window, UINT_PTR id);

// A thread for work in the background. Its waits go by the one clock (WaitForSingleObject), and a test that moves the clock
// waits until the work is done or waits itself.
std::thread StartThread(std::function<void()> work);

struct SYSTEMTIME {
    WORD wYear{}, wMonth{}, wDayOfWeek{}, wDay{}, wHour{}, wMinute{}, wSecond{}, wMilliseconds{};
};
struct FILETIME {
    DWORD dwLowDateTime{}, dwHighDateTime{};
};

// Any thread.
DWORD GetTickCount();
uint64_t GetTickCount64();
int64_t GetUnixTimeMs();
void GetLocalTime(SYSTEMTIME* time);
BOOL SystemTimeToFileTime(const SYSTEMTIME* time, FILETIME* ticks);
BOOL FileTimeToSystemTime(const FILETIME* ticks, SYSTEMTIME* time);
