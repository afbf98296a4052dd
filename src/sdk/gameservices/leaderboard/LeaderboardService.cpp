/*
 * Turns each ladder request into a query string and hands it to the matching `Get` member, which
 * sends it and gives the answer back as a task. Counts and places go out as the caller gave them,
 * without a check of their range.
 */
#include "sdk/gameservices/leaderboard/LeaderboardService.h"

#include "engine/net/Url.h"

namespace ZandorraSDK {

static std::string QueryOf(const LeaderboardKey& ladder)
{
    // Opens the query with "?", so callers append their own parameters with "&". Escaping keeps an
    // "&" inside a guid from starting another parameter.
    return fmt::format("?guid={}&type={}", EscapeUrlData(ladder.Guid), EscapeUrlData(ladder.Type));
}

LeaderboardService::ItemsAnswer LeaderboardService::Top(
    const LeaderboardKey& ladder, int64_t count, std::string_view member)
{
    return _top(QueryOf(ladder) + fmt::format("&number={}&member={}", count, EscapeUrlData(member)));
}

LeaderboardService::ItemsAnswer LeaderboardService::Range(
    const LeaderboardKey& ladder, int64_t place, int64_t count)
{
    return _range(QueryOf(ladder) + fmt::format("&place={}&number={}", place, count));
}

LeaderboardService::ItemAnswer LeaderboardService::Member(
    const LeaderboardKey& ladder, std::string_view member)
{
    return _member(QueryOf(ladder) + "&member=" + EscapeUrlData(member));
}

LeaderboardService::ItemsAnswer LeaderboardService::Neighbours(
    const LeaderboardKey& ladder, std::string_view member, int64_t countUp, int64_t countDown)
{
    return _neighbours(QueryOf(ladder) + fmt::format("&member={}&numberUp={}&numberDown={}",
                                             EscapeUrlData(member), countUp, countDown));
}

}
