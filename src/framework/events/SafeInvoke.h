#pragma once

#include "base/Namespaces.h"

#include <concepts>

namespace ZandorraSDK {

// Calls a callback if it is set. It may be replaced meanwhile. No feature uses it; to tell others something
// use an `Event`.
template <class... Taken, class... Args>
    requires std::invocable<std::function<void(Taken...)>&, Args...>
void SafeInvoke(std::function<void(Taken...)> callback, Args&&... args)
{
    if (callback)
        callback(std::forward<Args>(args)...);
}

// The same, but what the callback throws goes to the handler.
template <class... Taken, class... Args>
    requires std::invocable<std::function<void(Taken...)>&, Args...>
void SafeInvoke(std::function<void(Taken...)> callback,
    const std::function<void(const std::exception_ptr&)>& onError, Args&&... args)
{
    try {
        SafeInvoke(std::move(callback), std::forward<Args>(args)...);
    } catch (...) {
        onError(std::current_exception());
    }
}

}
