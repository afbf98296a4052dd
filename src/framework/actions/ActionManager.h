#pragma once

#include "framework/Manager.h"
#include "framework/actions/ActionBase.h"

namespace ZandorraSDK {

// Starts actions, each on its own, and keeps them until they are over.
class ActionManager : public Manager {
public:
    // Starts the action, which may be over on return. One that was called off before is not run.
    void AddAction(std::shared_ptr<ActionBase> action);
    template <std::derived_from<ActionBase> Action, class... Args>
    std::shared_ptr<Action> AddAction(Args&&... args)
    {
        auto action = std::make_shared<Action>(std::forward<Args>(args)...);
        AddAction(action);
        return action;
    }

    // While one of exactly this class is running, the new one is dropped, or with `force` takes its place.
    template <std::derived_from<ActionBase> Action>
    void AddSingleAction(std::shared_ptr<Action> action, bool force)
    {
        AddSingleAction(std::move(action), typeid(Action), force);
    }

    // Whether an action of this class, or of a derived one, is running. Children of actions don't count.
    template <class Action> bool HaveActiveAction() const
    {
        return std::ranges::any_of(_actions,
            [](const auto& action) { return !action->IsComplete() && dynamic_cast<Action*>(action.get()); });
    }

    // Ends all actions without telling anyone.
    void Dispose() override;

private:
    friend class ActionBase;

    void AddSingleAction(std::shared_ptr<ActionBase> action, const std::type_info& type, bool force);
    void RemoveAction(const ActionBase& action);

    std::vector<std::shared_ptr<ActionBase>> _actions; // in the order in which they were added
    Inject<IContext> _context{this};
};

}
