#include "Host/Screen.h"

#include "Client/YW/Framework.h"
#include "Host/Monitors.h"
#include "Windows/Desktop.h"
#include "Windows/Messages.h"
#include "Windows/Ole.h"
#include "Windows/Rectangles.h"
#include "Windows/Standin.h"
#include "Windows/Text.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kWheelNotch = 120;
constexpr int kProcessKey = 0xE5;  // what Windows presses for an input method

// Letters, digits and keys of the function row follow from their codes; these do not.
constexpr std::pair<SDL_Keycode, int> kKeys[] = {
    {SDLK_BACKSPACE, VK_BACK}, {SDLK_TAB, VK_TAB},      {SDLK_RETURN, VK_RETURN}, {SDLK_KP_ENTER, VK_RETURN},
    {SDLK_ESCAPE, VK_ESCAPE},  {SDLK_SPACE, VK_SPACE},  {SDLK_END, VK_END},       {SDLK_HOME, VK_HOME},
    {SDLK_LEFT, VK_LEFT},      {SDLK_UP, VK_UP},        {SDLK_RIGHT, VK_RIGHT},   {SDLK_DOWN, VK_DOWN},
    {SDLK_DELETE, VK_DELETE},  {SDLK_LSHIFT, VK_SHIFT}, {SDLK_RSHIFT, VK_SHIFT},  {SDLK_LCTRL, VK_CONTROL},
    {SDLK_RCTRL, VK_CONTROL},  {SDLK_LALT, VK_MENU},    {SDLK_RALT, VK_MENU},
};

const std::pair<const wchar_t*, SDL_SystemCursor> kCursors[] = {
    {IDC_ARROW, SDL_SYSTEM_CURSOR_ARROW},       {IDC_IBEAM, SDL_SYSTEM_CURSOR_IBEAM},
    {IDC_HAND, SDL_SYSTEM_CURSOR_HAND},         {IDC_SIZENWSE, SDL_SYSTEM_CURSOR_SIZENWSE},
    {IDC_SIZENESW, SDL_SYSTEM_CURSOR_SIZENESW}, {IDC_SIZEWE, SDL_SYSTEM_CURSOR_SIZEWE},
    {IDC_SIZENS, SDL_SYSTEM_CURSOR_SIZENS},
};

int KeyFromSdl(SDL_Keycode key) {
    if (key >= SDLK_a && key <= SDLK_z) return key - SDLK_a + 'A';
    if (key >= SDLK_0 && key <= SDLK_9) return key;
    if (key >= SDLK_F1 && key <= SDLK_F12) return key - SDLK_F1 + VK_F4 - 3;
    const auto row = std::ranges::find(kKeys, key, &std::pair<SDL_Keycode, int>::first);
    return row == std::end(kKeys) ? 0 : row->second;
}

void Wake() {
    SDL_Event event{.type = SDL_USEREVENT};
    SDL_PushEvent(&event);
}

}  // namespace

std::unique_ptr<Screen> Screen::Open(SIZE size, const std::vector<float>& scales) {
    if (SDL_Init(SDL_INIT_VIDEO) != 0) return nullptr;
    const std::string driver = SDL_GetCurrentVideoDriver();
    SDL_Window* const window =
        driver == "dummy" || driver == "offscreen"
            ? nullptr
            : SDL_CreateWindow("Orvion", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.cx, size.cy, SDL_WINDOW_RESIZABLE);
    if (!window) {
        SDL_Quit();
        return nullptr;
    }
    return std::unique_ptr<Screen>(new Screen(window, scales));
}

Screen::Screen(SDL_Window* window, const std::vector<float>& scales) : m_window(window), m_scales(scales) {
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");  // the picture is ready; a renderer would only cost time
    SDL_GetGlobalMouseState(&m_firstMouse.x, &m_firstMouse.y);
    FitScreen();
    FitDesktop();
    for (const auto& [id, shape] : kCursors) m_cursors[LoadCursorW(nullptr, id)] = SDL_CreateSystemCursor(shape);
    Standin::SetLoopHost({.wait = [this](uint32_t ms) { Wait(ms); }, .wake = Wake});
}

Screen::~Screen() {
    Standin::SetLoopHost({});
    SDL_DestroyWindow(m_window);
    SDL_Quit();
}

// Also while another program drags files over the window.
POINT Screen::MousePosition() const {
    POINT mouse, corner;
    SDL_GetGlobalMouseState(&mouse.x, &mouse.y);
    SDL_GetWindowPosition(m_window, &corner.x, &corner.y);
    return {mouse.x - corner.x, mouse.y - corner.y};
}

