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
class GameOpponentsManager;
class GamePlayManager;
class RpcManager;
class ToastManager;

ENUM(SwitchOpponentType, (Friend), (Revenge));

// Whom the player would rather attack.
struct OtherOpponent {
    SwitchOpponentType Type = SwitchOpponentType::Friend;
    int64_t UserId = 0; // 0 for a stranger
};

// The attack on another player's city, for all who have to do with it.
class GameAttackManager : public Manager {
public:
    // What the services have answered to the newest throw: the ticket for an attack, without which it is only
    // played, and whom a heist was about.
    const Nested<Board::ShutDownStateDto>& ShutDownState() const { return _shutDown; }
    void SetShutDownState(Nested<Board::ShutDownStateDto> ticket) { _shutDown = std::move(ticket); }
    const Nested<Board::BankHeistStateDto>& BankHeistState() const { return _bankHeist; }

    const Board::DarkScamShutDownOutput& CurrentAttackOutput() const { return *_output; }
    const GameOpponentData& CurrentOpponentData() const { return _opponent; }
    const GameOpponentCityData& CurrentOpponentCityData() const { return _city; }
    bool GetOpponentShieldOn() const;
    bool IsBonusOn() const { return _isBonusOn; } // the dynamite has hit the target
    float CurrentTargetBonus() const { return _isBonusOn ? _output->BonusMultiplier : 1; }

    // Whom the services have chosen, or who is wanted. If he can't be had, the last one stays.
    Task<> FindOpponent(std::optional<OtherOpponent> wanted);

    // The smallest reward is the player's as soon as the dice are thrown, the rest with the dynamite.
    Rewards StoreAttackOutput(std::shared_ptr<const Board::DarkScamShutDownOutput> output);
    Rewards Attack(const String& itemKey, bool isBonusOn);
    ItemDefinitionList GetCurrentReward() const;

    // An advertisement brings once more what an attack or a heist has won, if the services have agreed. Each
    // has a placement of its own.
    bool CanDouble(std::string_view placement) const;
    Task<bool> Double(std::string_view placement, ItemDefinitionList won, std::string openId);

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

    Inject<AdsManager> _ads{this};
    Inject<BoardServer> _boardServer{this};
    Inject<CityServer> _cityServer{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameOpponentsManager> _opponents{this};
    Inject<GamePlayManager> _play{this};
    Inject<RpcManager> _rpc{this};
    Inject<ToastManager> _toasts{this};
};

}
