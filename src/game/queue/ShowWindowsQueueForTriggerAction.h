#pragma once

#include "framework/actions/Flow.h"
#include "game/queue/BaseAggregator.h"

#include <deque>

namespace ZandorraSDK {
class INtpTimer;
}

namespace Game {

class WindowsManager;

// Shows windows one after another, each when the one before it and all that it led to are over.
class ShowWindowsQueueForTriggerAction : public Flow {
public:
    // There is at least one. When `isOver` says so after it, no other one comes.
    explicit ShowWindowsQueueForTriggerAction(
        const std::vector<WindowInfo>& windows = {}, std::function<bool()> isOver = [] { return false; })
        : _waiting(windows.begin(), windows.end()),
          _isOver(std::move(isOver))
    {}

    void Add(WindowInfo window) { _waiting.push_back(std::move(window)); }

    // Drops what waits of the present window's group, if it says so for this case.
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
