/*
 * Turns received points, collected checkpoints and prizes for a final place into back office
 * events. Each handler fills in what only it knows, such as the amount or the place, and hands the
 * event to Tell. Tell adds what is the same for all three, namely the tourney's key, group,
 * balance and multiplier, and sends it.
 */
#include "features/analytics/BackOffice.h"
#include "features/tournament/Tournament.h"
#include "features/tournament/TourneysManager.h"
#include "framework/log/Log.h"
#include "game/board/GameMultiplierManager.h"
#include "sdk/tourneys/TourneysService.h"

namespace Game {

namespace {

// Reports the player's points and prizes in tourneys.
class TourneyAnalytics : public Manager {
    void Initialize() override;
    void OnPoints(const TourneysItem& tourney, const TourneysSupplyPoints& points);
    void Tell(const String& tourneyId, const String& transactionId, TournamentEvent event);

    Inject<BackOffice> _backOffice{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<TourneysManager> _tourneys{this};
    Inject<TourneysService> _service{this};
};

void TourneyAnalytics::Initialize()
{
    Manager::Initialize();
    // Without a back office no handler is attached, so Tell can use it unchecked.
    if (!_backOffice)
        return;
    _service->POINTS_RECEIVED.Add(this, &TourneyAnalytics::OnPoints);
    _tourneys->ON_CHECKPOINTS_COLLECT.Add(this, [this](const TourneyCheckpointCollectInfo& won) {
        Tell(won.TourneyId, won.Payload.InternalTransactionId,
            {.Status = TournamentEventStatus::CheckpointComplete});
    });
    _tourneys->ON_FINISH_POSITION.Add(this, [this](const TourneyFinishPositionInfo& result) {
        // Results also come without a prize, for instance when one claimed earlier is shown again.
        // Those aren't reported. A place that couldn't be read is sent as 0.
        if (!result.Prize.empty())
            Tell(result.Tourney.Item.Id, result.Payload.InternalTransactionId,
                {.Place = result.Place.value_or(0), .Status = TournamentEventStatus::PositionReward});
    });
}

// An empty or unreadable payload gives an empty id, so the points are still reported.
String ReadTransactionId(const String& payload)
{
    if (payload.empty())
        return {};
    try {
        return FromJson<RpcPayload>(payload).InternalTransactionId;
    } catch (const JsonError& error) {
        Log::Warning(LogChannel::BackOfficeAnalytics, "Can't parse payload: {}, {}", payload, error.what());
        return {};
    }
}

void TourneyAnalytics::OnPoints(const TourneysItem& tourney, const TourneysSupplyPoints& points)
{
    String transactionId = ReadTransactionId(points.DeveloperPayload);
    // Points earned by two actions at once become two events with the same transaction id.
    for (const auto& [action, earned] : points.Points)
        Tell(tourney.Id, transactionId,
            {.PointsAmount = earned.Value,
                .TriggerActionID = action,
                .Status = TournamentEventStatus::Points});
}

void TourneyAnalytics::Tell(const String& tourneyId, const String& transactionId, TournamentEvent event)
{
    auto tourney = _tourneys->GetVisualInfo(tourneyId);
    const TourneysRewardState* state = _service->FindRewardState(tourneyId);
    // Without the player's entry or reward state the event is dropped.
    if (!tourney || !state)
        return;
    event.TournamentStartDate = DateTime::FromUnixSeconds(tourney->Item.ActiveStartsAt / 1000);
    event.TournamentKey = tourney->Item.Key;
    event.SegmentID = _service->GetTargetSegmentKey(tourney->Item);
    event.GroupId = tourney->Info.PartyId;
    event.PointsBalance = state->MaxUserPoints;
    // Counts the steps reached, claimed or not: with steps at 10, 50 and 100, a balance of 60
    // gives 2.
    event.CompletedCheckpoints = std::ranges::count_if(
        tourney->Terms.Steps, [&](const TourneysStep& step) { return step.Points <= state->MaxUserPoints; });
    event.InternalTransactionId = transactionId;
    event.Multiplier = _multiplier->CurrentMultiplier();
    _backOffice->Send(std::move(event));
}

}

void InstallTourneyAnalytics(IContext& game)
{
    game.Install<TourneyAnalytics>();
}

}
