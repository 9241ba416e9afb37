// A window of the module: made from a layout table, with its messages, timers and end as virtual functions.
//
// A derived window's Create makes the layout, binds the elements that it needs and listens. It may be destroyed, and even
// deleted, in any of its own handlers, and may be created again afterwards.
#pragma once

#include "Client/Fundus/Timer.h"
#include "Client/YW/Layout.h"
#include "Client/YW/Listeners.h"
#include "Windows/Desktop.h"

enum class FrameCommand : UINT;
enum class ZOrder { Keep, Top, Topmost };

class CQJYWWindow {
public:
    CQJYWWindow();
    // Ends the window. A derived window that has an OnDestroy calls DestroyWindow in its own destructor.
    virtual ~CQJYWWindow();
    CQJYWWindow(const CQJYWWindow&) = delete;
    CQJYWWindow& operator=(const CQJYWWindow&) = delete;

    // Makes the window, hidden. An owner keeps it above itself and takes it along when it ends.
    bool CreateFromLayout(HWND owner, const ElementLayout& layout);
    // The same from one of the client's own descriptions, such as "platformxtml:ZelvanWnd.xml|HintDlg".
    bool CreateFromXml(HWND owner, const wchar_t* reference);
    // From here on OnMessage and PreMessage get the messages of the window and of everything in it.
    void ListenWindowEvents();
    virtual void DestroyWindow();
    virtual void Close();  // as its close button does: asks OnUserClose first
    virtual void ShowWindow(int command);
    // Shows a popup and returns when it was hidden, closed or destroyed.
    HRESULT DoModal();

    HWND GetHwnd() const { return m_hWnd; }
    IYWWnd* GetWnd() const { return m_pWnd; }
    bool IsWindowVisible() const { return ::IsWindowVisible(m_hWnd); }
    RECT GetWindowRect() const;                                           // pixels
    void SetWindowRect(const RECT& pixels, ZOrder order = ZOrder::Keep);  // neither takes the focus nor raises the owner
    bool IsUnderCursor() const;                                           // within its rectangle, while it is shown

    // Layout units.
    RECT GetRect() const;
    void SetRect(const RECT& rect);
    void SetPosition(LONG x, LONG y);
    RECT GetClientRect() const;
    SIZE GetSize() const;
    void SetSize(LONG cx, LONG cy);
    SIZE GetMinSize() const;
    void SetMinSize(LONG cx, LONG cy);

    void SetTitle(const wchar_t* title);
    void SetIcon(HICON icon);
    void SetOwner(HWND owner);
    void ModifyStyle(DWORD remove, DWORD add);
    void ModifyStyleEx(DWORD remove, DWORD add);
    void SetTransparent(bool on);  // popups only
    void SetOpacity(int alpha);
    void SetNotPaint(bool on);  // for a window whose pixels come from somebody else
    void BeginUpdate();
    void EndUpdate();

    // An id names one timer; starting it again replaces it. They end with the window.
    void SetTimeout(UINT id, UINT milliseconds) { m_timers.SetTimeout(id, milliseconds); }
    void SetInterval(UINT id, UINT milliseconds) { m_timers.SetInterval(id, milliseconds); }
    void KillTimer(UINT id) { m_timers.Erase(id); }  // 0: all

    // Over its owner or parent, or in the work area when the owner is hidden or minimised.
    static void CenterWindow(HWND window);
    // Sends YWM_COMMAND.
    static void DispatchFrameCommand(IYWFrame* target, FrameCommand command, WPARAM wParam, LPARAM lParam);

protected:
    // Both answer whether the message ends here. PreMessage comes before the element's own handling and all others.
    virtual bool OnMessage(IYWElement* /*source*/, const tagBaseArg& /*message*/) { return false; }
    virtual bool PreMessage(IYWElement* /*source*/, const tagBaseArg& /*message*/) { return false; }
    virtual void OnTimer(UINT /*id*/) {}
    // A close by this object, by Alt+F4 or by anybody else; false keeps the window. Without an override only its own Close and
    // its modal loop end it, since its owner goes on using it; Alt+F4 goes to the window that owns it, up to the player.
    virtual bool OnUserClose();
    virtual void OnDestroy() {}  // the window and its elements are still there

    CComPtr<IYWWnd> m_pWnd;  // empty before the creation and after the end
    HWND m_hWnd = nullptr;

private:
    friend class CQKTimerCallback<CQJYWWindow>;
    class Listener;

    bool Hold(IYWElement* root, HWND owner);
    void HandleEnd();

    CComPtr<Listener> m_listener;
    CYWMessageListenerHelper m_commands;
    CQKTimerCallbackPtr<CQJYWWindow> m_timers{this};
    bool m_ending = false;
};
