#pragma once

#include "clients/board/GameRecords.h"
#include "framework/Manager.h"
#include "game/items/Reward.h"
#include "game/shop/OfferItemInfo.h"
#include "server/Opponents.h"
#include "shared/board/cells/DarkScamCell.h"

namespace Game {

class AdsManager;
class BoardServer;
class CityServer;
class GameItemsManager;
class GameOffers;
class GameOpponentsManager;
class GamePlayManager;
class RpcManager;
class ToastManager;

ENUM(SwitchOpponentType, (Friend), (Revenge));

// Another opponent, whom the player has chosen.
struct OtherOpponent {
    SwitchOpponentType Type = SwitchOpponentType::Friend;
    int64_t UserId = 0; // 0 for a stranger
};

// Keeps the running attack on another player's city, and computes what it wins.
class GameAttackManager : public Manager {
public:
    // What the services have answered to the newest throw: the ticket for an attack, without which the attack
    // hits nobody, and whose bank a heist was about.
    const Nested<Board::ShutDownStateDto>& ShutDownState() const { return _shutDown; }
    void SetShutDownState(Nested<Board::ShutDownStateDto> ticket) { _shutDown = std::move(ticket); }
    const Nested<Board::BankHeistStateDto>& BankHeistState() const { return _bankHeist; }

    const Board::DarkScamShutDownOutput& CurrentAttackOutput() const { return *_output; }
    const GameOpponentData& CurrentOpponentData() const { return _opponent; }
    const GameOpponentCityData& CurrentOpponentCityData() const { return _city; }
    bool GetOpponentShieldOn() const;
    bool IsBonusOn() const { return _isBonusOn; } // the dynamite has hit the target
    float CurrentTargetBonus() const { return _isBonusOn ? _output->BonusMultiplier : 1; }

    // Gets the opponent whom the services have chosen, or the wanted one. If that one isn't available, the
    // last one stays.
    Task<> LoadOpponent(std::optional<OtherOpponent> wanted);

    // `StoreAttackOutput` returns the smallest reward, which is owed from the throw of the dice on, `Attack`
    // the rest.
    Rewards StoreAttackOutput(std::shared_ptr<const Board::DarkScamShutDownOutput> output);
    Rewards Attack(const String& itemKey, bool isBonusOn);
    ItemDefinitionList GetCurrentReward() const;

    // For an advertisement the player gets what an attack or a heist has won once more, if the services allow
    // that. Attacks and heists have placements of their own.
    bool CanDouble(std::string_view placement) const;
    Task<bool> Double(std::string_view placement, ItemDefinitionList won, std::string openId);
    // The money that this has brought, for the board to tell of it once.
    int64_t TakeDoubled() { return std::exchange(_doubled, 0); }

protected:
    void Initialize() override;

private:
    Task<> ChangeTicket(OtherOpponent wanted);
    AdsPayload FindPlacement(std::string_view placement) const;
    ItemDefinitionList GetSmallestReward() const;

    Nested<Board::ShutDownStateDto> _shutDown;
    Nested<Board::BankHeistStateDto> _bankHeist;
    std::shared_ptr<const Board::DarkScamShutDownOutput> _output;
    GameOpponentData _opponent;
    GameOpponentCityData _city;
    bool _isBonusOn = false;
    int64_t _doubled = 0;

    Inject<AdsManager> _ads{this};
    Inject<BoardServer> _boardServer{this};
    Inject<CityServer> _cityServer{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<GameOpponentsManager> _opponents{this};
    Inject<GamePlayManager> _play{this};
    Inject<RpcManager> _rpc{this};
    Inject<ToastManager> _toasts{this};
};

}
