/*
 * Checks how GamesManagementService follows the account and what it puts into the address and
 * headers of a KitServer. A new token leads to SERVER_CHANGED, joined by PLAYER_CHANGED when the
 * player is another one. An open overlay holds back another player until it closes, but lets a new
 * token of the same player through.
 */
#include "sdk/gameservices/GameServicesTest.h"

using namespace ZandorraSDK;
using testing::HasSubstr;

namespace {

// The pointer picks the address, here settings.Test.Friends, while the name and version end the
// User-Agent.
const GameServiceInfo friends{"Friends", "1.0.0", &KitHosts::Friends};

struct GamesManagementServiceTest : GameServicesTest {
    GamesManagementServiceTest()
    {
        management.SERVER_CHANGED.Add(&management, [this] { heard += "server "; });
        management.PLAYER_CHANGED.Add(&management, [this] { heard += "player "; });
        management.Init();
        heard.clear();
    }

    // Changes the account before invoking the event, and picks the event by the ID: TOKEN_CHANGED
    // for the same player, ACCOUNT_CHANGED for another.
    void SignIn(int64_t userId, const char* token)
    {
        bool isSamePlayer = std::exchange(account->UserId, userId) == userId;
        account->GameToken = token;
        (isSamePlayer ? events.TOKEN_CHANGED : events.ACCOUNT_CHANGED).Invoke({});
    }

    std::string heard;
};

}

TEST_F(GamesManagementServiceTest, TellsWhatAnotherAccountChanges)
{
    SignIn(5, "newer");
    EXPECT_EQ(std::exchange(heard, {}), "server ");
    EXPECT_EQ(management.ServerToken(), "newer");

    SignIn(6, "other");
    EXPECT_EQ(heard, "server player ");
    EXPECT_EQ(management.UserId(), 6);
}

TEST_F(GamesManagementServiceTest, StaysWithWhomOpenedTheOverlayUntilItCloses)
{
    events.OVERLAY_OPENED.Invoke();
    SignIn(5, "newer");
    EXPECT_EQ(std::exchange(heard, {}), "server ");
    SignIn(6, "other");
    SignIn(7, "third");
    // Neither 6 nor 7 is let in, and the token stays that of player 5 too. Closing the overlay
    // announces one change, straight to 7.
    EXPECT_EQ(heard, "");
    EXPECT_EQ(management.UserId(), 5);
    EXPECT_EQ(management.ServerToken(), "newer");

    events.OVERLAY_CLOSED.Invoke();
    EXPECT_EQ(std::exchange(heard, {}), "server player ");
    EXPECT_EQ(management.UserId(), 7);

    events.OVERLAY_OPENED.Invoke();
    events.OVERLAY_CLOSED.Invoke();
    EXPECT_EQ(heard, "");
}

TEST_F(GamesManagementServiceTest, IntroducesTheServiceAndThePlayer)
{
    settings.Test.Friends = "test/";
    settings.Dev.Friends = "dev/";
    management.SetCustomHeaders({{"Old", "1"}});
    // Replaces the earlier set, so "Old" is missing from the headers below. Names get the prefix
    // Z-App-.
    management.SetCustomHeaders({{"Build", "42"}});
    EXPECT_THAT(Logged(), testing::HasSubstr("Headers v2:\nZ-App-Build : 42\n"));

    KitServer server = management.Server(friends);
    EXPECT_EQ(server.address, "test/");
    EXPECT_EQ(server.category, "FRIENDS");
    std::string names;
    for (const auto& [name, value] : server.headers)
        names += name + " ";
    EXPECT_EQ(names, "User-Agent X-App Authorization Z-App-Build ");
    EXPECT_TRUE(server.headers.Find("User-Agent")->ends_with(" Friends/1.0.0"));
    EXPECT_EQ(*server.headers.Find("Authorization"), "Bearer game token");

    // The override counts only from the next ForceReinit.
    management.SetGameServerOverrideType(GameServerOverrideType::Dev);
    EXPECT_EQ(management.Server(friends).address, "test/");
    management.ForceReinit();
    EXPECT_EQ(management.Server(friends).address, "dev/");

    // Production wins over the Dev override, which is still set.
    settings.IsProduction = true;
    settings.Prod.Friends = "prod/";
    management.ForceReinit();
    EXPECT_EQ(management.Server(friends).address, "prod/");
}
