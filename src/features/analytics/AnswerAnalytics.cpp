/*
 * Turns the answers to requests, the outputs of throws and the checkpoint messages into events for
 * the back office. An answer runs through a fixed order in OnAnswered: the heist, the listeners
 * before the movements, the movements, the game, the listeners after them, then checkpoints or
 * boosters, and the income last. Between calls the class keeps just the heist multiplier, which
 * comes from the outputs of a throw and is used when the answer to a dice roll is reported.
 */
#include "features/analytics/AnswerAnalytics.h"

#include "base/Find.h"
#include "clients/board/GameRecords.h"
#include "clients/board/SettingsScopes.h"
#include "clients/city/GameRecords.h"
#include "clients/profile/PlayerRecords.h"
#include "features/analytics/AnalyticsMetadataManager.h"
#include "features/analytics/BackOffice.h"
#include "features/analytics/MovementAnalytics.h"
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
            // TellHeist needs this multiplier but reads it from here, not from the answer. Outputs
            // without a heist leave the former value, and the last heist in a list wins.
            if (const auto* heist = output->As<Board::DarkScamBankHeistOutput>())
                _heistMultiplier = heist->IncomeMultiplier;
        }
    });
    // A message without an active booster passes null, which leaves the multiplier and booster
    // fields of the event untouched.
    _notify->ON_CHECKPOINTS_UPDATE.Add(this, [this](const auto& message, const Poly<RpcPayload>& payload) {
        TellFair(*message.CheckPointsState, CheckpointsStatus::Points, IdOf(payload), message.DeltaValue,
            message.ActiveBooster ? &*message.ActiveBooster : nullptr);
    });
}

void AnswerAnalytics::OnAnswered(const RpcMove& move)
{
    const String id = IdOf(move.Payload);
    TellHeist(move);
    BEFORE_MOVEMENTS.Invoke(move);
    _movements->TellAnswer(move);
    TellGame(move);
    AFTER_MOVEMENTS.Invoke(move);
    // No points are passed here, so a completed step is reported with a PointsAmount of 0.
    if (const auto* answer = move.Answer.As<MilestoneStepCompleteResponse>())
        TellFair(*answer->State, CheckpointsStatus::StepComplete, id);
    if (const auto* answer = move.Answer.As<BoosterItemActivateResponse>())
        TellBoosters(answer->ActivatedBoosters, id);
    if (const auto* answer = move.Answer.As<BoosterEventActivateResponse>())
        TellBoosters(answer->ActivatedBoosters, id);
    // Stays last, so that the income follows the events of the listeners, games, checkpoints and
    // boosters that belong to the same answer.
    _movements->TellAnswerIncome(move);
}

// --- Other players

void AnswerAnalytics::TellHeist(const RpcMove& move)
{
    // Other dice answers end here: a heist is reported when both the opponent and the opponent's
    // city are known.
    const auto* answer = move.Answer.As<Board::RollDiceResponse>();
    if (!answer || !answer->BankHeistState->OpponentId || !answer->BankHeistState->OpponentCityIndex)
        return;
    const auto& incomes = _settings->Get<SharedIncomeScopeDto>().Items;
    // The segment of the board decides which income table counts. If no table has its key, the
    // event is still sent, with an amount of 0.
    const auto* income =
        FindBy(incomes, &SharedIncomeDto::Key, OrEmpty(_segments->GetBoardSegment()).IncomeKey);
    // The amount is worked out for the city of the victim, not for that of the player.
    int32_t city = *answer->BankHeistState->OpponentCityIndex;
    _backOffice->Send(HeistedPlayerEvent{.VictimID = *answer->BankHeistState->OpponentId,
        .ActivityType = "heist",
        .ProductAmount = income ? GetMoneyIncomeItem(*income, city, _heistMultiplier).Amount : 0,
        .DistrictVictim = city});
}

void AnswerAnalytics::TellGame(const RpcMove& move)
{
    // An attack is recognized by its request, the wheel by its answer. Any other move leaves this
    // event unsent.
    BoardMinigameResultEvent event{.InternalTransactionId = IdOf(move.Payload)};
    if (const auto* attack = move.Request.As<City::AttackRequest>()) {
        event.GameType = "attack";
        // Packs two facts into one number. With BonusOn as 0 or 1, a shielded attack gives 0 or 1
        // and an unshielded one 2 or 3.
        event.GameResult = (attack->Payload->ShieldOn ? 0 : 2) + attack->BonusOn;
        event.TargetZandorraUID = attack->Payload->OpponentId;
        _backOffice->Send(event);
    } else if (const auto* spin = move.Answer.As<Board::FortuneWheelSpinResponse>()) {
        event.GameType = "adsWheel";
        // Rewards are counted from 1 in the event, so index 0 is told as 1.
        event.GameResult = spin->RewardIndex + 1;
        _backOffice->Send(event);
    }
}

// --- The fair and boosters

void AnswerAnalytics::TellBoosters(const List<SignedBooster>& boosters, const String& transactionId)
{
    for (const SignedBooster& booster : boosters) {
        BoosterDetailsEvent event{.InternalTransactionId = transactionId, .DiceBalance = _dices->Amount()};
        // The multiplier goes into both detail fields.
        if (const auto* points = (*booster.Booster).As<CheckPointsMultiplierBooster>())
            event.Details1 = event.Details2.emplace(int64_t(points->Multiplier));
        // The signed booster lacks the board settings, so they are looked up by its key. A key
        // without settings gives null, and Details1 keeps what it had.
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
    // Without a root key there is no fair to report, whatever the status.
    if (fair.MilestoneRootKey.empty())
        return;
    // A checkpoint counts as completed as soon as its points are reached: with goals at 10, 50 and
    // 100 and a progress of 50, the count is 2.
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

}
