/*
 * Runs the whole game against services that the test holds in its own hands: it can queue their
 * answers, let them hang up or come late, push messages and look at the requests. A test usually
 * sets up the answers, calls StartGame() and lets StatesUpTo() run to a state; the names of the
 * states passed on the way are compared with wholeWay after a first start or with anew after a
 * restart. From there on it presses buttons or calls the managers, and compares the game's
 * amounts, texts and state with what the services know.
 */
#include "start/OnlineGameTest.h"
#include "app/PlayerModel.h"
#include "app/helpers/ItemsHelper.h"
#include "app/settings/SettingsManager.h"
#include "app/states/AppStateManager.h"
#include "clients/profile/NotifyMessages.h"
#include "engine/platform/Device.h"
#include "engine/platform/Input.h"
#include "engine/services/Notifications.h"
#include "engine/services/Recorder.h"
#include "features/cards/GameCardsManager.h"
#include "features/gifts/GameGiftManager.h"
#include "game/attack/GameAttackManager.h"
#include "game/board/GameStateManager.h"
#include "game/city/GameCityManager.h"
#include "game/items/GameChestManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/OwedItems.h"
#include "game/queue/WindowsQueueManager.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/events/EventBase.h"
#include "sdk/support/overlay/SupportOverlay.h"
#include "sdk/udp/UdpEvent.h"
#include "start/PlayUntilAttack.h"
#include "ui/popups/SystemPopup.h"
#include "ui/windows/WindowsManager.h"

#include <filesystem>

using namespace Game;
using testing::Contains, testing::HasSubstr, testing::Not;

TEST_F(OnlineGameTest, GoesThroughAllStatesIntoTheLobby)
{
    StartGame();
    EXPECT_EQ(StatesUpTo("lobby"), wholeWay);
}

TEST_F(OnlineGameTest, WhoeverHasSignedInElsewhereGoesOnWithTheKit)
{
    StartGame();
    // Stops at an early state, from which the test itself takes the turn to ExternalAuth. Only the
    // end of the way is compared.
    StatesUpTo("att");
    Get<AppStateManager>().SwitchToState(AppState::ExternalAuth);
    EXPECT_THAT(StatesUpTo("lobby"),
        testing::EndsWith(" externalAuth zandorra connectServer connectServices loadResources lobby"));
}

TEST_F(OnlineGameTest, AsksForTheConfigurationWhenItHasChanged)
{
    StartGame();
    StatesUpTo("lobby");
    // The start has already asked for the configuration, so the test needs the number from before
    // the event to recognise a further request.
    size_t asked = services.configs.Server.Requests().size();
    services.realtime.Tell(uint8_t(ZandorraSDK::UdpEventId::AbConfigReload));
    EXPECT_TRUE(player.Until([&] { return services.configs.Server.Requests().size() > asked; }, 15));
}

TEST_F(OnlineGameTest, APushBringsALetterWhileHePlays)
{
    // Ties the letter to the Board trigger, which the test fires itself once both gifts are there.
    services.configs.WindowQueue =
        R"({"Groups": [{"Triggers": [{"Trigger": "Board"}], "Windows": [{"Window": "GiftLetterWindow"}]}]})";
    StartGame();
    StatesUpTo("lobby");
    services.Push(Profile::RewardCreatedNotifyMessage{
        .Reward = Profile::RewardDto{.RewardId = "a", .Items = {{DiceItem(), 7}}}});
    constexpr size_t letters = 2; // new players get one anyway
    EXPECT_TRUE(player.Until([&] { return Get<GameGiftManager>().GetAvailableGifts().size() == letters; }));
    player.Steps(200);
    // Fired only after both gifts have arrived, so that two letters can be collected one after the
    // other.
    Get<WindowsQueueManager>().FireQueueTrigger(QueueTriggerType::Board);
    for (size_t i = 0; i < letters; ++i) {
        Press("COLLECT");
        player.Steps(200);
    }
    // 50 dice and the 7 of the push make 57: a gift may go beyond the 50 at which the count is
    // full.
    EXPECT_THAT(player.VisibleTexts(), Contains("57/50"));
}

