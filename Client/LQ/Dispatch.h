// The threads of the client's request libraries.
#pragma once

#include <functional>

// From any thread. Tasks run later, one at a time, in the order of these calls.
void LQ_MainThread_Dispatch(std::function<void()> task);  // on the user-interface thread
void LQ_WorkThread_Dispatch(std::function<void()> task, int threadKind = 1);
