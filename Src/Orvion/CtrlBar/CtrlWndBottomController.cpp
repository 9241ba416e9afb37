#include "Src/Orvion/CtrlBar/CtrlWndBottomController.h"

#include "Client/YW/Framework.h"

namespace {

constexpr LONG kBarHeight = 60;

}  // namespace

// clang-format off
const CCtrlWndController::Twin CCtrlWndBottomController::kTwin{
    .window = {.layout = {.kind = Kind::Popup, .name = L"CtrlWndBottomWindow", .size = {1000, kBarHeight},
                          .text = L"ZelvanPlayerDlg_CtrlWndBottomWnd", .transparent = true},
               .subWindow = PlayerSubWindow::BottomBar},
    .container = L"BottomCtrlContainer",
    .area = L"Bottom",
    .sinkName = L"CCtrlWndBottom::CCtrlEvent"};
// clang-format on

CCtrlWndBottomController::~CCtrlWndBottomController() { Destroy(); }

void CCtrlWndBottomController::Create(IYWWnd* playerWindow) {
    if (!m_frame.Create()) return;
    m_progressWindow.Create(playerWindow);
    Start(playerWindow, m_frame.GetRootFrame());
}

void CCtrlWndBottomController::Destroy() {
    m_frame.Destroy();
    m_progressWindow.DestroyWindow();
    End();
}

// In the player's window the seek slider stands over the video, which has a native window; over the video it is part of
// the bar.
void CCtrlWndBottomController::OnBarMoved(IYWWnd*) {
    if (IsBarInWindow()) {
        if (const CComPtr<IYWFrame> container = QueryFor<IYWFrame>(m_frame.GetProgressContainer())) container->AddChild(m_frame.GetProgressFrame(), 0);
        m_progressWindow.Show(false);
    } else {
        m_progressWindow.HostSlider(m_frame.GetProgressFrame());
    }
}

void CCtrlWndBottomController::OnBarShown(bool shown) {
    if (!shown) m_frame.HideAllPopups();
}

void CCtrlWndBottomController::Relayout() {
    const RECT host = GetHostRect();
    if (IsBarInWindow()) PlaceBarWindow({host.left, host.bottom - Util::YW::DPI::ScaleY(kBarHeight), host.right, host.bottom});
    RECT area = host;
    const IPlayerWindow* player = FindPlayerWindow();
    if (player) player->GetPlayerMainContainerRect(&area);
    RECT bar;
    if (!IsBarInWindow() && GetBarRoot() && GetBarRoot()->GetScreenRect(&bar) == S_OK) m_progressWindow.Relayout(bar);
    m_frame.Relayout({Util::YW::DPI::UnscaleX(Width(area)), Util::YW::DPI::UnscaleY(Height(area))});
}

void CCtrlWndBottomController::ShowSliderBarProgressWnd(bool show) {
    show &= !IsBarInWindow();
    if (show) Relayout();
    m_progressWindow.Show(show);
}

bool CCtrlWndBottomController::IsBarShown() const {
    BOOL shown = FALSE;
    if (GetBarRoot()) GetBarRoot()->IsShown(&shown);
    return shown;
}

void CCtrlWndBottomController::OnCommandEnabledChanged(CommandId command, bool enabled) {
    if (command == CommandId::FanDanmuSwitch) m_frame.SetBottomSkin(enabled);
}
