#include "services/FriendListService.h"

namespace ZandorraSDK {

// What happens to a player, by path: he leaves one list and may come to another.
constexpr struct {
    const char* name;
    const char* from;
    const char* to;
} moves[] = {{"accept", "requests", "friends"}, {"reject", "requests", nullptr},
    {"unfriend", "friends", nullptr}, {"block", "friends", "blocked"}, {"unblock", "blocked", nullptr},
    {"cancel", "recommendations", nullptr}};

LocalServer::Reply FriendListService::Answer(const LocalServer::Request& request)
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

LocalServer::Reply FriendListService::Move(int64_t uid, List<FriendInfo>& from, const char* to)
{
    auto player = std::ranges::find(from, uid, &FriendInfo::UID);
    if (player == from.end())
        return {.status = 400, .body = R"({"code":-1,"msg":"not found"})"};
    if (to)
        _lists[to].Friends.push_back(*player);
    from.erase(player);
    return {.body = "{}"};
}

}
