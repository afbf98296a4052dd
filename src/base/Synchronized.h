#pragma once

#include "base/List.h"
#include "base/Map.h"

#include <mutex>

namespace Base {

// Something that several threads use. Only one thread has access at a time, and it may ask for more access
// meanwhile.
//
//     SynchronizedList<String> names;
//     names.Lock()->push_back("Ada");
//     for (auto access = names.Lock(); const String& name : *access)
//         Show(name);
template <class T> class Synchronized {
public:
    template <class Value> class Access {
    public:
        Access(Value& value, std::recursive_mutex& mutex) : _value(value), _lock(mutex) {}
        Value* operator->() const { return &_value; }
        Value& operator*() const { return _value; }

    private:
        Value& _value;
        std::unique_lock<std::recursive_mutex> _lock;
    };

    Access<T> Lock() { return {_value, _mutex}; }
    Access<const T> Lock() const { return {_value, _mutex}; }

private:
    T _value;
    mutable std::recursive_mutex _mutex;
};

template <class T> using SynchronizedList = Synchronized<List<T>>;
template <class Key, class Value> using SynchronizedDictionary = Synchronized<Map<Key, Value>>;

}
