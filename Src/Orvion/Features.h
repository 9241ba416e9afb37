// All that follows the player's main window.
#pragma once

#include "Src/Include/Player/PlayerFeature.h"

std::span<FeatureMaker* const> GetFeatureMakers();
