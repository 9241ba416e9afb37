// The worker of the client's request libraries.
#pragma once

#include <functional>

// Any thread. Tasks run one at a time, in the order of these calls.
void LQ_WorkThread_Dispatch(std::function<void()> task);
