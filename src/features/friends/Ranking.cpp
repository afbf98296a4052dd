/*
 * Collects a ranking page by page, where _read is the offset of the next page. Callers check
 * HasMore before ReadMore, as ReadPage relies on something being left to read.
 */
#include "features/friends/Ranking.h"

#include "base/Find.h"

namespace Game {

Ranking::Ranking(RankingPlan plan) : _plan(std::move(plan))
{
    // The player is listed before any page is read, and isn't counted in _read.
    if (_plan.Me)
        _players = {{.Player = *_plan.Me}};
}

Task<bool> Ranking::ReadMore()
{
    if (_page.IsDone())
        _page = ReadPage();
    return _page;
}

Task<bool> Ranking::ReadPage()
{
    // With pages of 50, a maximum of 120 and 100 read, the last page asks for 20. A failure leaves
    // _read as it was, so the same page is asked for again.
    int32_t limit = std::min(_plan.PageSize, _plan.MaxCount - _read);
    auto page = co_await _plan.Source(_read, limit);
    if (!page)
        co_return false;
    _read += limit;
    _isComplete = page->IsLast;
    for (const RankedPlayer& ranked : page->Players) {
        if (!Find(ranked.Player.UID))
            _players.push_back(ranked);
    }
    CountPlaces();
    co_return true;
}

const RankedPlayer* Ranking::Find(int64_t userId) const
{
    return FindFirst(_players, [=](const RankedPlayer& ranked) { return ranked.Player.UID == userId; });
}

// The players behind the removed one move up, here and at the service.
void Ranking::Remove(int64_t userId)
{
    _read -= int32_t(
        _players.RemoveWhere([=](const RankedPlayer& ranked) { return ranked.Player.UID == userId; }));
    CountPlaces();
}

void Ranking::CountPlaces()
{
    if (!_plan.Me)
        return;
    // Highest experience first, then by name: 900, 500 "Ann" and 500 "Bob" get places 1, 2 and 3.
    std::ranges::stable_sort(_players, {}, [](const RankedPlayer& ranked) {
        return std::pair(-ranked.Player.Experience, std::string_view(ranked.Player.Name));
    });
    for (int32_t i = 0; i < _players.Count(); ++i)
        _players[i].Place = i + 1;
}

}
