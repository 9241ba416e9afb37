// The object that the host gives to the model. Hosts implement it by position: the order never changes, and there is no id to ask
// for.
#pragma once

#include "Windows/Com.h"

struct IOrvionHost : IUnknown {
    virtual HRESULT NeedsRightPanel(BOOL* needs) = 0;
    virtual HRESULT IsMinimizeNoticeWanted(LONG* wanted) = 0;  // 0: minimising is not told
    virtual HRESULT SetMinimized(BOOL minimized) = 0;          // TRUE: for the first time; FALSE: the user has closed the player
    virtual HRESULT SetOption6(int first, int second) = 0;     // 1 and 0 once the player shows
};
