#pragma once

#include "shared/GameActionType.h"
#include "shared/Items.h"

namespace Shared::Profile {

RECORD(ChallengeEventTaskDto, Record,
    (String) TaskKey,
    (String) Icon,
    (String) Name,
    (GameActionType) ActionType,
    (int64_t) TargetAmount,
    (List<ItemDefinition>) RewardItems);

RECORD(ChallengeEventRewardDto, Record,
    (String) RewardKey,
    (List<ItemDefinition>) RewardItems);

RECORD(ChallengeEventSegmentDto, Record,
    (String) SegmentKey,
    (Json) Filters,
    (int32_t) CompleteThreshold, // how many tasks open the main reward
    (List<ChallengeEventTaskDto>) Tasks,
    (List<ChallengeEventRewardDto>) Rewards); // to choose from

RECORD(ChallengeEventDto, Record,
    (String) Key,
    (String) Icon,
    (String) Name,
    (String) Desc,
    (String) Spine,
    (String) Door,
    (String) HeaderReward,
    (String) HeaderMainReward,
    (String) TitleMainReward,
    (Json) Filters,
    (List<ChallengeEventSegmentDto>) Segments);

RECORD(ChallengeTaskDto, Record,
    (String) TaskKey,
    (GameActionType) ActionType,
    (int64_t) TargetAmount,
    (int64_t) ProgressCounter,
    (bool) Completed,
    (bool) Rewarded);

// A challenge that the player has joined.
RECORD(ChallengeDto, Record,
    (String) EventKey,
    (String) SegmentKey,
    (DateTime) StartsAt,
    (DateTime) ExpiresAt,
    (bool) Rewarded,
    (List<ChallengeTaskDto>) Tasks);

RECORD(ChallengesState, Record, (List<ChallengeDto>) Challenges);

// The challenge of a player who joins.
ChallengeDto MakeChallenge(
    const String& eventKey, const ChallengeEventSegmentDto& segment, DateTime startsAt, DateTime expiresAt);

struct UpdatedChallenge {
    ChallengeDto Challenge;
    Map<String, int64_t> Tasks; // by how much each of them has advanced
};

struct ChallengeReward {
    ChallengeDto Challenge;
    List<ItemDefinition> Items;
};

// The rules of challenges: counts what the player does for the tasks of all joined ones. The caller takes
// care of their dates.
class ChallengesManager {
public:
    void Init(List<ChallengeEventDto> events, ChallengesState state = {});
    const ChallengesState& GetState() const { return _state; }

    // Counts what the player has done, and answers the challenges that this has advanced.
    std::vector<UpdatedChallenge> HandleProgress(GameActionType actionType, int32_t progress);

    // Claim the reward of a task, and one of the main rewards; none when it is not due.
    std::optional<ChallengeReward> TryCompleteTask(std::string_view eventKey, std::string_view taskKey);
    std::optional<ChallengeReward> TryCompleteEvent(std::string_view eventKey, std::string_view rewardKey);

private:
    const ChallengeEventSegmentDto* FindSegment(const ChallengeDto& challenge) const;

    List<ChallengeEventDto> _events;
    ChallengesState _state;
};

}
