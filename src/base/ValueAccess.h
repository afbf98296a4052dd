#pragma once

#include "base/Poly.h"

namespace Base {

// For the few files that work on values by their type's data.

template <class T> const T& As(const void* value)
{
    return *static_cast<const T*>(value);
}

template <class T> T& As(void* value)
{
    return *static_cast<T*>(value);
}

template <class T> const T& Details(const ValueType& type)
{
    return *static_cast<const T*>(type.details);
}

// The kind of the number behind an enumeration, else the kind itself.
inline ValueKind StorageOf(const ValueType& type)
{
    return type.kind == ValueKind::Enum ? Details<EnumDetails>(type).storage : type.kind;
}

// Reads any integer or enumeration. Unsigned 64 bits come back as their signed twin.
int64_t LoadInteger(const void* value, const ValueType& type);

// False for a number that the type cannot hold.
bool StoreInteger(int64_t number, void* target, const ValueType& type);

bool IsNull(const void* value, const ValueType& type);

// A record that is always there goes back to its constructed value. False for plain numbers and dates.
bool SetNull(void* target, const ValueType& type);

}
