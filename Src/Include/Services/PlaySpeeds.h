// The speeds at which a video can play.
#pragma once

// Whether the machine is up to two and a half and three times the normal speed.
bool AreHighestSpeedsOffered();
