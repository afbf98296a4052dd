/*
 * Runs one search for windows. Collect stores pointers to the caller's settings, runs the
 * subclass's Aggregate and hands over the list that AddWindow has filled meanwhile. Those pointers
 * are null before the first Collect, so AddWindow and ApplyLimit belong inside Aggregate.
 */
#include "game/queue/BaseAggregator.h"

#include "framework/log/Log.h"
#include "game/queue/QueueHistory.h"

namespace Game {

std::vector<WindowInfo> BaseAggregator::Collect(
    const QueueGroupSettings& group, const QueueTriggerSettings& trigger, const QueueWindowSettings& window)
{
    _group = &group;
    _trigger = &trigger;
    _window = &window;
    Aggregate();
    Log::Info(LogChannel::Game,
        "Trigger={}; group={}; g.priority={}; g.limit={}; g.cool={}; window={}; id={}; w.priority={}; "
        "w.limit={}/{}; w.cool={}; countToShow={};",
        trigger.Trigger, group.Key, trigger.Priority, trigger.Limit, trigger.Cooldown, window.Key,
        window.Window, window.Priority, _history->GetLimit(group.Key, window), window.Limit, window.Cooldown,
        _windows.size());
    // The move leaves the member empty, so the next Collect starts afresh.
    return std::move(_windows);
}

WindowData<>& BaseAggregator::AddWindow(AnyWindowData data, std::optional<int64_t> end)
{
    data->AutoShow = true;
    data->Group = _group->Key;
    data->GroupPriority = _trigger->Priority;
    data->WindowPriority = _window->Priority;
    // Copied, not moved, because the return below still reads data.
    _windows.push_back({data, _window, end});
    return *data;
}

bool BaseAggregator::ApplyLimit(std::optional<int64_t> end)
{
    return _history->ApplyLimit(end, _group->Key, *_window);
}

}
