#include "Src/Orvion/CtrlBar/CtrlWndBottomController.h"

#include "Client/YW/Framework.h"

namespace {

constexpr LONG kBarHeight = 60, kMiniPageHeight = 96, kHighQualityPageHeight = 135;

}  // namespace

// clang-format off
const CCtrlWndController::Twin CCtrlWndBottomController::kTwin{
    .side = BarSide::Bottom,
    .window = {.kind = Kind::Popup, .name = L"CtrlWndBottomWindow", .size = {1000, kBarHeight},
               .text = L"ZelvanPlayerDlg_CtrlWndBottomWnd", .transparent = true},
    .highQualityWindow = {.kind = Kind::Popup, .name = L"ZelvanHighQualityBottomWindow", .size = {300, 148}, .transparent = true,
                          .children = {{.name = L"BottomCtrlContainer", .fillParent = true}}},
    .registration = {PlayerSubWindow::BottomBar, {5, 5, 0, 5}, {0, 0, 0, 0, 10, 10, 10, 10}},
    .container = L"BottomCtrlContainer",
    .area = L"Bottom",
    .sinkName = L"CCtrlWndBottom::CCtrlEvent"};
// clang-format on

CCtrlWndBottomController::~CCtrlWndBottomController() {
    Destroy();
}

void CCtrlWndBottomController::Create(IYWWnd* playerWindow) {
    if (!m_frame.Create()) return;
    m_progressWindow.Create(playerWindow);
    Start(playerWindow, m_frame.GetRootFrame());
    UsePopups(m_ownPopups.emplace(GetBarPopupTable(), ZV_GetMainMediaCtrl()));
    m_popups->AddCompanion(*this);
}

void CCtrlWndBottomController::Destroy() {
    m_popups = nullptr;
    m_ownPopups.reset();
    m_frame.Destroy();
    m_progressWindow.DestroyWindow();
    End();
}

// In the player's window the seek slider stands over the video, which has a native window; over the video it is part of
// the bar.
void CCtrlWndBottomController::OnModeChanged() {
    if (!IsFloating()) return m_progressWindow.HostSlider(m_frame.GetProgressFrame());
    if (const auto container = QueryFor<IYWFrame>(m_frame.GetProgressContainer()))
        container->AddChild(m_frame.GetProgressFrame(), 0);
    m_progressWindow.Show(false);
}

void CCtrlWndBottomController::Relayout() {
    if (!m_root) return;
    if (IsFloating()) {
        const bool isHighQuality = GetMode() == CtrlBarMode::PageInDialog;
        PlaceBarWindow(isHighQuality ? kHighQualityPageHeight : IsPageBarInWindow() ? kMiniPageHeight : kBarHeight, kBarHeight);
    } else if (RECT bar; m_root->GetScreenRect(&bar) == S_OK) {
        m_progressWindow.Relayout(bar);
    }
    const RECT area = GetVideoArea();
    m_frame.Relayout({Util::YW::DPI::UnscaleX(Width(area)), Util::YW::DPI::UnscaleY(Height(area))});
}

// The height is what the media control has to keep free.
SIZE CCtrlWndBottomController::GetBarSize() const {
    SIZE size = CCtrlWndController::GetBarSize();
    if (GetMode() == CtrlBarMode::PageInDialog)
        size.cy = 120;
    else if (IsFullScreen())
        size.cy = 40;
    else if (IsPageBarInWindow())
        size.cy = 70;
    else if (!IsFloating())
        size.cy = m_window ? m_window->GetSize().cy : 0;
    return size;
}

void CCtrlWndBottomController::ShowSliderBarProgressWnd(bool show) {
    show &= !IsFloating();
    if (show) Relayout();
    m_progressWindow.Show(show);
}

void CCtrlWndBottomController::HideAllPopups() {
    if (m_popups) m_popups->HideAll(BarSide::Bottom);
}

void CCtrlWndBottomController::OnBarPopupsHidden(BarSide side) {
    if (side == BarSide::Bottom) m_frame.HideProgressTips();
}

void CCtrlWndBottomController::OnCommandEnabledChanged(CommandId command, bool enabled) {
    if (command != CommandId::FanDanmuSwitch) return;
    m_frame.SetBottomSkin(enabled);
    if (m_popups) m_popups->SetSkin(enabled);
}
