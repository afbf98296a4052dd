#include "sdk/friends/FriendsService.h"

namespace ZandorraSDK {

Task<GameResult> FriendsService::PostInit()
{
    auto answer = co_await GetInitData();
    if (answer.Data)
        _data = *answer.Data;
    co_return answer;
}

}
