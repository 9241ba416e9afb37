// For the core library, which writes the settings.
#pragma once

namespace Standin {
void TellSettingChanged(const wchar_t* key);
}
