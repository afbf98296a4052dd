/*
 * Lets callers check their arguments in one line. The checks test a condition and leave the
 * throwing to Fail, where an empty message counts as none and gives way to the usual words.
 */
#pragma once

#include "base/Ref.h"
#include "base/TypeName.h"

// Checks of arguments. Each throws std::invalid_argument with the message, or without one in words of its
// own.
namespace ZandorraSDK::Assert {

[[noreturn]] inline void Fail(std::string_view message, std::string_view usual)
{
    throw std::invalid_argument(std::string(message.empty() ? usual : message));
}

inline void IsTrue(bool expression, std::string_view message = {})
{
    if (!expression)
        Fail(message, "this expression must be true");
}

inline void NotNull(const void* value, std::string_view message = {})
{
    if (!value)
        Fail(message, "this argument is required; it must not null");
}

inline void HasText(std::string_view text, std::string_view message = {})
{
    if (text.empty())
        Fail(message, "this String argument must have text; it must not be null, empty or blank");
}

// No class is a subclass of itself.
template <class Type, class Parent> void IsSubclassOf(std::string_view message = {})
{
    // derived_from also holds for a class and itself, hence the second test. The check happens
    // when the call runs, so a wrong pair compiles and then throws.
    if (!std::derived_from<Type, Parent> || std::same_as<Type, Parent>)
        Fail(message, fmt::format("{}, , this argument is not a subclass of {}", ShortName<Type>(),
                          ShortName<Parent>()));
}

template <class Type> void IsInstanceOf(const Tracked* value, std::string_view message = {})
{
    // Has to come first: dynamic_cast turns null into null, which would otherwise be reported as a
    // wrong type.
    NotNull(value);
    if (!dynamic_cast<const Type*>(value))
        Fail(message, fmt::format("this argument is not of type \"{}\"", ShortName<Type>()));
}

}
