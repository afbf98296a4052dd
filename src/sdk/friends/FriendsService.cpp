#include "sdk/friends/FriendsService.h"

namespace ZandorraSDK {

Task<GameResult> FriendsService::PostInit()
{
    auto answer = co_await GetInitData();
    if (answer.Data) {
        _data = *answer.Data;
        _userId = _management->UserId();
    }
    co_return answer;
}

// The same player keeps them until there are new ones.
void FriendsService::ResetService()
{
    if (_userId != _management->UserId())
        _data = {};
}

}