TEST_F(OnlineGameTest, TheServicesAgreeWithWhatHeBuilds)
{
    StartGame();
    StatesUpTo("lobby");
    player.Steps(200);
    // Enough for two cities and one more house, so that no upgrade is refused for want of money.
    Give(MoneyItem(), 1'000'000);
    auto& city = Get<GameCityManager>();
    for (int32_t number : {1, 2}) {
        Press("BUILD");
        for (const CityItemInfo& item : city.GetCityItemsInfoList()) {
            // Builds one house until the next step is refused, then goes on to the next house. The
            // calls don't wait for answers, so the services get a whole row of moves.
            while (city.TryUpgradeCityItem(item.Key)) {
            }
        }
        player.Steps(300); // the answers come
        // Still being in the lobby is the sign that the answers to this row of moves have led to
        // no trouble.
        EXPECT_EQ(Get<AppStateManager>().Current(), AppState::Lobby);
        // Presses whatever stands in the way, and it doesn't matter if a button isn't there. The
        // way is over when the board is idle and the city has moved on: after the first round
        // number is 1, so City() must be at least 2.
        auto isBack = [&] {
            player.Press("CONTINUE"); // new levels come first
            player.Press("COLLECT");
            return Get<PlayerModel>().City() > number && Get<GameStateManager>().Current() == GameState::Idle;
        };
        EXPECT_TRUE(player.Until(isBack, 60));
    }
    // Something must be built before it can be damaged. With two cities finished this is the
    // third, which is why the attack below names city 3 and the same house.
    ASSERT_TRUE(city.TryUpgradeCityItem("Tarvono_1"));
    Profile::ShutDownNotifyMessage attack;
    attack.CityIndex = 3;
    attack.ItemKey = "Tarvono_1";
    services.Push(attack);
    // Index 0 is the house that was built and attacked just now.
    EXPECT_TRUE(player.Until([&] { return city.GetCityItemsInfoList()[0].NeedToFix; }));
}

// For the services the next city begins with the last house, though the safe is still shut.
TEST_F(OnlineGameTest, TheServicesAgreeWithWhatComesBetweenTheLastHouseAndTheSafe)
{
    StartGame();
    StatesUpTo("lobby");
    player.Steps(200);
    const Item chest = ChestItemTemplate{.ChestKey = "wood"};
    Give(MoneyItem(), 1'000'000);
    Give(chest);
    auto& city = Get<GameCityManager>();
    for (const CityItemInfo& item : city.GetCityItemsInfoList()) {
        while (city.TryUpgradeCityItem(item.Key)) {
        }
    }
    // The chest is opened between the last upgrade and the city's completion, the very gap in
    // which the two sides stand in different cities. What it holds is owed for now and paid only
    // below.
    Get<GameItemsManager>().Owe(Get<GameChestManager>().OpenChest(chest));
    EXPECT_TRUE(city.CompleteCity());
    Get<OwedItems>().PayAll();
    // The two amounts may be compared only when the game is no longer ahead of the services.
    // Before that a difference would merely mean that an answer is still on its way.
    EXPECT_TRUE(player.Until([this] { return !Get<RpcManager>().IsAhead(); }));
    auto& inventory = Get<InventoryManager>();
    EXPECT_EQ(inventory.GetItemAmount(MoneyItem()), inventory.GetServerItemAmount(MoneyItem()));
}

