#include "Src/Controls/LiveMediaContainer.h"

#include "Client/Corva/Corva.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Windows/Desktop.h"

HRESULT CQKZVPYWContainer::FindOwnInterface(REFIID iid, void** out) {
    return iid == IQKZVPYWContainer::Iid ? FindInterface<IQKZVPYWContainer>(this, iid, out) : Element::FindOwnInterface(iid, out);
}

HRESULT CQKZVPYWContainer::SetHostInElementTree(BOOL on) {
    m_hostsInElementTree = on;
    return S_OK;
}

HRESULT CQKZVPYWContainer::Create(IYWElement* parent, IQKData* attributes) {
    Element::Create(parent, attributes);
    const CComPtr<IYWFrame> frame = QueryFor<IYWFrame>(parent);
    HWND host{};
    if (frame) frame->GetHostHwnd(&host);
    if (!host) return E_POINTER;
    const HRESULT made = FileCoCreateInstance(IPlayerCtrl::Library, IPlayerCtrl::ClassId, nullptr, CLSCTX_ALL, IPlayerCtrl::Iid,
                                              m_playControl.Out());
    if (FAILED(made)) return made;
    if (m_hostsInElementTree) {
        m_playControl->CreateInFrame(frame);
    } else {
        m_playControl->CreateAsChild(host);
        m_playControl->GetHwnd(&m_window);
    }
    PlaceWindow();
    return S_OK;
}

HRESULT CQKZVPYWContainer::Destroy() {
    m_window = nullptr;
    if (m_playControl) m_playControl->DestroyPlayerWindow();
    return Element::Destroy();
}

// A video takes whatever room it is offered.
HRESULT CQKZVPYWContainer::CalcSize(LONG cx, LONG cy, SIZE* size) {
    if (!size) return E_INVALIDARG;
    *size = {cx, cy};
    return S_OK;
}

HRESULT CQKZVPYWContainer::HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) {
    switch (message->id) {
        case YWM_SIZECHANGED:
        case YWM_LOCATIONCHANGED:
        case YWM_RELAID: PlaceWindow(); break;
        case YWM_HIDDENCHANGED: {
            BOOL shown = FALSE;
            IsShown(&shown);
            if (m_playControl) m_playControl->ShowPlayerWindow(shown ? SW_SHOWNOACTIVATE : SW_HIDE);
            break;
        }
        default: break;
    }
    return Element::HandleMessage(target, message, a, b, c);
}

void CQKZVPYWContainer::PlaceWindow() {
    if (m_isFullScreen || !IsWindow(m_window)) return;
    RECT rect;
    GetScreenRect(&rect);
    POINT corner{rect.left, rect.top};
    ScreenToClient(::GetParent(m_window), &corner);
    SetWindowPos(m_window, nullptr, corner.x, corner.y, Width(rect), Height(rect), SWP_NOZORDER | SWP_NOACTIVATE);
}

HRESULT CQKZVPYWContainer::QueryPlayControl(REFIID iid, void** out) {
    return m_playControl ? m_playControl->QueryInterface(iid, out) : E_POINTER;
}

HRESULT CQKZVPYWContainer::SetFullScreen(BOOL on) {
    if (!on == !m_isFullScreen) return S_OK;
    if (!IsWindow(m_window)) return S_FALSE;
    HWND host{};
    GetHostHwnd(&host);
    if (!IsWindow(host)) return E_FAIL;
    m_isFullScreen = on;
    const auto changeStyle = [&](DWORD remove, DWORD add) {
        SetWindowLongW(m_window, GWL_STYLE, (GetWindowLongW(m_window, GWL_STYLE) & ~LONG_PTR{remove}) | add);
    };
    if (on) {
        const RECT monitor = base::GetFullScreenRect(host);
        changeStyle(WS_CHILD, WS_POPUP);
        SetWindowPos(m_window, HWND_TOPMOST, monitor.left, monitor.top, Width(monitor), Height(monitor),
                     SWP_NOACTIVATE | SWP_SHOWWINDOW);
    } else {
        changeStyle(WS_POPUP, WS_CHILD);
        SetParent(m_window, host);
        PlaceWindow();
    }
    InvalidateRect(m_window, nullptr, TRUE);
    UpdateWindow(m_window);
    return S_OK;
}
