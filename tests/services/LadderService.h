#pragma once

#include "engine/net/LocalServer.h"
#include "sdk/gameservices/leaderboard/LeaderboardService.h"

namespace ZandorraSDK {

// Ranks players. Every ladder is the same.
class LadderService {
public:
    std::string Url() const { return Server.Url("/v1/"); }

    void SetScore(const std::string& member, int64_t score);

private:
    LocalServer::Reply Answer(const LocalServer::Request& request);
    LocalServer::Reply Items(int64_t place, int64_t count) const;

    std::mutex _mutex;
    List<LeaderboardItem> _items;

public:
    LocalServer Server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