// The service empties a full album at once, but the game only after the player has seen the celebration.
TEST_F(OnlineGameTest, TheServiceFillsTheSameAlbum)
{
    StartGame();
    StatesUpTo("lobby");
    player.Steps(200);
    // Counts the answers to opened packs and to opened safes together. Each Is() gives true or
    // false and so adds 1 or 0.
    int32_t answers = 0;
    Get<RpcManager>().ANSWERED.Add(&Get<IContext>(), [&](const RpcMove& move) {
        answers += move.Answer.Is<Profile::CardsPackOpenResponse>();
        answers += move.Answer.Is<Profile::CardsSafeOpenResponse>();
    });
    auto& cards = Get<GameCardsManager>();
    const Item pack = CardPackItemTemplate{.PackRootKey = "season_legendary"};
    // Packs are opened until the album is full once. The limit of 200 ends the test with a failure
    // below instead of letting it run forever.
    for (int32_t i = 0; i < 200 && cards.GetState()->Complete.CompleteCount == 0; ++i) {
        Give(pack);
        EXPECT_FALSE(cards.OpenPack(pack).Cards.empty());
        // Sets the counter back with each look, so every pack waits for an answer of its own, and
        // the counter stands at 0 when the loop ends.
        ASSERT_TRUE(player.Until([&] { return std::exchange(answers, 0) > 0; }));
        // The game's album is emptied only after the celebration, so it has to be out of the way
        // before the next pack.
        SkipCelebrations();
    }
    EXPECT_EQ(cards.GetState()->Complete.CompleteCount, 1);
    // These packs go into the album begun anew, and none waits for the one before it. If one side
    // still had the full album, they would disagree about these cards.
    for (int32_t i = 0; i < 4; ++i) {
        Give(pack);
        cards.OpenPack(pack);
    }
    EXPECT_FALSE(cards.OpenSafe("Small").empty());
    // Four packs and one safe make five answers, counted from the 0 that the loop above has left.
    ASSERT_TRUE(player.Until([&] { return answers == 5; }));
    EXPECT_EQ(Get<AppStateManager>().Current(), AppState::Lobby);
}

TEST_F(OnlineGameTest, TheServicesAgreeWithWhomHeAttacks)
{
    StartGame();
    StatesUpTo("lobby");
    PlayUntilAttack(runtime);
    auto& attack = Get<GameAttackManager>();
    EXPECT_GT(attack.CurrentOpponentData().UserId, 0);
    // Kept to tell later whether the opponent has really changed.
    int64_t first = attack.CurrentOpponentData().UserId;
    ExpectError("reserve/random");
    Press("change");
    EXPECT_TRUE(player.Until([&] { return testing::Matches(Contains("Bob"))(player.VisibleTexts()); }));
    // Has to be queued before PICK, since it is meant for the request that this button sends.
    services.game.server.Answer({.status = 400, .body = R"({"code":1})"}); // there is nobody else
    Press("PICK");                                                         // asks for a stranger
    // That "change" can be pressed again shows that the refusal has left the view usable. The same
    // press opens the choice for the second attempt.
    EXPECT_TRUE(player.Until([&] { return player.Press("change"); }));
    EXPECT_EQ(attack.CurrentOpponentData().UserId, first);
    // This PICK meets no prepared refusal, so it brings another opponent, and "aims" goes on to
    // the attack.
    for (const char* button : {"PICK", "aims"})
        Press(button);
    EXPECT_NE(attack.CurrentOpponentData().UserId, first);

    player.Steps(100);
    player.Tap({300, 300});
    Press("COLLECT");
    auto& inventory = Get<InventoryManager>();
    // Both must hold at the same moment: the board is idle, and the game's money equals what the
    // services know. While coins are still being paid the amounts may differ for a while, so it is
    // asked again and again.
    auto agree = [&] {
        player.Press("COLLECT"); // a prize of the fair may be in the way
        return Get<GameStateManager>().Current() == GameState::Idle &&
               inventory.GetItemAmount(MoneyItem()) == inventory.GetServerItemAmount(MoneyItem());
    };
    EXPECT_TRUE(player.Until(agree, 60));
    EXPECT_EQ(Get<AppStateManager>().Current(), AppState::Lobby);
}

