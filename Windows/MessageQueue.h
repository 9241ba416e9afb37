// What the window table and the message queue tell each other.
#pragma once

#include "Windows/Types.h"

// Only windows that the queue knows get messages. Closing drops what still waits for the window, its timers too, and
// answers 0 to threads that wait for it.
void OpenWindowQueue(HWND window);
void CloseWindowQueue(HWND window);

// Runs the window's procedure; user-interface thread only.
LRESULT CallWindow(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

bool IsInModalLoop();
