#pragma once

#include "base/Record.h"

namespace Base {

// A value whose sender signed its text: it is read like any other but goes back exactly as it came. A missing
// one reads as empty. Copies share it.
//
//   RECORD(Ticket, Record, (Signed<Attack>) Payload, (Secret) Signature);
template <class T> class Signed : private KeptText {
public:
    Signed() = default;
    Signed(std::nullptr_t) {}
    Signed(T value) : _value(std::make_shared<T>(std::move(value))) {}

    bool IsNull() const { return !_value; }
    explicit operator bool() const { return !IsNull(); }

    const T& operator*() const { return _value ? *_value : Empty(); }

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

    static const T& Empty()
    {
        static const T empty{};
        return empty;
    }

    std::shared_ptr<const T> _value;
};

template <class T> struct TypeOf<Signed<T>> {
    using Holder = Signed<T>;
    static constexpr HolderDetails details{
        .content = &valueType<T>,
        .get = [](const void* holder) -> const void* {
            return static_cast<const Holder*>(holder)->_value.get();
        },
        .reset = [](void* holder) { *static_cast<Holder*>(holder) = nullptr; },
        .emplace = [](void* holder) -> void* {
            auto value = std::make_shared<T>();
            static_cast<Holder*>(holder)->_value = value;
            return value.get();
        },
        .equal =
            [](const void* a, const void* b) {
                return *static_cast<const Holder*>(a) == *static_cast<const Holder*>(b);
            },
        .keepsText = true,
    };
    static constexpr ValueType Describe() { return {ValueKind::Holder, &details}; }
};

}
