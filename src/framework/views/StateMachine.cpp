#include "framework/views/StateMachine.h"

#include "base/Find.h"

namespace ZandorraSDK {

void StateMachine::Save(std::string stateName)
{
    State state{stateName, Object()->IsActive(), {}};
    auto components = Object()->Components();
    for (size_t i = 0; i < components.size(); ++i) {
        if (components[i] == this)
            continue;
        for (const Property& property : components[i]->Properties())
            state.values.push_back({i, &property, property.get(*components[i])});
    }

    std::erase_if(_states, [&](const State& old) { return old.name == stateName; });
    _states.push_back(std::move(state));
    _current = std::move(stateName);
}

void StateMachine::ApplyState(std::string_view stateName)
{
    const State* state = Find(stateName);
    if (!state)
        return;
    _current = state->name;
    Object()->SetActive(state->isActive);
    auto components = Object()->Components();
    for (const Value& value : state->values) {
        if (value.component < components.size() && !IsSharedByAll(value))
            value.property->set(*components[value.component], value.value);
    }
}

const StateMachine::State* StateMachine::Find(std::string_view stateName) const
{
    return FindBy(_states, &State::name, stateName);
}

bool StateMachine::IsSharedByAll(const Value& value) const
{
    return std::ranges::all_of(_states, [&](const State& state) {
        return std::ranges::any_of(state.values, [&](const Value& other) {
            return other.component == value.component && other.property == value.property &&
                   other.value == value.value;
        });
    });
}

void StateMachines::Apply(std::string_view stateName)
{
    for (const Ref<StateMachine>& machine : States) {
        if (machine)
            machine->ApplyState(stateName);
    }
}

}
