/*
 * Listens to the manager's PLAYED event and turns each play into reports for the back office. One
 * report describes the cup with its points, multiplier and transaction, and another follows for
 * each floor that the play has newly reached.
 */
#include "base/Find.h"
#include "features/analytics/BackOffice.h"
#include "features/thimbles/GameThimblesManager.h"
#include "features/thimbles/Thimbles.h"
#include "game/OrEmpty.h"

namespace Game {

using namespace Profile;

namespace {

// Reports each cup, and the floors that were reached.
class ThimblesAnalytics : public Manager {
    void Initialize() override;
    void OnCupLifted(const GameThimblesPlayInfo& play);

    Inject<BackOffice> _backOffice{this};
    Inject<GameThimblesManager> _thimbles{this};
};

void ThimblesAnalytics::Initialize()
{
    Manager::Initialize();
    // Without a back office nothing is subscribed, so the handler may use it unchecked.
    if (_backOffice)
        _thimbles->PLAYED.Add(this, &ThimblesAnalytics::OnCupLifted);
}

// A floor that has paid counts as reached even while StageIndex still points to it: index 2 with
// StageRewarded set makes 3.
int32_t CountCheckpoints(const ThimbleDto& thimble)
{
    return thimble.StageIndex + thimble.StageRewarded;
}

void ThimblesAnalytics::OnCupLifted(const GameThimblesPlayInfo& play)
{
    const ThimbleDto& state = play.PlayResult.ThimbleState;
    const ThimbleReward& reward = play.PlayResult.Reward;
    ThimblesPlayEvent event{.EventEndDate = state.ExpiresAt,
        .EventKey = state.EventKey,
        .SegmentKey = state.SegmentKey,
        .PointsAmount = reward.RewardType == ThimbleEventRewardType::Points ? reward.Points : 0,
        .PointsBalance = state.StagePoints,
        .PlayCount = state.PlaysCount,
        .InternalTransactionId = play.Payload.InternalTransactionId};
    event.Multiplier = play.Before.Multiplier;
    const auto& segments = _thimbles->GetEvent(state.EventKey).Segments;
    const auto* segment = FindBy(segments, &ThimbleEventSegmentDto::SegmentKey, state.SegmentKey);
    // StagePoints covers the current stage only, so the targets of the stages below it are added.
    // With passed targets of 10 and 20 and 5 points now, the balance is 35. An unknown segment
    // adds nothing.
    for (const ThimbleEventStageDto& stage : OrEmpty(segment).EventStages)
        event.PointsBalance += stage.Index < state.StageIndex ? stage.TargetPoints : 0;
    _backOffice->Send(event);

    // One play can pass several floors: from 1 to 3 it reports 2 and 3, and with no change it
    // reports none.
    for (int32_t i = CountCheckpoints(play.Before) + 1; i <= CountCheckpoints(state); ++i)
        _backOffice->Send(ThimblesCheckpointEvent{.EventEndDate = state.ExpiresAt,
            .EventKey = state.EventKey,
            .SegmentKey = state.SegmentKey,
            .InternalTransactionId = play.Payload.InternalTransactionId,
            .CompletedCheckpoints = i});
}

}

void InstallThimblesAnalytics(IContext& game)
{
    game.Install<ThimblesAnalytics>();
}

}
