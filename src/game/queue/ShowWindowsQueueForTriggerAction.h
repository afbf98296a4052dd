#pragma once

#include "framework/actions/Flow.h"
#include "game/queue/BaseAggregator.h"

#include <deque>

namespace ZandorraSDK {
class INtpTimer;
}

namespace Game {

class WindowsManager;

// Shows windows one after another. Each opens when the one before and all that it has led to are closed.
class ShowWindowsQueueForTriggerAction : public Flow {
public:
    // There must be at least one window. After each window `isOver` can end the queue.
    explicit ShowWindowsQueueForTriggerAction(
        const std::vector<WindowInfo>& windows = {}, std::function<bool()> isOver = [] { return false; })
        : _waiting(windows.begin(), windows.end()),
          _isOver(std::move(isOver))
    {}

    void Add(WindowInfo window) { _waiting.push_back(std::move(window)); }

    // Drops the waiting windows of the present one's group, if the present one has this reason in its
    // settings.
    void Break(QueueBreakerType reason);

private:
    Routine Run() override;

    WindowInfo _current;
    std::deque<WindowInfo> _waiting;
    std::function<bool()> _isOver;

    Inject<INtpTimer> _clock{this};
    Inject<QueueHistory> _history{this};
    Inject<WindowsManager> _windows{this};
};

}
