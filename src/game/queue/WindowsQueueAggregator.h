#pragma once

#include "app/kit/RemoteConfig.h"
#include "game/queue/BaseAggregator.h"

#include <span>

namespace Game {

class Aggregators;
class ModuleManager;
class RpcManager;

// Finds the windows that belong to a trigger by the settings.
class WindowsQueueAggregator : public Manager {
public:
    explicit WindowsQueueAggregator(RpcManager& rpc);

    const QueueSettings& Config() const { return *_config; }
    bool Names(WindowId window) const; // whether the settings let it open by itself
    // Returns all that could be shown now.
    std::vector<WindowInfo> CollectWindows(QueueTriggerType trigger);
    // Call it for the windows that will be shown. In the groups that take turns the others come before them
    // next time.
    void UseTurns(std::span<const WindowInfo> windows);

private:
    std::vector<const QueueWindowSettings*> GetWindowList(const QueueGroupSettings& group) const;
    std::vector<WindowInfo> CollectInfos(
        const QueueGroupSettings& group, const QueueTriggerSettings& trigger);

    RemoteConfig<QueueSettings> _config;

    std::map<const QueueWindowSettings*, int32_t> _turns; // the latest turn of each window
    int32_t _lastTurn = 0;

    Inject<Aggregators> _aggregators{this};
    Inject<INtpTimer> _clock{this};
    Inject<ModuleManager> _modules{this};
    Inject<QueueHistory> _history{this};
};

}
