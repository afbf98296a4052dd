#pragma once

#include "app/states/AppState.h"
#include "game/ITutorials.h"
#include "game/board/GameStateManager.h"
#include "game/queue/QueueSettings.h"
#include "ui/windows/WindowData.h"

#include <set>

namespace Game {

class GamePlayButtonManager;
class GamePlayManager;
class OwedItems;
class ShowWindowsQueueForTriggerAction;
class WindowsManager;
class WindowsQueueAggregator;

// Opens windows by itself, one after another: letters, offers and whatever else waits for the player. The
// designers settle what comes when. `BaseAggregator` tells how a feature adds its window.
class WindowsQueueManager : public Manager {
public:
    // As soon as the board waits for the player and no tutorial runs.
    void FireQueueTrigger(QueueTriggerType trigger);

    // Lets a window wait until a trigger comes for which the designers have named it. There is one of a kind.
    void FireOpenWindow(AnyWindowData data);
    std::vector<AnyWindowData> GetWindowsById(WindowId id) const;

    // Opens any window now, or behind others that came this way.
    void TryShowInQueue(AnyWindowData data);

    // To be called when the player has paid for something.
    void HandlePurchase();

    bool HaveActiveShowingQueue() const;

    // Whether since his latest throw the player has seen a window or a tutorial for which he hadn't asked.
    // Then he wants to go on.
    bool HasSeenNews() const;

protected:
    void Initialize() override;

private:
    using Queue = std::shared_ptr<ShowWindowsQueueForTriggerAction>;

    void OnPause(InterludeMoment moment, InterludeActions& actions);
    void OnBoardStateStarted(GameState state);
    void OnWindowOpened(WindowId id, const AnyWindowData& data);
    void OnWindowClosed(WindowId id);
    void OnAppStateChanged(AppState state);

    bool MayShow(QueueTriggerType trigger) const;
    bool IsTutorialActive() const { return _tutorials && _tutorials->IsActive(); }
    Queue MakeQueue(QueueTriggerType trigger);
    Queue MakeWaitingQueue();
    Routine ShowWaiting();
    Routine WaitForThrowSoft();

    std::set<QueueTriggerType> _waitingTriggers;
    std::vector<AnyWindowData> _announced;
    Queue _queue;     // of the latest trigger
    Queue _immediate; // of windows that don't wait for any
    bool _hasThrown = false;
    bool _hasSeenNews = false; // since the latest throw
    int32_t _nextThrow = 0;    // that has to come before the next window
    int32_t _throws = 0;
    RoutineHandle _rest;

    Inject<ActionManager> _actions{this};
    Inject<AppStateManager> _appStates{this};
    Inject<GamePlayButtonManager> _playButton{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameStateManager> _states{this};
    Inject<OwedItems> _owed{this};
    Inject<ITutorials> _tutorials{this};
    Inject<WindowsManager> _windows{this};
    Inject<WindowsQueueAggregator> _aggregator{this};
};

}
