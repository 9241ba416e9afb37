// The values that the module keeps for the whole process, with or without a player window.
#pragma once

#include "Src/Include/Services/IOrvionHost.h"

// Null while the host has given none. The host may take it back, or end the player, in any of its calls.
CComPtr<IOrvionHost> GetModelHostObject();
void SetModelHostObject(IOrvionHost* object);

// Whether the code that runs belongs to a player that the host has ended. Such a player has no more to say or to ask.
bool HasPlayerEnded();

// Whether the page with recommendations at the end of a video shows.
int GetRecommendOfEndShowStatus();
void SetRecommendOfEndShowStatus(int status);
