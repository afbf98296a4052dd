/*
 * Records the properties of an object's components under a name and writes them back on demand.
 * Save stores them all; only ApplyState sorts out which ones matter, by comparing every saved
 * state at that moment. StateMachines passes one name on to several machines.
 */
#include "framework/views/StateMachine.h"

#include "base/Find.h"

namespace ZandorraSDK {

void StateMachine::Save(std::string stateName)
{
    State state{stateName, Object()->IsActive(), {}};
    auto components = Object()->Components();
    for (size_t i = 0; i < components.size(); ++i) {
        // The machine itself is skipped but still counted in i, so the stored places fit the full
        // list that ApplyState reads.
        if (components[i] == this)
            continue;
        for (const Property& property : components[i]->Properties())
            state.values.push_back({i, &property, property.get(*components[i])});
    }

    // A look saved again moves to the end, which changes its neighbours in RemoveState.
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
        // Values equal in all looks are left alone, so changes made to them elsewhere survive.
        // With a single look everything is equal, and only the active flag is applied.
        if (value.component < components.size() && !IsSharedByAll(value))
            value.property->set(*components[value.component], value.value);
    }
}

void StateMachine::RemoveState(std::string_view stateName)
{
    auto state = std::ranges::find(_states, stateName, &State::name);
    if (state == _states.end())
        return;
    if (_states.size() == 1)
        _current.clear();
    else if (state->name == _current) // while the looks still differ
        ApplyState((state + 1 == _states.end() ? state - 1 : state + 1)->name);
    _states.erase(state);
}

const StateMachine::State* StateMachine::Find(std::string_view stateName) const
{
    return FindBy(_states, &State::name, stateName);
}

bool StateMachine::IsSharedByAll(const Value& value) const
{
    return std::ranges::all_of(_states, [&](const State& state) {
        // A value that some look doesn't hold at all, such as one of a component added later, is
        // not shared.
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

// In the order of first meeting: machines with on, off and off, dim give on, off, dim. Empty slots
// are passed over.
std::vector<std::string> StateMachines::StateNames() const
{
    std::vector<std::string> names;
    for (const Ref<StateMachine>& machine : States) {
        for (size_t i = 0; machine && i < machine->_states.size(); ++i) {
            const std::string& name = machine->_states[i].name;
            if (std::ranges::find(names, name) == names.end())
                names.push_back(name);
        }
    }
    return names;
}

}
