#include "app/PlayerModel.h"
#include "app/kit/FeatureManager.h"
#include "app/kit/PushNotificationsManager.h"
#include "app/settings/SettingsManager.h"
#include "app/states/AppStateManager.h"
#include "engine/platform/App.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/Input.h"
#include "engine/services/Recorder.h"
#include "game/attack/GameAttackManager.h"
#include "game/board/GameStateManager.h"
#include "game/city/GameCityManager.h"
#include "game/gifts/GameGiftManager.h"
#include "game/items/InventoryManager.h"
#include "game/queue/WindowsQueueManager.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/udp/UdpEvent.h"
#include "services/LocalServices.h"
#include "start/GameTest.h"
#include "start/PlayUntilAttack.h"

using namespace Game;
using testing::Contains;

namespace {

struct Services {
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

TEST_F(OnlineGameTest, TheServicesAgreeWithWhatHeBuilds)
{
    StartGame();
    StatesUpTo("lobby");
    Press("COLLECT");
    Get<InventoryManager>().AddItem(MoneyItem(), 1'000'000);
    auto& city = Get<GameCityManager>();
    for (int32_t number : {1, 2}) {
        Press("BUILD");
        for (const CityItemInfo& item : city.GetCityItemsInfoList()) {
            while (city.TryUpgradeCityItem(item.Key)) {
            }
        }
        player.Steps(300); // the answers come
        EXPECT_EQ(Get<AppStateManager>().Current(), AppState::Lobby);
        Press("COLLECT");
        EXPECT_EQ(Get<PlayerModel>().City(), number + 1);
        EXPECT_TRUE(player.Until([&] { return Get<GameStateManager>().Current() == GameState::Idle; }));
    }
    ASSERT_TRUE(city.TryUpgradeCityItem("Tarvono_1"));
    Profile::ShutDownNotifyMessage attack;
    attack.CityIndex = 3;
    attack.ItemKey = "Tarvono_1";
    services.Push(attack);
    EXPECT_TRUE(player.Until([&] { return city.GetCityItemsInfoList()[0].NeedToFix; }));
}

TEST_F(OnlineGameTest, TheServicesAgreeWithWhomHeAttacks)
{
    StartGame();
    StatesUpTo("lobby");
    PlayUntilAttack(runtime);
    auto& attack = Get<GameAttackManager>();
    EXPECT_GT(attack.CurrentOpponentData().UserId, 0);
    int64_t first = attack.CurrentOpponentData().UserId;
    ExpectError("reserve/random");
    services.game.server.Answer({.status = 400, .body = R"({"code":1})"}); // there is nobody else
    for (const char* button : {"change", "stranger"})
        Press(button);
    EXPECT_TRUE(player.Until([&] { return player.Press("change"); }));
    EXPECT_EQ(attack.CurrentOpponentData().UserId, first);
    for (const char* button : {"stranger", "aims"})
        Press(button);
    EXPECT_NE(attack.CurrentOpponentData().UserId, first);

    player.Steps(100);
    player.Tap({300, 300});
    Press("COLLECT");
    Press("ROLL");
    EXPECT_EQ(Get<AppStateManager>().Current(), AppState::Lobby);
    auto sent = services.game.server.Requests();
    EXPECT_EQ(std::ranges::count_if(
                  sent, [](const auto& request) { return request.path.ends_with("Game/attack"); }),
        1);
}

TEST_F(OnlineGameTest, WhoeverLeavesInMidAttackPlaysOnAfterwards)
{
    StartGame();
    StatesUpTo("lobby");
    for (bool isThrown : {false, true}) {
        PlayUntilAttack(runtime);
        Press("aims");
        player.Steps(100);
        if (isThrown)
            player.Tap({300, 300});
        Get<AppStateManager>().SwitchToState(AppState::Restart);
        EXPECT_EQ(StatesUpTo("lobby"), anew);
    }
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
    struct Experience : Tracked, IPlayerExperience {
        const Profile::ProfileExperienceState* GetState() const override { return &state; }
        const List<Profile::ProfileExperienceItemDto>& GetSettings() const override { return settings; }
        float GetExperienceProgress() const override { return 0; }

        Profile::ProfileExperienceState state;
        List<Profile::ProfileExperienceItemDto> settings;
    };
    StartGame();
    StatesUpTo("att");
    auto& game = Get<IContext>();
    game.Install<IPlayerExperience>(std::make_shared<Experience>());
    game.Install<FeatureManager>();
    game.Install<PushNotificationsManager>();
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
