/*
 * Remembers the actions started beside this one, so that Dispose can call Complete(false) on them.
 */
#include "framework/actions/ActionWithSubActions.h"

#include "base/TypeName.h"

namespace ZandorraSDK {

void ActionWithSubActions::RunBeside(std::shared_ptr<ActionBase> action)
{
    // Finished ones are let go here, so the list may hold some of them until the next start.
    std::erase_if(_subActions, [](const auto& other) { return other->IsComplete(); });
    _subActions.push_back(action);
    AddNewQueue(std::move(action));
}

bool ActionWithSubActions::RunSingleBeside(std::shared_ptr<ActionBase> action)
{
    const std::type_info& type = TypeOf(*action);
    bool isRunning = std::ranges::any_of(
        _subActions, [&](const auto& other) { return TypeOf(*other) == type && !other->IsComplete(); });
    if (!isRunning)
        RunBeside(std::move(action));
    return !isRunning;
}

void ActionWithSubActions::Dispose()
{
    // The list is emptied before the loop, and an error from one action is logged so that the
    // others are still ended.
    for (auto& action : std::exchange(_subActions, {})) {
        try {
            action->Complete(false);
        } catch (...) {
            Console::CaughtException(TypeNameOf(*action));
        }
    }
    ActionBase::Dispose();
}

}
