/*
 * Keeps one ranking and serves parts of it: the top, a range of places, one member or his
 * neighbours. SetScore sorts the list and numbers the places anew after each change, and Part
 * relies on those numbers when it cuts out a window. Requests under /v1/Cheats/ change scores
 * through the same SetScore.
 */
#include "services/LadderService.h"

namespace ZandorraSDK {

void LadderService::SetScore(const std::string& member, std::optional<int64_t> score)
{
    std::lock_guard lock(_mutex);
    _items.RemoveWhere([&](const LeaderboardItem& item) { return item.Member == member; });
    if (score)
        _items.push_back({.Member = member, .Score = *score});
    std::ranges::sort(_items, std::greater(), &LeaderboardItem::Score);
    for (size_t i = 0; i < _items.size(); ++i)
        _items[i].Place = i + 1;
}

using Query = std::map<std::string, std::string>;

// A path without a question mark is read as a whole, since npos + 1 is 0, and a part without "="
// becomes its own value.
static Query QueryOf(const std::string& path)
{
    Query query;
    for (const std::string& part : Split(path.substr(path.find('?') + 1), "&"))
        query[part.substr(0, part.find('='))] = part.substr(part.find('=') + 1);
    return query;
}

// Place 5 and count 3 keep the places 5, 6 and 7.
static LocalServer::Reply Part(List<LeaderboardItem> items, int64_t place, int64_t count)
{
    items.RemoveWhere(
        [&](const LeaderboardItem& item) { return item.Place < place || item.Place >= place + count; });
    return {.body = ToJson(LeaderboardItemsResult{.Items = std::move(items)})};
}

static const LocalServer::Reply notFound{.status = 400, .body = R"({"code":10,"msg":"Not found"})"};

LocalServer::Reply LadderService::Cheat(const LocalServer::Request& request)
{
    auto wanted = FromJson<LeaderboardCheatRequestData>(request.body);
    std::unique_lock lock(_mutex);
    auto item = std::ranges::find(_items, wanted.Member, &LeaderboardItem::Member);
    bool isKnown = item != _items.end();
    if (isKnown && request.path.ends_with("/add"))
        *wanted.Score += item->Score;
    // SetScore takes the same lock, which can't be taken twice, so it is given back first.
    lock.unlock();
    if (!isKnown && !wanted.Score)
        return notFound;
    SetScore(wanted.Member, wanted.Score);
    return {.body = "{}"};
}

LocalServer::Reply LadderService::Answer(const LocalServer::Request& request)
{
    if (request.path.starts_with("/v1/Cheats/"))
        return Cheat(request);
    Query query = QueryOf(request.path);
    // When the source has nothing for this name, the common ranking is shown.
    List<LeaderboardItem> items = _source ? _source(query["guid"]) : List<LeaderboardItem>();
    if (items.empty()) {
        std::lock_guard lock(_mutex);
        items = _items;
    }
    auto number = [&](const char* name) { return std::stoll(query.at(name)); };
    if (request.path.starts_with("/v1/ladder/top?"))
        return Part(items, 1, number("number"));
    if (request.path.starts_with("/v1/ladder/range?"))
        return Part(items, number("place"), number("number"));

    auto item = std::ranges::find(items, query["member"], &LeaderboardItem::Member);
    if (item == items.end())
        return notFound;
    if (request.path.starts_with("/v1/ladder/member?"))
        return {.body = ToJson(LeaderboardItemResult{.Item = *item})};
    // At place 10, with 2 up and 3 down, these are 6 places from 8 on: 8 to 13.
    return Part(items, item->Place - number("numberUp"), number("numberUp") + 1 + number("numberDown"));
}

}
