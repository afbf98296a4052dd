#pragma once

#include "base/Console.h"
#include "base/Ref.h"

#include <functional>
#include <memory>
#include <mutex>
#include <vector>

namespace Base {

// An event for any thread. A raise calls the handlers as the list stood when it began, on the raising thread.
template <class... Args>
class SharedEvent {
public:
    using Function = std::function<void(Args...)>;

    // Without an owner the handler stays until it is removed.
    uint32_t Add(const Tracked* owner, Function function)
    {
        std::lock_guard lock(_mutex);
        auto handlers = std::make_shared<Handlers>(*_handlers);
        handlers->push_back({++_lastId, owner ? owner->GetLife() : Life(), std::move(function)});
        _handlers = std::move(handlers);
        return _lastId;
    }

    void Remove(uint32_t token)
    {
        std::lock_guard lock(_mutex);
        auto handlers = std::make_shared<Handlers>(*_handlers);
        std::erase_if(*handlers, [&](const Handler& handler) { return handler.id == token; });
        _handlers = std::move(handlers);
    }

    void Invoke(Args... args) const
    {
        for (const Handler& handler : *Snapshot()) {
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
        uint32_t id;
        Life life;
        Function function;
    };
    using Handlers = std::vector<Handler>;

    std::shared_ptr<const Handlers> Snapshot() const
    {
        std::lock_guard lock(_mutex);
        return _handlers;
    }

    mutable std::mutex _mutex;
    std::shared_ptr<const Handlers> _handlers = std::make_shared<Handlers>();
    uint32_t _lastId = 0;
};

}
