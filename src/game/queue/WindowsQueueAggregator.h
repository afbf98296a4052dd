#pragma once

#include "app/kit/RemoteConfig.h"
#include "game/queue/BaseAggregator.h"

namespace Game {

class Aggregators;
class ModuleManager;
class RpcManager;

// Finds the windows that belong to a trigger by the settings.
class WindowsQueueAggregator : public Manager {
public:
    explicit WindowsQueueAggregator(RpcManager& rpc);

    const QueueSettings& Config() const { return *_config; }
    // Returns all of them. `shown` says how many will be shown now, for the turns of the others.
    std::vector<WindowInfo> GetWindowsForTrigger(QueueTriggerType trigger, size_t shown = SIZE_MAX);

private:
    std::vector<const QueueWindowSettings*> GetWindowList(const QueueGroupSettings& group) const;
    std::vector<WindowInfo> GetInfos(const QueueGroupSettings& group, const QueueTriggerSettings& trigger);

    RemoteConfig<QueueSettings> _config;

    std::map<const QueueWindowSettings*, int32_t> _turns; // the latest turn of each window
    int32_t _lastTurn = 0;

    Inject<Aggregators> _aggregators{this};
    Inject<ModuleManager> _modules{this};
    Inject<QueueHistory> _history{this};
};

}
