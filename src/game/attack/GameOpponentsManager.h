#pragma once

#include "base/Event.h"
#include "clients/board/MatchRecords.h"
#include "framework/Manager.h"
#include "server/Opponents.h"

namespace ZandorraSDK {
class INtpTimer;
class ITimer;
}

namespace Game {

class BoardServer;
class CityServer;
class GameBoardManager;
class GamePlayManager;
class GameSettingsManager;
class HudItemsManager;
class ITutorials;
class PlayerInfoManager;
class RpcManager;

// The other players that the player meets: the owners of the next safe and of the next city to attack, and
// the spies. The services reserve each of them for a while, then choose another one. If they choose nobody,
// it is a bot.
class GameOpponentsManager : public Manager {
public:
    Event<> CHANGE_BANK_HEIST;
    Event<> CHANGE_SHUT_DOWN;
    Event<> CHANGE_SPY_HUNT;

    const std::optional<GameOpponentData>& BankHeistOpponent() const { return _bankHeist; }
    const std::optional<GameOpponentData>& ShutDownOpponent() const { return _shutDown; }
    const List<GameOpponentData>& SpyHuntOpponents() const { return _spyHunt; }

    void SetBankHeistOpponent(GameOpponentData opponent) { _bankHeist = std::move(opponent); }
    void FetchBankHeistOpponent(); // looks for the next one; until then there is none
    void FetchSpyHuntOpponents();  // for the spies that are on the board now

    // The opponent for an attack, and how that opponent's city looks.
    Task<GameOpponentData> FetchExistsShutDownOpponent(Board::ReservationDto reservation);
    Task<GameOpponentCityData> FetchShutDownOpponentCity(int64_t userId);

protected:
    void Initialize() override;

private:
    GameOpponentData OrBot(std::optional<GameOpponentData> found) const;
    int64_t DrawBot() const;
    void RenewOpponents();
    Routine LoadBankHeistOpponent();
    Routine FetchShutDownOpponent();
    Routine LoadSpyHuntOpponents();
    List<City::CityItemState> GetBotCityItems(int32_t city) const;

    std::optional<GameOpponentData> _bankHeist;
    std::optional<GameOpponentData> _shutDown; // only reserved here; GameAttackManager knows who is attacked
    List<GameOpponentData> _spyHunt;
    RoutineHandle _bankSearch, _spySearch;

    Inject<BoardServer> _boardServer{this};
    Inject<CityServer> _cityServer{this};
    Inject<GameBoardManager> _board{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<HudItemsManager> _hudItems{this};
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<ITutorials> _tutorials{this};
    Inject<PlayerInfoManager> _players{this};
    Inject<RpcManager> _rpc{this};
};

}
