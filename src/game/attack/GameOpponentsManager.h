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
class GameSpyHuntManager;
class HudItemsManager;
class ITutorials;
class RpcManager;

// The other players whom this one meets: whose safe he opens next, whose city he attacks, and who spies on
// him. The services hold each for a while, then there is another one. Where they name nobody, it is a bot.
class GameOpponentsManager : public Manager {
public:
    Event<> CHANGE_BANK_HEIST;
    Event<> CHANGE_SPY_HUNT;

    const std::optional<GameOpponentData>& BankHeistOpponent() const { return _bankHeist; }
    const List<GameOpponentData>& SpyHuntOpponents() const { return _spyHunt; }

    void SetBankHeistOpponent(GameOpponentData opponent) { _bankHeist = std::move(opponent); }
    void FetchBankHeistOpponent(); // the next one; there is none until he is found
    void FetchSpyHuntOpponents();  // for the spies that are on the board now

    // Whose city the player may attack, and how it looks.
    Task<GameOpponentData> FetchExistsShutDownOpponent(Board::ReservationDto reservation);
    Task<GameOpponentCityData> FetchShutDownOpponentCity(int64_t userId);

protected:
    void Initialize() override;

private:
    void RenewOpponents();
    Routine FindBankHeistOpponent();
    Routine FetchShutDownOpponent();
    Routine FindSpyHuntOpponents();
    List<City::CityItemState> GetBotCityItems(int32_t city) const;

    std::optional<GameOpponentData> _bankHeist;
    std::optional<GameOpponentData> _shutDown; // only held; the attack knows whom it is for
    List<GameOpponentData> _spyHunt;
    RoutineHandle _spySearch;

    Inject<BoardServer> _boardServer{this};
    Inject<CityServer> _cityServer{this};
    Inject<GameBoardManager> _board{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<GameSpyHuntManager> _spies{this};
    Inject<HudItemsManager> _hudItems{this};
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<ITutorials> _tutorials{this};
    Inject<RpcManager> _rpc{this};
};

}
