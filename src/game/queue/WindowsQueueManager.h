#pragma once

#include "app/states/AppState.h"
#include "base/Waits.h"
#include "game/ITutorials.h"
#include "game/board/GameStateManager.h"
#include "game/queue/QueueSettings.h"
#include "ui/windows/WindowData.h"

#include <set>

namespace Game {

class EventTransitionManager;
class GameDiceProgressManager;
class GamePlayButtonManager;
class GamePlayManager;
class OwedItems;
class PreloaderManager;
class ShowWindowsQueueForTriggerAction;
class TransitionManager;
class WindowsManager;
class WindowsQueueAggregator;
class ZandorraManager;
struct WindowInfo;

// How much peace something needs that comes by itself.
enum class Peace {
    Glance, // the player can see the game, and no tutorial is on: for words in passing
    Pause,  // no throw is going on and no tutorial talks, but a window may be open: for what can't wait long
    Rest,   // the board waits, throws cost dice, and nothing is open or on its way: for all that can wait
};

// Opens windows without a tap, one after another: letters, offers and whatever else waits for the player. The
// settings say what comes when. `BaseAggregator` tells how a feature adds its window.
class WindowsQueueManager : public Manager {
public:
    // Lets in one at a time whatever else comes by itself, when the player has time for it:
    //
    //     co_await _queue->Await(Peace::Rest);
    //     _notifications->RequestPermission(); // at once, before the next one is asked
    ConditionWait Await(Peace needed) const;
    bool MayDisturb(Peace needed) const;
    // Like `Rest`, but also true in a tutorial and while finds still fly: for what the player presses.
    bool IsPlayerFree() const;

    // Opens the trigger's windows as soon as the player has time for them.
    void FireQueueTrigger(QueueTriggerType trigger);

    // Lets a window wait for the next trigger that names it in the settings. Of each kind only one waits.
    void FireOpenWindow(AnyWindowData data);
    std::vector<AnyWindowData> GetWindowsById(WindowId id) const;
    void RemoveWindowsById(WindowId id);

    // Opens any window now, or after those that were opened this way before.
    void TryShowInQueue(AnyWindowData data);

    // The same for something that comes late. The player has gone on meanwhile, and isn't disturbed at a
    // throw or its games.
    Task<> ShowAfterThrow(AnyWindowData data, Peace needed = Peace::Pause);

    // Like `TryShowInQueue`, for a window that the player is waiting for. The settings may leave it out.
    void ShowAwaited(AnyWindowData data);

    // To be called when the player has paid for something.
    void HandlePurchase();

    bool HaveActiveShowingQueue() const;

    // Whether since the latest throw the player has seen a window or a tutorial without asking for it. Then
    // the next one should wait until the player has thrown again.
    bool HasSeenNews() const;

protected:
    void Initialize() override;

private:
    using Queue = std::shared_ptr<ShowWindowsQueueForTriggerAction>;

    void OnInterlude(InterludeMoment moment, InterludeActions& actions);
    void OnBoardStateStarted(GameState state);
    void OnWindowOpened(WindowId id, const AnyWindowData& data);
    void OnWindowClosed(WindowId id);
    void OnAppStateChanged(AppState state);

    bool IsGameSeen() const;
    bool AreThrowsFree() const;
    bool MayShow(QueueTriggerType trigger) const;
    bool IsTutorialActive() const { return _tutorials && _tutorials->IsActive(); }
    std::vector<WindowInfo> TakeWindows(QueueTriggerType trigger);
    Queue TakeQueue(QueueTriggerType trigger);
    Queue TakeWaitingQueue();
    Routine ShowWaiting();
    Routine WaitForThrowSoft();

    std::set<QueueTriggerType> _waitingTriggers;
    std::vector<AnyWindowData> _announced;
    Queue _queue;     // the windows of the latest trigger
    Queue _immediate; // windows that need no trigger
    bool _hasThrown = false;
    bool _hasSeenNews = false; // a window or tutorial has come since the latest throw
    int32_t _nextThrow = 0;    // the number of the throw after which the next window may come
    int32_t _throws = 0;
    RoutineHandle _rest;

    Inject<ActionManager> _actions{this};
    Inject<AppStateManager> _appStates{this};
    Inject<EventTransitionManager> _clouds{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GamePlayButtonManager> _playButton{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameStateManager> _states{this};
    Inject<OwedItems> _owed{this};
    Inject<PreloaderManager> _preloader{this};
    Inject<ITutorials> _tutorials{this};
    Inject<TransitionManager> _transition{this};
    Inject<WindowsManager> _windows{this};
    Inject<WindowsQueueAggregator> _aggregator{this};
    Inject<ZandorraManager> _zandorra{this};
};

}
