// Keeps the library loaded while one of its threads runs.
#pragma once

#include <memory>

std::shared_ptr<void> HoldModule();
bool IsModuleHeld();
