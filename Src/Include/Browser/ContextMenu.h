// The menu of a page in the framework's browser, and its sheets about the page, a picture or a link.
#pragma once

#include "Client/YW/Webkit.h"

// Shows the menu for what the event says was clicked, and carries out the choice.
void ShowPageMenu(CComPtr<IYWWebkit> page, IQKData* click);
