#pragma once

#include "base/Color.h"
#include "base/Vector.h"
#include "engine/scene/Component.h"

#include <variant>

namespace Engine {

// Enumerations are whole numbers here; a reference is to an asset, such as a picture.
using PropertyValue = std::variant<bool, int32_t, float, std::string, Vec2, Vec3, Vec4, Color, Ref<Tracked>>;
enum class PropertyKind { Switch, Whole, Number, Text, Vector2, Vector3, Vector4, Color, Reference };

// A plain value of a component, to be read and written by name.
//
//     const std::vector<Property>& Picture::Properties() const
//     {
//         static const auto properties = JoinProperties(Graphic::Properties(),
//             {
//                 {"fillAmount", &Picture::FillAmount, &Picture::SetFillAmount},
//             });
//         return properties;
//     }
class Property {
public:
    template <class Owner, class Value, class Given>
    Property(std::string_view name, Value (Owner::*get)() const, void (Owner::*set)(Given))
        : name(name),
          kind(static_cast<PropertyKind>(Wrap(std::decay_t<Value>()).index())),
          get([get](const Component& owner) { return Wrap((As<const Owner>(owner).*get)()); }),
          set([set](Component& owner, const PropertyValue& value) {
              (As<Owner>(owner).*set)(Unwrap<std::decay_t<Given>>(value));
          })
    {}

    template <class Owner, class Value>
    Property(std::string_view name, Value Owner::* member)
        : name(name),
          kind(static_cast<PropertyKind>(Wrap(Value()).index())),
          get([member](const Component& owner) { return Wrap(As<const Owner>(owner).*member); }),
          set([member](Component& owner, const PropertyValue& value) {
              As<Owner>(owner).*member = Unwrap<Value>(value);
          })
    {}

    std::string_view name;
    PropertyKind kind;
    std::function<PropertyValue(const Component&)> get;
    std::function<void(Component&, const PropertyValue&)> set; // throws for a value of another kind

private:
    // The owner may also be another base of the component.
    template <class Owner, class Given> static Owner& As(Given& component)
    {
        if constexpr (std::derived_from<Owner, Component>)
            return static_cast<Owner&>(component);
        else
            return dynamic_cast<Owner&>(component);
    }

    template <class Value> static PropertyValue Wrap(const Value& value)
    {
        if constexpr (std::is_enum_v<Value>)
            return static_cast<int32_t>(value);
        else
            return value;
    }

    template <class Value> static Value Unwrap(const PropertyValue& value)
    {
        if constexpr (std::is_enum_v<Value>)
            return static_cast<Value>(std::get<int32_t>(value));
        else if constexpr (std::same_as<Value, std::string_view>)
            return std::string_view(std::get<std::string>(value));
        else if constexpr (requires(Value reference) { reference.Get(); })
            return dynamic_cast<decltype(Value().Get())>(std::get<Ref<Tracked>>(value).Get());
        else
            return std::get<Value>(value);
    }
};

std::vector<Property> JoinProperties(const std::vector<Property>& inherited, std::vector<Property> own);

}
