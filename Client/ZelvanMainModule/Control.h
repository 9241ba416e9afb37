// What tests ask of the client's main module.
#pragma once

#include "Windows/Types.h"

namespace Standin {

// Asks the bar's callback whether a press at that point of the screen moves the window; false without one.
bool DoesPressMoveWindow(HWND bar, POINT point);

}  // namespace Standin
