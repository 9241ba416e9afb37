// What the host program, the client's stand-ins and tests ask of the desktop. The module never includes this file.
#pragma once

#include "Windows/Com.h"

#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <vector>

namespace Standin {

// The message loop. One order holds for posted messages, tasks and due timers. With the clock frozen a loop moves it to the
// next due time instead of sleeping.
int RunMessageLoop();
int RunModalLoop();                         // the same for a modal window: the message filter is not asked meanwhile
void QuitMessageLoop(int result);           // ends the innermost loop
size_t PumpMessages();                      // handles what is due now and returns the count
void PostTask(std::function<void()> task);  // any thread; runs on the user-interface thread
// Asked before a key or mouse message goes to its window, but not inside a modal loop; true: taken.
void SetMessageFilter(std::function<bool(HWND window, UINT message, WPARAM wParam, LPARAM lParam)> filter);

// A program with a real window lends every loop, modal ones too, its own way to wait.
struct LoopHost {
    // Shows the desktop, passes input on and sleeps at most this long; 0xFFFFFFFF: until there is something to do.
    std::function<void(uint32_t ms)> wait;
    std::function<void()> wake;  // any thread; ends the wait
};
void SetLoopHost(LoopHost host);

// The clock. AdvanceClock goes from due time to due time, handles messages after each, and waits until every thread that
// it woke, or that StartThread started, waits again or has ended.
void FreezeClock();
void AdvanceClock(uint32_t ms);
void ReleaseClock();                      // it runs again, from where it stands
void SetUnixTimeMs(int64_t time);         // the date of now
std::vector<uint32_t> GetTimerPeriods();  // of all running timers, the shortest first
// For real sockets: pumps until the condition holds, at most ten real seconds. Answers whether it did.
bool PumpUntil(const std::function<bool()>& condition);
// A condition variable that goes by the clock, for any thread: opens `lock` and waits until `ready` holds under it, or
// until the time is over (0xFFFFFFFF: never). Answers whether it holds. Whoever changes what `ready` reads calls
// WakeClockWaiters afterwards.
bool WaitOnClock(std::unique_lock<std::mutex>& lock, uint32_t ms, const std::function<bool()>& ready);
void WakeClockWaiters();

// The module table.
using ClassCreator = std::function<HRESULT(REFIID iid, void** out)>;
// A library may come in parts; what has the same name replaces the older.
void RegisterModule(const wchar_t* fileName, std::map<std::string, void*> exports, std::map<CLSID, ClassCreator> classes);
void UnregisterModule(const wchar_t* fileName);
HRESULT CreateFromModule(const wchar_t* fileName, REFCLSID clsid, REFIID iid, void** out);
void SetProgramPath(const wchar_t* path);

// Monitors; the first one is the primary monitor.
struct MonitorRecord {
    RECT area, work;
    float scale = 1;
};
void SetMonitors(std::vector<MonitorRecord> monitors);

// Input to the window under the cursor, the capture holder or the focus.
void SendMouse(UINT message, POINT screenPoint, int wheel = 0, LPARAM extraInfo = 0);
void SendKey(UINT message, int key);
void SendText(const wchar_t* text);  // typed characters
void SetKeyDown(int key, bool down);
// The user went to another program, or came back.
void SetApplicationActive(bool active);
DWORD DropFiles(HWND window, std::vector<std::wstring> paths);

// System dialogs take their answers from a queue; an empty queue means cancelled, for a message box OK.
struct DialogAnswer {
    int button = 1;
    std::wstring path{};  // for saving, empty: the name and folder that the dialog proposes
    DWORD filter = 1;
};
void AnswerDialog(DialogAnswer answer);
struct ShownMessageBox {
    std::wstring text, caption;
};
std::vector<ShownMessageBox> TakeMessageBoxes();

// The picture of a window: 32-bit BGRA, premultiplied, rows top down. Its owner paints it on WM_PAINT.
struct PixelBuffer {
    int width = 0, height = 0;
    std::vector<uint32_t> pixels;
    uint32_t* Row(int y) { return &pixels[static_cast<size_t>(y) * width]; }
    const uint32_t* Row(int y) const { return &pixels[static_cast<size_t>(y) * width]; }
    uint32_t At(int x, int y) const { return Row(y)[x]; }
};
PixelBuffer* GetWindowPixels(HWND window);  // sized like the window; null for a dead one
// Inside WM_PAINT: the part that must be drawn; empty afterwards.
RECT TakeInvalidRect(HWND window);
// Paints what is marked and puts all visible windows together. The reference holds until the next call.
const PixelBuffer& ComposeDesktop();
// The part of the composed picture that changed since the last call.
RECT TakeChangedRect();
RECT GetDesktopRect();
// The composed desktop as a PNG file.
bool SaveScreenshot(const std::string& path);

struct WindowState {
    std::wstring className, title;
    HWND parent{}, owner{};
    DWORD style{}, exStyle{};
    RECT rect;
    BYTE alpha = 255;
};
WindowState GetWindowState(HWND window);
std::vector<HWND> GetWindowOrder();  // top-level windows from the top

struct MessageRecord {
    UINT message{};
    WPARAM wParam{};
    LPARAM lParam{};
};
void WatchWindow(HWND window);  // keeps the messages that reach it from now on
std::vector<MessageRecord> TakeMessages(HWND window);

void SetWindowsVersion(DWORD major, DWORD minor, DWORD build);  // major 0: the system does not tell its version

}  // namespace Standin
