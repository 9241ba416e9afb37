// Has the client play a file of the user's.
#pragma once

#include "Windows/Text.h"

void PlayVideoFile(const CString& path);
// The same for the one that the user chooses in the system's dialog, which begins in this folder.
void AskForVideoFile(HWND owner, const CString& folder);
