/*
 * Takes windows from the front of the deque one at a time, skips those whose end has passed, and
 * awaits each chain before it takes the next. Windows added meanwhile join at the back. Break
 * filters what still waits by the group of the present window, so it does nothing before Run has
 * taken one.
 */
#include "game/queue/ShowWindowsQueueForTriggerAction.h"

#include "base/Waits.h"
#include "framework/actions/ActionManager.h"
#include "game/queue/QueueHistory.h"
#include "game/rewards/CollectAction.h"
#include "sdk/time/INtpTimer.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

Routine ShowWindowsQueueForTriggerAction::Run()
{
    // The queue waits until the player has seen the last find on the board arrive.
    co_await Until([this] { return !_actionManager->HaveActiveAction<CollectAction>(); });
    do {
        _current = std::move(_waiting.front());
        _waiting.pop_front();
        // Here continue goes to the loop's condition, so an empty deque still ends the loop.
        if (_current.End && *_current.End <= _clock->GetCurrentUnixTimeInt())
            continue;
        // Saved before the wait below, so the cooldown counts from the opening, not the closing.
        if (_current.WindowSettings)
            _history->SaveLastShow(_current.WindowData->Group, *_current.WindowSettings);
        co_await _windows->ShowChain(_current.WindowData);
        Break(QueueBreakerType::Show);
    } while (!_waiting.empty() && !_isOver());
}

void ShowWindowsQueueForTriggerAction::Break(QueueBreakerType reason)
{
    const QueueWindowSettings* settings = _current.WindowSettings;
    if (!settings || ParseEnum<QueueBreakerType>(settings->QueueBreakerTrigger) != reason)
        return;
    std::erase_if(_waiting,
        [&](const WindowInfo& info) { return info.WindowData->Group == _current.WindowData->Group; });
}

}
