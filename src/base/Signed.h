#pragma once

#include "base/Record.h"

namespace Base {

// A value whose sender signed its text: it is read like any other but goes back exactly as it came. A missing
// one reads as empty.
//
//   RECORD(Ticket, Record, (Signed<Attack>) Payload, (Secret) Signature);
template <class T> class Signed : private KeptText {
public:
    Signed() = default;
    Signed(std::nullptr_t) {}
    Signed(T value) : _value(std::move(value)) {}

    bool IsNull() const { return _value.IsNull(); }
    explicit operator bool() const { return !IsNull(); }

    const T& operator*() const { return *_value; }

    // Looks through a Poly too.
    decltype(auto) operator->() const
    {
        if constexpr (IsRecord<T>)
            return &**this;
        else
            return **this;
    }

    friend bool operator==(const Signed& a, const Signed& b) { return *a == *b; }

private:
    friend struct TypeOf<Signed>;

    Nested<T> _value;
};

template <class T> struct TypeOf<Signed<T>> {
    using Holder = Signed<T>;
    static constexpr HolderDetails details{
        .content = &valueType<T>,
        .get = [](const void* holder) -> const void* {
            const auto& value = *static_cast<const Holder*>(holder);
            return value ? &*value : nullptr;
        },
        .reset = [](void* holder, const ValueType&) { *static_cast<Holder*>(holder) = nullptr; },
        .emplace = [](void* holder, const ValueType&) -> void* {
            return &(static_cast<Holder*>(holder)->_value = T()).Edit();
        },
        .equal =
            [](const void* a, const void* b, const ValueType&) {
                return *static_cast<const Holder*>(a) == *static_cast<const Holder*>(b);
            },
        .keepsText = true,
    };
    static constexpr ValueType Describe() { return {ValueKind::Holder, &details}; }
};

}
