// Files that the user picks or drops on the player.
#pragma once

class IPlayerWindow;

// Asks the user for a file and has the client play it.
void OnOpenLocalFile(IPlayerWindow& player);
