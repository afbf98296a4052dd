#include "features/tournament/TourneyPointsProcessor.h"

#include "base/Waits.h"
#include "base/WhenAll.h"
#include "features/tournament/CollectTourneyPointsAction.h"
#include "features/tournament/TourneysManager.h"
#include "framework/log/Log.h"
#include "game/lobby/HudItems.h"
#include "game/queue/WindowsQueueManager.h"
#include "sdk/tourneys/TourneysService.h"

namespace Game {

// Lets the board wait for the end of the flight, or for a moment. The flight itself goes on whatever the
// board does next.
class AwaitTourneyPointsAction : public Flow {
public:
    explicit AwaitTourneyPointsAction(bool isPatient) : _isPatient(isPatient) {}

private:
    Routine Run() override
    {
        constexpr int32_t patience = 5; // for the service; a prize that comes later waits for an idle board
        auto end = _points->Show()->WaitForCompletion();
        int32_t claiming = 0; // in seconds
        do {
            co_await WhenAny(end, Seconds(1));
            claiming = _tourneys->IsClaiming() ? claiming + 1 : 0;
        } while (_isPatient && !end.IsDone() && claiming < patience);
    }

    bool _isPatient;

    Inject<TourneyPointsProcessor> _points{this};
    Inject<TourneysManager> _tourneys{this};
};

void TourneyPointsProcessor::Initialize()
{
    Manager::Initialize();
    _tourneys->POINTS_RECEIVED.Add(
        this, [this](const TourneysItem& tourney, const TourneysSupplyPoints& points) {
            Log::Info(
                LogChannel::Tourneys, "[AddPoints] {} {}", tourney.Key, points.PointsSummary->TotalPoints);
            if (points.Sum() <= 0)
                return;
            _waiting[tourney.Id] += points.Sum();
        });
    _states->INTERLUDE[InterludeTurn::Points].Add(this, &TourneyPointsProcessor::OnInterlude);
    Start(ShowAtRest());
}

static bool IsActive(TourneysService& tourneys, const String& tourneyId)
{
    const TourneysItem* tourney = tourneys.FindTourney(tourneyId);
    return tourney && tourneys.GetState(*tourney) == TourneyState::Active;
}

bool TourneyPointsProcessor::MayShow(const String& tourneyId) const
{
    return IsActive(*_tourneys, tourneyId) && FindButton(tourneyId);
}

bool TourneyPointsProcessor::HasPoints() const
{
    return std::ranges::any_of(_waiting, [this](const auto& entry) { return MayShow(entry.first); });
}

bool TourneyPointsProcessor::HasDueStep() const
{
    return std::ranges::any_of(_waiting, [this](const auto& entry) {
        const TourneysItem* tourney = _tourneys->FindTourney(entry.first);
        return tourney && MayShow(entry.first) && !_tourneys->GetDueCheckPoints(*tourney).empty();
    });
}

void TourneyPointsProcessor::OnInterlude(InterludeMoment moment, InterludeActions& actions)
{
    // A flight that has landed wants to hand over a prize. Automatic throws never rest, so they wait for it.
    bool hasPrize = _flight && !_flight->IsComplete() && _flying.Amount == 0;
    bool isPause = moment == InterludeMoment::ThrowPlayed || moment == InterludeMoment::GoIdle;
    if (!isPause || (!hasPrize && !HasPoints()))
        return;
    bool isPatient = moment == InterludeMoment::GoIdle || hasPrize || HasDueStep();
    auto pause = std::make_shared<AwaitTourneyPointsAction>(isPatient);
    if (isPatient)
        _pause = pause;
    actions.push_back(std::move(pause));
}

bool TourneyPointsProcessor::HasTimeForPrize() const
{
    auto pause = _pause.lock();
    bool isAwaited = pause && !pause->IsComplete();
    return isAwaited || _queue->MayDisturb(Peace::Rest);
}

// Lets an idle board show new points. A running flight takes them along.
Routine TourneyPointsProcessor::ShowAtRest()
{
    while (true) {
        co_await Until(
            [this] { return _flying.Amount == 0 && HasPoints() && _queue->MayDisturb(Peace::Rest); });
        _states->SwitchToState(GameState::GoIdle);
        co_await NextFrame();
    }
}

std::shared_ptr<ActionBase> TourneyPointsProcessor::Show()
{
    if (!_flight || _flight->IsComplete()) // a running flight takes them along
        _flight = _actions->AddAction<CollectTourneyPointsAction>();
    return _flight;
}

std::optional<TourneyPointsProcessor::Points> TourneyPointsProcessor::Take()
{
    std::erase_if(_waiting, [this](const auto& entry) { return !IsActive(*_tourneys, entry.first); });
    auto next = std::ranges::find_if(_waiting, [this](const auto& entry) { return MayShow(entry.first); });
    if (next == _waiting.end())
        return {};
    auto first = _waiting.extract(next);
    return _flying = {first.key(), first.mapped()};
}

void TourneyPointsProcessor::Land()
{
    if (_flying.Amount == 0)
        return;
    SHOWN.Invoke(std::exchange(_flying, {}));
    _hudItems->Refill(); // the button of a finished tourney has waited for them
}

}
