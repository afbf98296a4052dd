#pragma once

#include "framework/context/Inject.h"

// Finds by itself what a class wants to be constructed with.
namespace ZandorraSDK {

class Injector;

// What was made for one object alone and lives as long.
using Parts = std::vector<std::shared_ptr<Tracked>>;

// Throws when nobody maps it.
void* GetDependency(
    Injector& injector, const std::type_info& target, const TypeId& dependency, int position, Parts& parts);

// Turns into a pointer or reference to whatever the constructor takes at this position.
template <class Target, int position> struct Dependency {
    Injector& injector;
    Parts& parts;

    template <class T>
        requires std::is_class_v<T>
    operator T*() const
    {
        return static_cast<T*>(GetDependency(injector, typeid(Target), typeId<T>, position, parts));
    }

    template <class T>
        requires(std::is_class_v<T> && !std::is_base_of_v<T, Target>) // else it would be copied
    operator T&() const
    {
        return *operator T*();
    }
};

// Calls the constructor with the most parameters, of up to three.
template <class T> std::shared_ptr<T> Construct(Injector& injector)
{
    using First = Dependency<T, 1>;
    using Second = Dependency<T, 2>;
    using Third = Dependency<T, 3>;
    Parts parts;
    std::shared_ptr<T> object;
    if constexpr (std::is_constructible_v<T, First, Second, Third>)
        object = std::make_shared<T>(First{injector, parts}, Second{injector, parts}, Third{injector, parts});
    else if constexpr (std::is_constructible_v<T, First, Second>)
        object = std::make_shared<T>(First{injector, parts}, Second{injector, parts});
    else if constexpr (std::is_constructible_v<T, First>)
        object = std::make_shared<T>(First{injector, parts});
    else
        return std::make_shared<T>();
    if (parts.empty())
        return object;
    T* made = object.get();
    return {made, [object = std::move(object), parts = std::move(parts)](T*) mutable { object.reset(); }};
}

}
