// The hidden videos of the current programme. The library's export "GetHideHighlight303Mgr" gives the manager.
#pragma once

struct IHideHighlight303Mgr {
    // While a hidden video plays it cannot be kept, followed, shared or downloaded.
    virtual bool MustDisableButtons() = 0;

protected:
    ~IHideHighlight303Mgr() = default;
};
