#pragma once

#include "framework/context/Injector.h"
#include "game/queue/QueueSettings.h"
#include "game/shop/OfferItemInfo.h"
#include "ui/windows/WindowData.h"

namespace Game {

class QueueHistory;

// A window that waits for its turn.
struct WindowInfo {
    AnyWindowData WindowData;
    const QueueWindowSettings* WindowSettings = nullptr; // none for one that opens whatever they say
    std::optional<int64_t> End;                          // of what it shows, in Unix seconds
};

// Knows whether a window has something to show now, and what. `Aggregators` knows for
// which one the queue asks it.
class BaseAggregator : public Tracked, public Injectable {
public:
    // In the order in which they are to be shown.
    std::vector<WindowInfo> GetWindows(const QueueGroupSettings& group, const QueueTriggerSettings& trigger,
        const QueueWindowSettings& window);

protected:
    virtual void Aggregate() = 0;

    // One that ends before its turn doesn't come any more.
    WindowData<>& AddWindow(AnyWindowData data, std::optional<int64_t> end = {});

    // Whether the limit allows to show an offer or event that ends then, in Unix seconds.
    bool CanShowUntil(std::optional<int64_t> end);

    const QueueWindowSettings& Settings() const { return *_window; }
    PlacementOfferData From(std::string_view placement) const; // for windows that sell something

private:
    const QueueGroupSettings* _group = nullptr;
    const QueueTriggerSettings* _trigger = nullptr;
    const QueueWindowSettings* _window = nullptr;
    std::vector<WindowInfo> _windows;

    Inject<QueueHistory> _history{this};
};

}
