// The desktop in a real window: shows it and passes mouse, keys, typed text and dropped files on to it.
#pragma once

#include "Windows/Types.h"

#include <SDL.h>

#include <map>
#include <memory>
#include <string>
#include <vector>

class Screen {
public:
    // Null when there is no display.
    static std::unique_ptr<Screen> Open(SIZE size, const std::vector<float>& scales);
    ~Screen();

private:
    Screen(SDL_Window* window, const std::vector<float>& scales);

    void Wait(uint32_t ms);
    void Show();
    void TellCaret();
    void FollowWindows();
    void RestoreWindows();
    void Handle(const SDL_Event& event);
    void HandleMotion(const SDL_MouseMotionEvent& event);
    void HandleButton(const SDL_MouseButtonEvent& event);
    void HandleKey(const SDL_KeyboardEvent& event);
    void HandleText(const SDL_TextInputEvent& event);
    void HandleWindow(const SDL_WindowEvent& event);
    void FitScreen();
    void FitDesktop();
    POINT MousePosition() const;

    SDL_Window* const m_window;
    const std::vector<float> m_scales;         // of the monitors
    std::map<HCURSOR, SDL_Cursor*> m_cursors;  // SDL frees them at its end
    std::vector<std::wstring> m_dropped;
    std::wstring m_droppedText;
    RECT m_caret;        // as the input method knows it
    POINT m_firstMouse;  // of the real screen, as the window opened
    bool m_mouseMoved = false;
    bool m_open = false;  // whether a window of the desktop can be seen
    bool m_closed = false;
    bool m_textHasKey = false;  // the key that makes the next text has been passed on
    bool m_isCommand = false;   // the last key came with one that makes no text
};
