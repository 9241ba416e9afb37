// Advertisements that are part of the video, by the play position in seconds. 0 unless the client corrects for them.
#pragma once

bool IsPlayPosInPlugInAd(int position);
int GetPlugInAdOffset(int position);  // the time to subtract
