// The notification area beside the clock.
#pragma once

#include "Windows/Types.h"

// Where the icon of that window stands on the screen; FALSE and zeros when it has none.
BOOL GetTrayIconRect(HWND trayWindow, RECT* iconRect);
// The whole area, pixels: the lower right corner of the first monitor.
RECT GetNotificationAreaRect();

namespace Standin {
void SetTrayIcon(HWND trayWindow, const RECT& iconRect);
}
