#pragma once

#include "clients/board/GameRecords.h"
#include "server/RpcPayload.h"
#include "services/RulesConfigs.h"
#include "services/RulesService.h"
#include "shared/board/CommunityChest.h"
#include "shared/board/EventPoints.h"
#include "shared/board/GameManager.h"
#include "shared/board/cells/DarkScamCell.h"
#include "shared/board/cells/PayingCells.h"

namespace Game {

// The player robs bots there, and attacks others.
class BoardService : public RulesService {
public:
    BoardService(const RulesConfigs& configs, ClientEventBus& bus) : _configs(configs)
    {
        using namespace Shared::Board;
        _board.Init(configs.Board(), {.CityIndex = 1});
        _board.SetEventBus(bus);
        _dices.Init({*configs.BoardSegment().Dices, {}}, {});
        _chest.Init(*configs.BoardSegment().CommunityChest);

        Get("Game/state", [this] {
            return StateResponse{.EngineVersion = GameManagerVersion::Version,
                .DicesState = _dices.GetState(),
                .GameState = _board.GetState(),
                .ChestState = _chest.GetState()};
        });
        Post<RollDiceRequest>("Game/dice/roll", [this](const auto& roll) { return Roll(roll); });
        Post<MultiplierSetRequest>("Game/multiplier/set", [this](const auto& request) {
            _dices.SetMultiplier(request.Multiplier);
            return MultiplierSetResponse{.DicesState = _dices.GetState()};
        });
        Post<ChestCollectRequest>("Game/chest/collect", [this](const auto&) {
            _chest.Collect(Now());
            return ChestCollectResponse{.ChestState = _chest.GetState(), .DicesState = _dices.GetState()};
        });
        Post<BankHeistReserveRequest>("Match/bank/heist/reserve", [](const auto&) {
            return BankHeistReserveResponse{.Reservation = Reserve<BankHeistReservationDto>()};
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

    Event<int32_t> EVENT_POINTS; // that the player has collected

    // Before the first throw.
    void EndEvent()
    {
        Board::GameConfig config = _configs.Board();
        config.EventPoints = nullptr;
        _board.Init(std::move(config), {.CityIndex = 1});
    }

    // What the player's experience has opened changes what lies on the board.
    void SetRules(const List<String>& keys)
    {
        using namespace Shared::Board;
        _board.SetCellRules(_configs.Named<RuleCellScopeDto>(keys));
        _board.SetShieldRules(_configs.Named<RuleShieldScopeDto>(keys));
        _board.SetSpyHuntRules(_configs.Named<RuleSpyHuntScopeDto>(keys));
        _dices.SetDiceRules(_configs.Named<RuleDiceScopeDto>(keys));
    }

    void AddDices(const ItemDefinitionList& items)
    {
        for (const ItemDefinition& item : items) {
            if (item.Template.Is<DiceItemTemplate>())
                _dices.AddDices(item.Amount, Now());
        }
    }

private:
    static constexpr int64_t bot = -1;

    template <class Reservation> static Reservation Reserve()
    {
        Reservation reservation;
        reservation.OpponentId = bot;
        reservation.ProlongateAt = DateTime::UtcNow() + TimeSpan(1, 0, 0);
        return reservation;
    }

    int64_t NextStranger() { return _stranger = 100 + (_stranger + 7) % 100; }

    // Every other one has a shield.
    static Board::ShutDownTicket TicketFor(int64_t opponent, Shared::ShutDownPayload payload)
    {
        auto reservation = Reserve<Board::ShutDownReservationDto>();
        reservation.OpponentId = payload.OpponentId = opponent;
        payload.ShieldOn = opponent % 2;
        return {.Reservation = reservation, .Payload = payload, .Signature = "signed"};
    }

    Board::RollDiceResponse Roll(const Board::RollDiceRequest& roll)
    {
        using namespace Shared::Board;
        if (!roll.UnlimitedDices)
            _dices.AddDices(-roll.Multiplier, Now());
        // How the player stands is what the game says.
        auto strategy = roll.DeveloperPayload.As<BoardPlayPayload>().Strategy;
        OutputList outputs = _board.Play(roll.Multiplier, strategy, roll.PrepareOrder, roll.DebugMode);

        RollDiceResponse answer{.StrategyType = strategy, .GameState = _board.GetState()};
        for (const auto& output : outputs) {
            answer.Outputs.push_back(output->ToString());
            if (const auto* pay = output->As<CellItemsOutput>())
                AddDices(pay->Items);
            if (output->As<DarkScamBankHeistOutput>())
                answer.BankHeistState = BankHeistStateDto{.OpponentId = bot, .OpponentCityIndex = 1};
            if (output->As<DarkScamShutDownOutput>())
                answer.ShutDownState = ShutDownStateDto{TicketFor(NextStranger(), {})};
            if (const auto* chest = output->As<CommunityChestOutput>())
                _chest.AddItems(chest->Items, chest->DebitCount);
            if (const auto* event = output->As<EventPointsCollectOutput>())
                EVENT_POINTS.Invoke(event->Points);
        }
        answer.DicesState = _dices.GetState();
        answer.ChestState = _chest.GetState();
        return answer;
    }

    RulesConfigs _configs;
    int64_t _stranger = 0;
    Board::GameManager _board;
    Board::DicesManager _dices;
    Board::CommunityChestManager _chest;
};

}
