// A window that has one of everything the framework can show.
#pragma once

#include "Client/YW/Layout.h"

extern const ElementLayout kGallery;
