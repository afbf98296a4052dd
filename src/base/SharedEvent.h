#pragma once

#include "base/Console.h"
#include "base/Ref.h"

#include <atomic>
#include <mutex>

namespace Base {

// An event for any thread. A raise calls the handlers as the list stood when it began, on the raising thread.
template <class... Args> class SharedEvent {
public:
    using Function = std::function<void(Args...)>;

    // Without an owner the handler stays until it is removed.
    uint32_t Add(const Tracked* owner, Function function)
    {
        uint32_t token = ++_lastToken;
        Change([&](Handlers& handlers) {
            handlers.push_back({token, owner ? owner->GetLife() : Life(), std::move(function)});
        });
        return token;
    }

    void Remove(uint32_t token)
    {
        Change([&](Handlers& handlers) {
            std::erase_if(handlers, [&](const Handler& handler) { return handler.token == token; });
        });
    }

    void Invoke(Args... args) const
    {
        auto handlers = Snapshot(); // held until all are called, since one may change the list
        for (const Handler& handler : *handlers) {
            if (handler.life.IsOver())
                continue;
            try {
                handler.function(args...);
            } catch (...) {
                Console::CaughtException("event handler");
            }
        }
    }

private:
    struct Handler {
        uint32_t token;
        Life life;
        Function function;
    };
    using Handlers = std::vector<Handler>;

    // Running raises keep the old list.
    template <class Edit> void Change(Edit edit)
    {
        std::shared_ptr<const Handlers> old; // not freed under the lock: what its handlers hold may raise
        std::lock_guard lock(_mutex);
        auto handlers = std::make_shared<Handlers>(*_handlers);
        std::erase_if(*handlers, [](const Handler& handler) { return handler.life.IsOver(); });
        edit(*handlers);
        old = std::exchange(_handlers, std::move(handlers));
    }

    std::shared_ptr<const Handlers> Snapshot() const
    {
        std::lock_guard lock(_mutex);
        return _handlers;
    }

    mutable std::mutex _mutex;
    std::shared_ptr<const Handlers> _handlers = std::make_shared<Handlers>();
    std::atomic<uint32_t> _lastToken{0};
};

}
