/*
 * Runs each periodic task in a routine of its own, which ends when the task has left the list or
 * its owner is gone; background mode stops the routines but keeps the list for the return.
 */
#include "sdk/updates/UpdateManager.h"

#include "base/Console.h"
#include "base/Waits.h"

namespace ZandorraSDK {

UpdateTaskToken UpdateManager::AddTask(const OwnerRef& owner, double interval, std::function<void()> action)
{
    uint32_t id = ++_lastId;
    auto task = std::make_shared<UpdateTask>(id, interval, std::move(action), owner->GetLife());
    _tasks.push_back(task);
    if (!_isInBackground)
        Start(Run(task));
    return {id};
}

void UpdateManager::RemoveTask(UpdateTaskToken token)
{
    std::erase_if(_tasks, [&](const auto& task) { return task->id == token.id; });
}

void UpdateManager::SetBackgroundMode(bool isInBackground)
{
    // A repeated call must not start a second routine for each task.
    if (std::exchange(_isInBackground, isInBackground) == isInBackground)
        return;
    if (isInBackground)
        return StopAll();
    // Walks a copy, because IsWanted and the actions may change the list.
    for (const auto& task : std::vector(_tasks))
        Start(Run(task));
}

Routine UpdateManager::Run(std::shared_ptr<const UpdateTask> task)
{
    while (IsWanted(task)) {
        try {
            task->action();
        } catch (...) {
            Console::CaughtException("periodic task");
        }
        co_await RealSeconds(task->interval);
    }
}

bool UpdateManager::IsWanted(const std::shared_ptr<const UpdateTask>& task)
{
    std::erase_if(_tasks, [](const auto& held) { return held->owner.IsOver(); });
    return std::ranges::find(_tasks, task) != _tasks.end();
}

}
