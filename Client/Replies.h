// The way back of everything that the module has asked for and waits for: answers of servers, script pages and libraries.
#pragma once

#include <functional>
#include <string>

namespace Standin {

// `tell` runs later, on the user-interface thread, with false when what was asked for could not be had. The subject names that:
// an address without its query, the package of a page, or an operation.
using Tell = std::function<void(bool succeeds)>;
void Reply(const std::string& subject, Tell tell);

// From now on this one decides when each reply arrives, and whether as a success. Without one all succeed at once.
void SetCourier(std::function<void(const std::string& subject, const Tell& tell)> courier);

}  // namespace Standin
