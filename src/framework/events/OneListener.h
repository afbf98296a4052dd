#pragma once

#include "base/Event.h"

namespace ZandorraSDK {

// A handler is held once: adding it again moves it to the end. An error reaches the raiser and skips the
// rest.
template <class... Args> class OneListener : public Event<Args...> {
public:
    OneListener() : Event<Args...>({.once = true, .passesErrors = true}) {}
};

// The same, but an error is logged and the next handler called.
template <class... Args> class SafeOneListener : public Event<Args...> {
public:
    SafeOneListener() : Event<Args...>({.once = true}) {}
};

}
