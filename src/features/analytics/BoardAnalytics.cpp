/*
 * Reports throws, their games and spies, the aim at checkpoints, multiplier changes and city
 * upgrades. A throw is told in a fixed order: the bet and the outputs go to the movements, then
 * come the events of the throw, its game and its spies, and at last the income. An upgrade leaves
 * its payload behind before it starts, because the board outputs it causes arrive without one. The
 * id of the latest unlimited dice booster is kept in the same way, for throws made when the
 * booster can no longer be found.
 */
#include "features/analytics/BoardAnalytics.h"

#include "app/PlayerModel.h"
#include "base/Find.h"
#include "features/analytics/BackOffice.h"
#include "features/analytics/MovementAnalytics.h"
#include "game/attack/GameOpponentsManager.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayManager.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "game/city/GameCityManager.h"
#include "game/items/GameBoosterManager.h"
#include "shared/board/Stars.h"
#include "shared/board/cells/CasinoCell.h"
#include "shared/board/cells/DarkScamCell.h"
#include "shared/board/cells/PoliceCell.h"
#include "shared/board/cells/ShootingGalleryCell.h"

namespace Game {

using namespace Board;

void BoardAnalytics::Initialize()
{
    Manager::Initialize();
    _play->ON_OUTPUTS.Add(this, &BoardAnalytics::OnThrow);
    _play->ON_EXTERNAL_OUTPUT.Add(this, &BoardAnalytics::OnExternalOutput);
    _play->ON_EVENT_POINTS_HELPER_METRICS.Add(this, &BoardAnalytics::OnAim);
    // Has to be stored before the outputs of the upgrade arrive, as OnExternalOutput takes their
    // transaction from it.
    _city->ON_PRE_UPGRADE.Add(this, [this](const CityUpgradePayload& payload) { _upgrade = payload; });
    _city->ON_UPGRADE.Add(this, &BoardAnalytics::OnUpgrade);
    _dices->MULTIPLIER_CHANGED.Add(this, [this](int32_t before, int32_t after) {
        _backOffice->Send(MultChangedEvent{.NewMult = after, .OldMult = before});
    });
    _boosters->CHANGE_STATE.Add(this, [this] {
        // When no such booster is active the old id stays, and TellThrow can fall back on it.
        if (auto booster = _boosters->GetActive<UnlimitedDicesBooster>())
            _freeThrowsBooster = booster->BoosterId;
    });
}

void BoardAnalytics::OnThrow(const OutputList& outputs, const BoardPlayPayload& payload)
{
    const Poly<RpcPayload> cause = payload; // one for all outputs
    _movements->TellBet(payload);
    // Goes through the whole list before any event of the throw is sent. The income has a loop of
    // its own further down, so that it follows all of these events.
    for (const auto& output : outputs)
        _movements->TellOutput(*output, cause);
    TellThrow(outputs, payload);
    for (const auto& output : outputs) {
        if (TellGame(*output, payload))
            break; // only the first game of a throw is reported
    }
    TellSpies(outputs, payload);
    for (const auto& output : outputs)
        _movements->TellOutputIncome(*output, cause);
}

// Only upgrades change the board outside of throws.
void BoardAnalytics::OnExternalOutput(const Output& output)
{
    _movements->UpdateBalance();
    _movements->TellOutput(output, _upgrade);
    // The result doesn't matter here, since there is just one output to try.
    TellGame(output, _upgrade);
    _movements->TellOutputIncome(output, _upgrade);
}

// --- Throws

template <class Kind> static const Kind* Find(const OutputList& outputs)
{
    // The search gives a pointer to the list element, not to the output of the wanted kind, so the
    // cast is done once to test and once more to return it. A list without this kind gives null.
    const auto* output = FindFirst(outputs, [](const auto& output) { return output->template As<Kind>(); });
    return output ? (*output)->template As<Kind>() : nullptr;
}

void BoardAnalytics::TellThrow(const OutputList& outputs, const BoardPlayPayload& payload)
{
    DiceRollEvent event{.AutoRoll = _player->IsAuto(),
        .DiceBalance = _dices->Amount(),
        .CellType = GetStop(outputs),
        .ShieldCell = outputs.Has<ShieldCollectOutput>(),
        .ShieldsBalance = payload.Shields,
        .InternalTransactionId = payload.InternalTransactionId};
    // Without cubes among the outputs, the roll result and the scenario fields keep their
    // defaults.
    if (const auto* cubes = Find<CubesOutput>(outputs)) {
        // Cubes of 3 and 4 add up to a result of 7.
        for (int32_t face : cubes->Cubes)
            event.RollResult += face;
        // A predefined throw is 1 even if it also has a strategy of its own. Otherwise a strategy
        // other than the default gives 2, and a plain throw 0.
        event.Scenario = cubes->Predefined ? 1 : cubes->PlayStrategy != PlayStrategyType::Default ? 2 : 0;
        // The number of the strategy is doubled, so a strategy numbered 3 is told as 6.
        event.ScenarioDetails = 2 * int64_t(cubes->PlayStrategy);
    }
    if (_dices->IsUnlimitDice()) {
        auto booster = _boosters->GetActive<UnlimitedDicesBooster>();
        event.IsFreeRoll = 1;
        // Throws can still be unlimited when no active booster is found, and then the remembered
        // id is told.
        event.BoosterID = booster ? booster->BoosterId : _freeThrowsBooster;
    }
    _backOffice->Send(event);
}

// Names the kind of the cell where the token stops, or the game that this cell has brought.
String BoardAnalytics::GetStop(const OutputList& outputs) const
{
    // The first output that gives a name decides, so the order of the list matters. A heist or a
    // shutdown is named after the game, not after its cell.
    for (const auto& output : outputs) {
        if (output->As<DarkScamBankHeistOutput>())
            return "BankHeist";
        if (output->As<DarkScamShutDownOutput>())
            return "ShutDown";
        const auto* move = output->As<MoveOutput>();
        // Moves that don't end in a stand say nothing about the stop.
        if (!move || !move->IsStand)
            continue;
        CellType type = GetCellType(_play->Game().GetConfig().Cells[size_t(move->CellTo)]);
        // A DarkScam cell isn't named itself: the search goes on to the heist or shutdown output
        // behind it. If neither follows, the result is empty.
        if (type != CellType::DarkScam)
            return NameOf(type);
    }
    return {};
}

// Sends one event and returns true if the output is a game. For other outputs it sends nothing and
// returns false, which makes OnThrow try the next one.
bool BoardAnalytics::TellGame(const Output& output, const RpcPayload& payload)
{
    BoardMinigameResultEvent event{.InternalTransactionId = payload.InternalTransactionId};
    if (const auto* police = output.As<PoliceOutput>()) {
        auto success = std::ranges::find(police->Result, true);
        event.GameType = "police";
        event.Scenario = police->Predefined;
        // Gives the place of the first success, counted from 1: false, false, true is 3. No
        // success at all is 0.
        event.GameResult = success == police->Result.end() ? 0 : success - police->Result.begin() + 1;
        if (police->HasBooster)
            event.BoosterEnabled = 1;
    } else if (const auto* casino = output.As<CasinoOutput>()) {
        event.GameType = "casino";
        event.Scenario = casino->Predefined;
        // The result is how many dice symbols have come up, so 0 means none.
        event.GameResult = std::ranges::count(casino->Result, ItemType::Dice);
    } else if (const auto* heist = output.As<DarkScamBankHeistOutput>()) {
        event.GameType = "heist";
        event.Scenario = heist->Predefined;
        event.GameResult = int64_t(heist->RewardType);
        // The output doesn't name the victim, so the id comes from the opponents manager and is
        // left out if there is none.
        if (const auto& opponent = _opponents->BankHeistOpponent())
            event.TargetZandorraUID = opponent->UserId;
    } else if (const auto* gallery = output.As<ShootingGalleryOutput>()) {
        event.GameType = "shooting";
        event.Scenario = gallery->Predefined;
        // Adds the bullets of each result to those at the start: 5 at first and results with 2 and
        // 1 make 8.
        event.GameResult = gallery->InitialBullets;
        for (const ShootingGalleryResult& hit : gallery->Results)
            event.GameResult += hit.Bullets;
    } else if (const auto* wheel = output.As<StarsCollectOutput>()) {
        event.GameType = "wheel";
        // Counted from 1, like the rewards of the other wheel in AnswerAnalytics.
        event.GameResult = wheel->Index + 1;
    } else {
        return false;
    }
    _backOffice->Send(event);
    return true;
}

void BoardAnalytics::TellSpies(const OutputList& outputs, const BoardPlayPayload& payload)
{
    const auto& spies = _opponents->SpyHuntOpponents();
    for (const auto& output : outputs) {
        const auto* caught = output->As<SpyHuntCollectOutput>();
        if (!caught)
            continue;
        // The spy's owner is the opponent assigned to this cell. If none is found, the event still
        // goes out with an owner of 0.
        const auto* owner = FindBy(spies, &GameOpponentData::CellIndex, caught->Cell);
        // SpyAmount is the size of the opponents' list, not the number of spies caught by this
        // throw.
        _backOffice->Send(SpyEjectedEvent{.OwnerZandorraUID = owner ? owner->UserId : 0,
            .SpyAmount = spies.Count(),
            .InternalTransactionId = payload.InternalTransactionId,
            .CellIndex = caught->Cell,
            .BusinessStars = GetStarLevel(*_play->GetState(), caught->Cell)});
    }
}

void BoardAnalytics::OnAim(const Profile::CheckPointsTargetGroupResult& target,
    const EventPointsHelperMetrics& metrics, const BoardPlayPayload& payload)
{
    // Group 0 stands for no target, so there is nothing to report.
    if (target.TargetGroup == 0)
        return;
    // Metrics of this group are optional. A default record in their place lets the sums below do
    // without checks.
    EventPointsMetricsTG2 second = metrics.TG2.value_or(EventPointsMetricsTG2());
    const Profile::CheckPointsState& fair = *_checkPoints->GetState();
    // Progress is a fraction and becomes whole percents, cut off rather than rounded: 0.375 is
    // told as 37. Nat is the dice divided by the multiplier, so 50 dice at 10 give 5, and a
    // multiplier of 0 gives 0 instead of a division by zero.
    _backOffice->Send(SituationalEvent{.EventStart = fair.StartedAt,
        .EventKey = fair.MilestoneRootKey,
        .Perc = int64_t(target.Progress * 100),
        .Ap = target.CurrentPoints,
        .Pp = target.TargetPoints,
        .TargetCheckpoint = target.TargetCheckPointIndex,
        .TargetGroup = target.TargetGroup,
        .Nat = metrics.Multiplier == 0 ? 0 : metrics.Dices / metrics.Multiplier,
        .Bd = metrics.Dices,
        .M = metrics.Multiplier,
        .Np = second.Np,
        .Prbc = second.Prbc,
        .Pobc = second.Pobc,
        .Prac = second.Pracbh + second.Pracsd,
        .Poac = second.Bhp + second.Sdp,
        .Pot = second.Pot,
        .Tv = metrics.TG4 ? metrics.TG4->TvLimit : 0,
        .InternalTransactionId = payload.InternalTransactionId});
}

// --- Upgrades

void BoardAnalytics::OnUpgrade(const GameCityUpgradeResult& upgrade)
{
    // Comes before the upgrade event, and the income after it, in the same order as for throws.
    _movements->TellUpgrade(upgrade);

    const auto& units = _city->GetCurrentConfig().Items;
    const auto* unit = FindBy(units, &City::CityUpgradeItemDto::Key, upgrade.Key);
    const auto* state = FindBy(_city->GetState()->Items, &City::CityItemState::Key, upgrade.Key);
    // UnitId is the place in the city's config, counted from 1, so the third item is 3. The
    // subtraction works because the found pointer lies inside the list itself. A key missing from
    // the config is told as 1, and one without a state as level 0.
    TarvoniUpgradeEvent event{.UnitId = unit ? unit - units.data() + 1 : 1,
        .UnitLevel = state ? state->Level : 0,
        .UpgradeType = upgrade.Payload.IsHeal ? "heal" : "upgrade",
        .UpgradeMethod = upgrade.Payload.IsAd ? "ad" : "money",
        .BoardStars = upgrade.Payload.IsNewUpgrade.value_or(false)};
    event.InternalTransactionId = upgrade.Payload.InternalTransactionId;
    _backOffice->Send(event);

    _movements->TellUpgradeIncome(upgrade);
}

}
