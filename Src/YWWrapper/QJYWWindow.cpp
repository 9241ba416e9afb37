#include "Src/YWWrapper/QJYWWindow.h"

#include "Client/Corva/Corva.h"
#include "Client/Fundus/Assert.h"
#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/YWWrapper/ModalScope.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Windows/Messages.h"

// What the framework calls. It outlives the wrapper, which may be deleted in its own handler.
class CQJYWWindow::Listener final : public IUnknownImpl<IYWMessageListener, IYWEventListener> {
public:
    explicit Listener(CQJYWWindow* owner) : window(owner) {}

    HRESULT OnMessage(IYWElement* source, tagBaseArg* message, BOOL* handled, LONG*, LRESULT*, LONG) override {
        if (!window) return E_NOTIMPL;
        if (window->OnMessage(source, *message)) *handled = TRUE;
        return S_OK;
    }
    HRESULT PreMessage(IYWElement* source, tagBaseArg* message, BOOL* handled, LONG*, LRESULT*, LONG) override {
        if (!window) return E_NOTIMPL;
        if (window->PreMessage(source, *message)) *handled = TRUE;
        return S_OK;
    }
    HRESULT OnEvent(LONG event, IUnknown*, IQKData* data) override {
        if (!window) return E_NOTIMPL;
        if (event == YWE_DESTROYED)
            window->HandleEnd();
        else if (!window->OnUserClose())
            data->SetInt(L"bCancelClose", 1);
        return S_OK;
    }

    CQJYWWindow* window;
    bool mayClose = false;      // in its own Close or modal loop
    bool closeCommand = false;  // Alt+F4
};

CQJYWWindow::CQJYWWindow() = default;

CQJYWWindow::~CQJYWWindow() {
    DestroyWindow();
    if (m_listener) m_listener->window = nullptr;
}

bool CQJYWWindow::CreateFromLayout(HWND owner, const ElementLayout& layout) {
    DestroyWindow();
    return Hold(BuildLayout(nullptr, layout), owner);
}

bool CQJYWWindow::CreateFromXml(HWND owner, const wchar_t* reference) {
    if (!reference || !*reference) {
        QK_FAIL(L"lpszXml && wcslen(lpszXml) != 0");
        return false;
    }
    DestroyWindow();
    CComPtr<IYWElement> root;
    Util::YW::RawCreateYWElementByXtml(reference, &root, nullptr);
    return Hold(root, owner);
}

bool CQJYWWindow::Hold(IYWElement* root, HWND owner) {
    m_pWnd = QueryFor<IYWWnd>(root);
    if (!m_pWnd) {
        QK_FAIL(L"m_pWnd");
        return false;
    }
    m_pWnd->GetHwnd(&m_hWnd);
    if (owner) SetOwner(owner);
    m_pWnd->EnableD2D(GetConfigInt(L"Common", L"QJYWWindowEnableD2D", 1, ConfigStore::Delivered) != 0);
    m_listener = MakeCounted<Listener>(this);
    m_pWnd->AddEventListener(YWE_CLOSEQUERY, m_listener);
    m_pWnd->AddEventListener(YWE_DESTROYED, m_listener);
    m_commands.AddElement(m_pWnd);
    m_commands.AddMessage(m_pWnd, YWM_SYSCOMMAND, [listener = m_listener.Get()](IYWElement*, const tagBaseArg& message) {
        listener->closeCommand = message.arg[0] == SC_CLOSE;
        return false;
    });
    CModalScope::AddWindow(m_hWnd, owner);
    return true;
}

void CQJYWWindow::ListenWindowEvents() {
    if (m_pWnd) m_pWnd->AddMessageListener(m_listener);
}

void CQJYWWindow::DestroyWindow() {
    const CComPtr<IYWWnd> window = m_pWnd;
    if (!window || m_ending) return;
    HandleEnd();
    window->Remove();
    window->Destroy();
}

void CQJYWWindow::HandleEnd() {
    if (m_ending) return;
    m_ending = true;
    const CComPtr<Listener> listener = m_listener;
    OnDestroy();
    if (!listener->window) return;  // deleted by its own handler
    listener->window = nullptr;
    m_timers.Erase(0);
    m_pWnd.Release();
    m_hWnd = nullptr;
    m_ending = false;
}

void CQJYWWindow::Close() {
    const CComPtr<IYWWnd> window = m_pWnd;
    const CComPtr<Listener> listener = m_listener;
    if (!window) return;
    LONG closed = 0;
    listener->mayClose = true;
    window->Close(&closed);
    listener->mayClose = false;
}

bool CQJYWWindow::OnUserClose() {
    if (m_listener->mayClose) return true;
    if (std::exchange(m_listener->closeCommand, false)) SendMessageW(::GetWindow(m_hWnd, GW_OWNER), WM_SYSCOMMAND, SC_CLOSE, 0);
    return false;
}

void CQJYWWindow::ShowWindow(int command) {
    if (const CComPtr<IYWWnd> window = m_pWnd) window->Show(command);
    if (command != SW_HIDE) CModalScope::KeepInFront();
}

HRESULT CQJYWWindow::DoModal() {
    const CComPtr<IYWPopupWnd> popup = QueryFor<IYWPopupWnd>(m_pWnd);
    if (!popup) {
        QK_FAIL(L"非PopupWin！，不可以DoModal！");
        return E_FAIL;
    }
    m_listener->mayClose = true;
    const CModalScope others(GetWindow(m_hWnd, GW_OWNER), m_hWnd);
    business::SetRunInModalWindow(true);
    business::SetCommonInfo(L"OnShowModalWindow", L"1");
    const HRESULT result = popup->DoModal(0);
    business::SetRunInModalWindow(false);
    business::SetCommonInfo(L"OnShowModalWindow", L"0");
    return result;
}

