/*
 * Tracks the progress and rewards of the challenges a player has joined. A joined challenge is a
 * set of tasks taken from one segment of an event, and the manager keeps it beside the event
 * settings. Progress touches the joined challenges alone, while a claim also looks up the settings
 * by key, because the reward items and the completion threshold are found there. Init has to bring
 * both before anything can be counted or claimed.
 */
#include "shared/profile/Challenges.h"

#include "base/Find.h"
#include "shared/MakePresent.h"

namespace Shared::Profile {

// Copies the action type and target of each task, so that progress can later be counted without
// the settings. The result is only returned, not added to a manager.
ChallengeDto MakeChallenge(
    const String& eventKey, const ChallengeEventSegmentDto& segment, DateTime startsAt, DateTime expiresAt)
{
    ChallengeDto challenge{
        .EventKey = eventKey, .SegmentKey = segment.SegmentKey, .StartsAt = startsAt, .ExpiresAt = expiresAt};
    // A target of zero or less starts as completed, since Advance skips a task whose counter is
    // already at its target and would never complete it.
    for (const ChallengeEventTaskDto& task : segment.Tasks)
        challenge.Tasks.push_back({.TaskKey = task.TaskKey,
            .ActionType = task.ActionType,
            .TargetAmount = task.TargetAmount,
            .Completed = task.TargetAmount <= 0});
    return challenge;
}

void ChallengesManager::Init(List<ChallengeEventDto> events, ChallengesState state)
{
    _events = std::move(events);
    _state = std::move(state);
    MakePresent(_state.Challenges);
}

// Answers the gain of each task by key, after capping it at the target. With a target of 10, a
// counter at 8 and progress of 5, the counter becomes 10 and the gain is 2.
static Map<String, int64_t> Advance(ChallengeDto& challenge, GameActionType actionType, int32_t progress)
{
    Map<String, int64_t> changes;
    for (ChallengeTaskDto& task : challenge.Tasks) {
        // The counter check also keeps the cap below from pulling down a counter that is above its
        // target.
        if (task.Completed || task.ActionType != actionType || task.ProgressCounter >= task.TargetAmount)
            continue;

        int64_t old = task.ProgressCounter;
        task.ProgressCounter = std::min(task.TargetAmount, old + progress);
        task.Completed = task.ProgressCounter == task.TargetAmount;
        // Without a real gain the map stays empty, and HandleProgress then leaves the challenge
        // out of its answer.
        if (task.ProgressCounter > old)
            changes[task.TaskKey] += task.ProgressCounter - old;
    }
    return changes;
}

std::vector<UpdatedChallenge> ChallengesManager::HandleProgress(GameActionType actionType, int32_t progress)
{
    std::vector<UpdatedChallenge> updated;
    for (ChallengeDto& challenge : _state.Challenges) {
        Map<String, int64_t> changes = Advance(challenge, actionType, progress);
        // Added after Advance, so the answer shows the new counters.
        if (!changes.empty())
            updated.push_back({challenge, std::move(changes)});
    }
    return updated;
}

// Null when the settings no longer hold the event or its segment; both claims then answer none.
// The pointer leads into _events and must not be kept across Init.
const ChallengeEventSegmentDto* ChallengesManager::FindSegment(const ChallengeDto& challenge) const
{
    const ChallengeEventDto* event = FindBy(_events, &ChallengeEventDto::Key, challenge.EventKey);
    return event ? FindBy(event->Segments, &ChallengeEventSegmentDto::SegmentKey, challenge.SegmentKey)
                 : nullptr;
}

std::optional<ChallengeReward> ChallengesManager::TryCompleteTask(
    std::string_view eventKey, std::string_view taskKey)
{
    ChallengeDto* challenge = FindBy(_state.Challenges, &ChallengeDto::EventKey, eventKey);
    const ChallengeEventSegmentDto* segment = challenge ? FindSegment(*challenge) : nullptr;
    if (!segment)
        return {};
    ChallengeTaskDto* task = FindBy(challenge->Tasks, &ChallengeTaskDto::TaskKey, taskKey);
    const ChallengeEventTaskDto* settings = FindBy(segment->Tasks, &ChallengeEventTaskDto::TaskKey, taskKey);
    if (!task || !settings || !task->Completed || task->Rewarded)
        return {};

    // Set before the answer is built, so that the returned challenge already shows the claim and a
    // second call gets none.
    task->Rewarded = true;
    return ChallengeReward{*challenge, settings->RewardItems};
}

std::optional<ChallengeReward> ChallengesManager::TryCompleteEvent(
    std::string_view eventKey, std::string_view rewardKey)
{
    ChallengeDto* challenge = FindBy(_state.Challenges, &ChallengeDto::EventKey, eventKey);
    const ChallengeEventSegmentDto* segment = challenge ? FindSegment(*challenge) : nullptr;
    if (!segment || challenge->Rewarded)
        return {};
    const ChallengeEventRewardDto* reward =
        FindBy(segment->Rewards, &ChallengeEventRewardDto::RewardKey, rewardKey);
    // Counts completed tasks whether or not their own rewards were claimed. An unknown reward key
    // ends here too, before the flag is set, so the player can still choose.
    if (!reward ||
        std::ranges::count(challenge->Tasks, true, &ChallengeTaskDto::Completed) < segment->CompleteThreshold)
        return {};

    // One flag serves the whole challenge: taking one reward closes the others.
    challenge->Rewarded = true;
    return ChallengeReward{*challenge, reward->RewardItems};
}

}
