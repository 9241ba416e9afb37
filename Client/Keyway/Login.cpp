/*
 * Holds the logged-in user in one shared object, which clients reach through the registered class.
 * LogIn and LogOut replace the user and fire the event, and GetUser copies from the same object.
 */
#include "Client/Keyway/Login.h"

#include "Client/Keyway/Control.h"
#include "Client/SharedObject.h"
#include "Windows/Events.h"

namespace {

constexpr DISPID kLoginChanged = 1;

class Login final : public EventSource, public IUnknownImpl<ILogin> {
public:
    Login() : EventSource(EventIid) {}
    HRESULT QueryInterface(REFIID iid, void** out) override {
        return FindInterface<ILogin, IConnectionPointContainer>(this, iid, out);
    }
    HRESULT GetLoginState(int* state) override { return GiveValue(user ? kLoggedIn : kLoggedOut, state); }

    void SetUser(std::optional<Standin::User> next) {
        // The user changes before the event, so a listener that asks GetLoginState gets the new
        // state.
        user = std::move(next);
        FireEvent(kLoginChanged, {static_cast<ULONG>(user ? kLoggedIn : kLoggedOut)});
    }

    std::optional<Standin::User> user;
};

// The initializer registers the class while the program loads, before anyone can ask for it.
const bool registered = (Standin::RegisterModule(ILogin::Library, {}, {{ILogin::ClassId, GiveSharedObject<Login>}}), true);

}  // namespace

namespace Standin {

void LogIn(const User& user) {
    SharedObject<Login>().SetUser(user);
}
void LogOut() {
    SharedObject<Login>().SetUser(std::nullopt);
}
User GetUser() {
    return SharedObject<Login>().user.value_or(User());
}

}  // namespace Standin
