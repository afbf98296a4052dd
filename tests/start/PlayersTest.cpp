/*
 * Checks what belongs to the player rather than to the board: name and picture, prizes for invited
 * friends, and the chosen token skin. The tests start the whole game against local services, wait
 * for the lobby, and then call the managers directly or press buttons. Where something must be
 * remembered or forgotten, the game is restarted, and the states it passes are compared with anew.
 * Failing or late answers are queued at the profile server before the call that is to meet them.
 */
#include "app/helpers/PlayerInfoHelper.h"
#include "app/states/AppStateManager.h"
#include "engine/assets/Assets.h"
#include "engine/platform/App.h"
#include "engine/services/Recorder.h"
#include "features/friends/ReferralManager.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/profile/GameSkinsManager.h"
#include "game/profile/PlayerInfoManager.h"
#include "sdk/account/IZandorraIdService.h"
#include "start/OnlineGameTest.h"

using namespace Game;
using testing::AllOf, testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::Not;

namespace {

struct ReferralSettings {
    ReferralSettings()
    {
        Assets::Add("JSON/ReferralCheckPointScope", [] {
            // One checkpoint: two friends bring 30 dice.
            return std::make_unique<TextAsset>(R"({"Items": [{"Key": "two", "TotalUsers": 2, "Segments":
                [{"SegmentKey": "all", "Items": [{"Template": {"$type": "DiceItemTemplate"}, "Amount": 30}]}]}]})");
        });
    }
};

// The settings come first, because the services read them when they are made.
struct PlayersTest : ReferralSettings, OnlineGameTest {
    bool Finish(const Task<bool>& task)
    {
        // A task that doesn't end in time counts as failed, since && then skips Result.
        return player.Until([&] { return task.IsDone(); }) && task.Result();
    }
};

}

TEST_F(PlayersTest, TheMenuShowsThePlayersOwnName)
{
    StartGame();
    StatesUpTo("lobby");
    player.Steps(200);
    auto& players = Get<PlayerInfoManager>();
    PlayerInfo me = players.GetMyPlayerInfo();
    std::string given = PlayerInfoHelper::GetPlayerName(Get<IZandorraIdService>().GetAccountInternalUserId());
    EXPECT_EQ(me.Name, given);
    EXPECT_THAT(services.profiles.Writes(), Contains(HasSubstr(given))); // so that others see it, too

    me.Name = "Mira";
    // The first attempt fails, so the menu must still show the given name. The same change goes
    // through when it is sent again.
    services.profiles.Server.Answer({500});
    Finish(players.ChangeMyPlayerInfo(me));
    ExpectError("client/set");
    ExpectError("SetData ends with NetworkError");
    Press("menu");
    EXPECT_THAT(player.VisibleTexts(), Contains(given));
    Finish(players.ChangeMyPlayerInfo(me));
    player.Steps(2);
    EXPECT_THAT(player.VisibleTexts(), Contains("Mira"));
}

TEST_F(PlayersTest, ANameKeepsThePictureThatIsStillBeingSaved)
{
    StartGame();
    StatesUpTo("lobby");
    auto& players = Get<PlayerInfoManager>();
    PlayerInfo me = players.GetMyPlayerInfo();
    me.Avatar = PlayerInfoHelper::GetAvailableAvatars().back();
    // This answer is held back until Release, so the name is changed while the picture is still on
    // its way.
    services.profiles.Server.Answer({.body = "{}", .fault = LocalServer::Reply::ComesLate});
    Task<bool> picture = players.ChangeMyPlayerInfo(me);
    player.Steps(5);
    // GetChosenInfo and not GetMyPlayerInfo: it has to contain the picture that isn't confirmed
    // yet, or the second write would put the old one back.
    PlayerInfo chosen = players.GetChosenInfo();
    chosen.Name = "Mira";
    Task<bool> name = players.ChangeMyPlayerInfo(chosen);
    player.Steps(60);
    services.profiles.Server.Release();
    EXPECT_TRUE(Finish(picture) && Finish(name));
    EXPECT_EQ(players.GetMyPlayerInfo().Avatar, me.Avatar);
    EXPECT_EQ(players.GetMyPlayerInfo().Name, "Mira");
}

