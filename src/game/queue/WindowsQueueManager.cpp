#include "game/queue/WindowsQueueManager.h"

#include "app/kit/ZandorraManager.h"
#include "app/states/AppStateManager.h"
#include "engine/services/DeviceCard.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/board/GamePlayManager.h"
#include "game/items/OwedItems.h"
#include "game/queue/QueueHistory.h"
#include "game/queue/ShowWindowsQueueForTriggerAction.h"
#include "game/queue/WindowsQueueAggregator.h"
#include "game/rewards/CollectAction.h"
#include "ui/core/EventTransitionManager.h"
#include "ui/core/PreloaderManager.h"
#include "ui/core/TransitionManager.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// At these moments the board waits for the queue.
static const std::map<InterludeMoment, QueueTriggerType> triggers = {
    {InterludeMoment::Login, QueueTriggerType::Login},
    {InterludeMoment::ThrowHard, QueueTriggerType::ThrowHard},
    {InterludeMoment::NoDice, QueueTriggerType::NoDice},
    {InterludeMoment::NoMoney, QueueTriggerType::NoMoney},
};

// After one of these windows the player comes back to the board: at once, or on leaving the city.
constexpr WindowId boardWindows[] = {WindowId::ShopWindow, WindowId::ExperienceProgressWindow,
    WindowId::DailyQuestsWindow, WindowId::FriendsWindow, WindowId::AlbumWindow};
constexpr WindowId cityWindows[] = {WindowId::CityWindow, WindowId::NewCityWindow};

// Returns whether the player needs something now, and looks for it.
static bool IsHelp(QueueTriggerType trigger)
{
    return trigger == QueueTriggerType::NoDice || trigger == QueueTriggerType::NoMoney;
}

static bool IsShowing(const std::shared_ptr<ShowWindowsQueueForTriggerAction>& queue)
{
    return queue && queue->IsDid() && !queue->IsComplete();
}

bool WindowsQueueManager::HaveActiveShowingQueue() const
{
    return IsShowing(_queue) || IsShowing(_immediate);
}

// --- When the player has time

ConditionWait WindowsQueueManager::Await(Peace needed) const
{
    return Until([this, needed] { return MayDisturb(needed); });
}

bool WindowsQueueManager::MayDisturb(Peace needed) const
{
    const GameState& board = _states->Current();
    // In town only while the player builds: the way, the party and the map's story show what has to be seen.
    bool isPause = board.Any(GameState::Idle, GameState::GoIdle) ||
                   (board == GameState::City && _windows->IsOpened(WindowId::CityWindow));
    // A window waits for the finds that fly to their counters, and ROLL would wait for the window.
    bool isFlying = _actions->HaveActiveAction<CollectAction>();
    switch (needed) {
    case Peace::Glance: // not in a tutorial, whose sentences may lie over the words
        return IsGameSeen() && !IsTutorialActive() && _windows->AllowsNews() &&
               board.Any(GameState::Idle, GameState::GoIdle, GameState::City, GameState::Turn);
    case Peace::Pause: // also where the player may be waiting at a window that has come after the throw
        return IsGameSeen() && !isFlying && !(_tutorials && _tutorials->IsTalking()) &&
               (isPause || HaveActiveShowingQueue());
    case Peace::Rest:
        return IsPlayerFree() && !isFlying && !IsTutorialActive() && !AreThrowsFree();
    }
    return false;
}

bool WindowsQueueManager::IsPlayerFree() const
{
    return _states->Current() == GameState::Idle && _windows->TotalOpened() == 0 &&
           !HaveActiveShowingQueue() && IsGameSeen();
}

// Free throws last only some seconds. But a day may begin with them.
bool WindowsQueueManager::AreThrowsFree() const
{
    return _throws > 0 && _dices->IsUnlimitDice();
}

bool WindowsQueueManager::IsGameSeen() const
{
    return Enabled() && !_preloader->IsVisible() && !_transition->IsVisible() && !_clouds->IsVisible() &&
           !_zandorra->HasOpenPages() && !IsDeviceAsking() && !_windows->IsOpened(WindowId::SystemPopup) &&
           !_windows->IsOpened(WindowId::LoadingPopup);
}

// --- Windows that open by themselves

