#pragma once

#include "base/Console.h"
#include "base/Ref.h"

#include <cstring>

namespace Base {

struct EventRules {
    bool once = false;         // a handler is held once; adding it again moves it to the end
    bool keepsPlace = false;   // with `once`: adding it again leaves it in its place
    bool passesErrors = false; // an error reaches the raiser and skips the rest; else it is logged
};

// Names one handler of one event, for taking a lambda away again.
struct EventToken {
    uint32_t id = 0;
};

// A list of handlers, called in order of adding. Methods last as long as their object, lambdas as long as
// their owner's life. Handlers may add, remove and raise as they like while they are called: a removed one is
// not called any more, an added one waits for the next raise. The event itself may vanish meanwhile.
template <class... Args> class Event {
public:
    Event() = default;
    explicit Event(EventRules rules) : _rules(rules) {}
    Event(const Event& other) : _rules(other._rules) {} // handlers belong to one event and are not copied
    Event& operator=(const Event&) { return *this; }
    ~Event() { Release(_list); }

    template <class Object, class Class, class... Taken>
        requires std::derived_from<Object, Class>
    void Add(Object* object, void (Class::*method)(Taken...))
    {
        Class* target = object;
        static_assert(std::derived_from<Object, Tracked>, "a handler's object must be able to fall silent");
        Handler handler{.life = object->GetWholeLife(),
            .owner = &typeid(*object),
            .target = target,
            .call = &CallMethod<Class, Taken...>};
        static_assert(sizeof(method) <= sizeof(handler.method));
        std::memcpy(handler.method, &method, sizeof(method));
        Insert(std::move(handler));
    }

    template <class Object, class Class, class... Taken>
        requires std::derived_from<Object, Class>
    void Remove(Object* object, void (Class::*method)(Taken...))
    {
        if (Handler* held = FindMethod<Class>(object, method))
            Drop(*held);
    }

    template <class Object, class Class, class... Taken>
        requires std::derived_from<Object, Class>
    bool Contains(Object* object, void (Class::*method)(Taken...)) const
    {
        return FindMethod<Class>(object, method) != nullptr;
    }

    template <class Function>
        requires std::invocable<Function&, Args...>
    EventToken Add(const OwnerRef& owner, Function function)
    {
        const Tracked& living = *owner;
        uint32_t id = ++Own().lastId;
        Insert({.life = living.GetLife(),
            .owner = &typeid(living),
            .call = &CallFunction,
            .function = std::make_shared<std::function<void(Args...)>>(std::move(function)),
            .id = id});
        return {id};
    }

    void Remove(EventToken token)
    {
        for (size_t i = 0; _list && token.id && i < _list->handlers.size(); ++i) {
            if (_list->handlers[i].id == token.id)
                return Drop(_list->handlers[i]);
        }
    }

    void Clear()
    {
        if (!_list)
            return;
        for (Handler& handler : _list->handlers)
            handler.call = nullptr;
        CloseHoles();
    }

    // Ends the raise that is going on: the handlers after the present one are not called this time.
    void Stop()
    {
        if (_list)
            _list->isStopped = true;
    }

    // Handlers that a raise would call now.
    int32_t Count() const
    {
        int32_t count = 0;
        for (size_t i = 0; _list && i < _list->handlers.size(); ++i)
            count += _list->handlers[i].IsAlive();
        return count;
    }

    void Invoke(Args... args)
    {
        if (!_list || _list->handlers.empty())
            return;

        Pass pass(_list);
        for (size_t i = 0, size = pass.list->handlers.size(); i < size && !pass.list->isStopped; ++i) {
            if (!pass.list->handlers[i].IsAlive()) {
                pass.list->hasHoles = true;
                continue;
            }
            const Handler& handler = pass.list->handlers[i]; // may move with the list while it is called
            const std::type_info& owner = *handler.owner;
            try {
                handler.call(handler, args...);
            } catch (...) {
                if (pass.list->rules.passesErrors)
                    throw;
                Console::CaughtException(owner);
            }
        }
    }

private:
    struct Handler {
        Life life;
        const std::type_info* owner = nullptr; // for the log
        void* target = nullptr;
        alignas(void*) char method[2 * sizeof(void*)] = {};
        void (*call)(const Handler&, Args...) = nullptr; // none: a hole that the end of the pass closes
        std::shared_ptr<std::function<void(Args...)>> function;
        uint32_t id = 0;

        bool IsAlive() const { return call && !life.IsOver(); }
    };

    // Held by the event and by every running raise.
    struct List {
        std::vector<Handler> handlers;
        uint32_t lastId = 0;
        int users = 1;
        int passes = 0;
        bool hasHoles = false;
        bool isStopped = false; // the raise that is going on
        EventRules rules;
    };

    struct Pass {
        explicit Pass(List* list) : list(list), wasStopped(std::exchange(list->isStopped, false))
        {
            ++list->users, ++list->passes;
        }
        ~Pass()
        {
            list->isStopped = wasStopped;
            if (--list->passes == 0 && list->hasHoles)
                Compact(*list);
            Release(list);
        }
        List* list;
        bool wasStopped; // the raise around this one
    };

    template <class Class, class... Taken> static void CallMethod(const Handler& handler, Args... args)
    {
        void (Class::*method)(Taken...);
        std::memcpy(&method, handler.method, sizeof(method));
        (static_cast<Class*>(handler.target)->*method)(args...);
    }

    static void CallFunction(const Handler& handler, Args... args)
    {
        auto function = handler.function; // a handler that removes itself runs to its end
        (*function)(args...);
    }

    List& Own()
    {
        if (!_list) {
            _list = new List;
            _list->rules = _rules;
        }
        return *_list;
    }

    template <class Class, class... Taken>
    Handler* FindMethod(Class* target, void (Class::*method)(Taken...)) const
    {
        Handler sought{.target = target};
        std::memcpy(sought.method, &method, sizeof(method));
        return Find(sought);
    }

    Handler* Find(const Handler& sought) const
    {
        for (size_t i = 0; _list && i < _list->handlers.size(); ++i) {
            Handler& held = _list->handlers[i];
            if (held.IsAlive() && held.target == sought.target && sought.target &&
                std::memcmp(held.method, sought.method, sizeof(held.method)) == 0)
                return &held;
        }
        return nullptr;
    }

    void Insert(Handler handler)
    {
        List& list = Own();
        if (Handler* held = _rules.once ? Find(handler) : nullptr) {
            if (_rules.keepsPlace)
                return;
            Drop(*held);
        }
        if (list.handlers.size() == list.handlers.capacity())
            CloseHoles(); // the dead must not pile up in an event that is hardly ever raised
        list.handlers.push_back(std::move(handler));
    }

    void Drop(Handler& handler)
    {
        handler.call = nullptr;
        CloseHoles();
    }

    void CloseHoles()
    {
        _list->hasHoles = true;
        if (_list->passes == 0)
            Compact(*_list);
    }

    static void Compact(List& list)
    {
        list.hasHoles = false;
        size_t kept = 0;
        for (size_t i = 0; i < list.handlers.size(); ++i) {
            if (list.handlers[i].IsAlive())
                std::swap(list.handlers[kept++], list.handlers[i]);
        }
        // Destroyed last: what a lambda holds may use this event.
        std::vector<Handler> gone(std::make_move_iterator(list.handlers.begin() + kept),
            std::make_move_iterator(list.handlers.end()));
        list.handlers.resize(kept);
    }

    static void Release(List* list)
    {
        if (list && --list->users == 0)
            delete list;
    }

    List* _list = nullptr; // none until the first handler
    EventRules _rules;
};

}
