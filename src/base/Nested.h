#pragma once

#include "base/Namespaces.h"

namespace Base {

// A record that the wire may leave out. A missing one reads as an empty record; only the JSON writer and
// `IsNull` tell the two apart. Copies are deep, so a record may hold itself. It owns a plain pointer, since a
// smart one costs 10 ms of compile time for each of hundreds of records.
template <class T> class Nested {
public:
    Nested() = default;
    Nested(std::nullptr_t) {}
    Nested(T value) : _value(new T(std::move(value))) {}
    Nested(const Nested& other) : _value(other._value ? new T(*other) : nullptr) {}
    Nested(Nested&& other) noexcept : _value(std::exchange(other._value, nullptr)) {}
    Nested& operator=(Nested other) noexcept
    {
        std::swap(_value, other._value);
        return *this;
    }
    ~Nested() { delete static_cast<T*>(_value); }

    bool IsNull() const { return !_value; }
    explicit operator bool() const { return !IsNull(); }

    const T& operator*() const { return _value ? *static_cast<T*>(_value) : Empty(); }
    const T* operator->() const { return &**this; }

    // The record to be changed; made where it was missing.
    T& Edit()
    {
        if (!_value)
            _value = new T();
        return *static_cast<T*>(_value);
    }

    friend bool operator==(const Nested& a, const Nested& b) { return *a == *b; }

private:
    static const T& Empty()
    {
        static const T empty{};
        return empty;
    }

    void* _value = nullptr; // without its type, for the code that serves all records (`NestedAsData`)
};

}
