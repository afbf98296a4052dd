#pragma once

#include "base/Namespaces.h"

#include <concepts>

namespace ZandorraSDK {

// A named state, perhaps a special case of another one. The states of a machine are members of a class:
//
//     struct MetaState : State {
//         using State::State;
//         static const MetaState City, Shop;
//         static constexpr const MetaState* States[] = {&City, &Shop};
//     };
//     inline constexpr MetaState MetaState::City{"city", 1};
//     inline constexpr MetaState MetaState::Shop{"shop", 2, &City};
//
//     Shop == City   // true: who is in the shop is in the city
//     City == Shop   // false
//     State::GetState<MetaState>(2)   // &Shop
class State {
public:
    constexpr State() = default; // no state, which equals only itself
    constexpr State(std::string_view name, int32_t value, const State* parent = nullptr)
        : _name(name),
          _value(value),
          _parent(parent)
    {}

    constexpr std::string_view Name() const { return _name; }
    constexpr int32_t Value() const { return _value; }
    constexpr const State* Parent() const { return _parent; }

    constexpr explicit operator bool() const { return !_name.empty(); }

    // Only the values count, also between states of different classes.
    constexpr bool Is(const State& other) const
    {
        if (!*this || !other)
            return !*this && !other;
        return _value == other._value || (_parent && _parent->Is(other));
    }
    friend constexpr bool operator==(const State& state, const State& other) { return state.Is(other); }

    template <class... States> constexpr bool Any(const States&... others) const
    {
        return (Is(others) || ...);
    }

    // The state with this value among those that the class lists, or none.
    template <std::derived_from<State> Class> static constexpr const Class* GetState(int32_t value)
    {
        for (const Class* state : Class::States) {
            if (state->Value() == value)
                return state;
        }
        return nullptr;
    }

private:
    std::string_view _name;
    int32_t _value = 0;
    const State* _parent = nullptr;
};

}
