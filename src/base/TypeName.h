#pragma once

#include "base/Namespaces.h"

#include <typeinfo>

namespace Base {

// The class's name as it stands in the code, dotted: "Game.Shop.OfferView".
const std::string& TypeName(const std::type_info& type);

template <class T> const std::string& TypeName()
{
    return TypeName(typeid(T));
}

// The object's real class, also through a reference to its base.
template <class T> const std::string& TypeNameOf(const T& object)
{
    return TypeName(typeid(object));
}

// The class's name without the namespace: "OfferView".
std::string_view ShortTypeName(const std::type_info& type);

template <class T> std::string_view ShortTypeName()
{
    return ShortTypeName(typeid(T));
}

template <class T> std::string_view ShortTypeNameOf(const T& object)
{
    return ShortTypeName(typeid(object));
}

// The same at compile time, without template arguments.
template <class T> consteval std::string_view ShortName()
{
    std::string_view name = __PRETTY_FUNCTION__; // "... ShortName() [T = Game::OfferView]"
    name = name.substr(name.find("T = ") + 4);
    name.remove_suffix(1);
    name = name.substr(0, name.find('<'));
    return name.substr(name.rfind(':') + 1);
}

}