TEST_F(OnlineGameTest, WhoeverLeavesInMidAttackFindsWhatHeHasWon)
{
    auto money = [this] { return Get<InventoryManager>().GetItemAmount(MoneyItem()); };
    StartGame();
    StatesUpTo("lobby");
    // Leaves once before the throw and once after it. In the first case the player has chosen
    // nothing yet, in the second his reward is settled.
    for (bool isThrown : {false, true}) {
        PlayUntilAttack(runtime);
        player.Steps(120); // coins may still be flying
        // Read anew in each round, because the first one has already changed the money.
        int64_t before = money();
        Press("aims");
        player.Steps(100);
        auto& attack = Get<GameAttackManager>();
        // The least that an attack pays.
        ItemDefinitionList won = attack.CurrentAttackOutput().Rewards[2].Items;
        if (isThrown) {
            player.Tap({300, 300});
            player.Steps(30);
            // After the throw the reward is no longer the least one but what the attack has really
            // brought.
            won = attack.GetCurrentReward();
        }
        // Only the money in the reward counts here. If it holds 500 coins beside other items and
        // the player had 10,000, he must find 10,500.
        int64_t wanted = before + Game::ItemsHelper::GetItemsByType(won, ItemType::Money);
        // Nobody has pressed COLLECT, so the restart itself must not cost the reward.
        Get<AppStateManager>().SwitchToState(AppState::Restart);
        EXPECT_EQ(StatesUpTo("lobby"), anew);
        EXPECT_EQ(money(), wanted) << isThrown;
    }
}

TEST_F(OnlineGameTest, WhoeverFailsOnTheWayCanBeAskedAgain)
{
    StartGame();
    // The services fail one after another, each with a single refused answer, so the tap on the
    // button finds them well again. The first three lead to TRY AGAIN.
    services.accounts.server.Answer({400});
    ExpectTrouble("connectionError", "No connection", "TRY AGAIN");
    services.configs.Server.Answer({400});
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    ExpectTrouble("connectionError", "No connection", "TRY AGAIN");
    services.shop.Server.Answer({400});
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    ExpectTrouble("connectionError", "No connection", "TRY AGAIN");
    // A refusal by one of these two has another text and offers RESTART. Each answer is queued
    // before the restart, so that it meets the first request of the new start.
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
    // An ordinary file stands where the kit's folder should be, so nothing can be kept below it.
    Files::Write(Files::PersistentPath() + "/zandorra", "in the way of all that the kit keeps");
    StartGame();
    ASSERT_TRUE(
        player.Until([&] { return std::ranges::count(player.VisibleTexts(), "Nothing is saved") > 0; }, 60));
    EXPECT_THAT(player.VisibleTexts(), Contains(HasSubstr("/files: ")));
    ASSERT_TRUE(player.Until([&] { return player.Press("OK"); }));
    // There is no way on into the game: after OK it quits, rather than let someone play with an
    // account that would be lost.
    EXPECT_TRUE(player.Until(App::IsQuitting));
    ExpectError("zandorra");
    ExpectError("[INITIALIZER]");
}

TEST_F(OnlineGameTest, AnAccountThatCantBeReadNowIsReplacedByNoGuest)
{
    std::string file = Files::PersistentPath() + "/zandorra/zandorraid-test.data";
    // The folder itself must be there and in order, so that reading the one file is what fails.
    Files::CreateFolder(Files::PersistentPath() + "/zandorra");
    std::filesystem::create_symlink(file, file); // a link to itself, which even root can't read
    StartGame();
    ASSERT_TRUE(
        player.Until([&] { return std::ranges::count(player.VisibleTexts(), "Nothing is saved") > 0; }, 60));
    EXPECT_THAT(player.VisibleTexts(), Contains(HasSubstr("can't read " + file)));
    ASSERT_TRUE(player.Until([&] { return player.Press("OK"); }));
    EXPECT_TRUE(player.Until(App::IsQuitting));
    // The link must still be there. A new guest's account written to this path would have taken
    // the place of one that may be readable again later.
    EXPECT_TRUE(std::filesystem::is_symlink(file));
    ExpectError("zandorraid");
    ExpectError("[INITIALIZER]");
}

