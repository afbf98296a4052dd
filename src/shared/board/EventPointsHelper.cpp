/*
 * Judges whether the throws that the dice pay for will do for the event's target, and turns that
 * into a strategy for the next throw. GetStrategyType branches by target group: 4 compares the
 * number of throws with a limit, 2 compares a share of the target, and other groups get the
 * default. For group 2, GetExpectation asks GetSource for the chance and points of two dark scam
 * games and adds the objects on the board. The numbers behind the choice are left in the caller's
 * metrics, which can print them.
 */
#include "shared/board/EventPointsHelper.h"

#include "base/Find.h"
#include "base/Format.h"
#include "shared/Numbers.h"

namespace Shared::Board {

namespace {

struct Source {
    int32_t points = 0;
    float chance = 0; // of standing on a dark scam cell and playing the game
};

// The first source of the kind counts.
Source GetSource(const GameConfig& config, EventPointSourceType type, DarkScamGameType gameType)
{
    // Without such a source both points and chance stay 0, so it adds nothing to the expectation.
    const auto* source =
        FindBy(config.EventPoints->AdditionalSources, &EventPointsAdditionalSourceDto::Source, type);
    if (!source)
        return {};

    int32_t sum = 0;
    int32_t weight = 0;
    int32_t cells = 0;
    for (const Poly<CellDto>& cell : config.Cells) {
        const auto* darkScam = cell.As<DarkScamCellDto>();
        if (!darkScam)
            continue;
        ++cells;
        for (const auto& [game, probability] : darkScam->GamesProbability) {
            sum += probability;
            weight += game == gameType ? probability : 0;
        }
    }
    // Dark scam cells without weights would lead to 0 / 0 below. The points are kept for the
    // metrics, the chance stays 0.
    if (sum == 0)
        return {.points = source->Points};
    // Weights are pooled over all dark scam cells before dividing. A game with 30 of 100 on 4 such
    // cells of 40 gets 0.3 * 0.1 = 0.03.
    return {source->Points, float(weight) / float(sum) * (float(cells) / float(config.Cells.Count()))};
}

// Every step is cut to its own width, as the services do it.
EventPointsMetricsTG2 GetExpectation(const GameConfig& config, int64_t dices, int32_t multiplier)
{
    Source bankHeist = GetSource(config, EventPointSourceType::BankHeist, DarkScamGameType::BankHeist);
    Source shutDown = GetSource(config, EventPointSourceType::ShutDown, DarkScamGameType::ShutDown);
    // Whole throws only: 57 dice at multiplier 10 pay for 5.
    EventPointsMetricsTG2 metrics{.Nat = dices / multiplier,
        .Prbc = float(config.EventPoints->ObjectsOnBoard) / float(config.Cells.Count()),
        .Pobc = config.EventPoints->ObjectPoints,
        .Pracbh = bankHeist.chance,
        .Bhp = bankHeist.points,
        .Pracsd = shutDown.chance,
        .Sdp = shutDown.points};

    float throws = float(metrics.Nat);
    // Hits are cut before they are multiplied by the points: 0.03 * 50 throws is 1.5, so 1 hit
    // counts.
    auto expect = [&](int32_t points, float chance) { return points * Truncate<int32_t>(chance * throws); };
    metrics.Np = multiplier * (expect(metrics.Bhp, metrics.Pracbh) + expect(metrics.Pobc, metrics.Prbc) +
                                  expect(metrics.Sdp, metrics.Pracsd));
    return metrics;
}

}

PlayStrategyType EventPointsHelper::GetStrategyType(const GameConfig& config, int64_t dices,
    int32_t multiplier, int32_t targetGroup, int64_t targetPoints, float targetProgress,
    EventPointsHelperMetrics& metrics)
{
    metrics = {.Dices = dices, .Multiplier = multiplier};
    // A multiplier of 0 would divide by zero in both branches. Leaving here keeps TG2 and TG4
    // empty.
    if (config.EventPoints.IsNull() || multiplier < 1)
        return PlayStrategyType::Default;

    if (targetGroup == 4) {
        metrics.TG4 = {.Nat = dices / multiplier, .TvLimit = config.EventPoints->TvLimit};
        return metrics.TG4->Nat < metrics.TG4->TvLimit ? PlayStrategyType::IgnoreEventPoints
                                                       : PlayStrategyType::Default;
    }
    if (targetGroup == 2) {
        metrics.TG2 = GetExpectation(config, dices, multiplier);
        // With 300 expected of 1000 points and a progress of 0.5 this gives 0.8. Reaching the
        // limit exactly already means the default strategy.
        metrics.TG2->Pot = float(metrics.TG2->Np) / float(targetPoints) + targetProgress;
        return metrics.TG2->Pot < config.EventPoints->PotLimit ? PlayStrategyType::IncreaseDices
                                                               : PlayStrategyType::Default;
    }
    return PlayStrategyType::Default;
}

std::string EventPointsMetricsTG2::ToString() const
{
    return Format(
        "TG2Ext. Np:{0}, nat:{1}, prbc:{2}, pobc:{3}, pracbh:{4}, bhp:{5}, pracsd:{6}, sdp: {7}, pot: {8}",
        Np, Nat, Prbc, Pobc, Pracbh, Bhp, Pracsd, Sdp, Pot);
}

std::string EventPointsMetricsTG4::ToString() const
{
    return Format("TG4. Nat:{0}, TvLimit:{1}", Nat, TvLimit);
}

}
