/*
 * Acts as a friends server for one player, with all its state in _lists. Answer picks the action
 * by the path: a few special ones come first, then the name of a list, which returns a page of it,
 * then the moves table. Both the table and ApplyCode change the lists through Move, which takes a
 * player out of one list and may put him into another.
 */
#include "services/FriendListService.h"

#include <ranges>

namespace ZandorraSDK {

// What happens to a player, by path: he leaves one list and may come to another.
constexpr struct {
    const char* name;
    const char* from;
    // Null if he comes to no other list; Move then only removes him.
    const char* to;
} moves[] = {{"accept", "requests", "friends"}, {"reject", "requests", nullptr},
    {"unfriend", "friends", nullptr}, {"block", "friends", "blocked"}, {"unblock", "blocked", nullptr},
    {"cancel", "recommendations", "strangers"}, {"request", "recommendations", "strangers"}};

LocalServer::Reply FriendListService::Answer(const LocalServer::Request& request)
{
    std::string path = request.path.substr(1);
    if (path == "init") {
        FriendsInitResponse data{.ReferralCode = Code};
        data.Count.Friends = _lists["friends"].Friends.Count();
        data.Count.Requests = _lists["requests"].Friends.Count();
        return {.body = ToJson(data)};
    }
    if (path == "code")
        return {.body = ToJson(ApplyCode(FromJson<FriendsApplyReferralCodeRequest>(request.body).Code))};
    if (path == "sync.facebook") { // all recommended players turn out to be friends there
        _lists["friends"].Friends.Append(std::exchange(_lists["recommendations"].Friends, {}));
        return {.body = ToJson(_lists["friends"])};
    }
    if (const FriendsListResponse* list = _lists.Find(path)) {
        auto asked = FromJson<FriendsListRequest>(request.body);
        // Offset 20 and Limit 10 give the 21st to the 30th player; an offset past the end gives an
        // empty page.
        auto rest = list->Friends | std::views::drop(asked.Offset) | std::views::take(asked.Limit);
        return {.body = ToJson(FriendsListResponse{.Friends = {rest.begin(), rest.end()}})};
    }
    for (const auto& [name, from, to] : moves) {
        if (path == name)
            return Move(FromJson<FriendsIdRequest>(request.body).UID, _lists[from].Friends, to);
    }
    return {.status = 404, .body = "{}"};
}

FriendsApplyReferralCodeResponse FriendListService::ApplyCode(const String& code)
{
    for (const char* list : {"requests", "recommendations", "strangers"}) {
        // Walks over a copy, because Move erases from the list itself and the player is still
        // needed for the reply.
        for (const FriendInfo& player : List(_lists[list].Friends)) {
            if (fmt::format("{}", player.UID) != code)
                continue;
            Move(player.UID, _lists[list].Friends, "friends");
            return {.Friend = player};
        }
    }
    return {.Result = FriendsError::FriendOperationResultNotFound};
}

LocalServer::Reply FriendListService::Move(int64_t uid, List<FriendInfo>& from, const char* to)
{
    auto player = std::ranges::find(from, uid, &FriendInfo::UID);
    if (player == from.end())
        return {.status = 400, .body = R"({"code":-1,"msg":"not found"})"};
    // The copy must come before erase, which ends the iterator's life. The two lists must differ,
    // since push_back could invalidate it too.
    if (to)
        _lists[to].Friends.push_back(*player);
    from.erase(player);
    return {.body = "{}"};
}

}
