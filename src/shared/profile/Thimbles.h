#pragma once

#include "shared/Items.h"
#include "shared/Random.h"

namespace Shared::Profile {

ENUM(ThimbleEventRewardType, (Base), (Points), (Resource1), (Resource2));

// One entry of a reward pool. Several may share a key.
RECORD(ThimbleEventRewardEntityDto, Record,
    (String) RewardKey,
    (ThimbleEventRewardType) RewardType,
    (Nested<ItemDefinition>) Item,
    (int32_t) Points,
    (int32_t) Probability, // a weight
    (int32_t) Count);      // how often the key can be won

RECORD(ThimbleEventStageDto, Record,
    (int32_t) Index,
    (int32_t) TargetPoints,
    (List<ItemDefinition>) PlayCost,
    (List<ItemDefinition>) StageReward,
    (List<ThimbleEventRewardEntityDto>) RewardPool);

RECORD(ThimbleEventPlayMultiplierDto, Record,
    (int32_t) Requirement, // the balance that opens it
    (int32_t) Multiplier);

RECORD(ThimbleEventSegmentDto, Record,
    (String) SegmentKey,
    (Json) Filters,
    (List<ItemDefinition>) StartupItems,
    (List<ThimbleEventStageDto>) EventStages,
    (List<ThimbleEventPlayMultiplierDto>) PlayMultipliers);

RECORD(ThimbleEventDto, Record,
    (String) Key,
    (Json) UI,
    (Json) Filters,
    (List<ThimbleEventSegmentDto>) Segments,
    (List<String>) ResourceKeys,
    (TimeSpan) OfferThreshold,
    (std::optional<int32_t>) MaxConsecutiveBaseRewards);

// The player's state in one event.
RECORD(ThimbleDto, Record,
    (String) EventKey,
    (String) SegmentKey,
    (DateTime) ExpiresAt,
    (RandomState) Random,
    (int32_t) Multiplier,
    (int32_t) PlaysCount,
    (int32_t) StageIndex,
    (int32_t) StagePoints,
    (bool) StageRewarded,
    (int32_t) ConsecutiveBaseRewardsCount,
    (Map<String, int32_t>) PoolUsages); // how often each key was won

RECORD(ThimblesState, Record,
    (List<ThimbleDto>) Thimbles,
    (bool) FirstPlayDone); // in any event

// The state of a player who joins.
ThimbleDto MakeThimble(const String& eventKey, const String& segmentKey, DateTime expiresAt);

// What a cup holds: points, an item, or nothing.
struct ThimbleReward {
    String RewardKey;
    ThimbleEventRewardType RewardType = ThimbleEventRewardType::Base;
    int32_t Points = 0;
    Nested<ItemDefinition> Item;
};

// A play that can be made now, valid until the list of thimbles changes.
struct ThimblePlay {
    ThimbleDto* ThimbleState = nullptr;
    const ThimbleEventDto* EventConfig = nullptr;
    const ThimbleEventSegmentDto* SegmentConfig = nullptr;
    const ThimbleEventStageDto* StageConfig = nullptr;
    bool LastStage = false;
};

struct ThimblePlayResult {
    ThimbleDto ThimbleState;
    ThimbleReward Reward;
    Map<int32_t, List<ItemDefinition>> StageRewards; // of the stages that this play completed
};

// The rules of the cups: the player pays to lift one of three. Points lead from stage to stage; the last
// stage has items only.
class ThimblesManager {
public:
    static constexpr int32_t ThimblesCount = 3;

    void Init(List<ThimbleEventDto> events, ThimblesState state = {});
    const ThimblesState& GetState() const { return _state; }

    void Join(ThimbleDto thimble) { _state.Thimbles.push_back(std::move(thimble)); }
    void LimitTime(DateTime latestEnd); // of all events
    void RemoveExpired(DateTime now);

    // None when the player has not joined the event or its settings lack the stage. Time and balance are the
    // caller's business.
    std::optional<ThimblePlay> CanPlay(std::string_view eventKey);

    List<ItemDefinition> GetPlayCost(const ThimblePlay& play) const;

    // What the cups of the next play hold, the winning one first; empty when nothing can be drawn.
    std::vector<ThimbleReward> GetPlayReward(const ThimblePlay& play) const;

    // False when the event does not offer it.
    bool SetMultiplier(const ThimblePlay& play, int32_t multiplier);

    // None when nothing can be drawn.
    std::optional<ThimblePlayResult> Play(const ThimblePlay& play);

private:
    List<ThimbleEventDto> _events;
    ThimblesState _state;
};

}
