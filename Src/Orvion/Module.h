// The module object of Orvion.dll: its classes and its lock count.
#pragma once

#include "Windows/ComModule.h"

CAtlDllModule& OrvionModule();
// For threads: the library must stay loaded while somebody keeps this.
std::shared_ptr<void> HoldModule();
