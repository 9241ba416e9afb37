// What the host's own object may offer to the player. Hosts implement it by position: the order never changes.
#pragma once

#include "Windows/Com.h"

struct IOrvionHost : IUnknown {
    static constexpr IID Iid = "{5B1E6C0A-93D2-4E5B-8F0E-6D7A2C41B9F3}"_guid;
    virtual HRESULT NeedsRightPanel(BOOL* needs) = 0;
    virtual HRESULT IsMinimizeNoticeWanted(LONG* wanted) = 0;  // 0: minimising is not told
    virtual HRESULT SetMinimized(BOOL minimized) = 0;          // TRUE: for the first time; FALSE: the user has closed the player
    virtual HRESULT SetOption6(int first, int second) = 0;     // 1 and 0 once the player shows
};
