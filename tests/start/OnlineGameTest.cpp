#include "app/helpers/PlayerInfoHelper.h"
#include "app/settings/SettingsManager.h"
#include "app/states/AppStateManager.h"
#include "engine/assets/Assets.h"
#include "engine/platform/App.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/Input.h"
#include "engine/services/Recorder.h"
#include "game/gifts/GameGiftManager.h"
#include "game/profile/PlayerInfoManager.h"
#include "game/profile/ReferralManager.h"
#include "game/queue/WindowsQueueManager.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/udp/UdpEvent.h"
#include "services/LocalServices.h"
#include "start/GameTest.h"

using namespace Game;
using testing::Contains, testing::ElementsAre, testing::HasSubstr;

namespace {

struct ReferralSettings {
    ReferralSettings()
    {
        Assets::Add("JSON/ReferralCheckPointScope", [] {
            return std::make_unique<TextAsset>(R"({"Items": [{"Key": "ten", "TotalUsers": 10, "Segments":
                [{"SegmentKey": "all", "Items": [{"Template": {"$type": "DiceItemTemplate"}, "Amount": 30}]}]}]})");
        });
    }
};

struct Services : ReferralSettings {
    LocalServices services;
};

struct OnlineGameTest : Services, GameTest { // the game ends first
    OnlineGameTest()
    {
        App::SettingsFile() = root.path + "/settings.json";
        Files::Write(App::SettingsFile(), ToJson(services.Settings()));
    }

    // The popup says what is wrong, and its button leads to a new start.
    void ExpectTrouble(const std::string& state, std::string_view title, std::string_view button)
    {
        ASSERT_THAT(StatesUpTo(state), testing::EndsWith(state));
        player.Steps(60);
        EXPECT_THAT(player.VisibleTexts(), Contains(title));
        ASSERT_TRUE(player.Press(button)) << title;
        EXPECT_EQ(StatesUpTo("lobby"), anew) << title;
    }

    // When the board has come to rest, and the letter for new players was read.
    void OpenAccount()
    {
        player.Steps(300);
        player.Press("COLLECT");
        for (const char* button : {"menu", "SETTINGS", "MY ACCOUNT"})
            Press(button);
    }
    void Press(const char* button)
    {
        EXPECT_TRUE(player.Until([&] { return player.Press(button); })) << button;
        player.Steps(8);
    }

    bool Finish(const Task<bool>& task)
    {
        return player.Until([&] { return task.IsDone(); }) && task.Result();
    }

    static constexpr const char* wholeWay = " att zandorra connectServer connectServices loadResources lobby";
    const std::string anew = std::string(" restart dispose") + wholeWay;
};

}

TEST_F(OnlineGameTest, GoesThroughAllStatesIntoTheLobby)
{
    StartGame();
    EXPECT_EQ(StatesUpTo("lobby"), wholeWay);
}

TEST_F(OnlineGameTest, AsksForTheConfigurationWhenItHasChanged)
{
    StartGame();
    StatesUpTo("lobby");
    size_t asked = services.configs.Server.Requests().size();
    services.realtime.Tell(uint8_t(ZandorraSDK::UdpEventId::AbConfigReload));
    EXPECT_TRUE(player.Until([&] { return services.configs.Server.Requests().size() > asked; }, 15));
}

TEST_F(OnlineGameTest, APushBringsALetterWhileHePlays)
{
    StartGame();
    StatesUpTo("lobby");
    Press("COLLECT");
    services.Push(Profile::RewardCreatedNotifyMessage{
        .Reward = Profile::RewardDto{.RewardId = "a", .Items = {{DiceItem(), 7}}}});
    EXPECT_TRUE(player.Until([&] { return !Get<GameGiftManager>().GetAvailableGifts().empty(); }));
    player.Steps(200);
    Get<WindowsQueueManager>().FireQueueTrigger(QueueTriggerType::Board);
    Press("COLLECT");
    player.Steps(200);
    EXPECT_THAT(player.VisibleTexts(), Contains("57/50"));
}

