#include "game/queue/WindowsQueueAggregator.h"

#include "base/Find.h"
#include "engine/assets/Assets.h"
#include "game/queue/Aggregators.h"
#include "game/queue/QueueHistory.h"
#include "sdk/time/INtpTimer.h"
#include "server/RpcManager.h"
#include "ui/windows/ModuleManager.h"
#include "ui/windows/WindowId.h"

namespace Game {

// Returns the settings that hold until others are fetched. Only the offline game has windows then.
static QueueSettings FirstConfig(bool isOnline)
{
    auto file = isOnline ? nullptr : Assets::Load<TextAsset>("JSON/WindowQueueSettings");
    return file ? FromJson<QueueSettings>(file->text) : QueueSettings();
}

WindowsQueueAggregator::WindowsQueueAggregator(RpcManager& rpc)
    : _config(this, "windows_queue_config", FirstConfig(rpc.Settings.Online))
{}

bool WindowsQueueAggregator::Names(WindowId window) const
{
    return std::ranges::any_of(_config->Groups, [=](const auto& group) {
        return FindBy(group->Windows, &QueueWindowSettings::Window, NameOf(window));
    });
}

std::vector<WindowInfo> WindowsQueueAggregator::CollectWindows(QueueTriggerType type)
{
    std::vector<std::pair<const QueueGroupSettings*, const QueueTriggerSettings*>> groups;
    for (const auto& group : _config->Groups) {
        const auto* trigger = FindFirst(group->Triggers,
            [&](const auto& trigger) { return ParseEnum<QueueTriggerType>(trigger.Trigger) == type; });
        if (trigger && _history->CanShow(group->Key, *trigger))
            groups.emplace_back(&*group, trigger);
    }
    std::ranges::stable_sort(
        groups, std::greater(), [](const auto& group) { return group.second->Priority; });

    std::vector<WindowInfo> windows;
    for (auto [group, trigger] : groups)
        std::ranges::move(CollectInfos(*group, *trigger), std::back_inserter(windows));
    return windows;
}

void WindowsQueueAggregator::UseTurns(std::span<const WindowInfo> windows)
{
    for (const WindowInfo& info : windows)
        _turns[info.WindowSettings] = ++_lastTurn;
}

// With `UseTurnabout` those that have had no turn yet come first, then those whose turn was longest ago.
std::vector<const QueueWindowSettings*> WindowsQueueAggregator::GetWindowList(
    const QueueGroupSettings& group) const
{
    std::vector<const QueueWindowSettings*> windows;
    for (const QueueWindowSettings& window : group.Windows) {
        if (ParseEnum<WindowId>(window.Window) && _history->CanShow(group.Key, window))
            windows.push_back(&window);
    }
    std::ranges::stable_sort(windows, {}, [&](const auto* window) {
        auto turn = group.UseTurnabout ? _turns.find(window) : _turns.end();
        return std::pair(turn == _turns.end() ? 0 : turn->second, -int64_t(window->Priority));
    });
    return windows;
}

std::vector<WindowInfo> WindowsQueueAggregator::CollectInfos(
    const QueueGroupSettings& group, const QueueTriggerSettings& trigger)
{
    std::vector<WindowInfo> infos;
    for (const QueueWindowSettings* window : GetWindowList(group)) {
        try {
            auto aggregator = _aggregators->Make(*ParseEnum<WindowId>(window->Window));
            std::ranges::move(aggregator->Collect(group, trigger, *window), std::back_inserter(infos));
        } catch (...) { // the others come all the same
            Log::Exception(LogChannel::Game);
        }
    }
    // An offer may open in the window of a feature that is missing, or be over but for its prize. One that is
    // nearly over would close before the player has read it.
    int64_t soon = _clock->GetCurrentUnixTimeInt() + 60;
    std::erase_if(infos, [=, this](const WindowInfo& info) {
        return !_modules->HasWindow(info.WindowData.Id()) || (info.End && *info.End <= soon);
    });

    auto isFiller = [](const WindowInfo& info) { return info.WindowSettings->AddIfQueueIsEmpty; };
    if (!std::ranges::all_of(infos, isFiller))
        std::erase_if(infos, isFiller);
    if (trigger.Limit > 0 && std::ssize(infos) > trigger.Limit)
        infos.erase(infos.begin() + trigger.Limit, infos.end());
    return infos;
}

}
