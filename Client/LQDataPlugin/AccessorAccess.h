// What the client offers in an advertisement slot.
#pragma once

#include "Windows/Text.h"

#include <array>

namespace ZVLQLogic {

struct ILQAccessorAccessCallback {
    // The action is an application address; the last five go into reports.
    virtual void OnAccessorAccessFinish(int requestId, int error, const std::wstring* text, const std::wstring* action,
                                        const std::wstring* r1, const std::wstring* r2, const std::wstring* r3,
                                        const std::wstring* r4, const std::wstring* r5) = 0;

protected:
    ~ILQAccessorAccessCallback() = default;
};

struct ILQAccessorAccessRequest {
    using Callback = ILQAccessorAccessCallback;
    static constexpr const char *CreateExport = "CreateLQAccessorAccessRequest",
                                *DestroyExport = "DestroyLQAccessorAccessRequest";

    // The id of the request; 0 when none was started.
    virtual int Start(const std::wstring* vid, const std::wstring* cid, const std::wstring* pid, const std::wstring* extraId,
                      const std::wstring* positionIds, const std::wstring* pagePosition) = 0;
    virtual void SetCallback(Callback* callback) = 0;

protected:
    ~ILQAccessorAccessRequest() = default;
};

}  // namespace ZVLQLogic

namespace Standin {
struct AccessorAccess {
    int error = 0;
    CString text{}, action{};
    std::array<CString, 5> reportTexts{};
};
// The slot is empty at first. Requests are recorded as "AccessorAccess"; none starts while that answer is false.
void SetAccessorAccess(AccessorAccess answer);
}  // namespace Standin
