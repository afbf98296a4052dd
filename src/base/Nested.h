#pragma once

#include "base/Namespaces.h"

#include <memory>
#include <utility>

namespace Base {

// A record that the wire may leave out. A missing one reads as an empty record; only the JSON writer and
// `IsNull` tell the two apart. Copies are deep, so a record may hold itself.
template <class T> class Nested {
public:
    Nested() = default;
    Nested(std::nullptr_t) {}
    Nested(T value) : _value(std::make_unique<T>(std::move(value))) {}
    Nested(const Nested& other) : _value(other._value ? std::make_unique<T>(*other._value) : nullptr) {}
    Nested(Nested&&) = default;
    Nested& operator=(Nested other)
    {
        _value = std::move(other._value);
        return *this;
    }

    bool IsNull() const { return !_value; }
    explicit operator bool() const { return !IsNull(); }

    const T& operator*() const { return _value ? *_value : Empty(); }
    const T* operator->() const { return &**this; }

    // The record to be changed; made where it was missing.
    T& Edit()
    {
        if (!_value)
            _value = std::make_unique<T>();
        return *_value;
    }

    friend bool operator==(const Nested& a, const Nested& b) { return *a == *b; }

private:
    static const T& Empty()
    {
        static const T empty{};
        return empty;
    }

    std::unique_ptr<T> _value;
};

}
