#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Property.h"

namespace ZandorraSDK {

// Named looks of one object. No feature uses it; mediators set the parts of their views themselves. A view's
// template sets the object up in each look and saves it; from then on a word switches between them:
//
//     b.Image("lamp", Centre()).With<StateMachine>([](StateMachine& states) {
//         Ref<Image> lamp = states.Object()->Get<Image>();
//         lamp->SetColor(Theme::leaf);
//         states.Save("on");
//         lamp->SetColor(Theme::grey);
//         states.Save("off");
//     });
//     ...
//     _lamp->ApplyState("off");
//
// A look holds those properties of the object's components that differ between the looks, and whether the
// object is active.
class StateMachine : public Component {
public:
    // Takes the look of this name, new or not, from the present one.
    void Save(std::string stateName);

    // An object that is in this look takes the next one.
    void RemoveState(std::string_view stateName);

    // Shows the object in this look. Nothing happens if there is none of that name.
    void ApplyState(std::string_view stateName);

    bool ContainsState(std::string_view stateName) const { return Find(stateName) != nullptr; }
    const std::string& CurrentStateName() const { return _current; } // as last applied or saved

private:
    friend class StateMachines;

    struct Value {
        size_t component; // its place on the object, which copies share
        const Property* property;
        PropertyValue value;
    };
    struct State {
        std::string name;
        bool isActive;
        std::vector<Value> values;
    };

    const State* Find(std::string_view stateName) const;
    bool IsSharedByAll(const Value& value) const;

    std::vector<State> _states;
    std::string _current;
};

// Several machines that change together.
class StateMachines : public Component {
public:
    void Apply(std::string_view stateName);
    std::vector<std::string> StateNames() const; // each once

    SLOTS(StateMachine, States);
};

}
