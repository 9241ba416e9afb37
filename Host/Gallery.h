// A window that has one of everything the framework can show.
#pragma once

// In the middle of the desktop.
void ShowGallery();
