#pragma once

#include "engine/net/LocalServer.h"
#include "sdk/profiles/ProfilesRequests.h"

#include <map>
#include <set>

namespace ZandorraSDK {

// Keeps the profiles of Ada and of two others. It can fail or come late:
//
//     service.Server.Answer({500});
class ProfileStoreService {
public:
    using PlayerOf = std::function<int64_t(const std::string& token)>;

    // Without an account service Ada plays.
    explicit ProfileStoreService(PlayerOf playerOf = {}) : _playerOf(std::move(playerOf)) {}

    std::string Url() const { return Server.Url(); }

    void Add(int64_t uid, const String& name, const String& avatar);

    // What the game has written, each time.
    std::vector<std::string> Writes() const;

    static constexpr int64_t ada = 5;

private:
    LocalServer::Reply Answer(const LocalServer::Request& request);
    ProfileAnswer& Own(const LocalServer::Request& request);
    void Tag(const std::string& change, const ProfilesCheatTagRequest& request, int64_t uid);
    static ProfileAnswer Profile(int64_t uid, const char* name);

    const PlayerOf _playerOf;
    Map<int64_t, ProfileAnswer> _profiles{
        {ada, Profile(ada, "Ada")}, {7, Profile(7, "Bob")}, {8, Profile(8, "Cleo")}};
    std::map<String, std::set<int64_t>> _tagged;

public:
    LocalServer Server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
