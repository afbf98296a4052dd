#pragma once

#include "engine/net/LocalServer.h"
#include "sdk/friends/FriendsRequests.h"

namespace ZandorraSDK {

// Keeps the lists of one player. At first Bob is his friend and Cleo wants to be. All others may become one
// by their code, which is their id. It can fail or come late:
//
//     service.Server.Answer({500});
class FriendListService {
public:
    std::string Url() const { return Server.Url(); }

    String Code = "ADA5"; // the code by which others become this player's friends

    // Adds the player to "friends", "requests", "recommendations", "blocked" or to the "strangers".
    void Add(const char* list, const FriendInfo& player) { _lists[list].Friends.push_back(player); }

private:
    LocalServer::Reply Answer(const LocalServer::Request& request);
    LocalServer::Reply Move(int64_t uid, List<FriendInfo>& from, const char* to);
    FriendsApplyReferralCodeResponse ApplyCode(const String& code);

    Map<String, FriendsListResponse> _lists{
        {"friends", {.Friends = {{.ZID = 70, .UID = 7, .Name = "Bob", .Experience = 12}}}},
        {"requests", {.Friends = {{.ZID = 80, .UID = 8, .Name = "Cleo"}}}}, {"blocked", {}},
        {"recommendations", {}}, {"strangers", {}}};

public:
    LocalServer Server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
