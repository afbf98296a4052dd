#pragma once

#include "framework/context/Injector.h"
#include "game/queue/QueueSettings.h"
#include "ui/windows/WindowData.h"

namespace Game {

class QueueHistory;

// A window that waits for its turn.
struct WindowInfo {
    AnyWindowData WindowData;
    const QueueWindowSettings* WindowSettings = nullptr; // none for a window that opens without them
    std::optional<int64_t> End; // when the offer or event that it shows ends, in Unix seconds
};

// Knows whether a window has something to show now, and what. `Aggregators` knows which window that is.
class BaseAggregator : public Tracked, public Injectable {
public:
    // Returns the windows in the order in which they are to be shown.
    std::vector<WindowInfo> Collect(const QueueGroupSettings& group, const QueueTriggerSettings& trigger,
        const QueueWindowSettings& window);

protected:
    virtual void Aggregate() = 0;

    // A window whose `end` comes before its turn isn't shown.
    WindowData<>& AddWindow(AnyWindowData data, std::optional<int64_t> end = {});

    // Lets the window's limit hold until an offer or event ends, in Unix seconds, and returns whether it
    // still allows to show that.
    bool ApplyLimit(std::optional<int64_t> end);

    const QueueWindowSettings& Settings() const { return *_window; }
    const String& Trigger() const { return _trigger->Trigger; }

private:
    const QueueGroupSettings* _group = nullptr;
    const QueueTriggerSettings* _trigger = nullptr;
    const QueueWindowSettings* _window = nullptr;
    std::vector<WindowInfo> _windows;

    Inject<QueueHistory> _history{this};
};

}
