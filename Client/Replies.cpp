/*
 * Posts every reply as a task, so `tell` never runs inside `Reply` itself.
 */
#include "Client/Replies.h"

#include "Windows/Standin.h"

namespace {

std::function<void(const std::string&, const Standin::Tell&)>& Courier() {
    static std::function<void(const std::string&, const Standin::Tell&)> courier;
    return courier;
}

}  // namespace

void Standin::Reply(const std::string& subject, Tell tell) {
    // The courier is looked up when the task runs, so one set after `Reply` still decides.
    PostTask([subject, tell = std::move(tell)] { Courier() ? Courier()(subject, tell) : tell(true); });
}

void Standin::SetCourier(std::function<void(const std::string& subject, const Tell& tell)> courier) {
    Courier() = std::move(courier);
}
