/*
 * Turns the life of a challenge into events for the back office. Three sources feed it: answers to
 * the player's requests, update messages from the server, and the choice of a main reward. Each
 * handler looks up the challenge and, where there is one, the task, lets Describe fill in the
 * common fields, and sends the result. The handlers keep no state between calls.
 */
#include "base/Find.h"
#include "clients/profile/NotifyMessages.h"
#include "features/analytics/AnalyticsMetadataManager.h"
#include "features/analytics/AnswerAnalytics.h"
#include "features/analytics/BackOffice.h"
#include "features/challenges/Challenges.h"
#include "features/challenges/GameChallengeTasksManager.h"
#include "server/notify/GameNotifyManager.h"

namespace Game {

using namespace Profile;

namespace {

// Reports how challenges begin, what the player does for their tasks, and what is collected.
class ChallengeAnalytics : public Manager {
    void Initialize() override;
    void OnAnswered(const RpcMove& move);
    void OnUpdate(const ChallengesUpdateNotifyMessage& message, const Poly<RpcPayload>& payload);
    static ChallengeTasksEvent Describe(const ChallengeDto& challenge, ChallengeStatus status,
        const String& transactionId, const ChallengeTaskDto* task = nullptr);

    Inject<AnswerAnalytics> _answers{this};
    Inject<BackOffice> _backOffice{this};
    Inject<GameChallengeTasksManager> _challenges{this};
    Inject<GameNotifyManager> _notify{this};
};

void ChallengeAnalytics::Initialize()
{
    Manager::Initialize();
    // Without a back office nothing is subscribed, so the handlers can use it without a check of
    // their own.
    if (!_backOffice)
        return;
    _answers->AFTER_MOVEMENTS.Add(this, &ChallengeAnalytics::OnAnswered);
    _notify->ON_CHALLENGE_UPDATE.Add(this, &ChallengeAnalytics::OnUpdate);
    // The choice comes as a signal without a payload to take an id from, so its transaction id
    // stays empty.
    _challenges->CHOOSE_MAIN_REWARD.Add(this, [this](const ChallengeDto& challenge, const String&) {
        _backOffice->SendAlways(Describe(challenge, ChallengeStatus::ChooseMainReward, {}));
    });
}

void ChallengeAnalytics::OnAnswered(const RpcMove& move)
{
    // Shared by both kinds of claim, whose types differ but have the same fields. The challenge is
    // looked up in the answer and not in the request, which holds just keys.
    auto tell = [&](const auto* request, const auto* answer, ChallengeStatus status, const String& taskKey) {
        const auto* challenge = FindBy(answer->Challenges, &ChallengeDto::EventKey, request->EventKey);
        const auto* task =
            challenge ? FindBy(challenge->Tasks, &ChallengeTaskDto::TaskKey, taskKey) : nullptr;
        // An empty task key means that the event is about the whole challenge. If a key is given
        // but its task isn't in the answer, nothing is sent, so that a task claim can't pass for
        // one without a task.
        if (challenge && (task || taskKey.empty()))
            _backOffice->Send(Describe(*challenge, status, IdOf(move.Payload), task));
    };
    if (const auto* answer = move.Answer.As<ChallengeActivateResponse>())
        _backOffice->Send(
            Describe(*answer->ActivatedChallenge, ChallengeStatus::Started, IdOf(move.Payload)));
    if (const auto* request = move.Request.As<ChallengeRewardTaskRequest>())
        tell(request, move.Answer.As<ChallengeRewardTaskResponse>(), ChallengeStatus::ClaimTaskReward,
            request->TaskKey);
    // The main reward belongs to no task, hence the empty key.
    if (const auto* request = move.Request.As<ChallengeRewardEventRequest>())
        tell(request, move.Answer.As<ChallengeRewardEventResponse>(), ChallengeStatus::ClaimEventReward, {});
}

void ChallengeAnalytics::OnUpdate(
    const ChallengesUpdateNotifyMessage& message, const Poly<RpcPayload>& payload)
{
    for (const ChallengeDeltaDto& delta : message.ChallengeDeltas) {
        // A delta names its challenge and task by key; their full data is in the same message.
        const auto* challenge = FindBy(message.UpdatedChallenges, &ChallengeDto::EventKey, delta.EventKey);
        const auto* task =
            challenge ? FindBy(challenge->Tasks, &ChallengeTaskDto::TaskKey, delta.TaskKey) : nullptr;
        // Skips deltas that bring no points, and those whose task can't be found in the message.
        if (!task || delta.ProgressDelta == 0)
            continue;
        // Points go out before the completion they cause. If 3 points take a task from 7 to its
        // target of 10, ReceivePoints tells an amount of 3 and a balance of 10, and CompleteTask
        // follows with the same transaction id.
        auto event = Describe(*challenge, ChallengeStatus::ReceivePoints, IdOf(payload), task);
        event.PointsAmount = delta.ProgressDelta;
        _backOffice->Send(event);
        if (task->Completed)
            _backOffice->Send(Describe(*challenge, ChallengeStatus::CompleteTask, IdOf(payload), task));
    }
}

ChallengeTasksEvent ChallengeAnalytics::Describe(const ChallengeDto& challenge, ChallengeStatus status,
    const String& transactionId, const ChallengeTaskDto* task)
{
    ChallengeTasksEvent event{.EventStartDate = challenge.StartsAt,
        .EventKey = challenge.EventKey,
        .Status = status,
        .InternalTransactionId = transactionId,
        .TimeRemaining = int64_t((challenge.ExpiresAt - challenge.StartsAt).TotalSeconds())};
    // Events about a whole challenge leave these fields at their defaults.
    if (task) {
        event.TaskId = task->TaskKey;
        event.TaskType = int64_t(task->ActionType);
        event.TargetAmount = task->TargetAmount;
        event.PointsBalance = task->ProgressCounter;
    }
    return event;
}

}

void InstallChallengeAnalytics(IContext& game)
{
    game.Install<ChallengeAnalytics>();
}

}
