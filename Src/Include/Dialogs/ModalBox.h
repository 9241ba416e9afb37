// A small window that waits for the user's answer. Escape closes it, and it can be dragged by any free place.
#pragma once

#include "Src/YWWrapper/QJYWWindow.h"

class CModalBox : public CQJYWWindow {
protected:
    bool Create(HWND owner, const wchar_t* description);
    // Shows it over its owner, but wholly on the screen, and returns when it was closed. There is one question at a time:
    // what the program asks while another waits goes unanswered. The client hears of it under this name.
    void AwaitAnswer(const wchar_t* name);

private:
    bool OnMessage(IYWElement* source, const tagBaseArg& message) override;
};