TEST_F(OnlineGameTest, DesignersCanCloseTheGameAtAnyTime)
{
    // Only changes what the service will answer. A running game learns of it when it asks, which
    // the event of the next helper makes it do.
    auto say = [this](const char* config) { services.configs.AnswerWith("config", "maintenance", config); };
    auto tellRunningGames = [this] {
        services.realtime.Tell(uint8_t(ZandorraSDK::UdpEventId::AbConfigReload));
    };
    auto shows = [this](std::string_view text) {
        return player.Until([&] { return std::ranges::count(player.VisibleTexts(), text) > 0; }, 15);
    };
    StartGame();
    StatesUpTo("lobby");
    // The start lies in the past, so the closing holds at once.
    say(R"({"Enabled":true,"StartTime":"2020-01-01"})");
    tellRunningGames();
    ASSERT_TRUE(shows("Tidying up"));
    // Nothing but this one state may have been passed since the lobby: the game is closed without
    // a restart.
    EXPECT_EQ(StatesUpTo("maintenance"), " maintenance");

    // The answer is given again for the retry, which has to ask the service anew and end at the
    // same closed door, this time by way of connectServer.
    say(R"({"Enabled":true,"StartTime":"2020-01-01"})");
    ASSERT_TRUE(player.Until([&] { return player.Press("TRY AGAIN"); }));
    EXPECT_THAT(StatesUpTo("maintenance"), testing::EndsWith("connectServer maintenance"));
    EXPECT_TRUE(shows("Tidying up"));

    say(R"({"Enabled":false})");
    tellRunningGames();
    // The running game finds out by itself that it is open again, without a tap on TRY AGAIN. Only
    // going on takes the player's tap.
    EXPECT_TRUE(shows("All done!"));
    ASSERT_TRUE(player.Until([&] { return player.Press("PLAY ON"); }));
    EXPECT_EQ(StatesUpTo("lobby"), anew);
}

TEST_F(OnlineGameTest, DesignersCanForbidOldVersions)
{
    // The two answers differ in their fourth number alone. The first one stops the game, and the
    // second has to be in place before UPDATE is tapped, or the next attempt would end here again.
    services.configs.AnswerWith("config", "force_update", R"({"MinVersion":"1.0.0.1"})");
    StartGame();
    StatesUpTo("requirementUpdate");
    services.configs.AnswerWith("config", "force_update", R"({"MinVersion":"1.0.0"})");
    ExpectTrouble("", "A new version is here", "UPDATE");
    EXPECT_THAT(App::OpenedUrls(), Contains("https://game.invalid"));
}

TEST_F(OnlineGameTest, EveryTroubleInTheLobbyIsATapFromTheNextLobby)
{
    StartGame();
    EXPECT_EQ(StatesUpTo("lobby"), wholeWay);
    // Is looked at again in the last line, after several restarts and a change of account, through
    // which it has to last.
    Get<SettingsManager>().SetOn(Setting::Music, false);

    Device::InjectReachability(Reachability::None);
    // Two short outages with a return from a pause in each must not add up to one long one that
    // would throw the player out of the lobby.
    for (int32_t visit = 0; visit < 2; ++visit) {
        App::InjectPause(true);
        runtime.Step(10);
        App::InjectPause(false);
        player.Steps(60);
    }
    Device::InjectReachability(Reachability::LocalNetwork); // it only took a moment each time
    player.Steps(600);
    EXPECT_EQ(Get<AppStateManager>().Current(), AppState::Lobby);
    Device::InjectReachability(Reachability::None);
    // Losing and regaining the focus takes the place of a pause here. This time the outage lasts
    // through 600 steps, so it does lead to the error.
    App::InjectFocus(false);
    App::InjectFocus(true);
    player.Steps(600);
    // The network is back before TRY AGAIN is tapped, so one tap is enough.
    Device::InjectReachability(Reachability::LocalNetwork);
    ExpectTrouble("connectionError", "No connection", "TRY AGAIN");

    PressInSettings("HELP"); // the help must not cover the popup that follows
    // The second popup waits for the first. The push comes while both are pending, and the one
    // that has waited is still there to be confirmed.
    for (const char* news : {"first", "second"})
        Get<WindowsManager>().ShowChain(SystemPopupData{.TitleText = news, .ConfirmText = "OK"});
    services.push.Push(
        {{.Scope = "tarvo-profile", .Type = "settings", .Payload = Json::Parse(R"({"Scopes":["gifts"]})")}});
    StatesUpTo("settingsUpdate");
    Press("OK"); // of the second, which has waited
    ExpectTrouble("", "The game has news", "RESTART");

    // Who taps the news of an answer after a long time reads it in the next lobby, however long that takes.
    auto& help = Get<SupportOverlay>();
    // Counts how often the help opens, to tell "not yet" and "twice" from the one visit that is
    // wanted.
    int32_t visits = 0;
    player.Steps(200);
    help.OPENED.Add(&help, [&] { ++visits; });
    services.helpDesk.Answer("ticket.info", {200, R"({"id":"ticket-1"})"});
    // The intent is set during the pause, as when a tap on a notification brings the game back.
    // The 300 are long enough for a restart on the return, so the help has no lobby to open in
    // yet.
    App::InjectPause(true);
    runtime.Step(300);
    Notifications::Intent() =
        R"({"notificationId":7,"eventType":"support.ticket","eventData":"{\"id\":\"ticket-1\"}"})";
    App::InjectPause(false);
    EXPECT_EQ(StatesUpTo("zandorra"), " restart dispose att zandorra");
    // A second short pause on the way must neither lose the tapped news nor open it too early.
    App::InjectPause(true);
    App::InjectPause(false);
    // An error on the way makes it longer still. Until the next lobby has settled, visits has to
    // stay at 0.
    Get<AppStateManager>().SwitchToState(AppState::ConnectionError, RpcNetworkState::NetworkNotReachable);
    ExpectTrouble("connectionError", "No connection", "TRY AGAIN");
    EXPECT_EQ(visits, 0);
    player.Steps(200);
    // One more return, now with the help open: the news has been read and must not open it a
    // second time.
    App::InjectPause(true);
    App::InjectPause(false);
    player.Steps(60);
    EXPECT_EQ(visits, 1);
    EXPECT_TRUE(help.IsOpen());

    Get<EventBase>().ACCOUNT_CHANGED.Invoke({}); // as when the time to revoke the account's deletion is over
    EXPECT_EQ(StatesUpTo("lobby"), " changeAccount" + anew);
    EXPECT_FALSE(Get<SettingsManager>().IsOn(Setting::Music));
}

