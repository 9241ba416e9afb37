#include "Src/Include/Player/PlayerDrag.h"

#include "Client/YW/Framework.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Windows/Desktop.h"

void PlayerDrag::Begin(POINT pointer) {
    const RECT& window = m_player.GetView().window;
    m_grip = POINT{pointer.x - window.left, pointer.y - window.top};
}

void PlayerDrag::Follow(POINT pointer) {
    const PlayerView& view = m_player.GetView();
    if (view.IsFullScreen() || view.maximized) End();
    if (m_grip) Util::YW::DragWindow(m_player.GetHwnd(), {pointer.x - m_grip->x, pointer.y - m_grip->y});
}

void PlayerDrag::TakePageMouse(YWMessage message) {
    if (message == YWM_LBUTTONDOWN && GetCursor() == LoadCursorW(nullptr, IDC_ARROW)) Begin(GetCursorPoint());
    if (message == YWM_MOUSEMOVE) Follow(GetCursorPoint());
    if (message == YWM_LBUTTONUP) End();
}
