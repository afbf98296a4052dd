#include "game/shop/ZandorraIapManager.h"
#include "start/KilledGame.h"
#include "start/OnlineGameTest.h"

using namespace Game;
using testing::Contains;
using testing::Not;

namespace {

constexpr const char* queue = R"({"Groups": [
    {"Triggers": [{"Trigger": "Login"}], "Windows": [
        {"Window": "OfferStarterSpecialPackPopup", "OfferPlacement": "MainScreen", "Limit": 1}]},
    {"Triggers": [{"Trigger": "NoDice"}], "Windows": [
        {"Window": "OfferNoDiceNoMoneyWindow", "OfferPlacement": "noDice"},
        {"Window": "ShopWindow", "AddIfQueueIsEmpty": true}]}]})";

struct OfferWindowsTest : KilledGame {
    OfferWindowsTest() : KilledGame({.queue = queue}) {}

    // Pays, collects, and is back at the board.
    int64_t Buy(std::string_view price)
    {
        int64_t before = Dices();
        for (std::string_view button : {price, std::string_view("BUY"), std::string_view("COLLECT")})
            EXPECT_TRUE(player->Until([&] { return player->Press(button); })) << button;
        Rest();
        GetRunning<OwedItems>().PayAll();
        return Dices() - before;
    }

    void RunOutOfDice()
    {
        GetRunning<GameDiceProgressManager>().AddDices(-Dices());
        EXPECT_TRUE(player->Until([&] { return player->Press("ROLL"); }));
        player->Steps(60);
        EXPECT_THAT(player->VisibleTexts(), Contains(testing::AnyOf("Out of dice!", "Need more dice?")));
    }
};

}

TEST_F(OfferWindowsTest, ThePlayerBuysWhatComesToHim)
{
    EXPECT_THAT(player->VisibleTexts(), Contains("Starter pack"));
    EXPECT_EQ(Buy("$0.99"), 200);
    for (const OfferItemInfo& offer : GetRunning<ZandorraIapManager>().GetOffers(OfferPlacement::MainScreen))
        EXPECT_NE(offer.Key(), "starter");

    // Who has paid before may choose how many he wants, once a day.
    RunOutOfDice();
    EXPECT_EQ(Buy("$7.99"), 1500);
    RunOutOfDice();
    EXPECT_THAT(player->VisibleTexts(), Not(Contains("$7.99")));
    EXPECT_EQ(Buy("$0.99"), 150);
}

TEST_F(OnlineGameTest, WhoLeavesTheDiceGetsAnotherOffer)
{
    services.configs.WindowQueue = R"({"Groups": [{"Triggers": [{"Trigger": "NoDice"}], "Windows": [
        {"Window": "OfferNoDiceNoMoneyWindow", "OfferPlacement": "noDice"}]}]})";
    StartGame();
    StatesUpTo("lobby");
    auto hasSpecialOffer = [&] {
        auto offers = Get<ZandorraIapManager>().GetOffers(OfferPlacement::MainScreen);
        return std::ranges::count(offers, "special", &OfferItemInfo::Key) > 0;
    };
    EXPECT_TRUE(player.Until([&] { return Get<GameStateManager>().Current() == GameState::Idle; }));
    Get<GameDiceProgressManager>().AddDices(-50);
    Press("ROLL");
    EXPECT_TRUE(player.Until([&] { return std::ranges::count(player.VisibleTexts(), "Out of dice!") > 0; }));
    EXPECT_FALSE(hasSpecialOffer());
    Press("close");
    EXPECT_TRUE(hasSpecialOffer());
}