TEST_F(OnlineGameTest, WhoeverThrewWithoutReceptionHearsThatItDoesntCount)
{
    StartGame();
    StatesUpTo("lobby");
    player.Steps(200);
    // The game tries a failed request again by itself. With fewer refusals a later attempt would
    // get through and the throw would count.
    for (int32_t attempt = 0; attempt < 4; ++attempt)
        services.game.server.Answer({.fault = LocalServer::Reply::HangsUp});
    ASSERT_TRUE(player.Press("ROLL"));
    ExpectTrouble("connectionError", "No connection", "TRY AGAIN");
    player.Steps(200);
    // The die is given back: 50/50 and not 49/50, together with a message that tells why.
    EXPECT_THAT(player.VisibleTexts(), testing::IsSupersetOf({"Once more, please", "50/50"}));
    ASSERT_TRUE(player.Press("OK"));
    ExpectError("dice/roll");
}

TEST_F(OnlineGameTest, ThePlayerIsAskedWhetherTheGameMayRemindHim)
{
    StartGame();
    for (int32_t asker = 0; asker < 2; ++asker) // analytics want to know it, too
        Recorder::Next("notifications.isPermitted", {ServiceAnswer::Failure});
    StatesUpTo("lobby");
    // Exactly one request is wanted. None would leave the player unasked, and two would bother him
    // twice.
    EXPECT_TRUE(player.Until([] {
        return std::ranges::count(Recorder::Calls(), "notifications.permission", &ServiceCall::operation) ==
               1;
    }));
}

TEST_F(OnlineGameTest, ANewGameIsNoNewStartOfTheKit)
{
    StartGame();
    StatesUpTo("lobby");
    // The second round shows that the account's page can be opened again after a restart that came
    // while it was open.
    for (int32_t i = 0; i < 2; ++i) {
        PressInSettings("MY ACCOUNT"); // the restart must close it, or it could never be opened again
        Press("USE MY E-MAIL");
        Secret token = Get<IZandorraIdService>().JsonWebToken();
        Get<AppStateManager>().SwitchToState(AppState::Restart);
        EXPECT_EQ(StatesUpTo("lobby"), anew);
        EXPECT_NE(Get<IZandorraIdService>().JsonWebToken(), token); // the old one may have been refused
    }
    // Events are sent in batches, so they are put into one list before they are counted.
    std::vector<std::string> events;
    for (const auto& batch : services.analytics.Batches()) {
        for (const auto& event : batch.e)
            events.push_back(event.eventName);
    }
    // One AppOpen and no SessionFinished, although the game has begun anew twice: for the kit it
    // is still the same session.
    EXPECT_EQ(std::ranges::count(events, "AppOpen"), 1);
    EXPECT_EQ(std::ranges::count(events, "SessionFinished"), 0);
}

