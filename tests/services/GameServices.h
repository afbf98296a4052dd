#pragma once

#include "base/Text.h"
#include "engine/net/LocalServer.h"
#include "framework/context/Context.h"
#include "services/BoardService.h"
#include "services/CityService.h"
#include "services/ProfileService.h"
#include "services/ServedSettings.h"

namespace Game {

// The board, city and profile services behind one local server, with a player who has just begun. They know
// the settings that come with the game. What `server` is told to answer takes the place of their next answer:
//
//     services.server.Answer({.status = 500});
//     services.server.Answer({.fault = LocalServer::Reply::HangsUp});
class GameServices : public Tracked {
public:
    GameServices()
    {
        _board.EVENT_POINTS.Add(&_profile, &ProfileService::AddEventPoints);
        _profile.ITEMS_GIVEN.Add(this, [this](const ItemDefinitionList& items) { _board.AddDices(items); });
        _profile.Experience().STATE_CHANGED.Add(this, &GameServices::OnExperienceChanged);
    }

    RpcSettings Settings() const
    {
        return {.Online = true,
            .BoardUrl = server.Url("/board"),
            .CityUrl = server.Url("/city"),
            .ProfileUrl = server.Url("/profile")};
    }

    ProfileService& Profile() { return _profile; }

    // For a game that has no events yet: their points lie on the board, and others make room.
    void EndEvent() { _board.EndEvent(); }

    // The next answer is computed, but never arrives.
    void LoseAnswer() { _losesAnswer = true; }

private:
    struct Rules : Context {
        Rules()
        {
            Install<RpcManager>();
            Install<GameSettingsManager>();
            Install<GameSegmentsManager>();
            Initialize();
            Get<GameSettingsManager>()->ReadLocal();
        }
    };

    void OnExperienceChanged()
    {
        List<String> keys;
        for (const auto& item : _profile.Experience().GetState().Items)
            keys.push_back(item.ConfigKey);
        _board.SetRules(keys);
    }

    LocalServer::Reply Answer(const LocalServer::Request& request)
    {
        // Whoever asks again missed the first answer; what he asked for is done.
        auto id = request.headers.find("correlationid");
        std::string key = id == request.headers.end() ? NewGuid() : id->second;
        auto [answer, isNew] = _answers.try_emplace(key);
        if (isNew)
            answer->second = Compute(request);
        if (_losesAnswer.exchange(false))
            return {.fault = LocalServer::Reply::HangsUp};
        return answer->second;
    }

    // "/board/api/v1/Game/state?userId=5"
    LocalServer::Reply Compute(const LocalServer::Request& request)
    {
        std::vector<std::string> parts = Split(request.path, "/api/v1/");
        auto service = _services.find(parts[0]);
        if (service == _services.end() || parts.size() != 2)
            return {.status = 404};
        std::vector<std::string> path = Split(parts[1], "?");
        if (!path[0].starts_with("Settings/"))
            return {.body = service->second.rules->Answer(path[0], path.size() > 1 ? path[1] : request.body)};
        std::string hash = path.size() > 1 ? Split(path[1].substr(5), "&")[0] : ""; // "hash=5&..."
        return service->second.settings.Answer(path[0].substr(9), hash);
    }

    struct Service {
        RulesService* rules;
        ServedSettings settings;
    };

    Rules _rules;
    ClientEventBus _bus;
    BoardService _board{RulesConfigs(_rules), _bus};
    CityService _city{RulesConfigs(_rules), _bus};
    ProfileService _profile{RulesConfigs(_rules), _bus};
    std::map<std::string, Service> _services{{"/board", {&_board, ServedSettings(SettingsService::Board)}},
        {"/city", {&_city, ServedSettings(SettingsService::City)}},
        {"/profile", {&_profile, ServedSettings(SettingsService::Profile)}}};
    std::map<std::string, LocalServer::Reply> _answers; // by the ids of their requests
    std::atomic<bool> _losesAnswer = false;

public:
    LocalServer server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
