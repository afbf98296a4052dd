/*
 * Plays a cup game that is paid for with tokens, partly through its manager and partly by pressing
 * buttons in its windows, and checks where prizes and leftover tokens end up. A prize that is won
 * stays in OwedItems until a test pays it or a window hands it over, so the token count moves only
 * after one of these. Time passes only when a test asks for it, in seconds for animations or in
 * twelve hours to cross midnight. Settings are edited as text, after which the event's state is
 * set again.
 */
#include "features/FeatureFixture.h"
#include "features/thimbles/GameThimblesManager.h"
#include "game/EditSettings.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/RewardWindow.h"
#include "server/states/GameStorageManager.h"
#include "ui/core/UILinkStorageManager.h"

using namespace Game;

namespace {

struct ThimblesTest : FeatureFixture {
    // The state is set again from the cups it already holds, so a test can edit the settings
    // halfway without losing its progress. Thimbles alone is carried over; other fields of the
    // state fall back to their defaults.
    void EditEvent(std::string_view sought, std::string_view replacement)
    {
        EditSettings(Get<GameSettingsManager>(), "ThimbleEventScope", sought, replacement);
        cups.SetState(Profile::ThimblesState{.Thimbles = cups.GetThimbles()});
    }

    int64_t Tokens() { return Get<InventoryManager>().GetItemAmount(token); }

    GameThimblesManager& cups = Get<GameThimblesManager>();
    const Item token = EventResourceItemTemplate{.ResourceKey = "thimble-token"};
};

}

TEST_F(ThimblesTest, TheFirstTokensLastForThreeFloors)
{
    auto first = cups.Play("cups");
    EXPECT_GT(first->PlayResult.Reward.Points, 0);
    // Counts games that took place. The first was played above, so counting starts at 1 and the
    // call that finally returns nothing is not counted.
    int32_t plays = 1;
    // Debts are paid after each game because tokens that were won can buy another game only once
    // they are in the inventory.
    for (; cups.Play("cups"); ++plays)
        Get<OwedItems>().PayAll();
    EXPECT_EQ(plays, 19);
    EXPECT_EQ(cups.GetThimbles()[0].StageIndex, 3);
    EXPECT_EQ(Tokens(), 0);
}