// Signing in takes the same presses whether it begins with the e-mail or with the social network,
// so way names just the first button. The confirmation is left to the tests because they differ in
// what they prepare or do around it.
struct SigningInTest : OnlineGameTest {
    // Opens the account's page and types the code that lets its player in. Only its confirmation is left.
    void TypeCodeOf(const std::string& email, const char* way = "USE MY E-MAIL")
    {
        PressInSettings("MY ACCOUNT");
        Press(way);
        Press("address");
        Type(email);
        Press("CONTINUE");
        Press("code");
        // Asked for only now, because the code is made when the address has been sent with
        // CONTINUE.
        Type(std::to_string(services.accounts.LastCode()));
    }

private:
    void Type(const std::string& text)
    {
        Input::InjectText(text);
        // The typed text needs a few steps to arrive in the field before the next button is
        // pressed.
        player.Steps(8);
    }
};

TEST_F(SigningInTest, AGuestSignsInFindsHisOtherGameAndHearsWhenHeIsSignedOut)
{
    // The account exists before the guest signs in with its address, so he has two games and must
    // choose. The number is kept to recognise whose game is played in the end.
    int64_t mira = services.accounts.Register("mira@example.com");
    StartGame();
    StatesUpTo("lobby");
    TypeCodeOf("mira@example.com");
    Press("CONFIRM");
    Press("CONTINUE"); // confirms that the guest's game will be lost
    EXPECT_TRUE(
        player.Until([&] { return std::ranges::count(player.VisibleTexts(), "You are signed in") > 0; }));
    Press("quit");
    EXPECT_EQ(StatesUpTo("lobby"), " changeAccount" + anew);
    EXPECT_EQ(Get<IZandorraIdService>().GetAccountInternalUserId(), mira);

    player.Steps(200);
    // Four hang-ups use up the game's own attempts, so that a throw is lost right before the
    // player is signed out. Two messages could follow now, and the test wants the right one.
    for (int32_t attempt = 0; attempt < 4; ++attempt)
        services.game.server.Answer({.fault = LocalServer::Reply::HangsUp});
    Press("ROLL");
    services.accounts.ExpireTokens(); // he has signed out on another phone
    ExpectTrouble("connectionError", "No connection", "TRY AGAIN");
    ExpectError("dice/roll");
    ExpectError("v1/session");
    player.Steps(200);
    EXPECT_THAT(player.VisibleTexts(), Contains("You are signed out"));
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("Once more, please"))); // the guest never threw
    Press("OK");
    // The message about being signed out belongs to the one time it happened. After another
    // restart it must not come back.
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    EXPECT_EQ(StatesUpTo("lobby"), anew);
    player.Steps(200);
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("You are signed out")));
}

TEST_F(SigningInTest, WhoSignsInWhileTheGameBeginsAnewGetsHisOwnGame)
{
    int64_t mira = services.accounts.Register("mira@example.com");
    StartGame();
    StatesUpTo("lobby");
    TypeCodeOf("mira@example.com");
    // Has to be set before CONFIRM, whose answer is then held back until Release().
    services.accounts.NextFault = LocalServer::Reply::ComesLate;
    Press("CONFIRM");
    // The restart overtakes the sign-in. The lobby is reached with the guest's account first,
    // since the answer is still held back.
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    EXPECT_EQ(StatesUpTo("lobby"), anew);
    services.accounts.server.Release();
    // The late answer isn't lost with the old game: it takes the new one through a change of
    // account.
    EXPECT_EQ(StatesUpTo("lobby"), " changeAccount" + anew);
    // Asks the side that talks to the game's service and not the kit, since both have to go over
    // to the new account.
    EXPECT_EQ(Get<RpcManager>().UserId(), mira);
}

