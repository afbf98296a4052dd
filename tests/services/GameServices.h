#pragma once

#include "base/Event.h"
#include "clients/board/GameRecords.h"
#include "engine/net/LocalServer.h"
#include "sdk/notify/NotifyMessage.h"
#include "server/RpcSettings.h"
#include "shared/board/Output.h"

#include <deque>
#include <random>

namespace ZandorraSDK {
class ShopService;
}

namespace Game {

// The board, city and profile services behind one local server, with a player who has just begun. They know
// the settings that come with the game. What `server` is told to answer takes the place of their next answer:
//
//     services.server.Answer({.status = 500});
//     services.server.Answer({.fault = LocalServer::Reply::HangsUp});
class GameServices : public Tracked {
public:
    GameServices();
    ~GameServices() override;

    RpcSettings Settings() const;
    void SetShop(ShopService& shop); // that hands over what it sells

    Event<const NotifyMessage&> PUSHED; // what the services tell on their own
    Event<const std::vector<Shared::Board::BoardEventData>&, const Shared::Board::RollDiceRequest&>
        THROWN; // what happened

    // Gives the player what was won elsewhere. The payload is that of the claim.
    void Give(const List<Json>& items, const Json& payload);

    void Count(Shared::GameActionType action, int32_t times); // the player has done something for the tasks

    // Begins the next event of each kind, even if the last ones aren't over.
    void BeginEvents();

    // Begins a season of cards with an empty album.
    void BeginSeason();

    // Takes a shield from the player. The message comes when the test pushes it.
    void Attack();

    // From now on an operation, such as "Gift/collect", is refused with this status. If it is 0, nobody
    // answers.
    void Refuse(const std::string& operation, int32_t status);
    void Allow(const std::string& operation); // again

    // What "/profile/api/v1/Game/state" says at this unix time, without trouble.
    std::string Ask(const std::string& path, int64_t time);

    void LoseAnswer(const std::string& operation);    // the next one is computed, but never arrives
    void Disturb(int32_t percent, uint32_t seed = 1); // from now on so many requests have any trouble

private:
    struct Rules;
    enum class Trouble { None, LostRequest, LostAnswer, Failure, Redirect, Delay, Repetition };

    LocalServer::Reply Answer(const LocalServer::Request& request);
    LocalServer::Reply AnswerOnce(const LocalServer::Request& request);
    LocalServer::Reply Compute(const LocalServer::Request& request);

    std::unique_ptr<Rules> _rules;
    std::mutex _mutex;
    std::deque<std::pair<std::string, LocalServer::Reply>> _answers; // the latest, by their requests' ids
    std::map<std::string, int32_t> _refusals;                        // the status by operation
    std::string _losing; // the operation whose next answer gets lost
    int32_t _disturbedPercent = 0;
    std::mt19937 _chance;
    LocalServer::Request _repeated; // an earlier request, which may arrive once more

public:
    LocalServer server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
