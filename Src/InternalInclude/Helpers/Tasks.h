// Work for later, or for another thread.
#pragma once

#include <functional>

// Both run the task once, later, from any thread. False: nobody can run it.
namespace zv_async {
bool PostTask(std::function<void()> task);        // on the user-interface thread
bool PostWorkerTask(std::function<void()> task);  // on a worker
}  // namespace zv_async
