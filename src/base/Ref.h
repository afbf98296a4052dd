#pragma once

#include "base/Namespaces.h"

#include <atomic>
#include <concepts>
#include <typeinfo>

namespace Base {

// Thrown by access through a handle or field whose object is gone or was never there.
class MissingObject : public std::runtime_error {
public:
    explicit MissingObject(const std::type_info& type);
};

// One entry of the table behind all handles. It outlives its object and is used again with new numbers.
struct LifeSlot {
    std::atomic<uint32_t> object{1}; // grows when the object vanishes
    std::atomic<uint32_t> life{1};   // grows also when it is handed to another user
};

// A token for callbacks: reads as over once its owner is gone or has begun a new life.
class Life {
public:
    Life() = default; // never over: the life of the program
    explicit Life(const std::atomic<uint32_t>& counter)
        : _counter(&counter),
          _number(counter.load(std::memory_order_relaxed))
    {}

    bool IsOver() const { return _counter && _counter->load(std::memory_order_relaxed) != _number; }

private:
    const std::atomic<uint32_t>* _counter = nullptr; // one of a LifeSlot
    uint32_t _number = 0;
};

// Base of everything that others may hold on to without owning it. Made and destroyed on any thread, looked
// at through handles on the main one.
class Tracked {
public:
    Tracked();
    Tracked(const Tracked&) : Tracked() {} // a copy is another object
    Tracked& operator=(const Tracked&) { return *this; }
    virtual ~Tracked();

    // Unique for the whole run of the program.
    uint64_t InstanceId() const { return _instanceId; }

    Life GetLife() const { return Life(_slot->life); }
    // Ends only with the object itself, whoever uses it.
    Life GetWholeLife() const { return Life(_slot->object); }

    // Ends all tokens given out so far while handles stay valid: for pooled objects that get a new user.
    void RenewLife() { _slot->life.fetch_add(1, std::memory_order_relaxed); }

protected:
    // From now on all handles read as missing, though the memory may live on for a while.
    void Vanish();

private:
    template <class T> friend class Ref;

    LifeSlot* _slot;
    uint64_t _instanceId;
    bool _vanished = false;
};

// A weak handle: a plain value that reads as missing once its object is gone. `T` may be an interface whose
// implementations are tracked.
template <class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object)
    {
        if (object)
            Point(object, TrackedPart(object));
    }

    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other)
    {
        if (U* object = other.Get()) {
            _object = object;
            _slot = other._slot;
            _number = other._number;
        }
    }

    T* Get() const
    {
        return _slot && _slot->object.load(std::memory_order_relaxed) == _number ? _object : nullptr;
    }
    explicit operator bool() const { return Get() != nullptr; }

    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (T* object = Get()) [[likely]]
            return *object;
        throw MissingObject(typeid(T));
    }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, std::nullptr_t) { return a.Get() == nullptr; }

private:
    template <class U> friend class Ref;

    static const Tracked* TrackedPart(T* object)
    {
        if constexpr (std::derived_from<T, Tracked>)
            return object;
        else
            return dynamic_cast<const Tracked*>(object);
    }

    void Point(T* object, const Tracked* tracked)
    {
        if (!tracked || tracked->_vanished)
            return;
        _object = object;
        _slot = tracked->_slot;
        _number = _slot->object.load(std::memory_order_relaxed);
    }

    T* _object = nullptr;
    const LifeSlot* _slot = nullptr;
    uint32_t _number = 0;
};

// For owners of what happens later: `this` or a handle. A missing one throws MissingObject.
using OwnerRef = Ref<const Tracked>;

// `function`, but doing nothing once the owner's life has ended.
template <class Function> auto Guard(const OwnerRef& owner, Function function)
{
    return [life = owner->GetLife(), function = std::move(function)]<class... Args>(Args&&... args) mutable {
        if (!life.IsOver())
            function(std::forward<Args>(args)...);
    };
}

}
