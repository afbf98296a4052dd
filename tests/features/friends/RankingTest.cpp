/*
 * Checks how a ranking is read page by page from a source, and how friend codes are written and
 * found in links. The fixture's source notes each request in a string, so tests can compare the
 * exact offsets and limits that the ranking asked for.
 */
#include "features/friends/Ranking.h"

#include "engine/Runtime.h"
#include "features/friends/FriendCode.h"

#include <gmock/gmock.h>

using namespace Game;

namespace {

struct RankingTest : testing::Test {
    // 50 players, who are the more experienced the smaller their ids are.
    RankingPlan Plan()
    {
        return {.Source =
                    [this](int32_t offset, int32_t limit) {
                        asked += fmt::format("{}+{} ", offset, limit);
                        return Answer(offset, limit);
                    },
            .PageSize = 20,
            .MaxCount = 45};
    }

    // Gives players offset + 1 up to offset + limit, but none beyond 50. A page that ends exactly
    // at 50 doesn't call itself the last; only a request reaching further does, such as 40+20.
    static Task<std::optional<RankingPage>> Answer(int32_t offset, int32_t limit)
    {
        RankingPage page{.IsLast = offset + limit > 50};
        for (int32_t id = offset + 1; id <= std::min(offset + limit, 50); ++id)
            page.Players.push_back(
                {.Player = {.UID = id, .Name = "Ada", .Experience = 100 - id}, .Place = id});
        co_return page;
    }

    // Nothing steps the runtime in this loop, so it needs a source that answers without waiting,
    // as Answer does.
    void ReadAll(Ranking& ranking)
    {
        while (ranking.HasMore())
            ranking.ReadMore();
    }

    Engine::Runtime runtime{{.manual = true}};
    std::string asked;
};

}

TEST_F(RankingTest, ReadsUpToItsEnd)
{
    Ranking ladder(Plan());
    ReadAll(ladder);
    // The third request is cut to 5, because 40 players are there and the plan allows 45.
    EXPECT_EQ(asked, "0+20 20+20 40+5 ");
    EXPECT_EQ(ladder.Players().back().Place, 45);
}

TEST_F(RankingTest, APlayerStandsOnceAmongHisFriends)
{
    RankingPlan plan = Plan();
    plan.MaxCount = 1000;
    // The source still gives player 30 an experience of 70. With 80 he ties with player 20, takes
    // place 20 and pushes that one to 21, and his old entry must not make the count 51.
    plan.Me = {.UID = 30, .Name = "Abe", .Experience = 80}; // he has won some since
    Ranking friends(plan);
    ReadAll(friends);
    EXPECT_EQ(friends.Players().Count(), 50);
    EXPECT_EQ(friends.Find(30)->Place, 20); // before Ada, who has as much
    EXPECT_EQ(friends.Find(20)->Place, 21);
}

TEST_F(RankingTest, NobodyIsSkippedWhenSomebodyHasGone)
{
    Ranking ladder(Plan());
    ladder.ReadMore();
    // 19 players remain, and the next request starts there. With an offset of 20 it would pass
    // over whoever moved up by one place.
    ladder.Remove(3);
    ladder.ReadMore();
    EXPECT_EQ(asked, "0+20 19+20 ");
}

// Codes become capitals in groups of three, without a dash at the end. The longest example has 13
// letters and digits, of which 12 are kept.
TEST(FriendCode, IsReadInGroupsAndFoundInLinks)
{
    EXPECT_EQ(FriendCode::Write("abcd"), "ABC-D");
    EXPECT_EQ(FriendCode::Write("ABC-"), "ABC");
    EXPECT_EQ(FriendCode::Write("ab-cd ef1234567"), "ABC-DEF-123-456");
    EXPECT_EQ(FriendCode::Clean("- -"), "");

    const std::pair<const char*, const char*> links[] = {
        {"https://a.b/tarvo/addfriend/?code=X1&from=mail&to=me", "X1"},
        {"https://a.b/tarvo/addfriend/?code=", ""},
        {"https://a.b/add-friend/X1/", "X1"},
        {"https://a.b/add-friend/X1?from=mail", "X1"},
        {"utm_source=web&code=X1", "X1"},
        {"https://a.b/", ""},
    };
    for (const auto& [link, code] : links)
        EXPECT_EQ(FriendCode::FindIn(link), code) << link;
}
