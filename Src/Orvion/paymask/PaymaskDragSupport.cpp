#include "Src/Orvion/paymask/PaymaskDragSupport.h"

#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Windows/Desktop.h"

bool CPaymaskDragSupport::IsArrowCursor() {
    return GetCursor() == LoadCursorW(nullptr, IDC_ARROW);
}

std::optional<SIZE> CPaymaskDragSupport::Follow(YWMessage message) {
    const POINT cursor = GetCursorPoint();
    if (message == YWM_LBUTTONDOWN && IsArrowCursor()) m_last = cursor;
    if (message == YWM_LBUTTONUP) End();
    if (message != YWM_MOUSEMOVE || !m_last || *m_last == cursor) return std::nullopt;
    const POINT last = *std::exchange(m_last, cursor);
    return SIZE{cursor.x - last.x, cursor.y - last.y};
}
