/*
 * Checks what analytics hears when the account changes, and how the steps and errors of players
 * are written down. The current and the previous account are kept in `CoreStorage`, which the
 * tests watch through `core`. They do without `Begin()`, so the notes hold only what their own
 * calls cause, and `Told` empties the list each time.
 */
#include "sdk/account/ZandorraIdAnalytics.h"

#include "sdk/account/AccountTest.h"
#include "sdk/core/CoreStorage.h"

using namespace ZandorraSDK;
using testing::ElementsAre;

struct ZandorraIdAnalyticsTest : AccountTest {
    // The events since the last question.
    std::vector<std::string> Told() { return std::exchange(analytics->told, {}); }

    ZandorraIdAnalytics& idAnalytics = Get<ZandorraIdAnalytics>();
    const CoreLocalData& core = Get<CoreStorage>().Data();
};

TEST_F(ZandorraIdAnalyticsTest, TellWhoPlays)
{
    Account ada{.internalUserId = 1, .token = "ada", .mediaSource = "web", .mediaCampaign = "impx5"};
    Account bob{.internalUserId = 2, .token = "bob"};

    idAnalytics.UpdateAccount(ada, "DE");
    EXPECT_THAT(Told(), ElementsAre("session", "Install", "AppOpen"));
    EXPECT_EQ(core.installGeo, "DE");
    // The traffic type follows from the media fields: ada's give `broad`, while bob has none and
    // is `organic`.
    EXPECT_EQ(core.current.trafficType, "broad");

    // A new token with the same `internalUserId` is no new player, so nothing is told. It is still
    // stored, and later `ada2` is the previous token.
    ada.token = "ada2";
    idAnalytics.UpdateAccount(ada, "DE");
    EXPECT_THAT(Told(), ElementsAre());

    idAnalytics.OnOperationStart();
    idAnalytics.UpdateAccount(bob, "DE");
    idAnalytics.OnOperationEnd();
    // Another player clears the account data and opens the app anew, but isn't a second `Install`.
    EXPECT_THAT(Told(), ElementsAre("block", "session", "clear", "AppOpen", "unblock"));
    EXPECT_EQ(core.previous.token, "ada2");
    EXPECT_EQ(core.current.token, "bob");
    EXPECT_EQ(core.current.trafficType, "organic");
}

TEST_F(ZandorraIdAnalyticsTest, TellWhatPlayersDo)
{
    // Without an account nobody is registered.
    idAnalytics.OnClick();
    idAnalytics.OnSignInCompleted("email", false);
    EXPECT_THAT(Told(), ElementsAre("ZIDfunnel loginWindow signIn email Result=0 CurrentStatusZID=0"));

    idAnalytics.UpdateAccount(Account{.internalUserId = 1, .isRegistered = true}, "DE");
    Told();
    idAnalytics.OnWindowClickAction(AnalyticsWindowType::ProfileWindow, "play", "Garden");
    // This line gets status 0 although the account set above is registered.
    idAnalytics.OnSignOutCompleted(AnalyticsWindowType::LoginWindow, true);
    // A result without an error leaves no line, and neither does the cancelled login below.
    idAnalytics.Track(ServerResult{}, "auth");
    idAnalytics.Track(ServerResult{.errorType = ServerResponseErrorType::ParseError}, "auth", "facebook");
    idAnalytics.Track(
        SocialTokenResponse{SocialTokenResponseStatus::SocialSdkError, {}, 12}, "link", "google");
    idAnalytics.Track(SocialTokenResponse{SocialTokenResponseStatus::Canceled}, "link", "google");
    EXPECT_THAT(
        Told(), ElementsAre("ZIDfunnel profileWindow click play Garden CurrentStatusZID=1",
                    "ZIDfunnel loginWindow signOut ZID_off Result=1 CurrentStatusZID=0",
                    "ZIDError auth facebook Error=7", "ZIDError link google Error=4 ThirdPartyError=12"));
}
