#include "Src/Orvion/CtrlBar/CtrlWndController.h"

#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Orvion/CtrlBar/BarPopups.h"

namespace {

enum Timer : UINT { TIMER_CURSOR = 11, TIMER_STARTUP = 12, TIMER_HIDE = 101 };
constexpr UINT kCursorMs = 1000, kStartUpMs = 1000, kHideMs = 3000, kHighQualityHideMs = 5000;

enum BarRequest : ULONG { REQUEST_SHOW = 1, REQUEST_HIDE = 2, REQUEST_SHOW_FOR_A_WHILE = 3 };

}  // namespace

CCtrlWndController::~CCtrlWndController() {
    End();
}

void CCtrlWndController::Start(IYWWnd* playerWindow, IYWElement* root) {
    m_playerWindow = playerWindow;
    m_root = root;
    m_timers.SetTimeout(TIMER_STARTUP, kStartUpMs);
    Update();
}

void CCtrlWndController::End() {
    m_timers.Erase(0);
    m_keys.RemoveAllListeners();
    if (m_mediaCtrl) {
        DispEventUnadvise();
        CheckUnadvise(m_twin.sinkName);
        m_mediaCtrl.Release();
    }
    m_popups = nullptr;
    m_root.Release();
    m_window.reset();
    m_highQualityWindow.reset();
    m_playerWindow.Release();
}

void CCtrlWndController::CreateMediaCtrl() {
    if (m_mediaCtrl || !m_root) return;
    m_mediaCtrl = ZV_GetMainMediaCtrl();
    if (!m_mediaCtrl) return;
    DispEventAdvise(m_mediaCtrl);
    CheckAdvise(m_twin.sinkName);
    m_mediaCtrl->StartUp();
}

void CCtrlWndController::UsePopups(BarPopups& popups) {
    m_popups = &popups;
    popups.BindButtons(m_twin.side, m_root);
}

bool CCtrlWndController::IsAnyPopupVisible() const {
    return m_popups && m_popups->KeepsBarShown(m_twin.side);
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
    if (m_mode == CtrlBarMode::PageInDialog) return BARS_NONE;
    return m_fullScreen ? BARS_FULLSCREEN : m_mode == CtrlBarMode::FrameInDialog ? BARS_WINDOW : BARS_MINIMODE;
}

// Puts the bar where its mode wants it.
void CCtrlWndController::Update() {
    const CComPtr<IYWFrame> host = m_root ? MakeHost() : nullptr;
    if (!host) return;
    CComPtr<IYWElement> parent;
    m_root->GetParent(&parent);
    if (parent.Get() != static_cast<IYWElement*>(host.Get())) {
        if (m_popups) m_popups->HideAll(m_twin.side);
        host->AddChild(m_root, 0);
        m_root->SetMargin(0, 0, 0, 0);
        for (CCtrlBarWindow* window : {m_window.get(), m_highQualityWindow.get()})
            if (window && window != GetFloatingWindow()) window->ShowWindow(SW_HIDE);
    }
    OnModeChanged();
    Relayout();
}

// The element in which the bar stands in its present mode.
CComPtr<IYWFrame> CCtrlWndController::MakeHost() {
    if (IsBarInWindow()) {
        if (!m_window) {
            m_window = std::make_unique<CCtrlBarWindow>(m_twin.window, GetPlayerHwnd(), &m_twin.registration);
            CloseOnF4(m_window->GetWindow());
            OnBarWindowCreated(m_window->GetHwnd());
        }
        return m_window->GetWindow();
    }
    if (IsFloating() && !m_highQualityWindow) {
        m_highQualityWindow = std::make_unique<CCtrlBarWindow>(m_twin.highQualityWindow, GetPlayerHwnd());
        CloseOnF4(m_highQualityWindow->GetWindow());
    }
    CComPtr<IYWElement> container;
    if (IYWWnd* window = IsFloating() ? m_highQualityWindow->GetWindow() : m_playerWindow.Get())
        window->FindChild(m_twin.container, &container);
    return QueryFor<IYWFrame>(container);
}

void CCtrlWndController::CloseOnF4(IYWWnd* window) {
    if (!window) return;
    m_keys.AddElement(window);
    m_keys.AddMessage(window, YWM_SYSKEYDOWN, [](IYWElement*, const tagBaseArg& message) {
        if (message.arg[0] != VK_F4) return false;
        if (const auto mediaCtrl = ZV_GetMainMediaCtrl()) mediaCtrl->ExecuteCommand(CommandId::ClosePlayer);
        return true;
    });
}

CCtrlBarWindow* CCtrlWndController::GetFloatingWindow() const {
    return IsBarInWindow() ? m_window.get() : IsFloating() ? m_highQualityWindow.get() : nullptr;
}

