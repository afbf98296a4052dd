/*
 * Checks that the game goes on when the game service refuses operations or sends a message in the
 * middle of loading. The refusals and the window queue are set on the local services, the game is
 * started or restarted, and the tests then look at its state, its requests and the player's
 * possessions. A refused operation is answered with the given status until it is allowed again.
 * Errors that the refusals cause have to be announced with ExpectError.
 */
#include "app/states/AppStateManager.h"
#include "clients/board/NotifyMessages.h"
#include "clients/profile/NotifyMessages.h"
#include "features/gifts/GameGiftManager.h"
#include "game/city/GameCityManager.h"
#include "game/items/GameChestManager.h"
#include "game/profile/GameSkinsManager.h"
#include "start/OnlineGameTest.h"
#include "start/RestOnBoard.h"

using namespace Game;

namespace {

// What a service refuses, or tells while the game isn't ready for it, costs the player nothing.
using RefusalsTest = OnlineGameTest;

}

// Gives the player a reason for each operation, then restarts the game once per status with all of
// them refused. Every time it must reach the lobby and come to rest.
TEST_F(RefusalsTest, NothingThatTheGameAsksForByItselfKeepsThePlayerOut)
{
    constexpr const char* operations[] = {"Gift/collect", "Gift/history", "Reward/take",
        "Booster/activate/event", "Booster/activate/item", "Challenge/activate", "Match/bank/heist/reserve",
        "Match/spy/hunt/reserve", "Calendar/daily/reward", "Collection/cards/pack/open",
        "Collection/cards/pack/intro", "Chest/open", "Purchase/list", "Referrals/state"};
    // These windows come at login, so each restart opens them again and with them the operations
    // behind them.
    services.configs.WindowQueue = R"({"Groups": [{"Triggers": [{"Trigger": "Login"}], "Windows": [
        {"Window": "AlbumIntroWindow"}, {"Window": "AlbumOpenCardsPackWindow"}, {"Window": "CalendarWindow"},
        {"Window": "GiftLetterWindow", "Limit": 10}, {"Window": "OpenChestRewardWindow"}]}]})";
    services.configs.RetryLimit = 0;
    StartGame();
    StatesUpTo("lobby");
    player.Steps(100);
    ExpectError("response code");
    Get<ProfileServer>().CheatAddExperience(5000); // he knows all features
    for (const Item& item : std::initializer_list<Item>{BoosterItemTemplate{.BoosterKey = "free_rolls"},
             ChestItemTemplate{.ChestKey = "gold"}, CardPackItemTemplate{.PackRootKey = "season_epic"}})
        Give(item);
    Get<GameChestManager>().OpenChest(ChestItemTemplate{.ChestKey = "wood"}); // which brings a letter
    player.Steps(60);
    for (int32_t status : {400, 401, 404, 409, 422, 429, 500, 0}) {
        for (const char* operation : operations)
            services.game.Refuse(operation, status);
        services.game.BeginEvents();
        // The list of requests grows through all rounds. Only those after this count belong to the
        // restart that follows.
        size_t before = services.game.server.Requests().size();
        Get<AppStateManager>().SwitchToState(AppState::Restart);
        EXPECT_EQ(StatesUpTo("lobby"), anew) << status;
        RestOnBoard(hurried);
        ASSERT_EQ(Get<AppStateManager>().Current(), AppState::Lobby) << status;

        std::set<std::string> asked;
        auto requests = services.game.server.Requests();
        // Keeps the part between the version and the query: "/v1/Gift/collect?id=1" becomes
        // "Gift/collect", the form used in the list above.
        for (const auto& request : std::span(requests).subspan(before))
            asked.insert(Split(Split(request.path, "/v1/").back(), "?")[0]);
        // A refusal proves something only if the operation was really asked for, so one that is
        // missing fails the round.
        for (const char* operation : operations)
            EXPECT_TRUE(asked.contains(operation)) << operation;
    }

    // With everything allowed, one more game and one throw must leave the money of the game equal
    // to that of the server. Any difference that the refusals had left behind would show here.
    for (const char* operation : operations)
        services.game.Allow(operation);
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    EXPECT_EQ(StatesUpTo("lobby"), anew);
    RestOnBoard(hurried);
    ASSERT_TRUE(player.Press("ROLL"));
    RestOnBoard(hurried);
    auto& inventory = Get<InventoryManager>();
    EXPECT_EQ(inventory.GetItemAmount(MoneyItem()), inventory.GetServerItemAmount(MoneyItem()));
}

// The three refusals are met by collecting the letter and choosing a skin. The game must stay in
// the lobby, the letter must be gone and the chosen skin must remain chosen, although the service
// accepted none of it.
TEST_F(RefusalsTest, ALetterOrATokenIsNoReasonToEndTheGame)
{
    services.configs.WindowQueue =
        R"({"Groups": [{"Triggers": [{"Trigger": "Login"}], "Windows": [{"Window": "GiftLetterWindow"}]}]})";
    services.game.Refuse("Gift/collect", 400);
    services.game.Refuse("Skins/collect", 409);
    services.game.Refuse("Skins/select", 404);
    for (const char* refused : {"Gift/collect", "Skins/collect", "Skins/select"})
        ExpectError(refused);

    StartGame();
    StatesUpTo("lobby");
    Press("COLLECT");
    Get<GameSkinsManager>().Choose(1);
    player.Steps(200);
    EXPECT_EQ(Get<AppStateManager>().Current(), AppState::Lobby);
    EXPECT_TRUE(Get<GameGiftManager>().GetAvailableGifts().empty());
    EXPECT_EQ(Get<GameSkinsManager>().Chosen(), 1);
}

TEST_F(RefusalsTest, AnAttackDuringTheLoadingHurts)
{
    StartGame();
    StatesUpTo("lobby");
    player.Steps(200);
    Give(MoneyItem(), 1'000'000);
    // The attack needs something to hit, so the item is built first, and the steps after it give
    // the service time to hear of it before the restart.
    ASSERT_TRUE(Get<GameCityManager>().TryUpgradeCityItem("Tarvono_1"));
    player.Steps(100);
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    // Stops the loading halfway. The message has to arrive here, before the lobby is there to take
    // it, and its damage must still be seen once the game is ready.
    StatesUpTo("connectServices");
    Profile::ShutDownNotifyMessage attack;
    attack.CityIndex = 1;
    attack.ItemKey = "Tarvono_1";
    services.Push(attack);
    StatesUpTo("lobby");
    player.Steps(100);
    EXPECT_TRUE(Get<GameCityManager>().GetCityItemsInfoList().at(0).NeedToFix);
}
