#pragma once

#include "base/Task.h"
#include "sdk/friends/FriendInfo.h"

namespace Game {

struct RankedPlayer {
    FriendInfo Player;
    int64_t Place = 0; // 0: not known yet
};

struct RankingPage {
    List<RankedPlayer> Players;
    bool IsLast = false;
};

struct RankingPlan {
    // Reads a page. Returns none if the service doesn't answer.
    std::function<Task<std::optional<RankingPage>>(int32_t offset, int32_t limit)> Source;
    int32_t PageSize = 0;
    int32_t MaxCount = 0; // 0: there is nothing to read

    // Only for the list of friends: the player, who is put among them. The places are then counted here.
    std::optional<FriendInfo> Me;
};

// Players in the order of their experience, read page by page. No player is in the list twice.
class Ranking : public Tracked {
public:
    explicit Ranking(RankingPlan plan);

    const List<RankedPlayer>& Players() const { return _players; }
    bool HasMore() const { return !_isComplete && _read < _plan.MaxCount; }

    // Reads the next page. Returns false if that has failed; then it can be tried again. Calls during the
    // reading wait for the same page.
    Task<bool> ReadMore();

    const RankedPlayer* Find(int64_t userId) const;
    void Remove(int64_t userId);

private:
    Task<bool> ReadPage();
    void CountPlaces();

    RankingPlan _plan;
    List<RankedPlayer> _players;
    int32_t _read = 0;
    bool _isComplete = false;
    Task<bool> _page;
};

}
