#pragma once

#include "engine/net/LocalServer.h"
#include "sdk/friends/FriendsRequests.h"

namespace ZandorraSDK {

// Keeps the lists of one player. At first Bob is his friend and Cleo wants to be. It can fail or come late:
//
//     service.Server.Answer({500});
class FriendListService {
public:
    std::string Url() const { return Server.Url(); }

private:
    LocalServer::Reply Answer(const LocalServer::Request& request)
    {
        std::string path = request.path.substr(1);
        if (path == "init") {
            FriendsInitResponse data{.ReferralCode = "ADA5"};
            data.Count.Friends = _lists["friends"].Friends.Count();
            data.Count.Requests = _lists["requests"].Friends.Count();
            return {.body = ToJson(data)};
        }
        if (const FriendsListResponse* list = _lists.Find(path))
            return {.body = ToJson(*list)};
        for (const auto& [name, from, to] : moves) {
            if (path == name)
                return Move(FromJson<FriendsIdRequest>(request.body).UID, _lists[from].Friends, to);
        }
        return {.status = 404, .body = "{}"};
    }

    LocalServer::Reply Move(int64_t uid, List<FriendInfo>& from, const char* to)
    {
        auto player = std::ranges::find(from, uid, &FriendInfo::UID);
        if (player == from.end())
            return {.status = 400, .body = R"({"code":-1,"msg":"not found"})"};
        if (to)
            _lists[to].Friends.push_back(*player);
        from.erase(player);
        return {.body = "{}"};
    }

    // What happens to a player, by path: he leaves one list and may come to another.
    static constexpr struct {
        const char* name;
        const char* from;
        const char* to;
    } moves[] = {{"accept", "requests", "friends"}, {"reject", "requests", nullptr},
        {"unfriend", "friends", nullptr}, {"block", "friends", "blocked"}, {"unblock", "blocked", nullptr},
        {"cancel", "recommendations", nullptr}};

    Map<String, FriendsListResponse> _lists{
        {"friends", {.Friends = {{.ZID = 70, .UID = 7, .Name = "Bob", .Experience = 12}}}},
        {"requests", {.Friends = {{.ZID = 80, .UID = 8, .Name = "Cleo"}}}}, {"blocked", {}},
        {"recommendations", {}}};

public:
    LocalServer Server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
