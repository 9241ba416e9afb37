// Starting the client together with Windows.
#pragma once

namespace CZelvanSystemStart {

bool IsSystemStart();
void SetSystemStart(bool enable);
// Asks the client's notify window, which may have more rights, to make the entry as well.
void RequestSystemStart();

}  // namespace CZelvanSystemStart
