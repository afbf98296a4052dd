/*
 * Plays the server's side of the board game with the shared rule objects for board, dice and
 * chest, behind handlers that the constructor registers by path. A throw goes through Roll: it
 * sets boosters and fair, takes the dice, lets the board play, and turns the outputs into payments
 * by the profile service and into parts of the answer. Board, dice and chest keep their state
 * between requests. A change of the board's configuration goes through Init together with a copy
 * of the current state, or the game would start afresh.
 */
#include "services/BoardService.h"

#include "clients/board/CheatRecords.h"
#include "clients/board/NotifyMessages.h"
#include "server/RpcPayload.h"
#include "services/ProfileService.h"
#include "shared/board/EngineBoosters.h"
#include "shared/board/EventPoints.h"
#include "shared/board/Stars.h"
#include "shared/board/cells/DarkScamCell.h"
#include "shared/board/cells/PayingCells.h"

namespace Game {

using namespace Shared::Board;

static constexpr int64_t bot = -77;

template <class Reservation> static Reservation Reserve()
{
    Reservation reservation;
    reservation.OpponentId = bot;
    // One hour from now. TicketFor uses the same moment as the expiry of its payload.
    reservation.ProlongateAt = DateTime::UtcNow() + TimeSpan(1, 0, 0);
    return reservation;
}

// Makes the ticket for an attack on this player. Every second player has a shield.
static ShutDownTicket TicketFor(int64_t opponent, ShutDownPayload payload)
{
    auto reservation = Reserve<ShutDownReservationDto>();
    // Reservation and payload must name the same opponent, so the bot that Reserve has put in is
    // replaced in both.
    reservation.OpponentId = payload.OpponentId = opponent;
    // Odd ids have the shield: 1003 has one, 1054 has none.
    payload.ShieldOn = opponent % 2;
    payload.ExpiresAt = reservation.ProlongateAt;
    return {.Reservation = reservation, .Payload = payload, .Signature = "signed"};
}

// Signs the items that an advertisement brings once more.
static SignedPayload<AdsPlacement> PlacementFor(const ItemDefinitionList& items)
{
    return {.Payload = AdsPlacement{.PlacementId = NewGuid(), .RewardItems = items}, .Signature = "signed"};
}

static ShutDownPayload PayloadFor(const DarkScamShutDownOutput& attack)
{
    ShutDownPayload payload;
    // Keeps the order of the rewards.
    for (const auto& [condition, items] : attack.Rewards)
        payload.Rewards.push_back(
            {.BonusOn = condition.BonusOn, .ShieldOn = condition.ShieldOn, .Items = items});
    return payload;
}

BoardService::BoardService(const RulesConfigs& configs, ClientEventBus& bus, ProfileService& profile)
    : _configs(configs),
      _profile(profile)
{
    _board.Init(configs.Board(), {.CityIndex = 1});
    _board.SetEventBus(bus);
    _board.SetExternalOutputProcessor(this);
    _dices.Init({*configs.BoardSegment().Dices, {}}, {});
    _chest.Init(*configs.BoardSegment().CommunityChest);
    // Dice among the items that the profile service gives arrive here and are added to the
    // player's stock, which this class keeps.
    _profile.DICE_GIVEN.Add(this, [this](int64_t amount, OperationSource source) {
        AddDice(amount);
        // The answer to a throw tells of the dice itself.
        if (Cause().As<RpcPayload>().Type != RpcPayloadType::BoardPlay)
            Push(DicesUpdateNotifyMessage{
                .OperationSource = source, .DicesState = _dices.GetState(), .DeltaValue = amount});
    });

    Get("Game/state", [this] { return BeginGame(); });
    Get("Game/dice/stats", [this] {
        return DiceStatsResponse{
            .DicesStats = {{.NumberOfDays = 7, .AbsoluteSpend = _spent, .ExpectedSpend = _spent}}};
    });
    Post<RollDiceRequest>("Game/dice/roll", [this](const auto& roll) { return Roll(roll); });
    Post<MultiplierSetRequest>("Game/multiplier/set", [this](const auto& request) {
        // Comes before the bet, because it sets up the dice anew with these boosters, and the bet
        // has to be judged by that setup.
        SetBoosters(request.ActiveBoosters);
        if (!_dices.SetMultiplier(request.Multiplier))
            throw Refusal{"there is no such bet"};
        return MultiplierSetResponse{.DicesState = _dices.GetState()};
    });
    Post<CheatCubesStrategyRequest>("Cheats/cubes/strategy", [this](const auto& request) {
        GameConfig config = _board.GetConfig();
        // An empty list of cell types ends the cheat and brings back random dice.
        config.CubesStrategyType =
            request.TargetCellTypes.empty() ? CubesStrategyType::Random : CubesStrategyType::CheatCellTypes;
        _board.SetTargetCellTypes(request.TargetCellTypes);
        _board.Init(std::move(config), BoardState(_board.GetLiveState()));
        return CheatCubesStrategyResponse();
    });
    Post<ChestCollectRequest>("Game/chest/collect", [this](const auto&) { return CollectChest(); });
    Post<FortuneWheelSpinRequest>("Game/fortune/wheel/spin", [this](const auto&) {
        // The wheel writes the index of the prize here.
        int32_t index = -1;
        ItemDefinitionList prize = _board.SpinFortuneWheel(index);
        return FortuneWheelSpinResponse{_profile.Give(prize), index};
    });
    Post<BankHeistReserveRequest>("Match/bank/heist/reserve", [](const auto&) {
        return BankHeistReserveResponse{.Reservation = Reserve<BankHeistReservationDto>()};
    });
    // By the rule in TicketFor the friends 7 and 1027 have a shield and 1054 has none, so both
    // cases can be played. The two opponents for revenge below are both odd and have one.
    Get("Match/shut/down/friends", [] { return ShutDownFriendsResponse{.FriendIds = {7, 1027, 1054}}; });
    Get("Match/shut/down/revenges", [] {
        auto ago = [](int32_t hours) { return DateTime::UtcNow() - TimeSpan(hours, 0, 0); };
        return ShutDownRevengesResponse{
            .Revenges = {{.OpponentId = 1003, .AttacksCount = 1, .LastAttack = ago(30)},
                {.OpponentId = 1005, .AttacksCount = 2, .LastAttack = ago(2)}}};
    });
    Post<ShutDownReserveRequest>("Match/shut/down/reserve", [](const auto&) {
        return ShutDownReserveResponse{.Reservation = Reserve<ShutDownReservationDto>()};
    });
    Post<ShutDownReserveRandomRequest>("Match/shut/down/reserve/random", [this](const auto& request) {
        return ShutDownReserveRandomResponse{TicketFor(NextStranger(), *request.Payload)};
    });
    Post<ShutDownReserveFriendRequest>("Match/shut/down/reserve/friend", [](const auto& request) {
        return ShutDownReserveFriendResponse{TicketFor(request.FriendId, *request.Payload)};
    });
    Post<ShutDownReserveRevengeRequest>("Match/shut/down/reserve/revenge", [](const auto& request) {
        return ShutDownReserveRevengeResponse{TicketFor(request.OpponentId, *request.Payload)};
    });
}

void BoardService::SetCity(int32_t city)
{
    // Works on a copy, so everything in the state but the city is carried over.
    BoardState state = _board.GetState();
    state.CityIndex = city;
    _board.Init(GameConfig(_board.GetConfig()), std::move(state));
}

void BoardService::SetRules(const List<String>& keys)
{
    _board.SetCellRules(_configs.Named<RuleCellScopeDto>(keys));
    _board.SetShieldRules(_configs.Named<RuleShieldScopeDto>(keys));
    _board.SetSpyHuntRules(_configs.Named<RuleSpyHuntScopeDto>(keys));
    _dices.SetDiceRules(_configs.Named<RuleDiceScopeDto>(keys));
}

void BoardService::AddDice(int64_t amount)
{
    // Brings the refill up to the present before the amount changes. A negative amount takes dice
    // away, and Roll pays for a throw in this way.
    _dices.UpdateRefillState(Now());
    _dices.AddDices(amount, Now());
}

// The service takes the game's word for which boosters are active.
void BoardService::SetBoosters(const List<SignedBooster>& boosters)
{
    GameConfig config = _board.GetConfig();
    // The request's list replaces the old one, so a booster that it no longer names stops working.
    config.ActiveBoosters.clear();
    List<String> keys;
    for (const SignedBooster& booster : boosters) {
        config.ActiveBoosters.push_back(*booster.Booster);
        keys.push_back(booster.Booster->BoosterKey);
    }
    config.EngineBoosters = _configs.Named<EngineBoosterScopeDto>(keys);
    // The dice must get their copy of the boosters before config is moved into the board on the
    // next line. Their own state, with amount and bet, is passed along and survives.
    _dices.Init({*_configs.BoardSegment().Dices, config.ActiveBoosters}, _dices.GetState());
    _board.Init(std::move(config), BoardState(_board.GetLiveState()));
}

void BoardService::SetFair(const String& rootKey)
{
    const auto* fair =
        FindBy(_configs.Items<EngineEventPointsScopeDto>(), &EventPointsDto::EventRootKey, rootKey);
    GameConfig config = _board.GetConfig();
    // With a key that no fair has, the board gets null and plays without event points.
    config.EventPoints = fair ? Nested(*fair) : nullptr;
    _board.Init(std::move(config), BoardState(_board.GetLiveState()));
}

// Pays what a new star brings: it may fill a colour.
void BoardService::ProcessOutputs(const OutputList& outputs)
{
    for (const auto& output : outputs) {
        // Payments outside a throw come through here. Roll pays the outputs of its own throw
        // itself, with another source.
        if (const auto* pay = output->As<ItemsOutput>())
            _profile.GiveByMessage(pay->Items, OperationSource::UnitUpgrade);
    }
    // No request names a bet here, so the one that is set counts.
    _profile.Count(GetBoardEvents(outputs), _dices.GetState().Multiplier);
}

// A game that begins asks for the state. Like the game itself, the service then puts on the board what is
// missing there.
StateResponse BoardService::BeginGame()
{
    // The fair goes first, because PrepareState fills the board according to the configuration.
    // The state is read after both, so the answer contains what was added.
    SetFair(_profile.Fair());
    _board.PrepareState();
    _dices.UpdateRefillState(Now());
    return {.EngineVersion = GameManagerVersion::Version,
        .DicesState = _dices.GetState(),
        .GameState = _board.GetState(),
        .ChestState = _chest.GetState()};
}

RollDiceResponse BoardService::Roll(const RollDiceRequest& roll)
{
    // Both calls come before the throw, as they replace the configuration that Play works with.
    SetBoosters(roll.ActiveBoosters);
    SetFair(roll.EventPoints->RootKey);
    // The game and the service must agree on the bet. This is tested before any dice are taken, so
    // a refused throw costs nothing.
    if (roll.Multiplier != _dices.GetState().Multiplier)
        throw Refusal{"the player has set another bet"};
    if (!roll.UnlimitedDices) {
        // Without this, dice that time has brought since the last request wouldn't count. With 2
        // dice, a bet of 5 and 3 refilled meanwhile, the amount is 5, the throw is allowed and 0
        // remain. Throws with unlimited dice skip all this and don't count as spent.
        _dices.UpdateRefillState(Now());
        if (_dices.GetState().Amount < roll.Multiplier)
            throw Refusal{"there aren't enough dice"};
        AddDice(-roll.Multiplier);
        _spent += roll.Multiplier;
    }
    // The strategy depends on how the player is doing, which only the game knows.
    auto strategy = roll.DeveloperPayload.As<BoardPlayPayload>().Strategy;
    OutputList outputs = _board.Play(roll.Multiplier, strategy, roll.PrepareOrder, roll.DebugMode);

    RollDiceResponse answer{.StrategyType = strategy, .GameState = _board.GetState()};
    for (const auto& output : outputs) {
        answer.Outputs.push_back(output->ToString());
        if (const auto* pay = output->As<ItemsOutput>())
            _profile.GiveByMessage(pay->Items, OperationSource::RollDice);
        if (const auto* golden = output->As<BoosterObjectUnlimitedDicesCollectOutput>()) {
            DateTime now = DateTime::FromUnixSeconds(Now());
            // New time is added to what is left: with 10 minutes remaining, a duration of 5 ends
            // 15 minutes from now. If the limit has passed or was never set, the time starts now.
            DateTime start = std::max(now, _dices.GetState().UnlimitExpiresAt.value_or(now));
            _dices.SetUnlimitExpiresAt(start + golden->Duration);
        }
        // The advertisement offers the loot that was won once more. The key of the reward must be
        // in RewardsAll, as the result of Find is used directly.
        if (const auto* heist = output->As<DarkScamBankHeistOutput>())
            answer.BankHeistState = BankHeistStateDto{.OpponentId = bot,
                .OpponentCityIndex = 1,
                .AdsPlacement = PlacementFor(*heist->RewardsAll.Find(heist->RewardKey))};
        if (const auto* attack = output->As<DarkScamShutDownOutput>()) {
            // The opponent is settled here, and with him the shield, which decides below which
            // rewards count.
            ShutDownStateDto state{TicketFor(NextStranger(), PayloadFor(*attack))};
            // Of the rewards, those for the ticket's shield are kept, one placement with the bonus
            // and one without. For opponent 1003 these are the ones with ShieldOn set.
            for (const ShutDownReward& reward : state.Payload->Rewards) {
                if (reward.ShieldOn == state.Payload->ShieldOn)
                    (reward.BonusOn ? state.BonusOnPlacement : state.BonusOffPlacement) =
                        PlacementFor(reward.Items);
            }
            answer.ShutDownState = state;
            _profile.GiveByMessage(attack->Rewards[2].Items, OperationSource::ShutDown);
        }
        // This placement has an id but no items of its own.
        if (output->As<StarsCollectOutput>())
            answer.FortuneWheelAdsPlacement = PlacementFor({});
        if (const auto* chest = output->As<CommunityChestOutput>())
            _chest.AddItems(chest->Items, chest->DebitCount);
        // The points go to the fair that the request names, the same one that SetFair has given to
        // the board.
        if (const auto* event = output->As<EventPointsCollectOutput>())
            _profile.AddEventPoints(roll.EventPoints->RootKey, event->Points, roll.ActiveBoosters);
    }
    auto events = GetBoardEvents(outputs);
    _profile.Count(events, roll.Multiplier);
    // Listeners run before the dice and the chest are read, so what they change there is still
    // part of the answer.
    THROWN.Invoke(events, roll);
    // Read last, because the payments above may contain dice, which DICE_GIVEN adds without a
    // message of its own during a throw.
    answer.DicesState = _dices.GetState();
    answer.ChestState = _chest.GetState();
    return answer;
}

ChestCollectResponse BoardService::CollectChest()
{
    // Roll fills the chest through its outputs, and this empties it. No value means that it can't
    // be collected yet, and nothing is paid.
    auto items = _chest.Collect(Now());
    if (!items)
        throw Refusal{"the van is closed"};
    _profile.GiveByMessage(*items, OperationSource::BoardChest);
    // The dice are part of the answer because the items may contain some, so they are read after
    // the payment.
    return {.ChestState = _chest.GetState(), .DicesState = _dices.GetState()};
}

}
