/*
 * Declares a manager that turns questions to the services into cheats for the panel. A row pairs a
 * label with an Ask, a function that starts a task ending in text, so an answer of any type must
 * become a string before it can be shown. The Add methods take the rows by reference and so can
 * fill one list between them, and Show takes one label with its question.
 */
#pragma once

#include "devtools/cheats/Cheat.h"
#include "framework/Manager.h"
#include "sdk/tourneys/TourneysService.h"

namespace ZandorraSDK {
// Names are enough for the Inject fields below. TourneysService is included in full, since its
// nested Post is part of a signature.
class BattlePassService;
class ChainOfferService;
class FastOperations;
class FriendsService;
class IapService;
class IZandorraIdService;
class LeaderboardService;
class OfferProgressChainService;
class OfferTaskChainService;
class ProfilesService;
class StampsService;
}

namespace Game {

class GameSettingsManager;
class InventoryManager;
class ProfileServer;
class WindowsManager;

// Asks the services for what the game itself has no use for, and shows what they answer.
class ServiceCheats final : public Manager {
public:
    std::vector<Cheat> GetCheats();

private:
    using Ask = std::function<Task<std::string>()>;
    using Rows = std::vector<std::pair<std::string, Ask>>;

    void AddPlayer(Rows& rows);
    void AddTourneys(Rows& rows);
    void AddStatistics(Rows& rows);
    void AddShop(Rows& rows);
    void AddAccount(Rows& rows);
    // Both arguments come by value: a coroutine keeps its own copies, which last past the caller's
    // row.
    Routine Show(std::string name, Ask ask);

    Task<std::string> AskForTagged();
    Task<std::string> ClaimTokens();
    template <class Answer> Task<std::string> Take(Task<Answer> reward);

    String FindTourney(TourneyState state) const; // the first one; empty without any
    List<String> GetSeries() const;               // by root keys
    // Gives back a question and not an answer, so that the result can stand in a row.
    template <class Request, class Answer>
    Ask AskForAll(const TourneysService::Post<Request, Answer>& statistics) const;

    Inject<BattlePassService> _passes{this};
    Inject<ChainOfferService> _chains{this};
    Inject<FastOperations> _account{this};
    Inject<FriendsService> _friends{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<IapService> _shop{this};
    Inject<InventoryManager> _inventory{this};
    Inject<IZandorraIdService> _player{this};
    Inject<LeaderboardService> _ladders{this};
    Inject<OfferProgressChainService> _progressChains{this};
    Inject<OfferTaskChainService> _tasks{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<ProfilesService> _profiles{this};
    Inject<StampsService> _stamps{this};
    Inject<TourneysService> _tourneys{this};
    Inject<WindowsManager> _windows{this};
};

}
