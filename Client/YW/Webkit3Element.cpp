// The browser element on the WebView2 runtime. What only a real runtime would use is recorded.
#include "Client/Answers.h"
#include "Client/YW/Framework.h"
#include "Client/YW/WebElement.h"
#include "Windows/Desktop.h"
#include "Windows/Direct3D.h"
#include "Windows/Process.h"

#include <cstring>

using Standin::Record;

namespace {

// Works in two ways. In a window, mouse input arrives through OnPageInput. After InitOffscreen the
// element is invisible, the owner passes input in through LeftButton and MouseMove, and a timer
// sends pictures out through the callback.
class Webkit3Element final : public WebElement, public virtual IYWWebkit3 {
public:
    // The order must follow the fields of Events. All are LONG, so a swap would compile and fire
    // the wrong event.
    Webkit3Element()
        : WebElement({WK3E_NEWWINDOW, WK3E_BEFORENAVIGATE, WK3E_DOCUMENTCOMPLETE, WK3E_NAVIGATECOMPLETE, WK3E_NAVIGATEERROR,
                      WK3E_CRASH, WK3E_CERTIFICATEERROR}) {}

    HRESULT FindOwnInterface(REFIID iid, void** out) override {
        return SUCCEEDED(FindInterface<IYWWebkit3, IYWWebElement>(this, iid, out)) ? S_OK : Element::FindOwnInterface(iid, out);
    }

    void SetProxy(const wchar_t* proxy) override { Record(L"SetWebProxy", {proxy}); }
    void SetHostWindow(HWND window) override { Record(L"SetWebHostWindow", {window}); }
    void SetScale(float scale) override { Record(L"SetWebScale", {scale}); }
    void SetPreload(HWND window, int mode) override { Record(L"SetWebPreload", {window != nullptr, mode}); }
    void SetDisableSandbox(BOOL on) override { Record(L"SetWebDisableSandbox", {on}); }
    void SetRemoteDebugging(BOOL on) override { Record(L"SetWebRemoteDebugging", {on}); }
    // Takes effect at the next change of load state, in OnLoad.
    void SetUseLoadingPage(BOOL on) override { m_ownerShowsLoading = on; }
    // Whatever the state, uncovers the document that OnLoad may have hidden.
    void SetStatePage(int) override { m_document->SetHidden(FALSE); }
    DWORD GetBrowserProcessId() override { return Standin::GetAnswer(L"GetBrowserProcessId", DWORD{}); }

    void SetBkColor(DWORD argb) override {
        const auto color = Util::YW::Make<IYWColor>();
        color->SetColor(argb);
        m_document->SetBackground(color);
    }

    // With pages A, B, C and m_place 3, Back lowers it to 2 and navigates to index 1, B. It is
    // moved ahead of the load so that OnLoad finds the address already in its place and adds no
    // entry. On the first page, or before any, the result is S_FALSE.
    HRESULT Back() override { return m_place > 1 ? Navigate(m_history[--m_place - 1]) : S_FALSE; }
    // The reverse: from m_place 2 it takes index 2, C, and raises m_place to 3.
    HRESULT Forward() override { return m_place < m_history.size() ? Navigate(m_history[m_place++]) : S_FALSE; }

    // Refuses without changing anything if there is no callback or the rate is not positive. The
    // interval is in whole milliseconds: 30 frames per second give 33.
    BOOL InitOffscreen(IWebkit3OffScreenImageCallback* callback, int framesPerSecond) override {
        if (!callback || framesPerSecond <= 0) return FALSE;
        m_offscreen = callback;
        SetOpacity(0);
        SetMouseTransparent(TRUE);
        m_timers.SetInterval(kFrameTimer, 1000 / framesPerSecond);
        return TRUE;
    }

