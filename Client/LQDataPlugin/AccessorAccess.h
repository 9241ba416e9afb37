// What the client offers in an advertisement slot.
#pragma once

#include "Windows/Text.h"

#include <array>
#include <functional>
#include <memory>

struct AccessorAccess {
    int error = 0;
    CString text{}, action{};  // the action is an application address
    std::array<CString, 5> reportTexts{};
};

// One request. Its answer comes later, on the user-interface thread, and not after its end.
struct IAccessorAccessRequest {
    virtual ~IAccessorAccessRequest() = default;
    // The id of the request; 0 when none was started.
    virtual int Start(const CString& vid, const CString& cid, const CString& pid, const CString& extraId,
                      const CString& positionIds, const CString& pagePosition) = 0;
};

using AccessorAccessFinished = std::function<void(int requestId, const AccessorAccess& answer)>;

// Export "CreateLQAccessorAccessRequest" of "LQDataPlugin.dll"; may answer null.
using CreateAccessorAccessRequest = std::unique_ptr<IAccessorAccessRequest>(AccessorAccessFinished finished);

namespace Standin {
// The slot is empty at first. Requests are recorded as "AccessorAccess"; none starts while that answer is false.
void SetAccessorAccess(AccessorAccess answer);
}  // namespace Standin