TEST_F(PlayersTest, FriendsWhoComePay)
{
    StartGame();
    StatesUpTo("lobby");
    auto& referrals = Get<ReferralManager>();
    FriendsInviteCheckpointInfo two = referrals.GetReferralProgress()[0];
    EXPECT_EQ(two.CurrentUsers, 2); // three friends came, but this step counts only two
    EXPECT_TRUE(two.CanClaim);
    EXPECT_TRUE(Finish(referrals.ClaimCheckpoint(two)));
    EXPECT_TRUE(referrals.GetReferralProgress()[0].Claimed);

    referrals.OpenNativeShare();
    // Read before any further step, because back() is the share only as long as nothing else is
    // recorded.
    EXPECT_THAT(Recorder::Calls().back().arguments,
        AllOf(Contains("Let's be neighbours!"),
            Contains(HasSubstr("https://game.invalid/tarvo/addfriend/?code="))));
    player.Steps(20);
    // A desktop can't share links, so the link is copied.
    EXPECT_THAT(App::Clipboard(), HasSubstr("/tarvo/addfriend/?code="));
    EXPECT_THAT(player.VisibleTexts(), Contains("Link copied. Send it to a friend!"));
}

TEST_F(PlayersTest, APrizeForFriendsThatAnotherDeviceHasTakenIsOfferedNoMore)
{
    StartGame();
    StatesUpTo("lobby");
    auto& referrals = Get<ReferralManager>();
    FriendsInviteCheckpointInfo two = referrals.GetReferralProgress()[0];
    // Claims past the ReferralManager, which therefore still takes the prize for open, as after a
    // claim on another device.
    EXPECT_TRUE(Finish(Get<ProfileServer>().ClaimReferralCheckpointReward(two.Key, two.SegmentKey)));
    ExpectError("Referrals/reward/checkpoint");
    EXPECT_FALSE(Finish(referrals.ClaimCheckpoint(two)));
    // The refusal has to teach the manager that the prize is gone, though its own claim failed.
    EXPECT_TRUE(referrals.GetReferralProgress()[0].Claimed);
}

TEST_F(PlayersTest, AnotherPlayerOnTheSamePhoneBeginsWithoutTheFirstOnesThings)
{
    auto restart = [this] {
        Get<AppStateManager>().SwitchToState(AppState::Restart);
        EXPECT_EQ(StatesUpTo("lobby"), anew);
    };
    StartGame();
    StatesUpTo("lobby");
    Get<PlayerPrefsFile>().SetAsync("token_skin", 1);
    restart();
    // A restart alone keeps the skin, so the 0 further down comes from the deleted account.
    EXPECT_EQ(Get<GameSkinsManager>().Chosen(), 1);
    services.accounts.Delete(Get<IZandorraIdService>().GetAccountInternalUserId());
    ExpectError("v1/session");
    restart();
    EXPECT_EQ(Get<GameSkinsManager>().Chosen(), 0);
    player.Steps(60);
    // The message would be wrong for a guest, who never signed in.
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("You are signed out")));
}

TEST_F(PlayersTest, AnotherPhoneKnowsTheToken)
{
    StartGame();
    StatesUpTo("lobby");
    player.Steps(200);
    Get<GameSkinsManager>().Choose(1);
    EXPECT_TRUE(Finish(Get<ProfileServer>().FetchState())); // answered only after all earlier requests
    // Without the local copy, the 1 after the restart has to come from the services.
    Get<PlayerPrefsFile>().Delete("token_skin");
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    EXPECT_EQ(StatesUpTo("lobby"), anew);
    EXPECT_EQ(Get<GameSkinsManager>().Chosen(), 1);
}
