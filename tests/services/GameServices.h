#pragma once

#include "base/Event.h"
#include "engine/net/LocalServer.h"
#include "sdk/notify/NotifyMessage.h"
#include "server/RpcSettings.h"

#include <deque>
#include <random>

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

    Event<const NotifyMessage&> PUSHED; // what the services tell on their own

    // For a game that has no events yet: their points lie on the board, and others make room.
    void EndEvent();

    // The next answer is computed, but never arrives.
    void LoseAnswer() { _losesAnswer = true; }

    // From now on so many requests of a hundred get lost, or their answers do, or they come late, twice, by
    // another way or to a service that has troubles of its own.
    void Disturb(int32_t percent, uint32_t seed = 1);

private:
    struct Rules;

    LocalServer::Reply Answer(const LocalServer::Request& request);
    LocalServer::Reply AnswerOnce(const LocalServer::Request& request);
    LocalServer::Reply Compute(const LocalServer::Request& request);

    std::unique_ptr<Rules> _rules;
    std::deque<std::pair<std::string, LocalServer::Reply>>
        _answers; // the latest, by the ids of their requests
    std::atomic<bool> _losesAnswer = false;
    std::atomic<int32_t> _disturbedPercent = 0;
    std::mt19937 _chance;
    LocalServer::Request _delayed; // will come once more

public:
    LocalServer server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
