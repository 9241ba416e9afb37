// What windows ask about the current video, whichever of the two players plays it; 0 and empty when nothing was played yet.
#pragma once

#include "Client/Mercato/CurrentVideo.h"

namespace VideoInfoHelper {

CString GetCurrentVid();
int GetCurrentVideoType();  // the player's own number
int GetCurrentVideoKind();
std::vector<VideoDefinition> GetFormatInfo();  // the best first

}  // namespace VideoInfoHelper

// The same numbers for both players: 1 on demand, 2 live, 10 local.
int GetCurrentPlayType();