    void LeftButton(int x, int y, BOOL down) override {
        // Found and held before the event is fired, because a handler may change or destroy the
        // page.
        const CComPtr<Element> self = this, target = ElementAt(m_document, {x, y});
        FireMouse(down ? WK3E_LBUTTONDOWN : WK3E_LBUTTONUP, {x, y});
        // A click needs press and release on the same element. The press stores the target; the
        // release empties m_pressed and compares what it held, so a release without a press does
        // nothing.
        if (std::exchange(m_pressed, down ? target : nullptr) == target && !down) target->Send(YWM_CLICK);
    }
    void RightButton(int x, int y, BOOL down) override { Record(L"WebRightButton", {x, y, down}); }
    void MouseMove(int x, int y) override {
        // True only if the deepest element under the point is itself a button.
        const bool overButton = QueryFor<IYWButton>(ElementAt(m_document, {x, y})) != nullptr;
        if (m_offscreen) m_offscreen->OnCursor(LoadCursorW(nullptr, overButton ? IDC_HAND : IDC_ARROW));
        FireMouse(WK3E_MOUSEMOVE, {x, y});
    }

    void OnTimer(UINT id) override { id == kFrameTimer ? SendFrame() : WebElement::OnTimer(id); }

    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override {
        // Each of these can change whether the element is seen. The event is fired only when the
        // result differs from the last one, which SendFrame also relies on.
        if (message->id == YWM_HIDDENCHANGED || message->id == YWM_WINDOWSHOWN || message->id == YWM_SIZECHANGED) {
            BOOL shown = FALSE;
            IsShown(&shown);
            if (std::exchange(m_shown, shown) != shown) Fire(WK3E_VISIBLECHANGED, {{L"bVisible", shown}});
        }
        if (message->id == YWM_SIZECHANGED) {
            RECT rect;
            GetRectInWindow(&rect);
            // The event carries pixels, not layout units.
            Util::YW::DPI::ScaleRECT(rect);
            Fire(WK3E_RECTCHANGING, {{L"Left", rect.left}, {L"Top", rect.top}, {L"Right", rect.right}, {L"Bottom", rect.bottom}});
        }
        return Element::HandleMessage(target, message, a, b, c);
    }

private:
    // Lets a set number of starts fail: with 2, the first two report WK3E_INITFAILED and the third
    // succeeds. A false result makes OnTimer skip GoTo, so nothing loads until the next Navigate.
    // Once started, the number no longer matters.
    bool StartBrowser() override {
        const int failures = Standin::GetAnswer(L"WebView2FailingStarts", 0);
        if (m_started || failures <= 0) return m_started = true;
        Standin::SetAnswer(L"WebView2FailingStarts", failures - 1);
        Fire(WK3E_INITFAILED, {{L"URL", m_wantedUrl}, {L"info", L"no runtime"}, {L"ErrCode", L"0x80070002"}});
        return false;
    }

    void OnLoad(Load state) override {
        // With an owner that shows the loading itself, the document stays hidden while loading and
        // after a failure.
        m_document->SetHidden(m_ownerShowsLoading && state != Load::Shown);
        if (state != Load::Shown) return;
        // Reloading, or arriving by Back or Forward, matches the current entry and adds none. A
        // new address cuts off what lay ahead: A, B, C at place 2 becomes A, B, D at place 3.
        if (m_place == 0 || m_history[m_place - 1] != GetUrl()) {
            m_history.resize(m_place++);
            m_history.push_back(GetUrl());
        }
        Fire(WK3E_SOURCECHANGED, {{L"URL", GetUrl()}, {L"IsNewDocument", 1}});
    }

    // Forwards the four mouse messages of the table and ignores the rest, keys included. Positions
    // are scaled from layout units to pixels.
    void OnPageInput(const tagBaseArg& message) override {
        static const std::map<UINT, LONG> kEvents{{YWM_LBUTTONDOWN, WK3E_LBUTTONDOWN},
                                                  {YWM_LBUTTONUP, WK3E_LBUTTONUP},
                                                  {YWM_MOUSEMOVE, WK3E_MOUSEMOVE},
                                                  {YWM_MOUSEWHEEL, WK3E_MOUSEWHEEL}};
        const auto event = kEvents.find(message.id);
        if (event == kEvents.end()) return;
        POINT point = PointFrom(message);
        FireMouse(event->second, Util::YW::DPI::ScalePOINT(point), static_cast<int>(message.arg[2]));
    }

    void FireMouse(LONG event, POINT point, int wheel = 0) {
        Fire(event, {{L"URL", GetUrl()}, {L"X", point.x}, {L"Y", point.y}, {L"WheelY", wheel}});
    }

