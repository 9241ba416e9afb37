// The host may end the player inside any call that leaves the module: a hub notification, an event, a modal loop. Whoever
// made that call is still on the stack then, so the player's objects are freed later, from the main loop.
#pragma once

#include <memory>

// Marks such a call for as long as it lives.
class OutgoingCall {
public:
    OutgoingCall();
    ~OutgoingCall();
    OutgoingCall(const OutgoingCall&) = delete;
    OutgoingCall& operator=(const OutgoingCall&) = delete;

    static bool IsRunning();
    // Lets go of the object at once, or after the calls that are running.
    static void ReleaseWhenOver(std::shared_ptr<void> object);
};
