/*
 * Runs FriendsService against a local friends server and checks both what it answers and what it
 * remembers. The fixture starts the management service; the tests then send requests and compare
 * the results with lists and counts written as short texts. The remembered code and counts come
 * from Init or ForceReinit, not from the single requests in between.
 */
#include "sdk/friends/FriendsService.h"

#include "sdk/gameservices/GameServicesTest.h"
#include "services/FriendListService.h"

using namespace ZandorraSDK;

namespace {

struct FriendsServiceTest : GameServicesTest {
    FriendsServiceTest()
    {
        settings.Test.Friends = service.Url();
        management.Init();
    }

    std::string Names(Task<FriendsService::Answer<FriendsListResponse>> task)
    {
        std::string names;
        auto answer = Finish(task);
        for (const FriendInfo& player : answer.Data->Friends)
            names += fmt::format("{} {} ", player.UID, player.Name);
        return names;
    }

    // Doesn't ask the server: it shows what was kept since the last start, such as "ADA5 1 1" for
    // the code, one friend and one request.
    std::string Counted() const
    {
        return fmt::format(
            "{} {} {}", friends.ReferralCode(), friends.FriendsCount(), friends.RequestsCount());
    }

    FriendListService service;
    FriendsService& friends = Install<FriendsService>();
};

}

TEST_F(FriendsServiceTest, MakesFriends)
{
    EXPECT_TRUE(Finish(friends.Init()).Success);
    EXPECT_EQ(Counted(), "ADA5 1 1");
    EXPECT_EQ(Names(friends.GetRequestsList({.Limit = 50})), "8 Cleo ");

    EXPECT_TRUE(Finish(friends.AcceptRequest({.UID = 8})).Success);
    EXPECT_EQ(service.Server.Requests().back().body, R"({"zid":null,"uid":8})");
    EXPECT_EQ(Names(friends.GetFriends({.Limit = 50})), "7 Bob 8 Cleo ");
    // Accepting Cleo leaves the counts alone, though the list already has two friends. They follow
    // at ForceReinit below: Bob is blocked by then, so one friend and no request remain.
    EXPECT_EQ(Counted(), "ADA5 1 1");

    EXPECT_TRUE(Finish(friends.Block({.ZID = 70, .UID = 7})).Success);
    EXPECT_EQ(Names(friends.GetBlockedList({.Limit = 50})), "7 Bob ");
    EXPECT_EQ(Finish(friends.Unfriend({.UID = 7})).Error(), FriendsError::FriendOperationResultNotFound);

    EXPECT_TRUE(Finish(friends.ForceReinit()).Success);
    EXPECT_EQ(Counted(), "ADA5 1 0");
}

TEST_F(FriendsServiceTest, TellsWhyACodeDoesNotCount)
{
    // The server answers 200 here, so the call succeeds and the refusal is found in Data->Result.
    service.Server.Answer({200, R"({"result":-2,"user":{"uid":5,"name":"Ada"}})"});
    auto answer = Finish(friends.ApplyReferralCode({.Code = "ADA5"}));
    EXPECT_TRUE(answer.Success);
    EXPECT_EQ(answer.Data->Result, FriendsError::FriendOperationResultSelf);
    EXPECT_EQ(answer.Data->Friend.Name, "Ada");
    EXPECT_TRUE(analytics->Events.empty());
}

TEST_F(FriendsServiceTest, KeepsItsDataWhenItCantStartAgain)
{
    Finish(friends.Init());
    service.Server.Answer({400});
    EXPECT_FALSE(Finish(friends.ForceReinit()).Success);
    EXPECT_EQ(Counted(), "ADA5 1 1");
}

TEST_F(FriendsServiceTest, ShowsPlayersWithoutACommonAccount)
{
    // A null or absent zid is accepted, and the absent name of player 7 leaves the two spaces
    // after the ID.
    service.Server.Answer({200, R"({"list":[{"zid":null,"uid":8,"name":"Cleo"},{"zid":70,"uid":7}]})"});
    EXPECT_EQ(Names(friends.GetFriends({.Limit = 50})), "8 Cleo 7  ");
}

TEST_F(FriendsServiceTest, StartsThoughNothingHasChanged)
{
    service.Server.Answer({304});
    EXPECT_TRUE(Finish(friends.Init()).Success);
    EXPECT_TRUE(friends.IsInitialized());
}

TEST_F(FriendsServiceTest, LeavesNothingToTheNextPlayer)
{
    Finish(friends.Init());
    account->UserId = 6;
    events.ACCOUNT_CHANGED.Invoke({});
    EXPECT_EQ(Counted(), " 0 0");
}
