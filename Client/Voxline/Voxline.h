// The voice library, which wants to know what plays.
#pragma once

// Export "Voxline_NotifyPlayState" of "Voxline.dll", recorded under that name. The state is "STOP", "PLAYING" or "PAUSE", the
// type "VOD", "LIVE" or "LOCAL"; any text may be empty.
using VoxlineNotifyPlayState = void(const char* state, const char* type, const char* id);