// The game that midnight interrupts has cost no token, because no cup was picked yet. Those just bought are
// traded, too, but another prize stays owed until its window hands it over.
TEST_F(ThimblesTest, WhatIsLeftAtMidnightIsTradedBeforeTheNextGameBegins)
{
    cups.OpenWindow("cups");
    EXPECT_TRUE(player.Until([&] { return player.Press("PLAY"); }));
    Seconds(2);
    // Owed while a game is open: the tokens are to be traded along with the rest, the dice are to
    // stay owed.
    Get<GameItemsManager>().Owe({{token, 5}, {DiceItem(), 3}});
    runtime.Step(12 * 3600);
    EXPECT_FALSE(cups.Play("cups"));
    Seconds(2);
    EXPECT_EQ(Tokens(), 10);
    // Each press is retried until the button is there, because the second window follows the first
    // after some delay. The dice are owed even after both windows have closed.
    for (const char* button : {"OK", "COLLECT"})
        EXPECT_TRUE(player.Until([&] { return player.Press(button); })) << button;
    EXPECT_TRUE(player.Until([&] { return Get<WindowsManager>().TotalOpened() == 0; }));
    Seconds(2);
    EXPECT_EQ(Get<InventoryManager>().GetItemAmount(MoneyItem()), 40'000);
    EXPECT_EQ(Get<OwedItems>().CountOwed(DiceItem()), 3);
    ASSERT_EQ(cups.GetThimbles().Count(), 1);
    EXPECT_EQ(cups.GetThimbles()[0].PlaysCount, 0);
    // The same 10 as before the buttons were pressed, so collecting the trade leaves the tokens of
    // the next game alone.
    EXPECT_EQ(Tokens(), 10);
}

TEST_F(ThimblesTest, CountersAreThereAsLongAsAPrizeFliesToThem)
{
    auto& links = Get<UILinkStorageManager>();
    // One icon stands for all counters. It is dereferenced unchecked, so it has to be linked even
    // while it is hidden.
    auto hasCounters = [&] { return links.GetComponent(UILinkKey::ShopHudMoneyIcon)->IsActiveAndEnabled(); };
    // Looks ahead at the rewards of the next game and stops when the first of them is an item,
    // which is what flies to a counter.
    while (!cups.GetPlayRewards("cups")[0].Item)
        cups.Play("cups");
    // Settles what the loop has won, so that a counter shown later can only be due to the prize of
    // the game in the window.
    Get<OwedItems>().PayAll();
    cups.OpenWindow("cups");
    ASSERT_TRUE(player.Until([&] { return player.Press("PLAY"); }));
    Seconds(6);
    EXPECT_FALSE(hasCounters());
    // A cup is picked by its place on the screen rather than by a caption, so its UI position is
    // converted to screen coordinates first.
    auto cup = links.GetComponent(UILinkKey::ThimblesEvent_Thimble_1);
    player.Tap(UiToScreen(cup->GetTransform()->Position()));
    EXPECT_TRUE(player.Until(hasCounters));
    Seconds(5);
    EXPECT_FALSE(hasCounters());
    EXPECT_TRUE(Get<OwedItems>().IsSettled());
}

TEST_F(ThimblesTest, TokensCanOnlyBeWonWhileTheirEventIsOn)
{
    auto& items = Get<GameItemsManager>();
    const ItemDefinition container(EventContainerItemTemplate{.ContainerKey = "cups_tokens"}, 2);
    // The same two containers turn into 3 tokens while the event is on and into 2,000 money after
    // its state has been cleared.
    EXPECT_EQ(items.Convert({container}), ItemDefinitionList({{token, 3}}));
    cups.SetState(nullptr);
    EXPECT_EQ(items.Convert({container}), ItemDefinitionList({{MoneyItem(), 2'000}}));
    Get<InventoryManager>().AddItem(token, 5);
    EXPECT_EQ(Tokens(), 10);
    // Without the event tokens can still be held, but they no longer buy a game and count as
    // something to exchange.
    EXPECT_TRUE(cups.CanExchange("thimble-token"));
    EXPECT_FALSE(cups.Play("cups"));
}

TEST_F(ThimblesTest, TheFairPaysMoneyInPlaceOfTokensWhenTheirGameIsOver)
{
    auto& fair = Get<GameCheckPointsManager>();
    // Works on a copy, because the changed state has to go through SetState. That must happen
    // before Begin, which brings up the texts read below.
    Profile::CheckPointsState state = *fair.GetState();
    state.ProgressCounter = 12;
    fair.SetState(state);
    Get<GameStorageManager>().Begin();
    EXPECT_THAT(player.VisibleTexts(), testing::Contains("4,000"));
    runtime.Step(12 * 3600);
    Seconds(1);
    // The money shown rises from 4,000 to 6,000 once midnight has ended the game in which the
    // tokens could be spent.
    EXPECT_THAT(player.VisibleTexts(), testing::Contains("6,000"));
}

TEST_F(ThimblesTest, ALargePrizeComesInAChestThatOpensWhenItIsCollected)
{
    Get<AppStateManager>().SwitchToState(AppState::OfflineGame); // in which chests open
    EditEvent(R"("ChestMinAmount": 3)", R"("ChestMinAmount": 2)");
    std::vector<Rewards> floors;
    // A game reports Floors only when it completes one. Just the ordinary winnings are paid here,
    // which keeps the games going, while the prizes of the two floors are held back for the checks
    // below.
    while (floors.size() < 2) {
        auto played = cups.Play("cups");
        ASSERT_TRUE(played);
        Get<OwedItems>().Pay(played->Won);
        if (!played->Floors.empty())
            floors.push_back(played->Floors);
    }
    EXPECT_EQ(floors[0][0].Item, ItemDefinition(token, 2));
    ASSERT_EQ(floors[1].size(), 1u);
    // The first floor gives its tokens as they are. The second gives a single item of type Client
    // instead of its contents, and that is the chest.
    EXPECT_EQ(GetItemType(floors[1][0].Item.Template), ItemType::Client);

    Get<OwedItems>().Pay(floors[0]);
    // Taken after the first floor has been paid, so the 3 tokens gained by the end can only come
    // out of the chest.
    int64_t tokens = Tokens();
    Get<WindowsManager>().Open(RewardVariationsPopupData{.Items = floors[1]});
    // Two windows have to be collected, one for the chest and one for what was in it. The count is
    // checked before each press, so nothing may be paid while the second window is still waiting.
    for (int32_t window = 0; window < 2; ++window) {
        EXPECT_EQ(Tokens(), tokens);
        EXPECT_TRUE(player.Until([&] { return player.Press("COLLECT"); }));
        Seconds(2);
    }
    EXPECT_TRUE(player.Until([&] { return Get<OwedItems>().IsSettled(); }));
    EXPECT_EQ(Tokens(), tokens + 3);

    // A minimum of 0 turns chests off; it does not make every prize large enough for one.
    EditEvent(R"("ChestMinAmount": 2)", R"("ChestMinAmount": 0)");
    auto info = cups.GetInfo("cups");
    EXPECT_FALSE(info->IsChest(info->GetMainReward()));
}

TEST_F(ThimblesTest, TheWindowShowsTheCurrencyOfItsEvent)
{
    EditEvent(R"("CurrencyIcon": "thimble-token")", R"("CurrencyIcon": "icon_star")");
    cups.OpenWindow("cups");
    auto& links = Get<UILinkStorageManager>();
    // The window is not there at once after OpenWindow, so the test waits until its icon has been
    // linked.
    ASSERT_TRUE(player.Until([&] { return bool(links.GetComponent(UILinkKey::ThimblesEvent_Tokens)); }));
    EXPECT_EQ(links.GetComponent<Image>(UILinkKey::ThimblesEvent_Tokens)->GetSprite(),
        Assets::Load<Sprite>("icon_star"));
}
