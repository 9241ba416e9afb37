// The module object of Orvion.dll: its classes and its lock count.
#pragma once

#include "Windows/ComModule.h"

CAtlDllModule& OrvionModule();

extern "C" HRESULT DllCanUnloadNow();
