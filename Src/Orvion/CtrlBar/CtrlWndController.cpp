#include "Src/Orvion/CtrlBar/CtrlWndController.h"

#include "Client/Corva/Corva.h"
#include "Client/YW/Framework.h"
#include "Src/YWWrapper/QJYWElement.h"

namespace {

enum Timer : UINT { TIMER_CURSOR = 11, TIMER_STARTUP = 12, TIMER_HIDE = 101 };
constexpr UINT kCursorMs = 1000, kStartUpMs = 1000, kHideMs = 3000;

}  // namespace

CCtrlWndController::~CCtrlWndController() { End(); }

void CCtrlWndController::Start(IYWWnd* playerWindow, IYWElement* root) {
    m_playerWindow = playerWindow;
    m_root = root;
    m_container = FindElement<IYWFrame>(playerWindow, m_twin.container);
    m_timers.SetTimeout(TIMER_STARTUP, kStartUpMs);
    Update();
}

void CCtrlWndController::End() {
    m_timers.Erase(0);
    if (m_mediaCtrl) {
        DispEventUnadvise();
        CheckUnadvise(m_twin.sinkName);
        m_mediaCtrl.Release();
    }
    m_root.Release();
    m_container.Release();
    m_window.reset();
    m_playerWindow.Release();
}

void CCtrlWndController::CreateMediaCtrl() {
    if (m_mediaCtrl) return;
    m_mediaCtrl = ZV_GetMainMediaCtrl();
    if (!m_mediaCtrl) return;
    DispEventAdvise(m_mediaCtrl);
    CheckAdvise(m_twin.sinkName);
    m_mediaCtrl->StartUp();
}

void CCtrlWndController::SetBarMode(CtrlBarMode mode) {
    m_mode = mode;
    Update();
}

void CCtrlWndController::EnterFullScreenBarMode() {
    m_fullScreen = true;
    Update();
}

void CCtrlWndController::LeaveFullScreenBarMode() {
    m_fullScreen = false;
    Update();
}

ControlBarType CCtrlWndController::GetControlBarType() const {
    if (m_fullScreen) return m_mode == CtrlBarMode::PageInDialog ? BARS_NONE : BARS_FULLSCREEN;
    switch (m_mode) {
        case CtrlBarMode::FrameInDialog: return BARS_WINDOW;
        case CtrlBarMode::PageInDialog: return BARS_NONE;
        default: return BARS_MINIMODE;
    }
}

// Puts the bar where its mode wants it.
void CCtrlWndController::Update() {
    if (!m_root || !m_container) return;
    if (IsBarInWindow() && !m_window) {
        m_window = std::make_unique<CCtrlBarWindow>(m_twin.window, m_playerWindow, [this] {
            if (m_mediaCtrl) m_mediaCtrl->ExecuteCommand(CommandId::ClosePlayer);
        });
    }
    const CComPtr<IYWFrame> host = IsBarInWindow() ? CComPtr<IYWFrame>(m_window->GetWindow()) : m_container;
    CComPtr<IYWElement> parent;
    m_root->GetParent(&parent);
    if (host && parent.Get() != static_cast<IYWElement*>(host.Get())) {
        host->AddChild(m_root, 0);
        OnBarMoved(IsBarInWindow() ? m_window->GetWindow() : m_playerWindow.Get());
    }
    if (!IsBarInWindow() && m_window) m_window->ShowWindow(SW_HIDE);
    Relayout();
}

SIZE CCtrlWndController::GetBarSize() const {
    SIZE size;
    if (m_root) m_root->GetSize(&size);
    return size;
}

RECT CCtrlWndController::GetHostRect() const {
    HWND window{};
    if (m_playerWindow) m_playerWindow->GetHwnd(&window);
    RECT rect;
    GetWindowRect(window, &rect);
    return rect;
}

void CCtrlWndController::PlaceBarWindow(const RECT& pixels) {
    SetWindowPos(GetBarWindowHwnd(), nullptr, pixels.left, pixels.top, Width(pixels), Height(pixels),
                 SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
}

bool CCtrlWndController::IsCursorInBarWindow() const {
    if (!m_window || !m_window->IsWindowVisible()) return false;
    const RECT rect = m_window->GetWindowRect();
    POINT cursor;
    GetCursorPos(&cursor);
    return PtInRect(&rect, cursor);
}

void CCtrlWndController::ShowBar(bool show) {
    if (!m_window) return;
    show &= IsBarInWindow();
    if (show) {
        Relayout();
        RestartAutoHideTimer();
    }
    if (show != m_window->IsWindowVisible()) m_window->ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
    OnBarShown(show);
}

void CCtrlWndController::RestartAutoHideTimer() { m_timers.SetTimeout(TIMER_HIDE, kHideMs); }

// The user is in the bar, in one of its popups, or in the other bar.
bool CCtrlWndController::IsBusy() const {
    const IPlayerWindow* player = FindPlayerWindow();
    return IsCursorInBarWindow() || HasOpenPopup() || (player && player->IsCursorOverControlBars(false));
}

void CCtrlWndController::OnControlBarState(ULONG request) {
    constexpr ULONG kShow = 1, kHide = 2, kShowForAWhile = 3;
    if (!IsBarInWindow()) return;
    if (request == kShow || request == kShowForAWhile) ShowBar(true);
    else if (request == kHide && IsBusy()) RestartAutoHideTimer();
    else if (request == kHide) ShowBar(false);
}

void CCtrlWndController::OnViewStateChanged(bool fullScreen) {
    if (fullScreen) m_timers.SetInterval(TIMER_CURSOR, kCursorMs);
    else m_timers.Erase(TIMER_CURSOR);
}

HRESULT CCtrlWndController::OnTimer(UINT id) {
    switch (id) {
        case TIMER_STARTUP: CreateMediaCtrl(); break;
        case TIMER_CURSOR:
            if (m_mediaCtrl) m_mediaCtrl->SetPopupState(m_twin.area, IsCursorInBarWindow());
            break;
        case TIMER_HIDE:
            if (IsBusy()) {
                RestartAutoHideTimer();
                break;
            }
            ShowBar(false);
            if (IPlayerWindow* player = FindPlayerWindow()) player->UpdateTipsPosition(false);
            break;
        default: break;
    }
    return S_OK;
}
