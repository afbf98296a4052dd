/*
 * Runs a game of three cups in which one reward is won and the other two are for show. CanPlay
 * resolves a joined event into a ThimblePlay of pointers into the manager's lists, which the cost,
 * preview, multiplier and Play calls then share. Play draws the rewards, spends won points on the
 * stages and counts what was won, all in the state behind those pointers. The preview runs the
 * same draw from the stored random state, so it agrees with Play as long as that state does not
 * change in between.
 */
#include "shared/profile/Thimbles.h"

#include "base/Find.h"
#include "shared/MakePresent.h"

namespace Shared::Profile {

namespace {

using RewardType = ThimbleEventRewardType;
using Entity = ThimbleEventRewardEntityDto;

// The last stage has the highest index, wherever it stands in the list.
bool IsLastStage(const ThimbleEventSegmentDto& segment, int32_t index)
{
    return std::ranges::none_of(
        segment.EventStages, [&](const ThimbleEventStageDto& stage) { return stage.Index > index; });
}

bool IsAvailable(const ThimbleDto& thimble, const Entity& entity)
{
    // Wins are counted per key, so entries that share a key use up their counts together. With a
    // Count of 2, usages of 0 and 1 pass and 2 does not.
    const int32_t* usages = thimble.PoolUsages.Find(entity.RewardKey);
    return !usages || *usages < entity.Count;
}

ThimbleReward MakeReward(const Entity& entity, int32_t multiplier)
{
    if (!IsMember(entity.RewardType))
        return {};

    ThimbleReward reward{.RewardKey = entity.RewardKey, .RewardType = entity.RewardType};
    // An entry of 5 points at multiplier 3 gives 15. One with neither points nor an item still
    // carries its key and type, which Play needs for its counts.
    if (entity.RewardType == RewardType::Points)
        reward.Points = entity.Points * multiplier;
    else if (entity.Item)
        reward.Item = ItemDefinition(entity.Item->Template, entity.Item->Amount * multiplier);
    return reward;
}

// Draws among the entries that meet the condition; none when they have no weight.
template <class Condition>
const Entity* Draw(Random& random, const ThimbleEventStageDto& stage, Condition condition)
{
    return random.Sample(
        stage.RewardPool, [&](const Entity& entity) { return condition(entity) ? entity.Probability : 0; });
}

bool IsInPool(const ThimblePlay& play, const Entity& entity)
{
    // The last stage takes no points, so its pool leaves them out; earlier stages leave out
    // Resource2 instead.
    return entity.RewardType != (play.LastStage ? RewardType::Points : RewardType::Resource2);
}

// The player's very first play wins points, later ones what is not used up yet.
const Entity* DrawWon(const ThimblePlay& play, Random& random, bool isFirstPlay)
{
    const ThimbleDto& thimble = *play.ThimbleState;
    const ThimbleEventStageDto& stage = *play.StageConfig;
    auto isLeft = [&](const Entity& entity) {
        if (!IsInPool(play, entity))
            return false;
        return isFirstPlay && !play.LastStage ? entity.RewardType == RewardType::Points
                                              : IsAvailable(thimble, entity);
    };
    // On the last stage a pool with nothing left opens again as a whole. On earlier stages it
    // stays closed, so the draw finds nothing and there is no play.
    bool isUsedUp = play.LastStage && std::ranges::none_of(stage.RewardPool, isLeft);
    auto canBeWon = [&](const Entity& entity) { return isUsedUp ? IsInPool(play, entity) : isLeft(entity); };

    int32_t mostBaseRewards = play.EventConfig->MaxConsecutiveBaseRewards.value_or(0);
    // With a limit of 2, two Base rewards in a row take Base out of the next draw. When nothing
    // else has a weight, the draw below runs with Base included, so the limit gives way rather
    // than stopping the play.
    if (mostBaseRewards >= 1 && thimble.ConsecutiveBaseRewardsCount >= mostBaseRewards) {
        auto isBetter = [&](const Entity& entity) {
            return canBeWon(entity) && entity.RewardType != RewardType::Base;
        };
        if (const Entity* won = Draw(random, stage, isBetter))
            return won;
    }
    return Draw(random, stage, canBeWon);
}

// The other cups show something else where the pool has it.
std::vector<ThimbleReward> DrawRewards(const ThimblePlay& play, Random& random, bool isFirstPlay)
{
    const Entity* won = DrawWon(play, random, isFirstPlay);
    if (!won)
        return {};

    const ThimbleEventStageDto& stage = *play.StageConfig;
    int32_t multiplier = play.ThimbleState->Multiplier;
    auto isInPool = [&](const Entity& entity) { return IsInPool(play, entity); };
    std::vector<ThimbleReward> rewards = {MakeReward(*won, multiplier)};
    // Each further cup tries a type not shown yet, then a key not shown yet, then anything in the
    // stage's pool, whatever its usages. The last try finds something because the winner itself is
    // in the pool with a weight.
    while (rewards.size() < ThimblesManager::ThimblesCount) {
        const Entity* shown = Draw(random, stage, [&](const Entity& entity) {
            return isInPool(entity) && !FindBy(rewards, &ThimbleReward::RewardType, entity.RewardType);
        });
        if (!shown) {
            shown = Draw(random, stage, [&](const Entity& entity) {
                return isInPool(entity) && !FindBy(rewards, &ThimbleReward::RewardKey, entity.RewardKey);
            });
        }
        if (!shown)
            shown = Draw(random, stage, isInPool);
        rewards.push_back(MakeReward(*shown, multiplier));
    }
    return rewards;
}

// Fills stage after stage and answers the rewards of those completed. The last stage takes no points.
Map<int32_t, List<ItemDefinition>> SpendPoints(const ThimblePlay& play, int32_t points)
{
    ThimbleDto& thimble = *play.ThimbleState;
    Map<int32_t, List<ItemDefinition>> stageRewards;
    // With 8 of 10 points on a stage, a win of 15 uses 2 to complete it and carries 13 to the
    // next. Points left over at the last stage, or at a gap in the indexes, are dropped.
    while (points > 0) {
        const ThimbleEventStageDto* stage =
            FindBy(play.SegmentConfig->EventStages, &ThimbleEventStageDto::Index, thimble.StageIndex);
        if (!stage || IsLastStage(*play.SegmentConfig, stage->Index))
            break;
        int32_t stagePoints = std::min(stage->TargetPoints, thimble.StagePoints + points);
        if (stagePoints == thimble.StagePoints)
            break;

        points -= stagePoints - thimble.StagePoints;
        thimble.StagePoints = stagePoints;
        if (stagePoints == stage->TargetPoints) {
            // A stage already marked as rewarded completes without paying again, and the mark is
            // reset for the next one.
            if (!thimble.StageRewarded)
                stageRewards[thimble.StageIndex] = stage->StageReward;
            thimble.StageRewarded = false;
            thimble.StagePoints = 0;
            ++thimble.StageIndex;
        }
    }
    return stageRewards;
}

}

// The multiplier has to start at 1 because points and item amounts are multiplied by it; 0 would
// turn them to nothing.
ThimbleDto MakeThimble(const String& eventKey, const String& segmentKey, DateTime expiresAt)
{
    return {.EventKey = eventKey,
        .SegmentKey = segmentKey,
        .ExpiresAt = expiresAt,
        .Random = {.Seed = int32_t(expiresAt.ToUnixSeconds())}, // each event has chances of its own
        .Multiplier = 1,
        .PoolUsages = Map<String, int32_t>::Empty()};
}

void ThimblesManager::Init(List<ThimbleEventDto> events, ThimblesState state)
{
    _events = std::move(events);
    _state = std::move(state);
    MakePresent(_state.Thimbles);
}

void ThimblesManager::LimitTime(DateTime latestEnd)
{
    for (ThimbleDto& thimble : _state.Thimbles)
        thimble.ExpiresAt = std::min(thimble.ExpiresAt, latestEnd);
}

void ThimblesManager::RemoveExpired(DateTime now)
{
    // A thimble that expires exactly now is kept.
    _state.Thimbles.RemoveWhere([now](const ThimbleDto& thimble) { return thimble.ExpiresAt < now; });
}

// After a Play that changes the stage, StageConfig and LastStage still describe the old one, so
// the next play needs a new call.
std::optional<ThimblePlay> ThimblesManager::CanPlay(std::string_view eventKey)
{
    ThimblePlay play;
    play.ThimbleState = FindBy(_state.Thimbles, &ThimbleDto::EventKey, eventKey);
    play.EventConfig = FindBy(_events, &ThimbleEventDto::Key, eventKey);
    if (!play.ThimbleState || !play.EventConfig)
        return {};
    play.SegmentConfig = FindBy(
        play.EventConfig->Segments, &ThimbleEventSegmentDto::SegmentKey, play.ThimbleState->SegmentKey);
    if (!play.SegmentConfig)
        return {};
    play.StageConfig =
        FindBy(play.SegmentConfig->EventStages, &ThimbleEventStageDto::Index, play.ThimbleState->StageIndex);
    if (!play.StageConfig)
        return {};
    play.LastStage = IsLastStage(*play.SegmentConfig, play.StageConfig->Index);
    return play;
}

List<ItemDefinition> ThimblesManager::GetPlayCost(const ThimblePlay& play) const
{
    return ItemsHelper::MultiplyItems(play.StageConfig->PlayCost, play.ThimbleState->Multiplier);
}

std::vector<ThimbleReward> ThimblesManager::GetPlayReward(const ThimblePlay& play) const
{
    Random random(play.ThimbleState->Random);
    return DrawRewards(play, random, !_state.FirstPlayDone);
}

bool ThimblesManager::SetMultiplier(const ThimblePlay& play, int32_t multiplier)
{
    if (!FindBy(play.SegmentConfig->PlayMultipliers, &ThimbleEventPlayMultiplierDto::Multiplier, multiplier))
        return false;

    play.ThimbleState->Multiplier = multiplier;
    return true;
}

std::optional<ThimblePlayResult> ThimblesManager::Play(const ThimblePlay& play)
{
    ThimbleDto& thimble = *play.ThimbleState;
    Random random(thimble.Random);
    std::vector<ThimbleReward> rewards = DrawRewards(play, random, !_state.FirstPlayDone);
    // Leaves before anything is stored, so a failed play changes neither the state nor the next
    // draw.
    if (rewards.empty())
        return {};

    const ThimbleReward& won = rewards[0];
    thimble.Random = random.GetState();
    ++thimble.PlaysCount;

    int32_t stageBefore = thimble.StageIndex;
    auto stageRewards = SpendPoints(play, won.Points);
    // Usages belong to one stage: the next one starts with none, and the win that completed the
    // old one is not carried over. A win counts once, whatever the multiplier.
    if (thimble.StageIndex != stageBefore)
        thimble.PoolUsages.clear();
    else
        ++thimble.PoolUsages[won.RewardKey];

    thimble.ConsecutiveBaseRewardsCount =
        won.RewardType == RewardType::Base ? thimble.ConsecutiveBaseRewardsCount + 1 : 0;

    // The last stage's pool starts afresh once all its items are won.
    auto isItem = [](const Entity& entity) { return entity.RewardType != RewardType::Points; };
    auto canBeWon = [&](const Entity& entity) { return isItem(entity) && IsAvailable(thimble, entity); };
    const auto& pool = play.StageConfig->RewardPool;
    // With two keys of Count 1 and 2, the third win uses up the pool and clears the usages, so the
    // next play finds both again.
    if (play.LastStage && std::ranges::any_of(pool, isItem) && std::ranges::none_of(pool, canBeWon))
        thimble.PoolUsages.clear();

    _state.FirstPlayDone = true;
    return ThimblePlayResult{thimble, won, std::move(stageRewards)};
}

}
