/*
 * Offers unasked advertisements along two paths that meet in CanShow. At an interlude of the
 * board, OnInterlude looks the moment up in the trigger table and adds an action to the
 * interlude's own list. Apart from that, OnSecond counts quiet seconds, which window and state
 * signals set back to zero, and calls TryShow once the configured time is reached. Either way
 * ShowInterstitialAction does the showing, and its loading popup is also the sign that one is
 * already running.
 */
#include "game/ads/InterstitialAds.h"

#include "app/states/AppStateManager.h"
#include "base/Find.h"
#include "framework/actions/ActionManager.h"
#include "framework/actions/Flow.h"
#include "framework/application/TimerManager.h"
#include "framework/log/Log.h"
#include "game/ITutorials.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/shop/AdsManager.h"
#include "ui/popups/LoadingPopup.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

namespace {

struct Trigger {
    InterludeMoment Moment;
    std::string_view Placement;
    std::string_view Chosen; // whoever has chosen to watch an advertisement there is spared the next one
};
constexpr auto triggers = std::to_array<Trigger>({
    {InterludeMoment::Attack, "Attack", "AdsShutDown"},
    {InterludeMoment::BankHeist, "BankHeist", "AdsBankHeist"},
    {InterludeMoment::ShootingRange, "ShootingRange"},
    {InterludeMoment::ReturnBoard, "ReturnBoard", "AdsCityUpgrade"},
    {InterludeMoment::Wheel, "Wheel", "AdsSpinWheel"},
    {InterludeMoment::NewDistrict, "NewDistrict"},
});

// Tells the player that something is loading, then shows the advertisement.
class ShowInterstitialAction : public Flow {
public:
    explicit ShowInterstitialAction(std::string_view placement) : _placement(placement) {}

private:
    Routine Run() override
    {
        _windows->Open(InterstitialLoadingPopupData{.Animated = true});
        co_await _ads->ShowInterstitial(_placement);
    }
    // Run opens the popup and this closes it, so closing doesn't depend on Run getting past its
    // co_await. A popup left open would make FindObstacle refuse all later advertisements.
    void Dispose() override { _windows->Close(InterstitialLoadingPopupData::Id()); }

    // A copy, because the action may run after the caller's characters are gone.
    std::string _placement;

    Inject<AdsManager> _ads{this};
    Inject<WindowsManager> _windows{this};
};

}

void InterstitialAds::Initialize()
{
    Manager::Initialize();
    _states->INTERLUDE[InterludeTurn::Ads].Add(this, &InterstitialAds::OnInterlude);

    // The three signals pass different arguments, so the handler takes whatever comes and ignores
    // it.
    auto onActivity = [this](auto&&...) { _idleSeconds = 0; };
    _windows->OPEN.Add(this, onActivity);
    _windows->CLOSE.Add(this, onActivity);
    _states->CHANGE_STATE.Add(this, onActivity);
    _timer->ONE_SECOND_TICK.Add(this, &InterstitialAds::OnSecond);
}

bool InterstitialAds::CanShow(std::string_view placement, bool hasJustWatched) const
{
    const char* obstacle = FindObstacle(placement, hasJustWatched);
    if (obstacle)
        Log::Info(LogChannel::Ads, "No advertisement for {}: {}", placement, obstacle);
    return !obstacle;
}

// The first obstacle found is the one that is logged; the limits of the placement are asked last.
const char* InterstitialAds::FindObstacle(std::string_view placement, bool hasJustWatched) const
{
    if (hasJustWatched)
        return "the player has just chosen to watch one";
    if (_tutorials && _tutorials->IsActive())
        return "a tutorial is running";
    if (_windows->IsOpened(InterstitialLoadingPopupData::Id()))
        return "another one is running";
    if (!_ads->Interstitial().IsLoaded())
        return "none is loaded";
    return _ads->CanShowInterstitial(placement) ? nullptr : "the limits don't allow it";
}

void InterstitialAds::OnInterlude(InterludeMoment moment, InterludeActions& actions)
{
    const Trigger* trigger = FindBy(triggers, &Trigger::Moment, moment);
    // This is asked before CanShow and whatever its answer will be, so a refusal for another
    // reason doesn't skip it. A moment that isn't in the table has no trigger and ends here.
    bool hasJustWatched = trigger && _ads->TakeWatched(trigger->Chosen);
    if (trigger && CanShow(trigger->Placement, hasJustWatched))
        actions.push_back(std::make_shared<ShowInterstitialAction>(trigger->Placement));
}

void InterstitialAds::TryShow(std::string_view placement)
{
    if (CanShow(placement))
        _actions->AddAction<ShowInterstitialAction>(placement);
}

void InterstitialAds::OnSecond()
{
    int32_t patience = _ads->Config().InterstitialIdleTime;
    bool isOnline = _appStates->Current() == AppState::Lobby;
    // Windows that come at the start or after a throw are a pause, too, but no advertisement covers them.
    bool isAtRest = _states->Current().Any(GameState::Idle, GameState::City);
    // One second that isn't quiet starts the count again from zero; it doesn't just pause it.
    _idleSeconds = isOnline && isAtRest && _queue->MayDisturb(Peace::Pause) ? _idleSeconds + 1 : 0;
    // With a patience of 30, the thirtieth quiet second in a row gets through. A patience below 1
    // turns these advertisements off.
    if (patience < 1 || _idleSeconds < patience)
        return;
    // Set back before the attempt, so a refused one is repeated only after another full wait, not
    // each second.
    _idleSeconds = 0;
    TryShow("Pause");
}

}
