#pragma once

#include <json/forwards.h>

// The definitions of the current video that the user may choose, the best first, as an array for the popup's page.
Json::Value GetCurrentFormatInfo();
