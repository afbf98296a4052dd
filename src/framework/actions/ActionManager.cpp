/*
 * Keeps a shared pointer to each action from the moment it is added until RemoveAction erases it
 * or Dispose empties the list.
 */
#include "framework/actions/ActionManager.h"

#include "base/TypeName.h"
#include "framework/context/IContext.h"

namespace ZandorraSDK {

void ActionManager::AddAction(std::shared_ptr<ActionBase> action)
{
    if (action->IsComplete())
        return;
    // Listed before it begins, so that an action that ends within Begin can already be found by
    // RemoveAction.
    _actions.push_back(action);
    action->Begin(this, &*_context);
}

void ActionManager::AddSingleAction(
    std::shared_ptr<ActionBase> action, const std::type_info& type, bool force)
{
    auto running = std::ranges::find_if(_actions, [&](const auto& other) { return TypeOf(*other) == type; });
    if (running != _actions.end()) {
        if (!force)
            return;
        Ref<ActionManager> self(this); // whoever hears of it may dispose the whole context
        // The copied pointer keeps the old action alive while Complete runs, even if its entry is
        // erased meanwhile.
        std::shared_ptr(*running)->Complete(false);
        if (!self)
            return;
    }
    AddAction(std::move(action));
}

void ActionManager::RemoveAction(const ActionBase& action)
{
    auto found = std::ranges::find(_actions, &action, &std::shared_ptr<ActionBase>::get);
    if (found != _actions.end())
        _actions.erase(found);
}

void ActionManager::Dispose()
{
    // Taken out first, so that a RemoveAction during Abandon finds nothing and leaves this loop
    // undisturbed.
    for (auto& action : std::exchange(_actions, {})) {
        try {
            action->Abandon();
        } catch (...) {
            Console::CaughtException(TypeNameOf(*action));
        }
    }
    Manager::Dispose();
}

}
