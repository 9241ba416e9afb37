#include "Src/Orvion/CtrlBar/SliderBarProgressWnd.h"

#include "Client/Corva/Corva.h"
#include "Client/YW/Framework.h"
#include "Src/Orvion/PlayerWindow.h"

namespace {

constexpr LONG kHeight = 32, kAboveBottom = 79;

constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"SliderBarProgressWnd", .size = {1000, kHeight}, .background = {.color = 0x01FFFFFF}};

}  // namespace

CSliderBarProgressWnd::~CSliderBarProgressWnd() {
    ZV_SetPlayerSubWindow(PlayerSubWindow::ThinProgress, nullptr);
    DestroyWindow();
}

void CSliderBarProgressWnd::Create(IYWWnd* player) {
    if (m_pWnd || !player) return;
    player->GetHwnd(&m_player);
    if (!CreateFromLayout(m_player, kLayout)) return;
    SetTransparent(true);
    ZV_SetPlayerSubWindow(PlayerSubWindow::ThinProgress, m_hWnd);
}

void CSliderBarProgressWnd::HostSlider(IYWElement* slider) {
    if (m_pWnd && slider) m_pWnd->AddChild(slider, 0);
}

void CSliderBarProgressWnd::Relayout(int width) {
    if (!m_pWnd) return;
    RECT player;
    ::GetWindowRect(m_player, &player);
    const IPlayerWindow* window = FindPlayerWindow();
    // A maximised window hangs over the work area with its border.
    const LONG border = window && window->IsNearlyMaximizedState() && IsZoomed(m_player)
                            ? GetSystemMetrics(SM_CXPADDEDBORDER) + GetSystemMetrics(SM_CXFRAME)
                            : 0;
    using Util::YW::DPI::ScaleX;
    const LONG left = player.left + border + ScaleX(1), top = player.bottom - border - ScaleX(kAboveBottom);
    RECT rect{left, top, left + ScaleX(width), top + ScaleX(kHeight)};
    SetRect(Util::YW::DPI::UnscaleRECT(rect));
}
