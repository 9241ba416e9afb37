// The values that the module keeps for the whole process, with or without a player window.
#pragma once

#include "Windows/Com.h"

// The object that the host gave to the model.
const CComPtr<IUnknown>& GetModelHostObject();
void SetModelHostObject(IUnknown* object);

// Whether the code that runs belongs to a player that the host has ended. Such a player has no more to say or to ask.
bool HasPlayerEnded();

// Whether the page with recommendations at the end of a video shows.
int GetRecommendOfEndShowStatus();
void SetRecommendOfEndShowStatus(int status);