    // The deepest shown element at a point of the page, in pixels.
    CComPtr<Element> ElementAt(Element* parent, POINT point) {
        // Points count from the page's corner, child rectangles from the screen's: a page at left
        // 300 turns x 20 into 320. The point is passed down unchanged because each level adds the
        // corner anew.
        RECT page;
        GetScreenRect(&page);
        int count = 0;
        // Goes from the last child to the first, so the later of two overlapping siblings is hit.
        // With no match, the parent is the answer.
        for (parent->GetChildCount(&count); count > 0; --count) {
            CComPtr<IYWElement> child;
            BOOL hidden = FALSE;
            RECT rect;
            parent->GetChildAt(count - 1, &child);
            child->IsHidden(&hidden);
            child->GetScreenRect(&rect);
            if (!hidden && PtInRect(&rect, {page.left + point.x, page.top + point.y})) return ElementAt(From(child), point);
        }
        return parent;
    }

    // In a shared texture where there is Direct3D, else in memory.
    void SendFrame() {
        // A hidden page produces no picture, and the tick ends here.
        const HGTEXTURE texture = m_shown ? m_document->Print() : nullptr;
        TextureLock lock;
        if (!texture || !LockTextureBitsEx(texture, &lock, 0)) return;
        const auto* const bytes = static_cast<const BYTE*>(lock.bmBits);
        // Copied before the texture is released, since the locked bits are not valid afterwards.
        // At 4 bytes a pixel, 100 by 50 makes 20000 bytes; starting with size_t keeps the product
        // from overflowing a LONG.
        auto frame = std::make_shared<const std::vector<BYTE>>(bytes, bytes + size_t{4} * lock.bmWidth * lock.bmHeight);
        ReleaseTexture(texture);
        // An unchanged picture is not sent again.
        if (m_frame && *m_frame == *frame) return;
        m_frame = std::move(frame);
        // Only asks whether the library is already loaded in the process; it does not load it.
        if (GetModuleHandleW(L"D3D11.dll"))
            ShareFrame({lock.bmWidth, lock.bmHeight});
        else
            m_offscreen->OnFrameBuffer(lock.bmWidth, lock.bmHeight, m_frame);
    }

    // One texture serves until the page changes its size.
    void ShareFrame(SIZE size) {
        // On a new size the handle is sent before the first OnFrameUpdated, so the receiver has
        // the texture by then. A frame of 20000 bytes needs 5000 pixels of 32 bits, which the copy
        // below fills exactly.
        if (!m_shared.texture || m_shared.texture->GetSize() != size) {
            m_shared = Standin::ShareTexture({size.cx, size.cy, std::vector<uint32_t>(m_frame->size() / 4)}, false);
            m_offscreen->OnSharedHandle(m_shared.handle);
        }
        std::memcpy(Standin::GetTexturePixels(*m_shared.texture)->pixels.data(), m_frame->data(), m_frame->size());
        m_offscreen->OnFrameUpdated();
    }

    bool m_started = false;
    bool m_ownerShowsLoading = false;
    BOOL m_shown = FALSE;
    std::vector<CString> m_history;
    // Runs from 0, before the first page is shown, to the size of m_history.
    size_t m_place = 0;  // how many of them lead up to the shown page

    CComPtr<IWebkit3OffScreenImageCallback> m_offscreen;
    // The last picture sent. It is shared and constant, so the callback may keep it while newer
    // ones replace it here.
    std::shared_ptr<const std::vector<BYTE>> m_frame;
    Standin::SharedTexture m_shared{};
    // The element under the last press, until the release.
    CComPtr<Element> m_pressed;
};

}  // namespace

CComPtr<IUnknown> NewWebkit3Element() {
    return new Webkit3Element;
}

// Like the two setters below, this only records its text; the elements above do not read it.
void Util::YW::SetWebkit3UserAgentExtra(const wchar_t* text) {
    Record(L"SetWebkit3UserAgentExtra", {text});
}
void Util::YW::SetWebkit3CachePath(const wchar_t* folder) {
    Record(L"SetWebkit3CachePath", {folder});
}
void Util::YW::SetWebkit3BrowserExecutableFolder(const wchar_t* folder) {
    Record(L"SetWebkit3BrowserExecutableFolder", {folder});
}
