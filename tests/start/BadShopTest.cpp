/*
 * Buys dice and watches advertisements while the shop and the game's service fail, kills the game
 * in between, and checks that the next life credits each payment once. Arrive opens every life: it
 * waits for the lobby, subscribes to the new game's errors and rests. The expected amounts are
 * kept in the test, outside the game, so they outlive Kill.
 */
#include "ExpectError.h"
#include "app/states/AppStateManager.h"
#include "engine/services/Ads.h"
#include "game/shop/EndlessOfferWindow.h"
#include "game/shop/OfferFamilies.h"
#include "server/RpcManager.h"
#include "services/LocalServices.h"
#include "start/CountDices.h"
#include "start/KilledGame.h"

#include <random>

using namespace Game;

namespace {

// The shop and the game's services, which outlive the game.
struct Town {
    Town()
    {
        services.configs.WindowQueue =
            R"({"Groups": [{"Triggers": [{"Trigger": "Login"}], "Windows": [{"Window": "ShopPurchaseResultPopup"}]}]})";
    }

    LocalServices services;
};

// Town has to stand before KilledGame: bases are built in this order, and KilledGame's constructor
// is given the settings of services that must already exist. They are also destroyed last.
struct BadShopTest : Town, KilledGame {
    BadShopTest() : KilledGame({.services = ToJson(services.Settings())}) {}

    int64_t DicesSold() { return CountDices(services.shop.Orders()); }

    void Arrive()
    {
        EXPECT_TRUE(
            player->Until([] { return GetRunning<AppStateManager>().Current() == AppState::Lobby; }, 60));
        // Has to be added in each life, since the subscription is bound to the context of the
        // running game. The counter cuts goes on, so the error is announced once.
        GetRunning<RpcManager>().SHOW_ERROR.Add(&GetRunning<IContext>(), [this](RpcNetworkState) {
            if (++cuts == 1)
                ExpectError("response code: ");
        });
        Rest();
    }

    void Press(std::string_view button)
    {
        EXPECT_TRUE(player->Until([&] { return player->Press(button); })) << button;
    }

    int32_t cuts = 0;
};

}

// The game ends as soon as the player has seen one.
TEST_F(BadShopTest, AnAdvertisementIsPaidOnce)
{
    Arrive();
    int64_t expected = Money();
    // One advertisement, then the end of the game. Unless isHeard, the service is told to stay
    // silent at the moment the advertisement closes, and the next life must still show the 10'000.
    auto watch = [&](bool isHeard) {
        bool isSeen = false;
        Ads::Rewarded().HIDDEN.Add(&GetRunning<IContext>(), [&](const AdInfo&) {
            isSeen = true;
            if (!isHeard)
                services.game.server.Answer({.fault = LocalServer::Reply::KeepsSilent});
        });
        Press("📺 WATCH");
        EXPECT_TRUE(player->Until([&] { return isSeen; }));
        Kill();
        Arrive();
        expected += 10'000;
        EXPECT_EQ(Money(), expected);
    };
    Press("addMoney");
    player->Steps(60);
    watch(false);

    auto getChain = [] { return *GetRunning<OfferFamilies>().GetChain("cinema"); };
    GetRunning<WindowsManager>().Open(EndlessOfferWindowData{.ChainInfo = getChain()});
    Press("FREE");
    player->Steps(200);
    expected += 4000;
    watch(true);
    // Two steps of the chain are done, the free one worth 4000 and the advertisement, and the kill
    // mustn't have undone them.
    EXPECT_EQ(getChain().Current()->Position, 2);
}

// The game ends after each purchase, somewhere between the payment and the last flying dice.
TEST_F(BadShopTest, WhatWasPaidIsCreditedOnceWhateverGetsLost)
{
    ExpectError("[IAP]");
    Arrive();
    const int64_t before = Dices();
    static uint32_t journey = 0; // each repetition is another one
    std::minstd_rand chance(++journey);
    int64_t paid = 0;
    for (int32_t life = 0; life < 9; ++life) {
        using Reply = LocalServer::Reply;
        // Lives 0 to 3 hang up, cut off, come late and have no such fault; then it starts over.
        // Lives 3 and 7 get a status 500 instead.
        Reply::Fault fault =
            std::array{Reply::HangsUp, Reply::CutsOff, Reply::ComesLate, Reply::None}[life % 4];
        services.shop.GoodAnswers = int32_t(chance() % 3);
        services.shop.NextFault = fault;
        if (fault == Reply::None)
            services.shop.Server.Answer({.status = 500});
        // Gives 50 percent in odd lives and 0 in even ones, so the shop's faults are met with and
        // without trouble at the game's service.
        services.game.Disturb(life % 2 * 50, chance());
        Press("addMoney");
        Press("$2.99");
        // Counts 350 dice only if BUY could be pressed, as trouble may keep the purchase from
        // getting that far.
        paid += player->Until([&] { return player->Press("BUY"); }, 2) ? 350 : 0;
        player->Steps(int32_t(5 + chance() % 200));
        // NextFault being None again shows that the shop has used the fault, so there is a late
        // answer to let go.
        if (fault == Reply::ComesLate && services.shop.NextFault == Reply::None)
            services.shop.Server.Release();
        player->Press("COLLECT");
        // An unused fault mustn't spill over into the next start.
        services.shop.NextFault = Reply::None;
        services.game.Disturb(0); // a start asks for a lot at once

        Kill();
        Arrive();
        EXPECT_TRUE(player->Until([&] {
            GetRunning<OwedItems>().PayAll(); // what is still flying
            return Dices() == before + paid;
        })) << life
            << ": " << Dices() - before << " of " << paid;
        EXPECT_EQ(DicesSold(), paid);
    }
    // Without a single purchase the comparisons above would hold trivially.
    EXPECT_GT(paid, 0);
}
