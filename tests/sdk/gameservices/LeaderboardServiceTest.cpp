/*
 * Reads a ladder of nine members from a local server through LeaderboardService and checks the
 * parts it gets and the queries it sends.
 */
#include "sdk/gameservices/leaderboard/LeaderboardService.h"

#include "sdk/gameservices/GameServicesTest.h"
#include "services/LadderService.h"

using namespace ZandorraSDK;

namespace {

struct LeaderboardServiceTest : GameServicesTest {
    LeaderboardServiceTest()
    {
        settings.Test.Leaderboards = ladders.Url();
        management.Init();
        // Member 9 has 90 points and place 1, member 5 has 50 points and place 5.
        for (int i = 1; i <= 9; ++i)
            ladders.SetScore(std::to_string(i), i * 10);
    }

    // Joins the names without a gap, which stays readable as each has one character.
    std::string Members(LeaderboardService::ItemsAnswer answer)
    {
        std::string members;
        auto result = Finish(answer);
        for (const LeaderboardItem& item : result.Data->Items)
            members += item.Member;
        return members;
    }

    LadderService ladders;
    LeaderboardService& leaderboards = Install<LeaderboardService>();
    LeaderboardKey global{.Type = "a&b", .Guid = "all"};
};

}

TEST_F(LeaderboardServiceTest, ReadsPartsOfALadder)
{
    EXPECT_EQ(Members(leaderboards.Top(global, 3, "5")), "987");
    // Starts at place 4 and takes two members: 6 and 5.
    EXPECT_EQ(Members(leaderboards.Range(global, 4, 2)), "65");
    // Two places above member 5 and one below, with the member between them.
    EXPECT_EQ(Members(leaderboards.Neighbours(global, "5", 2, 1)), "7654");
    EXPECT_EQ(Finish(leaderboards.Member(global, "5")).Data->Item.Place, 5);
    EXPECT_EQ(ladders.Server.Requests()[0].path, "/v1/ladder/top?guid=all&type=a%26b&number=3&member=5");
}

TEST_F(LeaderboardServiceTest, TellsWhoIsNotOnIt)
{
    auto answer = Finish(leaderboards.Member(global, "a=b&c"));
    EXPECT_EQ(answer.Error(), LeaderboardError::MemberNotFound);
    // The = and & of the name have to be escaped, or they would be read as parts of the query.
    EXPECT_EQ(ladders.Server.Requests()[0].path, "/v1/ladder/member?guid=all&type=a%26b&member=a%3Db%26c");
    EXPECT_TRUE(analytics->Events.empty());
}
