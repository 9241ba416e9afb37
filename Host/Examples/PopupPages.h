// What the built-in page of the bottom bar and the pages that it opens have agreed on.
#pragma once

#include <cstdint>

class Stage;

// The bar opens a popup with the middle of its lower edge, in layout units. The popup answers with its rectangle in pixels.
constexpr const char *kSpeedPlaced = "SpeedPagePlaced", *kSettingsPlaced = "DanmuSettingsPagePlaced",
                     *kEmojiPlaced = "DanmuEmojiPagePlaced", *kStylePlaced = "DanmuStylePagePlaced";

constexpr const char* kSpeedText = "SpeedPageText";  // for the bar's button

// The bar asks the episodes panel to unfold or fold, and hears "1" or "0" when it does.
constexpr const char *kToggleEpisodes = "EpisodesPageToggle", *kEpisodesUnfolded = "EpisodesPageUnfolded";

constexpr int kRolls = 1, kStandsAtTop = 5, kStandsAtBottom = 6;  // a danmu's position

// For scenes: the first episode has played that long, and the bar shows all its buttons.
void PlayWithBar(Stage& stage, uint32_t ms = 0);
