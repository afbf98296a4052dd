#pragma once

#include "app/kit/RemoteConfig.h"
#include "game/queue/BaseAggregator.h"

namespace Game {

class RpcManager;

// Finds the windows that belong to a trigger, as the designers have settled it.
class WindowsQueueAggregator : public Manager {
public:
    explicit WindowsQueueAggregator(RpcManager& rpc);

    const QueueSettings& Config() const { return *_config; }
    std::vector<WindowInfo> GetWindowsForTrigger(QueueTriggerType trigger);

private:
    std::vector<const QueueWindowSettings*> GetWindowList(const QueueGroupSettings& group) const;
    std::vector<WindowInfo> GetInfos(const QueueGroupSettings& group, const QueueTriggerSettings& trigger);

    RemoteConfig<QueueSettings> _config;

    // When each window of a group with `UseTurnabout` had its latest turn.
    std::map<const QueueWindowSettings*, int32_t> _turns;
    int32_t _lastTurn = 0;

    Inject<IContext> _context{this};
    Inject<QueueHistory> _history{this};
};

}
