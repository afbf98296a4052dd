#pragma once

#include "engine/net/LocalServer.h"
#include "sdk/gameservices/leaderboard/LeaderboardService.h"

namespace ZandorraSDK {

// Ranks players by their scores. All ladders show the same ranking, except those that come from a `Source`.
class LadderService {
public:
    // Answers the ranking with that name, or nothing.
    using Source = std::function<List<LeaderboardItem>(const std::string& ladder)>;

    std::string Url() const { return Server.Url("/v1/"); }

    void SetScore(const std::string& member, std::optional<int64_t> score); // none: he leaves
    void SetSource(Source source) { _source = std::move(source); }

private:
    LocalServer::Reply Answer(const LocalServer::Request& request);
    LocalServer::Reply Cheat(const LocalServer::Request& request);

    std::mutex _mutex;
    List<LeaderboardItem> _items;
    Source _source;

public:
    LocalServer Server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
