#include "engine/services/DeviceCard.h"
#include "sdk/shop/SampleShop.h"
#include "start/KilledGame.h"

#include <random>

using namespace Game;

namespace {

constexpr const char* queue = R"({"Groups": [
    {"Triggers": [{"Trigger": "Login"}], "Windows": [{"Window": "ShopPurchaseResultPopup"}]}]})";

struct PurchasesTest : KilledGame {
    PurchasesTest() : KilledGame({.queue = queue}) {}

    // As the shop remembers it.
    int64_t DicesSold()
    {
        int64_t sold = 0;
        for (const SampleOrder& order : GetRunning<SampleShop>().Data.Orders) {
            for (const Entity& entity : order.entities)
                sold += order.IsCompletedOrApproved() ? entity.count : 0;
        }
        return sold;
    }

    void Press(std::string_view button)
    {
        EXPECT_TRUE(player->Until([&] { return player->Press(button); })) << button;
    }
};

}

TEST_F(PurchasesTest, WhateverWasSoldArrivesOnceWheneverTheGameEnds)
{
    const int64_t before = Dices();
    std::minstd_rand chance(1);
    int64_t purchases = 0;
    for (int32_t life = 0; life < 25; ++life) {
        Press("addMoney");
        Press(life % 5 == 0 ? "FREE" : "2.99\u00a0USD");
        if (life % 5 != 0)
            Press("BUY");
        player->Steps(int32_t(chance() % 40));
        if (chance() % 2)
            player->Press("COLLECT");
        Kill(4 * 3600);
        Rest();
        GetRunning<ItemCredits>().PayAll(); // what is still flying
        purchases += DicesSold() > 0;
        ASSERT_EQ(Dices(), before + DicesSold()) << life;
    }
    EXPECT_GT(purchases, 20);
}

TEST_F(PurchasesTest, ThePhonesQuestionOutlastsALongPause)
{
    const int64_t before = Dices();
    Press("addMoney");
    Press("2.99\u00a0USD");
    player->Until(IsDeviceAsking);
    App::InjectPause(true);
    runtime->Step(300);
    App::InjectPause(false);
    player->Steps(120); // the game has begun anew
    Press("BUY");
    player->Steps(40);
    Kill(0);
    Rest();
    GetRunning<ItemCredits>().PayAll();
    EXPECT_GT(DicesSold(), 0);
    EXPECT_EQ(Dices(), before + DicesSold());
}
