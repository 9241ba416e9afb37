// The speeds at which a video can play, in percent of the normal one.
#pragma once

#include "Windows/Text.h"

#include <optional>

enum class CommandId : ULONG;

// Whether the machine is up to two and a half and three times the normal speed.
bool AreHighestSpeedsOffered();

// A rate of 1 is the normal speed. Fractions of a percent are cut off; what is no speed gives 0.
int SpeedPercentOf(double rate);

// Empty for a speed that the media control does not have.
std::optional<CommandId> PlaySpeedCommandId(int percent);
std::optional<CommandId> LongPressSpeedCommandId(int percent);  // for the time while the forward key is held

// What pages offer, in this order.
struct SpeedItem {
    const char* name;
    int value;
};
constexpr SpeedItem kSpeedItems[] = {{"3x", 300}, {"2x", 200},   {"1.5x", 150}, {"1.25x", 125},
                                     {"1x", 100}, {"0.75x", 75}, {"0.5x", 50}};

// The caption of a speed button, such as "1.5X"; at the normal speed the button's own name.
CString FormatSpeedText(int percent);
