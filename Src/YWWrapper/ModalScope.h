// While a dialog waits for the user's answer, the module's other windows take no input and stay behind it.
#pragma once

#include "Windows/Types.h"

#include <vector>

class CModalScope {
public:
    // Without a window it is one of the system's dialogs over that owner. Whoever runs the dialog disables the owner himself,
    // so that the owner is active again after it.
    explicit CModalScope(HWND owner, HWND window = nullptr);
    ~CModalScope();
    CModalScope(const CModalScope&) = delete;
    CModalScope& operator=(const CModalScope&) = delete;

    static HWND FindDialog();            // the one that waits, the innermost of several; null: none
    static void CloseOver(HWND window);  // it leaves the screen: what waits over it ends unanswered

    // Each window of the module, once it is made, and after each change of the order.
    static void AddWindow(HWND window, HWND owner);
    static void KeepInFront();
    static bool HasMade(HWND window, HWND owner);  // the module, and for that owner or another window of it
    static void DestroyWindows();                  // all of them

private:
    HWND GetDialog() const;
    bool Blocks(HWND window) const;
    void Disable(HWND window);
    static void Release(HWND window);

    const HWND m_owner, m_window;
    std::vector<HWND> m_waiting;
};
