#include "Src/Orvion/CtrlBar/SliderBarProgressWnd.h"

#include "Client/Corva/Corva.h"
#include "Client/YW/Framework.h"

namespace {

constexpr LONG kHeight = 32, kAboveBar = 19;

constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"SliderBarProgressWnd", .size = {1000, kHeight}, .background = {.color = 0x01FFFFFF}, .transparent = true};

}  // namespace

CSliderBarProgressWnd::~CSliderBarProgressWnd() {
    ZV_SetPlayerSubWindow(PlayerSubWindow::ThinProgress, nullptr);
    DestroyWindow();
}

void CSliderBarProgressWnd::Create(IYWWnd* player) {
    if (m_pWnd || !player) return;
    HWND owner{};
    player->GetHwnd(&owner);
    if (!CreateFromLayout(owner, kLayout)) return;
    ZV_SetPlayerSubWindow(PlayerSubWindow::ThinProgress, m_hWnd);
}

void CSliderBarProgressWnd::HostSlider(IYWElement* slider) {
    if (m_pWnd && slider) m_pWnd->AddChild(slider, 0);
}

void CSliderBarProgressWnd::Relayout(const RECT& bar) {
    const LONG top = bar.top - Util::YW::DPI::ScaleY(kAboveBar);
    SetWindowPos(m_hWnd, nullptr, bar.left, top, Width(bar), Util::YW::DPI::ScaleY(kHeight),
                 SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
}
