#include "features/analytics/AnswerAnalytics.h"

#include "base/Find.h"
#include "clients/board/GameRecords.h"
#include "clients/board/SettingsScopes.h"
#include "clients/city/GameRecords.h"
#include "clients/profile/PlayerRecords.h"
#include "features/analytics/AnalyticsMetadataManager.h"
#include "features/analytics/BackOffice.h"
#include "features/analytics/CardAnalytics.h"
#include "features/analytics/MovementAnalytics.h"
#include "features/calendar/GameCalendarManager.h"
#include "features/challenges/GameChallengeTasksManager.h"
#include "game/OrEmpty.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayManager.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "server/notify/GameNotifyManager.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/settings/GameSettingsManager.h"
#include "shared/board/cells/DarkScamCell.h"

namespace Game {

using namespace Profile;

void AnswerAnalytics::Initialize()
{
    Manager::Initialize();
    _rpc->ANSWERED.Add(this, &AnswerAnalytics::OnAnswered);
    _play->ON_OUTPUTS.Add(this, [this](const Board::OutputList& outputs, const BoardPlayPayload&) {
        for (const auto& output : outputs) {
            if (const auto* heist = output->As<Board::DarkScamBankHeistOutput>())
                _heistMultiplier = heist->IncomeMultiplier;
        }
    });
    _notify->ON_CHECKPOINTS_UPDATE.Add(this, [this](const auto& message, const Poly<RpcPayload>& payload) {
        TellFair(*message.CheckPointsState, CheckpointsStatus::Points, IdOf(payload), message.DeltaValue,
            message.ActiveBooster ? &*message.ActiveBooster : nullptr);
    });
    _notify->ON_CHALLENGE_UPDATE.Add(this, &AnswerAnalytics::OnChallengeUpdate);
    if (_challenges) {
        _challenges->CHOOSE_MAIN_REWARD.Add(this, [this](const ChallengeDto& challenge, const String&) {
            _backOffice->SendAlways(DescribeChallenge(challenge, ChallengeStatus::ChooseMainReward, {}));
        });
    }
}

void AnswerAnalytics::OnAnswered(const RpcMove& move)
{
    const String id = IdOf(move.Payload);
    TellHeist(move);
    TellCards(move);
    _movements->TellAnswer(move);
    TellGame(move);
    if (move.Answer.Is<CalendarDailyRewardResponse>())
        _backOffice->Send(DescribeCalendar(CalendarStatus::DayCollected, id));
    if (move.Answer.Is<CalendarCheckPointResponse>())
        _backOffice->Send(DescribeCalendar(CalendarStatus::CheckpointCollected, id));
    if (const auto* answer = move.Answer.As<MilestoneStepCompleteResponse>())
        TellFair(*answer->State, CheckpointsStatus::StepComplete, id);
    TellChallengeAnswer(move);
    if (const auto* answer = move.Answer.As<BoosterItemActivateResponse>())
        TellBoosters(answer->ActivatedBoosters, id);
    if (const auto* answer = move.Answer.As<BoosterEventActivateResponse>())
        TellBoosters(answer->ActivatedBoosters, id);
    _movements->TellIncome(move);
}

// --- Other players

void AnswerAnalytics::TellHeist(const RpcMove& move)
{
    const auto* answer = move.Answer.As<Board::RollDiceResponse>();
    if (!answer || !answer->BankHeistState->OpponentId || !answer->BankHeistState->OpponentCityIndex)
        return;
    const auto& incomes = _settings->Get<SharedIncomeScopeDto>().Items;
    const auto* income =
        FindBy(incomes, &SharedIncomeDto::Key, OrEmpty(_segments->GetBoardSegment()).IncomeKey);
    int32_t city = *answer->BankHeistState->OpponentCityIndex;
    _backOffice->Send(HeistedPlayerEvent{.VictimID = *answer->BankHeistState->OpponentId,
        .ActivityType = "heist",
        .ProductAmount = income ? GetMoneyIncomeItem(*income, city, _heistMultiplier).Amount : 0,
        .DistrictVictim = city});
}

void AnswerAnalytics::TellGame(const RpcMove& move)
{
    BoardMinigameResultEvent event{.InternalTransactionId = IdOf(move.Payload)};
    if (const auto* attack = move.Request.As<City::AttackRequest>()) {
        event.GameType = "attack";
        event.GameResult = (attack->Payload->ShieldOn ? 0 : 2) + attack->BonusOn;
        event.TargetZandorraUID = attack->Payload->OpponentId;
        _backOffice->Send(event);
    } else if (const auto* spin = move.Answer.As<Board::FortuneWheelSpinResponse>()) {
        event.GameType = "adsWheel";
        event.GameResult = spin->RewardIndex + 1;
        _backOffice->Send(event);
    }
}

// --- Features

void AnswerAnalytics::TellCards(const RpcMove& move)
{
    const auto* pack = move.Answer.As<CardsPackOpenResponse>();
    if (const auto* payload = move.Payload.As<CollectionOpenPackPayload>(); pack && payload)
        _cards->TellPack(*pack, *payload);
    const auto* safe = move.Answer.As<CardsSafeOpenResponse>();
    if (const auto* payload = move.Payload.As<CollectionOpenSafePayload>(); safe && payload)
        _cards->TellSafe(*safe, *payload);
}

CalendarEvent AnswerAnalytics::DescribeCalendar(CalendarStatus status, const String& transactionId) const
{
    const CalendarState& calendar = *_calendar->GetState();
    return {.Day = _calendar->GetCurrentDayNumber(),
        .CheckpointProgress = calendar.CheckPointsTaken.Count(),
        .CheckpointPoints = calendar.TargetScore,
        .InternalTransactionId = transactionId,
        .Status = status};
}

void AnswerAnalytics::TellBoosters(const List<SignedBooster>& boosters, const String& transactionId)
{
    for (const SignedBooster& booster : boosters) {
        BoosterDetailsEvent event{.InternalTransactionId = transactionId, .DiceBalance = _dices->Amount()};
        if (const auto* points = (*booster.Booster).As<CheckPointsMultiplierBooster>())
            event.Details1 = event.Details2.emplace(int64_t(points->Multiplier));
        const auto* engine = FindFirst(_settings->Get<Board::EngineBoosterScopeDto>().Items,
            [&](const auto& engine) { return engine->Key == booster.Booster->BoosterKey; });
        if (const auto* dice = engine ? engine->As<Board::EngineBoosterUnlimitedDicesDto>() : nullptr)
            event.Details1 = dice->ObjectsOnBoard;
        _backOffice->Send(event);
    }
}

void AnswerAnalytics::TellFair(const CheckPointsState& fair, CheckpointsStatus status,
    const String& transactionId, int64_t points, const CheckPointsMultiplierBooster* booster)
{
    if (fair.MilestoneRootKey.empty())
        return;
    CheckpointsEventEvent event{.EventStartDate = DateTime::FromUnixSeconds(fair.StartedAt),
        .EventKey = fair.MilestoneRootKey,
        .PointsAmount = points,
        .PointsBalance = fair.ProgressCounter,
        .CompletedCheckpoints = std::ranges::count_if(_checkPoints->GetCheckPoints(),
            [&](const auto& goal) { return goal.AggregatedPoints <= fair.ProgressCounter; }),
        .Status = status,
        .InternalTransactionId = transactionId};
    if (booster) {
        event.PointsMult = float(booster->Multiplier);
        event.BoosterID = booster->BoosterId;
    }
    _backOffice->Send(event);
}

// --- Challenges

void AnswerAnalytics::TellChallengeAnswer(const RpcMove& move)
{
    auto tell = [&](const auto* request, const auto* answer, ChallengeStatus status, const String& taskKey) {
        const auto* challenge = FindBy(answer->Challenges, &ChallengeDto::EventKey, request->EventKey);
        const auto* task =
            challenge ? FindBy(challenge->Tasks, &ChallengeTaskDto::TaskKey, taskKey) : nullptr;
        if (challenge && (task || taskKey.empty()))
            _backOffice->Send(DescribeChallenge(*challenge, status, IdOf(move.Payload), task));
    };
    if (const auto* answer = move.Answer.As<ChallengeActivateResponse>())
        _backOffice->Send(
            DescribeChallenge(*answer->ActivatedChallenge, ChallengeStatus::Started, IdOf(move.Payload)));
    if (const auto* request = move.Request.As<ChallengeRewardTaskRequest>())
        tell(request, move.Answer.As<ChallengeRewardTaskResponse>(), ChallengeStatus::ClaimTaskReward,
            request->TaskKey);
    if (const auto* request = move.Request.As<ChallengeRewardEventRequest>())
        tell(request, move.Answer.As<ChallengeRewardEventResponse>(), ChallengeStatus::ClaimEventReward, {});
}

void AnswerAnalytics::OnChallengeUpdate(
    const ChallengesUpdateNotifyMessage& message, const Poly<RpcPayload>& payload)
{
    for (const ChallengeDeltaDto& delta : message.ChallengeDeltas) {
        const auto* challenge = FindBy(message.UpdatedChallenges, &ChallengeDto::EventKey, delta.EventKey);
        const auto* task =
            challenge ? FindBy(challenge->Tasks, &ChallengeTaskDto::TaskKey, delta.TaskKey) : nullptr;
        if (!task || delta.ProgressDelta == 0)
            continue;
        auto event = DescribeChallenge(*challenge, ChallengeStatus::ReceivePoints, IdOf(payload), task);
        event.PointsAmount = delta.ProgressDelta;
        _backOffice->Send(event);
        if (task->Completed)
            _backOffice->Send(
                DescribeChallenge(*challenge, ChallengeStatus::CompleteTask, IdOf(payload), task));
    }
}

ChallengeTasksEvent AnswerAnalytics::DescribeChallenge(const ChallengeDto& challenge, ChallengeStatus status,
    const String& transactionId, const ChallengeTaskDto* task) const
{
    ChallengeTasksEvent event{.EventStartDate = challenge.StartsAt,
        .EventKey = challenge.EventKey,
        .Status = status,
        .InternalTransactionId = transactionId,
        .TimeRemaining = int64_t((challenge.ExpiresAt - challenge.StartsAt).TotalSeconds())};
    if (task) {
        event.TaskId = task->TaskKey;
        event.TaskType = int64_t(task->ActionType);
        event.TargetAmount = task->TargetAmount;
        event.PointsBalance = task->ProgressCounter;
    }
    return event;
}

}
