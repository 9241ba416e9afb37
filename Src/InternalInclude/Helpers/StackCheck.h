// The host may end the player inside any call that reaches it, and whoever made that call is still on the stack then. What
// ends with the player is therefore freed only when no code of this library is left there.
#pragma once

#include <memory>

// Whether this library's code has called the code that asks it now, by way of others: a sink, a modal loop, the system.
bool IsModuleOnStack();

// Lets go of the object at once, or as soon as the stack is free. The library stays loaded until then.
void ReleaseOffStack(std::shared_ptr<void> object);
bool IsReleasePending();
