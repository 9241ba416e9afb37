// What the commands have in common that open a web page at the player.
#pragma once

#include "Src/Include/Services/LaunchText.h"
#include "Windows/Text.h"

// Decoded; empty when it is missing or outside the white list.
CString GetCommandUrl(const CString& text, const wchar_t* key);

// The edition for the system's store may not take payments. The hint that says so is modal.
bool IsStoreEdition();
void OpenStoreHint(HWND player);