HWND CCtrlWndController::GetBarWindowHwnd() const {
    const CCtrlBarWindow* window = IsFloating() ? GetFloatingWindow() : m_window.get();
    return window ? window->GetHwnd() : nullptr;
}

SIZE CCtrlWndController::GetBarSize() const {
    SIZE size;
    if (m_root) m_root->GetSize(&size);
    return size;
}

HWND CCtrlWndController::GetPlayerHwnd() const {
    HWND window{};
    if (m_playerWindow) m_playerWindow->GetHwnd(&window);
    return window;
}

RECT CCtrlWndController::GetHostRect() const {
    RECT rect;
    GetWindowRect(GetPlayerHwnd(), &rect);
    return rect;
}

RECT CCtrlWndController::GetVideoArea() const {
    const IPlayerWindow* player = FindPlayerWindow();
    return player ? player->GetView().video : GetHostRect();
}

void CCtrlWndController::PlaceBarWindow(LONG windowHeight, LONG barHeight) {
    const CCtrlBarWindow* window = GetFloatingWindow();
    if (!window) return;
    const RECT area = IsBarInWindow() ? GetHostRect() : GetVideoArea();
    const bool isTop = m_twin.side == BarSide::Top;
    const LONG height = Util::YW::DPI::ScaleY(windowHeight), spare = windowHeight - barHeight;
    m_root->SetMargin(0, isTop ? 0 : spare, 0, isTop ? spare : 0);
    SetWindowPos(window->GetHwnd(), nullptr, area.left, isTop ? area.top : area.bottom - height, Width(area), height,
                 SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
}

bool CCtrlWndController::IsBarShown() const {
    BOOL shown = FALSE;
    if (m_root) m_root->IsShown(&shown);
    return shown;
}

bool CCtrlWndController::IsCursorInBarWindow() const {
    if (!IsFloating() || !IsBarShown()) return false;
    RECT bar;
    m_root->GetScreenRect(&bar);
    POINT cursor;
    GetCursorPos(&cursor);
    return PtInRect(&bar, cursor);
}

void CCtrlWndController::ShowBar(bool show) {
    CCtrlBarWindow* const window = GetFloatingWindow();
    // No request brings the bar of a player that is not there.
    show &= window && IsWindowVisible(GetPlayerHwnd()) && !IsIconic(GetPlayerHwnd());
    if (show) Relayout();
    if (window && show != window->IsWindowVisible()) {
        window->ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
        if (show)
            RestartAutoHideTimer();
        else if (m_popups)
            m_popups->HideAll(m_twin.side);
    }
    if (m_window) OnBarShown(show);
    if (IPlayerWindow* player = FindPlayerWindow(); player && m_twin.side == BarSide::Bottom) {
        player->SetBarOverVideo(show ? GetBarSize().cy : 0);
    }
}

void CCtrlWndController::RestartAutoHideTimer() {
    m_timers.SetTimeout(TIMER_HIDE, business::UseHighQualityPlayer() ? kHighQualityHideMs : kHideMs);
}

bool CCtrlWndController::IsUserInOtherBar() const {
    const IPlayerWindow* player = FindPlayerWindow();
    const IPlayerBars* bars = player ? player->Find<IPlayerBars>() : nullptr;
    return bars && bars->IsCursorOverControlBars(m_twin.side == BarSide::Top);
}

void CCtrlWndController::OnControlBarState(ULONG request) {
    if (!IsFloating()) return;
    m_timers.Erase(TIMER_HIDE);
    if (request == REQUEST_SHOW || request == REQUEST_SHOW_FOR_A_WHILE) ShowBar(true);
    if (request == REQUEST_SHOW_FOR_A_WHILE || (request == REQUEST_HIDE && IsUserInOtherBar()))
        RestartAutoHideTimer();
    else if (request == REQUEST_HIDE)
        ShowBar(false);
}

void CCtrlWndController::OnViewStateChanged(bool fullScreen) {
    if (fullScreen)
        m_timers.SetInterval(TIMER_CURSOR, kCursorMs);
    else
        m_timers.Erase(TIMER_CURSOR);
}

HRESULT CCtrlWndController::OnTimer(UINT id) {
    switch (id) {
        case TIMER_STARTUP:
            OnStartUp();
            CreateMediaCtrl();
            break;
        case TIMER_CURSOR: m_mediaCtrl->SetPopupState(m_twin.area, IsCursorInArea()); break;
        case TIMER_HIDE:
            // A bar in use stays until the next request.
            if (!IsFloating() || IsCursorInBar() || IsUserInOtherBar()) break;
            ShowBar(false);
            if (IPlayerWindow* player = FindPlayerWindow(); player && m_twin.side == BarSide::Bottom) break;
        default: break;
    }
    return S_OK;
}