void WindowsQueueManager::Initialize()
{
    Manager::Initialize();
    _states->INTERLUDE[InterludeTurn::Windows].Add(this, &WindowsQueueManager::OnInterlude);
    _states->CHANGE_STATE.Add(this, [this](GameState state) {
        if (state != GameState::Turn)
            return;
        _hasSeenNews = false;
        ++_throws;
    });
    _states->START_STATE.Add(this, &WindowsQueueManager::OnBoardStateStarted);
    _appStates->CHANGE_STATE.Add(this, &WindowsQueueManager::OnAppStateChanged);
    _play->PLAY_FINISH.Add(this, [this] { _hasThrown = true; });
    _windows->OPEN.Add(this, &WindowsQueueManager::OnWindowOpened);
    _windows->CLOSE.Add(this, &WindowsQueueManager::OnWindowClosed);
    if (_tutorials)
        _tutorials->TUTORIAL_ENDED.Add(this, [this](TutorialType tutorial) {
            _hasSeenNews = true;
            if (tutorial == TutorialType::Main) // this tutorial has led the player to the board
                FireQueueTrigger(QueueTriggerType::Login);
        });
}

void WindowsQueueManager::OnInterlude(InterludeMoment moment, InterludeActions& actions)
{
    auto trigger = triggers.find(moment);
    if (trigger == triggers.end())
        return;
    if (IsTutorialActive())
        return FireQueueTrigger(trigger->second);
    Queue queue;
    if (IsHelp(trigger->second)) {
        queue = MayShow(trigger->second) ? TakeQueue(trigger->second) : nullptr;
    } else {
        _waitingTriggers.insert(trigger->second);
        queue = TakeWaitingQueue(); // what waits comes now, since later it would be in the way
    }
    if (!queue)
        return;
    _playButton->ResetAutoPlayMode(); // else the windows collect their rewards by themselves
    actions.push_back(queue);
}

void WindowsQueueManager::FireQueueTrigger(QueueTriggerType trigger)
{
    if (IsTutorialActive())
        Log::Info(LogChannel::Game,
            "WindowsQueueManager FireQueueTrigger {} start WaitTutorialFinishAndFireTriggerAction",
            NameOf(trigger));
    _waitingTriggers.insert(trigger);
    Start(ShowWaiting());
}

bool WindowsQueueManager::HasSeenNews() const
{
    return _hasSeenNews && _aggregator->Config().ThrowsBetween > 0;
}

// Returns whether the trigger's windows may come now, or only after more throws. Help may always come: a
// player without money has just tapped something, and one without dice does so by throwing.
bool WindowsQueueManager::MayShow(QueueTriggerType trigger) const
{
    bool isTime = _throws >= _nextThrow && !AreThrowsFree();
    return trigger == QueueTriggerType::NoMoney ||
           (!HasSeenNews() && (trigger == QueueTriggerType::NoDice || isTime));
}

// Shows the windows that came while the player was busy. While finds still fly to their counters, the next
// throw waits for these windows.
Routine WindowsQueueManager::ShowWaiting()
{
    while (true) {
        co_await Until([this] { return IsPlayerFree() && !IsTutorialActive(); });
        Queue queue = TakeWaitingQueue();
        if (!queue)
            co_return;
        _playButton->ResetAutoPlayMode();
        _states->RunBeside(queue);
    }
}

WindowsQueueManager::Queue WindowsQueueManager::TakeWaitingQueue()
{
    if (_play->CanPlay()) // new dice have come meanwhile
        _waitingTriggers.erase(QueueTriggerType::NoDice);
    Queue queue;
    while (!queue) {
        auto trigger = std::ranges::find_if(
            _waitingTriggers, [this](QueueTriggerType trigger) { return MayShow(trigger); });
        if (trigger == _waitingTriggers.end())
            break;
        queue = TakeQueue(_waitingTriggers.extract(trigger).value());
    }
    return queue;
}

// Returns whether the window hands over a purchase. For that the player needn't throw first.
static bool IsPaidFor(const WindowInfo& info)
{
    return info.WindowSettings->Window == NameOf(WindowId::ShopPurchaseResultPopup);
}

// Returns whether the next cups wait for this window.
static bool IsCupsEnd(const WindowInfo& info)
{
    return info.WindowSettings->Window == NameOf(WindowId::EventThimblesConversionPopup);
}

// Returns the trigger's windows that come now. If the player is to throw between two windows, that is only
// what was paid for, or else the first one. The trigger waits for the rest. Only the last cups end at once in
// a new game, since many players throw just a few times before they leave.
std::vector<WindowInfo> WindowsQueueManager::TakeWindows(QueueTriggerType trigger)
{
    std::vector<WindowInfo> windows = _aggregator->CollectWindows(trigger);
    int32_t pause = _aggregator->Config().ThrowsBetween;
    if (pause > 0 && !IsHelp(trigger) && !windows.empty()) {
        auto later = std::ranges::stable_partition(windows, IsPaidFor);
        if (later.size() == windows.size()) {
            later.advance(1);
            if (trigger == QueueTriggerType::Login)
                later = std::ranges::stable_partition(later, IsCupsEnd);
        }
        if (!later.empty())
            _waitingTriggers.insert(trigger);
        windows.erase(later.begin(), later.end());
        _nextThrow = _throws + pause;
    }
    _aggregator->UseTurns(windows);
    return windows;
}

