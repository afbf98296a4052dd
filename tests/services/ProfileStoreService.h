#pragma once

#include "engine/net/LocalServer.h"
#include "sdk/profiles/ProfilesRequests.h"

namespace ZandorraSDK {

// Keeps the profiles of Ada, who plays, and of two others. It can fail or come late:
//
//     service.Server.Answer({500});
class ProfileStoreService {
public:
    std::string Url() const { return Server.Url(); }

    // What the game has written, each time.
    std::vector<std::string> Writes() const;

    static constexpr int64_t ada = 5;

private:
    LocalServer::Reply Answer(const LocalServer::Request& request);
    static ProfileAnswer Profile(int64_t uid, const char* name);

    Map<int64_t, ProfileAnswer> _profiles{
        {ada, Profile(ada, "Ada")}, {7, Profile(7, "Bob")}, {8, Profile(8, "Cleo")}};

public:
    LocalServer Server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