TEST_F(OnlineGameTest, WhoeverSignsInByTheSocialNetworkLeavesTheGuestNoFriends)
{
    // The network's account already belongs to another game, so connecting it would replace the
    // guest's, and the player is asked first.
    services.accounts.Link("facebook", "network-token", services.accounts.Register("mira@example.com"));
    StartGame();
    StatesUpTo("lobby");
    PressInSettings("MY ACCOUNT");
    Press("Facebook");
    Press("CANCEL"); // the guest's game would be lost
    Press("quit");
    // Gives a wrong request time to be sent. Without these steps the check below could pass merely
    // by being early.
    player.Steps(60);
    for (const LocalServer::Request& request : services.friends.Server.Requests())
        EXPECT_NE(request.path, "/sync.facebook");
}

TEST_F(SigningInTest, WhoeverConnectsHisGameToTheSocialNetworkFindsHisFriends)
{
    StartGame();
    StatesUpTo("lobby");
    // No account is linked to the network here, so the page goes on to an address and a code, as
    // with the e-mail.
    TypeCodeOf("ada@example.com", "Facebook");
    Press("CONFIRM");
    Press("quit");
    // The friends are asked for exactly once, after the connection is confirmed. It is the
    // opposite of the cancelled case before, where this request must not appear.
    EXPECT_TRUE(player.Until([&] {
        return std::ranges::count(
                   services.friends.Server.Requests(), "/sync.facebook", &LocalServer::Request::path) == 1;
    }));
    player.Steps(60);
}

TEST_F(OnlineGameTest, HelpCoversTheSettingsUntilTheBackKeyLeadsOutOfIt)
{
    StartGame();
    StatesUpTo("lobby");
    PressInSettings("HELP");
    auto sees = [&](const char* text) {
        return player.Until([&] { return std::ranges::count(player.VisibleTexts(), text) > 0; });
    };
    ASSERT_TRUE(sees("How can we help you?"));
    player.Steps(20);
    Press("search");
    Input::InjectText("shield");
    EXPECT_TRUE(sees("My house is damaged. What now?"));
    // The back key leads out one layer at a time: from the search to the help's first page, then
    // from the help to the settings, whose HELP button is visible again. Capitals matter in the
    // comparison, so the help's own heading can't pass for that button.
    for (const char* left : {"Your town", "HELP"}) {
        Input::InjectKey(Key::Escape, true);
        Input::InjectKey(Key::Escape, false);
        player.Steps(30);
        EXPECT_THAT(player.VisibleTexts(), Contains(testing::HasSubstr(left)));
    }
}

TEST_F(OnlineGameTest, TheLogTellsOfMoneyOfWhichOneSideDoesntKnow)
{
    StartGame();
    StatesUpTo("lobby");
    // Goes back from the newest record and judges by the first line about the money it meets, so
    // an older "True" can't hide a newer "False". The index is lowered before it is used: with 3
    // records it runs through 2, 1 and 0, and with none the loop is skipped.
    auto isTold = [&](std::string_view result) {
        return player.Until([=] {
            for (int32_t i = Log::CountLogs(); i-- > 0;) {
                std::string line = Log::Record(i).Data;
                if (line.find("Money transactions sync") != line.npos)
                    return line.ends_with(result);
            }
            return false;
        });
    };
    EXPECT_TRUE(isTold("True"));
    // Tells the game of 5 coins that the service has added, 10,005 in all. The game's own amount
    // stays behind, so the next comparison has to say "False".
    Profile::InventoryUpdateNotifyMessage message;
    message.CreditDelta = CreditDeltaDto{
        {.InventoryDelta = {
             {.Item = MoneyItemDto{.Amount = 10'005}, .State = InventoryState::Updated, .DeltaValue = 5}}}};
    services.Push(message);
    EXPECT_TRUE(isTold("False"));
    // Adds the same 5 on the game's side. Going to Idle brings the next comparison, which has to
    // find both sides equal again.
    Get<InventoryManager>().AddItem(MoneyItem(), 5);
    Get<GameStateManager>().SwitchToState(GameState::Idle);
    EXPECT_TRUE(isTold("True"));
}