// Returns none if nothing has to be shown.
WindowsQueueManager::Queue WindowsQueueManager::TakeQueue(QueueTriggerType trigger)
{
    std::vector<WindowInfo> windows = TakeWindows(trigger);
    if (windows.empty()) {
        Log::Info(
            LogChannel::Game, "WindowsQueueManager FireQueueTrigger {} nothing to show", NameOf(trigger));
        return nullptr;
    }
    Log::Info(LogChannel::Game,
        "WindowsQueueManager FireQueueTrigger {} start ShowWindowsQueueForTriggerAction count={}",
        NameOf(trigger), windows.size());
    // A player who has got dice from a letter needn't buy any.
    auto isOver = [this, trigger] {
        return trigger == QueueTriggerType::NoDice && (_play->CanPlay() || !_owed->IsSettled());
    };
    return _queue = std::make_shared<ShowWindowsQueueForTriggerAction>(windows, isOver);
}

void WindowsQueueManager::OnBoardStateStarted(GameState state)
{
    Stop(_rest);
    if (state != GameState::Idle)
        return;
    if (std::exchange(_hasThrown, false))
        _rest = Start(WaitForThrowSoft());
    Start(ShowWaiting());
}

Routine WindowsQueueManager::WaitForThrowSoft()
{
    co_await Seconds(_aggregator->Config().ThrowSoftWaitTime);
    if (MayDisturb(Peace::Rest) && MayShow(QueueTriggerType::ThrowSoft))
        FireQueueTrigger(QueueTriggerType::ThrowSoft);
}

void WindowsQueueManager::OnWindowOpened(WindowId, const AnyWindowData& data)
{
    _hasSeenNews |= data->AutoShow || data->AutoStart;
    Stop(_rest);
    std::erase_if(_announced, [&](const AnyWindowData& window) { return &*window == &*data; });
}

void WindowsQueueManager::OnWindowClosed(WindowId id)
{
    if (IsShowing(_queue)) // the player hasn't been away
        return;
    bool isBack = std::ranges::count(cityWindows, id) > 0 ||
                  (std::ranges::count(boardWindows, id) > 0 && _states->Current() == GameState::Idle);
    if (isBack)
        FireQueueTrigger(QueueTriggerType::Board);
}

void WindowsQueueManager::OnAppStateChanged(AppState state)
{
    SetEnabled(state.Any(AppState::Lobby, AppState::OfflineGame));
    if (!Enabled() && _immediate)
        _immediate->Complete(false);
}

void WindowsQueueManager::FireOpenWindow(AnyWindowData data)
{
    Log::Info(LogChannel::Game, "WindowsQueueManager FireOpenWindow {}", NameOf(data.Id()));
    if (GetWindowsById(data.Id()).empty())
        _announced.push_back(std::move(data));
}

std::vector<AnyWindowData> WindowsQueueManager::GetWindowsById(WindowId id) const
{
    std::vector<AnyWindowData> windows;
    std::ranges::copy_if(_announced, std::back_inserter(windows),
        [id](const AnyWindowData& window) { return window.Id() == id; });
    return windows;
}

void WindowsQueueManager::RemoveWindowsById(WindowId id)
{
    std::erase_if(_announced, [id](const AnyWindowData& window) { return window.Id() == id; });
}

void WindowsQueueManager::TryShowInQueue(AnyWindowData data)
{
    if (!Enabled())
        return;
    Log::Info(LogChannel::Game, "WindowsQueueManager TryShowInQueue {}", NameOf(data.Id()));
    if (IsShowing(_immediate))
        return _immediate->Add({std::move(data)});
    _immediate = std::make_shared<ShowWindowsQueueForTriggerAction>();
    _immediate->Add({std::move(data)});
    _actions->AddAction(_immediate);
}

Task<> WindowsQueueManager::ShowAfterThrow(AnyWindowData data, Peace needed)
{
    _playButton->ResetAutoPlayMode(); // else there is no end of it
    co_await Await(needed);
    TryShowInQueue(std::move(data));
}

void WindowsQueueManager::ShowAwaited(AnyWindowData data)
{
    if (!_aggregator->Names(data.Id()))
        return;
    data->AutoShow = true;
    TryShowInQueue(std::move(data));
}

void WindowsQueueManager::HandlePurchase()
{
    if (_queue)
        _queue->Break(QueueBreakerType::Buy);
}

}
