#include "services/LadderService.h"

namespace ZandorraSDK {

void LadderService::SetScore(const std::string& member, int64_t score)
{
    std::lock_guard lock(_mutex);
    _items.RemoveWhere([&](const LeaderboardItem& item) { return item.Member == member; });
    _items.push_back({.Member = member, .Score = score});
    std::ranges::sort(_items, std::greater(), &LeaderboardItem::Score);
    for (size_t i = 0; i < _items.size(); ++i)
        _items[i].Place = i + 1;
}

using Query = std::map<std::string, std::string>;

static Query QueryOf(const std::string& path)
{
    Query query;
    for (const std::string& part : Split(path.substr(path.find('?') + 1), "&"))
        query[part.substr(0, part.find('='))] = part.substr(part.find('=') + 1);
    return query;
}

LocalServer::Reply LadderService::Answer(const LocalServer::Request& request)
{
    std::lock_guard lock(_mutex);
    Query query = QueryOf(request.path);
    auto number = [&](const char* name) { return std::stoll(query.at(name)); };
    if (request.path.starts_with("/v1/ladder/top?"))
        return Items(1, number("number"));
    if (request.path.starts_with("/v1/ladder/range?"))
        return Items(number("place"), number("number"));

    auto item = std::ranges::find(_items, query["member"], &LeaderboardItem::Member);
    if (item == _items.end())
        return {.status = 400, .body = R"({"code":10,"msg":"Not found"})"};
    if (request.path.starts_with("/v1/ladder/member?"))
        return {.body = ToJson(LeaderboardItemResult{.Item = *item})};
    return Items(item->Place - number("numberUp"), number("numberUp") + 1 + number("numberDown"));
}

LocalServer::Reply LadderService::Items(int64_t place, int64_t count) const
{
    LeaderboardItemsResult result{.Items = _items};
    result.Items.RemoveWhere(
        [&](const LeaderboardItem& item) { return item.Place < place || item.Place >= place + count; });
    return {.body = ToJson(result)};
}

}
