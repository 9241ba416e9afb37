// Keeps the library loaded while the client still has something that leads into it.
#pragma once

#include <functional>
#include <memory>
#include <utility>

std::shared_ptr<void> HoldModule();
bool IsModuleHeld();

// The function, made to hold the library for as long as anybody keeps it. For what the client calls later.
template <class Function>
auto HoldingModule(Function function) {
    // The hold goes last, because the end of the function is code of the library, too.
    return [hold = HoldModule(), function = std::move(function)]<class... Arguments>(Arguments&&... arguments) mutable {
        return function(std::forward<Arguments>(arguments)...);
    };
}

// For what serves every player and therefore stays at the client until that wants to unload the library.
void AtUnload(std::function<void()> withdraw);
void WithdrawForUnload();

// The one object of its kind, of that sort. It is made when it is needed, also again.
template <class T>
T& GetModuleObject() {
    static T* object = nullptr;
    if (!object) {
        object = new T;
        AtUnload([] { delete std::exchange(object, nullptr); });
    }
    return *object;
}