// The whole window with its frame lies on the screen, beside what the system keeps there for itself.
void Screen::FitScreen() {
    SDL_PumpEvents();  // the window manager has told how wide the frame is
    RECT frame;
    SDL_GetWindowBordersSize(m_window, &frame.top, &frame.left, &frame.bottom, &frame.right);
    SDL_Rect usable;
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(m_window), &usable) != 0) return;
    POINT corner;
    SIZE size;
    SDL_GetWindowPosition(m_window, &corner.x, &corner.y);
    SDL_GetWindowSize(m_window, &size.cx, &size.cy);
    const RECT wanted = RectAt(corner, size);
    const RECT fitted = FitInto(wanted, {usable.x + frame.left, usable.y + frame.top, usable.x + usable.w - frame.right,
                                         usable.y + usable.h - frame.bottom});
    if (fitted == wanted) return;
    SDL_SetWindowSize(m_window, Width(fitted), Height(fitted));
    SDL_SetWindowPosition(m_window, fitted.left, fitted.top);
    SDL_FlushEvent(SDL_MOUSEMOTION);  // the window has moved, not the pointer
}

void Screen::FitDesktop() {
    SIZE size;
    SDL_GetWindowSize(m_window, &size.cx, &size.cy);
    DivideDesktop(size, m_scales);
}

void Screen::Wait(uint32_t ms) {
    Show();
    TellCaret();
    SDL_Event event;
    const int limit = static_cast<int>(std::min<uint32_t>(ms, INT32_MAX));
    for (int more = SDL_WaitEventTimeout(&event, limit); more; more = SDL_PollEvent(&event)) {
        Handle(event);
        if (event.type != SDL_MOUSEBUTTONDOWN && event.type != SDL_KEYDOWN) continue;
        // Not every system minimises the real window. A press on the empty desktop then brings back what was there.
        if (!m_open) RestoreWindows();
        // A press may have ended a menu or a dialog, whose loop has to return before the next event is handled.
        break;
    }
    FollowWindows();
    // Every loop asks here before it sleeps, so the ones of modal windows end too.
    if (m_closed) Standin::QuitMessageLoop(0);
}

// There is no task bar: the real window is minimised with the last one of the desktop, and closed with it.
void Screen::FollowWindows() {
    const std::vector<HWND> windows = Standin::GetWindowOrder();
    const auto minimized = std::ranges::count_if(windows, IsIconic);
    const bool open = std::ranges::count_if(windows, IsWindowVisible) > minimized;
    if (!std::exchange(m_open, open) || open) return;
    if (minimized)
        SDL_MinimizeWindow(m_window);
    else
        m_closed = true;
}

void Screen::RestoreWindows() {
    for (const HWND window : Standin::GetWindowOrder())
        if (IsIconic(window)) SendMessageW(window, WM_SYSCOMMAND, SC_RESTORE, 0);  // as a task bar does
}

// The input method works while there is one, and shows beside it what it offers.
void Screen::TellCaret() {
    CComPtr<IYWElement> focused;
    if (const auto window = Util::YW::WindowFromHandle(GetFocus())) window->GetFocusedElement(&focused);
    RECT caret;
    if (const auto edit = QueryFor<IYWRichEdit>(focused)) edit->GetCaretRect(&caret);
    const bool writes = !IsRectEmpty(&caret);
    if (writes != (SDL_IsTextInputActive() == SDL_TRUE)) writes ? SDL_StartTextInput() : SDL_StopTextInput();
    if (std::exchange(m_caret, caret) == caret) return;
    const SDL_Rect rect{caret.left, caret.top, Width(caret), Height(caret)};
    SDL_SetTextInputRect(&rect);
}

void Screen::Show() {
    if (const auto cursor = m_cursors.find(GetCursor()); cursor != m_cursors.end()) SDL_SetCursor(cursor->second);

    const Standin::PixelBuffer& desktop = Standin::ComposeDesktop();
    const RECT changed = Standin::TakeChangedRect();
    SDL_Surface* const target = SDL_GetWindowSurface(m_window);
    if (IsRectEmpty(&changed) || !target) return;

    SDL_Surface* const source =
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint32_t*>(desktop.pixels.data()), desktop.width, desktop.height, 32,
                                           desktop.width * 4, SDL_PIXELFORMAT_XRGB8888);
    SDL_Rect rect{changed.left, changed.top, Width(changed), Height(changed)};
    SDL_BlitSurface(source, &rect, target, &rect);
    SDL_FreeSurface(source);
    SDL_UpdateWindowSurfaceRects(m_window, &rect, 1);
}