RECT CQJYWWindow::GetWindowRect() const {
    RECT rect;
    ::GetWindowRect(m_hWnd, &rect);
    return rect;
}

void CQJYWWindow::SetWindowRect(const RECT& pixels, ZOrder order) {
    SetWindowPos(m_hWnd, order == ZOrder::Topmost ? HWND_TOPMOST : HWND_TOP, pixels.left, pixels.top, Width(pixels),
                 Height(pixels), SWP_NOACTIVATE | SWP_NOOWNERZORDER | (order == ZOrder::Keep ? SWP_NOZORDER : 0));
    if (order != ZOrder::Keep) CModalScope::KeepInFront();
}

bool CQJYWWindow::IsUnderCursor() const {
    return IsCursorOver(m_pWnd);
}

RECT CQJYWWindow::GetRect() const {
    RECT rect;
    if (m_pWnd) m_pWnd->GetWindowRect(&rect);
    return rect;
}

void CQJYWWindow::SetRect(const RECT& rect) {
    if (m_pWnd) m_pWnd->SetWindowRect(rect.left, rect.top, rect.right, rect.bottom);
}

void CQJYWWindow::SetPosition(LONG x, LONG y) {
    if (m_pWnd) m_pWnd->SetPosition(x, y);
}

RECT CQJYWWindow::GetClientRect() const {
    RECT rect;
    if (m_pWnd) m_pWnd->GetClientRect(&rect);
    return rect;
}

SIZE CQJYWWindow::GetSize() const {
    SIZE size;
    if (m_pWnd) m_pWnd->GetSize(&size);
    return size;
}

void CQJYWWindow::SetSize(LONG cx, LONG cy) {
    if (m_pWnd) m_pWnd->SetSize(cx, cy);
}

SIZE CQJYWWindow::GetMinSize() const {
    SIZE size;
    if (m_pWnd) m_pWnd->GetMinSize(&size);
    return size;
}

void CQJYWWindow::SetMinSize(LONG cx, LONG cy) {
    if (m_pWnd) m_pWnd->SetMinSize(cx, cy);
}

void CQJYWWindow::SetTitle(const wchar_t* title) {
    if (m_pWnd) m_pWnd->SetTitle(title);
}

void CQJYWWindow::SetIcon(HICON icon) {
    if (m_pWnd) m_pWnd->SetIcon(1, icon);
}

void CQJYWWindow::SetOwner(HWND owner) {
    if (m_hWnd) SetWindowLongW(m_hWnd, GWL_HWNDPARENT, reinterpret_cast<LONG_PTR>(owner));
}

void CQJYWWindow::ModifyStyle(DWORD remove, DWORD add) {
    if (m_pWnd) m_pWnd->ModifyStyle(remove, add, 0);
}

void CQJYWWindow::ModifyStyleEx(DWORD remove, DWORD add) {
    if (m_pWnd) m_pWnd->ModifyStyleEx(remove, add, 0);
}

void CQJYWWindow::SetTransparent(bool on) {
    if (const auto popup = QueryFor<IYWPopupWnd>(m_pWnd))
        popup->SetTransparent(on);
    else if (m_pWnd)
        QK_FAIL(L"非Popup窗口，不能设置透明属性！");
}

void CQJYWWindow::SetOpacity(int alpha) {
    if (m_pWnd) m_pWnd->SetOpacity(alpha);
}

void CQJYWWindow::SetNotPaint(bool on) {
    if (!m_pWnd) return;
    CComPtr<IQKData> bag;
    m_pWnd->GetData(&bag);
    if (!bag) Util::Data::CreateQKData(&bag);
    bag->SetInt(L"notPaintFlag", on);
    m_pWnd->SetData(bag);
    const SIZE size = GetSize();
    if (!on) m_pWnd->Repaint();
    if (on && (!size.cx || !size.cy)) SetSize(std::max(size.cx, 1), std::max(size.cy, 1));
}

void CQJYWWindow::BeginUpdate() {
    if (m_pWnd) m_pWnd->BeginUpdate();
}

void CQJYWWindow::EndUpdate() {
    if (m_pWnd) m_pWnd->EndUpdate();
}

void CQJYWWindow::CenterWindow(HWND window) {
    const auto style = static_cast<DWORD>(GetWindowLongW(window, GWL_STYLE));
    RECT area;
    if (style & WS_CHILD) {
        ::GetClientRect(GetParent(window), &area);
    } else {
        const HWND owner = GetWindow(window, GW_OWNER);
        if (::IsWindowVisible(owner) && !IsIconic(owner))
            ::GetWindowRect(owner, &area);
        else
            SystemParametersInfoW(SPI_GETWORKAREA, 0, &area);
    }
    RECT own;
    ::GetWindowRect(window, &own);
    SetWindowPos(window, nullptr, (area.left + area.right) / 2 - Width(own) / 2, (area.top + area.bottom) / 2 - Height(own) / 2,
                 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CQJYWWindow::DispatchFrameCommand(IYWFrame* target, FrameCommand command, WPARAM wParam, LPARAM lParam) {
    if (!target) return;
    tagBaseArg message{.id = YWM_COMMAND, .arg = {static_cast<INT_PTR>(command), static_cast<INT_PTR>(wParam), lParam}};
    Util::YW::DispatchFrameMsg(target, &message);
}
