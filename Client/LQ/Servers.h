// Servers inside the process, for scenes and tests: they answer on the clock, and no request of theirs reaches the network.
#pragma once

#include "Client/LQ/Http.h"

namespace Standin {

struct ServerAnswer {
    std::string body{};
    int status = 200;  // 0: the connection fails
    int delayMs = 40;
};
using Server = std::function<ServerAnswer(const LQ::Request& request)>;

// Takes all addresses that begin so; the longest beginning wins, the same one replaces the older. The server runs, and the
// request ends, on the user-interface thread.
void Serve(const std::string& addressStart, Server server);

// For the request library. Null when no server has the address.
std::shared_ptr<LQ::ITask> StartInProcess(int taskId, const LQ::Request& request,
                                          const std::function<void(const LQ::Response&)>& finished);

}  // namespace Standin