void Screen::Handle(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT: m_closed = true; break;
        case SDL_WINDOWEVENT: HandleWindow(event.window); break;
        case SDL_MOUSEMOTION: HandleMotion(event.motion); break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: HandleButton(event.button); break;
        case SDL_MOUSEWHEEL:  // sideways it turns nothing
            if (event.wheel.y) Standin::SendMouse(WM_MOUSEWHEEL, MousePosition(), event.wheel.y * kWheelNotch);
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP: HandleKey(event.key); break;
        case SDL_TEXTINPUT: HandleText(event.text); break;
        case SDL_DROPFILE:
            m_dropped.push_back(FromUtf8(event.drop.file));
            SDL_free(event.drop.file);
            break;
        case SDL_DROPTEXT:  // one for each line
            m_droppedText += (m_droppedText.empty() ? L"" : L"\n") + FromUtf8(event.drop.file);
            SDL_free(event.drop.file);
            break;
        case SDL_DROPCOMPLETE:
            SetCursorPos(MousePosition().x, MousePosition().y);
            if (!m_droppedText.empty()) Standin::DropText(std::exchange(m_droppedText, {}));
            if (!m_dropped.empty()) Standin::DropFiles(WindowFromPoint(MousePosition()), std::exchange(m_dropped, {}));
            break;
        default: break;
    }
}

// The pointer may merely lie where the window opened, while that of a scene stays at what it shows.
void Screen::HandleMotion(const SDL_MouseMotionEvent& event) {
    POINT corner;
    SDL_GetWindowPosition(m_window, &corner.x, &corner.y);
    m_mouseMoved |= POINT{corner.x + event.x, corner.y + event.y} != m_firstMouse;
    if (!m_mouseMoved) return;
    // A press that was kept back, see below, may begin a drag. Only the system knows whether the button is really down.
    const bool wasKeptBack = event.state & SDL_BUTTON_LMASK && GetKeyState(VK_LBUTTON) >= 0 && GetActiveWindow() &&
                             SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK;
    if (wasKeptBack) {
        SDL_CaptureMouse(SDL_TRUE);
        Standin::SendMouse(WM_LBUTTONDOWN, {event.x - event.xrel, event.y - event.yrel});
    }
    Standin::SendMouse(WM_MOUSEMOVE, {event.x, event.y});
}

void Screen::HandleButton(const SDL_MouseButtonEvent& event) {
    const bool down = event.type == SDL_MOUSEBUTTONDOWN, isLeft = event.button == SDL_BUTTON_LEFT;
    const POINT point{event.x, event.y};
    SDL_CaptureMouse(down ? SDL_TRUE : SDL_FALSE);
    if (!isLeft && event.button != SDL_BUTTON_RIGHT) return;
    // SDL does not see a release over another program, and then keeps back the next press.
    const bool wasKeptBack = !down && GetKeyState(isLeft ? VK_LBUTTON : VK_RBUTTON) >= 0 && GetActiveWindow();
    if (down || wasKeptBack) Standin::SendMouse(isLeft ? WM_LBUTTONDOWN : WM_RBUTTONDOWN, point);
    if (!down) Standin::SendMouse(isLeft ? WM_LBUTTONUP : WM_RBUTTONUP, point);
}

void Screen::HandleKey(const SDL_KeyboardEvent& event) {
    const bool down = event.type == SDL_KEYDOWN, withAlt = event.keysym.mod & KMOD_ALT;
    const int key = KeyFromSdl(event.keysym.sym);
    if (key) Standin::SendKey(withAlt ? (down ? WM_SYSKEYDOWN : WM_SYSKEYUP) : (down ? WM_KEYDOWN : WM_KEYUP), key);
    m_textHasKey = down && key;
    m_isCommand = event.keysym.mod & (KMOD_LALT | KMOD_GUI);  // the right Alt key may make letters
}

// On Windows no text comes without a key before it, nor from a command such as Alt+D.
void Screen::HandleText(const SDL_TextInputEvent& event) {
    if (m_isCommand) return;
    const bool hasKey = std::exchange(m_textHasKey, false);
    if (!hasKey) Standin::SendKey(WM_KEYDOWN, kProcessKey);
    Standin::SendText(FromUtf8(event.text).c_str());
    if (!hasKey) Standin::SendKey(WM_KEYUP, kProcessKey);
}

void Screen::HandleWindow(const SDL_WindowEvent& event) {
    switch (event.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED: FitDesktop(); break;
        case SDL_WINDOWEVENT_MOVED: m_caret = {}; break;  // the input method counts from the screen
        case SDL_WINDOWEVENT_RESTORED: RestoreWindows(); break;
        case SDL_WINDOWEVENT_EXPOSED: SDL_UpdateWindowSurface(m_window); break;
        case SDL_WINDOWEVENT_LEAVE: Standin::SendMouse(WM_MOUSEMOVE, {-1, -1}); break;
        case SDL_WINDOWEVENT_FOCUS_GAINED: Standin::SetApplicationActive(true); break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            Standin::SetApplicationActive(false);
            // With a button held SDL does not tell that the pointer leaves.
            if (SDL_GetMouseState(nullptr, nullptr)) Standin::SendMouse(WM_MOUSEMOVE, {-1, -1});
            break;
        default: break;
    }
}
