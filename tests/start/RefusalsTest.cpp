#include "app/states/AppStateManager.h"
#include "clients/board/NotifyMessages.h"
#include "clients/profile/NotifyMessages.h"
#include "features/gifts/GameGiftManager.h"
#include "game/city/GameCityManager.h"
#include "game/profile/GameSkinsManager.h"
#include "start/OnlineGameTest.h"

using namespace Game;

// What a service refuses, or tells while the game isn't ready for it, costs the player nothing.
using RefusalsTest = OnlineGameTest;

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
    ASSERT_TRUE(Get<GameCityManager>().TryUpgradeCityItem("Tarvono_1"));
    player.Steps(100);
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    StatesUpTo("connectServices");
    Profile::ShutDownNotifyMessage attack;
    attack.CityIndex = 1;
    attack.ItemKey = "Tarvono_1";
    services.Push(attack);
    StatesUpTo("lobby");
    player.Steps(100);
    EXPECT_TRUE(Get<GameCityManager>().GetCityItemsInfoList().at(0).NeedToFix);
}