TEST_F(OnlineGameTest, TheMenuShowsThePlayersOwnName)
{
    StartGame();
    StatesUpTo("lobby");
    Press("COLLECT");
    auto& players = Get<PlayerInfoManager>();
    PlayerInfo me = players.GetMyPlayerInfo();
    std::string given = PlayerInfoHelper::GetPlayerName(Get<IZandorraIdService>().GetAccountInternalUserId());
    EXPECT_EQ(me.Name, given);
    EXPECT_THAT(services.profiles.Writes(), ElementsAre(HasSubstr(given))); // so that others see it, too

    me.Name = "Mira";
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

TEST_F(OnlineGameTest, FriendsWhoComePay)
{
    StartGame();
    StatesUpTo("lobby");
    auto& referrals = Get<ReferralManager>();
    EXPECT_EQ(referrals.GetReferralProgress()[0].CurrentUsers, 0);
    referrals.SetState(
        Profile::ReferralStateResponse{.CheckPoints = {{.CheckPointKey = "ten", .EngagedUsers = 12}}});
    FriendsInviteCheckpointInfo ten = referrals.GetReferralProgress()[0];
    EXPECT_EQ(ten.CurrentUsers, 10);
    EXPECT_TRUE(ten.CanClaim);
    EXPECT_TRUE(Finish(referrals.ClaimCheckpoint(ten)));

    referrals.OpenNativeShare();
    EXPECT_THAT(Recorder::Calls().back().arguments,
        Contains(HasSubstr("https://game.invalid/tarvo/addfriend/?code=")));
}

TEST_F(OnlineGameTest, WhoeverFailsOnTheWayCanBeAskedAgain)
{
    StartGame();
    services.accounts.server.Answer({400});
    ExpectTrouble("connectionError", "No connection", "TRY AGAIN");
    services.configs.Server.Answer({400});
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    ExpectTrouble("connectionError", "No connection", "TRY AGAIN");
    services.shop.Server.Answer({400});
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    ExpectTrouble("connectionError", "No connection", "TRY AGAIN");
    for (LocalServer* server : {&services.game.server, &services.profiles.Server}) {
        server->Answer({400});
        Get<AppStateManager>().SwitchToState(AppState::Restart);
        ExpectTrouble("connectionError", "Nobody answers", "RESTART");
    }
    ExpectError("code: 400");
    ExpectError("there is no token");
    ExpectError("ends with");
}

TEST_F(OnlineGameTest, NobodyPlaysWithAnAccountThatCantBeSaved)
{
    Files::Write(Files::PersistentPath() + "/zandorra", "in the way of all that the kit keeps");
    StartGame();
    ASSERT_TRUE(
        player.Until([&] { return std::ranges::count(player.VisibleTexts(), "No room left") > 0; }, 60));
    ASSERT_TRUE(player.Press("OK"));
    EXPECT_TRUE(player.Until(App::IsQuitting));
    ExpectError("zandorra");
    ExpectError("[INITIALIZER]");
}

TEST_F(OnlineGameTest, DesignersCanCloseTheGameAndForbidOldVersions)
{
    const struct {
        const char *key, *value, *otherValue;
        const char *state, *title, *button;
    } troubles[] = {
        {"maintenance", R"({"Enabled":true,"StartTime":"2020-01-01"})", R"({"Enabled":false})", "maintenance",
            "All done!", "PLAY ON"},
        {"force_update", R"({"MinVersion":"1.0.0.1"})", R"({"MinVersion":"1.0.0"})", "requirementUpdate",
            "A new version is here", "UPDATE"},
    };
    StartGame();
    for (const auto& trouble : troubles) {
        services.configs.AnswerWith("config", trouble.key, trouble.value);
        StatesUpTo(trouble.state);
        services.configs.AnswerWith("config", trouble.key, trouble.otherValue);
        ExpectTrouble("", trouble.title, trouble.button);
        Get<AppStateManager>().SwitchToState(AppState::Restart);
    }
    EXPECT_THAT(App::OpenedUrls(), Contains("https://game.invalid"));
}

TEST_F(OnlineGameTest, EveryTroubleInTheLobbyIsATapFromTheNextLobby)
{
    StartGame();
    EXPECT_EQ(StatesUpTo("lobby"), wholeWay);
    Get<SettingsManager>().SetOn(Setting::Music, false);

    Device::InjectReachability(Reachability::None);
    App::InjectFocus(false);
    App::InjectFocus(true);
    Device::InjectReachability(Reachability::LocalNetwork);
    ExpectTrouble("connectionError", "No connection", "TRY AGAIN");

    services.push.Push(
        {{.Scope = "tarvo-profile", .Type = "settings", .Payload = Json::Parse(R"({"Scopes":["gifts"]})")}});
    ExpectTrouble("settingsUpdate", "The game has news", "RESTART");

    App::InjectPause(true);
    runtime.Step(300);
    App::InjectPause(false);
    EXPECT_EQ(StatesUpTo("lobby"), anew);

    Get<AppStateManager>().SwitchToState(AppState::ChangeAccount);
    EXPECT_EQ(StatesUpTo("lobby"), " changeAccount" + anew);
    EXPECT_FALSE(Get<SettingsManager>().IsOn(Setting::Music));
}

TEST_F(OnlineGameTest, ThePlayerIsAskedWhetherTheGameMayRemindHim)
{
    StartGame();
    Recorder::Next("notifications.isPermitted", {ServiceAnswer::Failure});
    StatesUpTo("lobby");
    Press("COLLECT"); // what the letter for new players brings
    EXPECT_TRUE(player.Until([] {
        return std::ranges::count(Recorder::Calls(), "notifications.permission", &ServiceCall::operation) ==
               1;
    }));
}

TEST_F(OnlineGameTest, ANewGameIsNoNewStartOfTheKit)
{
    StartGame();
    StatesUpTo("lobby");
    for (int32_t i = 0; i < 2; ++i) {
        OpenAccount(); // it must not stay open, or nobody could open it again
        Press("USE MY E-MAIL");
        Secret token = Get<IZandorraIdService>().JsonWebToken();
        Get<AppStateManager>().SwitchToState(AppState::Restart);
        EXPECT_EQ(StatesUpTo("lobby"), anew);
        EXPECT_NE(Get<IZandorraIdService>().JsonWebToken(), token); // the old one may have been refused
    }
    std::vector<std::string> events;
    for (const auto& batch : services.analytics.Batches()) {
        for (const auto& event : batch.e)
            events.push_back(event.eventName);
    }
    EXPECT_EQ(std::ranges::count(events, "AppOpen"), 1);
    EXPECT_EQ(std::ranges::count(events, "SessionFinished"), 0);
}

TEST_F(OnlineGameTest, AGuestSignsInFromTheBoardAndFindsHisOtherGame)
{
    int64_t mira = services.accounts.Register("mira@example.com");
    StartGame();
    StatesUpTo("lobby");
    auto type = [&](const std::string& text) {
        Input::InjectText(text);
        player.Steps(8);
    };
    OpenAccount();
    Press("USE MY E-MAIL");
    Press("address");
    type("mira@example.com");
    Press("CONTINUE");
    Press("code");
    type(std::to_string(services.accounts.LastCode()));
    Press("CONFIRM");
    EXPECT_TRUE(
        player.Until([&] { return std::ranges::count(player.VisibleTexts(), "You are signed in") > 0; }));
    Press("quit");
    EXPECT_EQ(StatesUpTo("lobby"), " changeAccount" + anew);
    EXPECT_EQ(Get<IZandorraIdService>().GetAccountInternalUserId(), mira);
}
