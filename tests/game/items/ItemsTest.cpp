/*
 * Checks how items are held, owed, converted and credited. InventoryManager keeps the amounts and
 * writes them to StateFile::Inventory, GameItemsManager sits above it and also handles dice and
 * delayed or owed items, and pushed profile messages change both from outside. The fixture starts
 * every test with 30 money, so the expected sums build on that number. Several tests compare the
 * live amount with the stored one, because a change has to reach the storage and not just the
 * memory.
 */
#include "app/kit/ZandorraSegmentationManager.h"
#include "game/BoardFixture.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
#include "sdk/notify/NotifyService.h"

using namespace Game;

namespace {

struct ItemsTest : BoardFixture {
    ItemsTest()
    {
        // SetState replaces the whole inventory, which makes money the first and only item. The
        // sums below count on the 30.
        inventory.SetState({MoneyItemDto{.Amount = 30}});
        Get<GameNotifyManager>().Init();
    }

    int64_t Money() const { return inventory.GetItemAmount(MoneyItem()); }
    int64_t StoredMoney()
    {
        // Reads back what was written, not what the manager holds. It looks at the first item
        // alone, so money must have stayed at the front of the stored list.
        auto stored = Get<GameStorageManager>().Read<StoredInventory>(StateFile::Inventory);
        return stored->Items[0].As<MoneyItemDto>()->Amount;
    }

    // Brings a message from the profile service.
    template <class Message> void Push(const Message& message)
    {
        // The scope of the message type picks the container, and the payload travels as JSON, so a
        // test passes through the same parsing as a received message.
        Get<NotifyService>()
            .GetContainer(Message::Scope)
            ->MESSAGES_RECEIVED.Invoke({{.Type = NotifyType<Message>(), .Payload = Json::Of(message)}});
    }
    void PushItem(InventoryState state, Poly<ItemDto> item)
    {
        Profile::InventoryUpdateNotifyMessage message;
        // The item and its state are all that is filled in; the delta value keeps its default.
        message.CreditDelta = CreditDeltaDto{{.InventoryDelta = {{.Item = std::move(item), .State = state}}}};
        Push(message);
    }

    // The references are bound after BoardFixture is built and before the constructor's body runs,
    // which already uses inventory.
    InventoryManager& inventory = Get<InventoryManager>();
    GameItemsManager& items = Get<GameItemsManager>();
    const Item pack = CardPackItemTemplate{.PackRootKey = "season"};
};

}

TEST_F(ItemsTest, MoneyIsAnAmountAndCardPacksAreThings)
{
    std::vector<std::pair<ItemType, int64_t>> added;
    inventory.ITEM_ADDED.Add(
        &context, [&](const Item& item, int64_t amount) { added.emplace_back(GetItemType(item), amount); });
    // Money is announced once with its whole amount, while two packs are announced as two single
    // things. The stored money becomes 30 + 20 = 50.
    inventory.AddItems({{MoneyItem(), 20}, {pack, 2}});
    EXPECT_THAT(added, testing::ElementsAre(std::pair(ItemType::Money, 20), std::pair(ItemType::CardPack, 1),
                           std::pair(ItemType::CardPack, 1)));
    EXPECT_EQ(StoredMoney(), 50);

    // Without the last argument a removal is all or nothing: 3 of 2 packs fails and leaves both.
    // With true it takes what there is, so 3 of 2 packs and 70 of 50 money both end at zero.
    EXPECT_FALSE(inventory.TryRemoveItem(pack, 3));
    EXPECT_EQ(inventory.GetItemAmount(pack), 2);
    EXPECT_TRUE(inventory.TryRemoveItem(pack, 3, true));
    EXPECT_TRUE(inventory.TryRemoveItem(MoneyItem(), 70, true));
    EXPECT_EQ(inventory.GetItemAmount(pack) + Money(), 0);

    // A zero amount and an item that the inventory doesn't keep, such as dice, are refused with
    // different exceptions. A sum beyond int64_t throws before anything changes, so the single
    // coin is still there.
    EXPECT_THROW(inventory.AddItem(MoneyItem(), 0), std::out_of_range);
    EXPECT_THROW(inventory.AddItem(DiceItem(), 1), std::invalid_argument);
    inventory.AddItem(MoneyItem(), 1);
    EXPECT_THROW(inventory.AddItem(MoneyItem(), std::numeric_limits<int64_t>::max()), std::overflow_error);
    EXPECT_EQ(Money(), 1);
}

TEST_F(ItemsTest, TheServicesInventoryGoesItsOwnWayOnceTheyHaveToldAChange)
{
    // Until the service reports money, its amount follows the local one: 30 + 5 = 35. After the
    // push says 34, another 5 raises only the local amount, to 40.
    inventory.AddItem(MoneyItem(), 5);
    EXPECT_EQ(inventory.GetServerItemAmount(MoneyItem()), 35);
    PushItem(InventoryState::Updated, MoneyItemDto{.Amount = 34});
    inventory.AddItem(MoneyItem(), 5);
    EXPECT_EQ(inventory.GetServerItemAmount(MoneyItem()), 34);
    EXPECT_EQ(Money(), 40);
    PushItem(InventoryState::Deleted, MoneyItemDto());
    EXPECT_EQ(inventory.GetServerItemAmount(MoneyItem()), 0);
}

TEST_F(ItemsTest, OtherPlayersTakeNoMoreThanThereIsAndIsOnItsWay)
{
    auto taken = [](int64_t amount) {
        return DebitDeltaDto{{.InventoryDelta = {{.Item = MoneyItemDto(), .DeltaValue = amount}}}};
    };
    // A debit arrives as a negative delta. It takes 10 of 30, then 500 of 20, which stops at zero
    // instead of going into debt.
    Push(Profile::BankHeistNotifyMessage{.DebitDelta = taken(-10)});
    EXPECT_EQ(StoredMoney(), 20);
    Push(Profile::SpyHuntNotifyMessage{.DebitDelta = taken(-500)});
    EXPECT_EQ(Money(), 0);
    // With nothing in hand the debit reaches for what is owed: 50 - 10 leaves 40, already credited
    // when the message has been handled.
    items.Owe({{MoneyItem(), 50}});
    Push(Profile::BankHeistNotifyMessage{.DebitDelta = taken(-10)});
    EXPECT_EQ(Money(), 40);

    items.Owe({{MoneyItem(), 50}});
    // A direct fine takes only what is in hand: the 40 fall to zero, and the owed 50 arrive whole
    // with PayAll.
    items.AddItem({MoneyItem(), -100}); // a fine in the middle of a throw, whose other cells pay later
    Get<OwedItems>().PayAll();
    EXPECT_EQ(Money(), 50);

    items.Owe({{MoneyItem(), 80}}); // whose window waits for its turn
    // A fine that is itself owed does reach the other debts: 50 in hand + 80 owed - 100 = 30,
    // although the 80 had not been paid when the fine was.
    Get<OwedItems>().Pay(items.Owe({{MoneyItem(), -100}}));
    Get<OwedItems>().PayAll();
    EXPECT_EQ(Money(), 30);
}

TEST_F(ItemsTest, ARewardIsWorthMoreInARicherCity)
{
    ItemDefinitionList income{{IncomeItem(), 2}, {MoneyItem(), 5}, {EmptyItemTemplate(), 1}, {DiceItem(), 3}};
    auto text = [&](int32_t city) { return Board::Joined(items.Convert(income, city)); };
    // Income is multiplied by the factor of the city and joined with the plain money: 2 × 2000 + 5
    // = 4005 in city 1, 2 × 3000 + 5 = 6005 in city 2. The empty item drops out.
    EXPECT_EQ(text(1), "MoneyItemTemplate 4005 DiceItemTemplate 3");
    EXPECT_EQ(text(2), "MoneyItemTemplate 6005 DiceItemTemplate 3");
    EXPECT_EQ(items.Convert(income, 1, false).size(), 3);
    EXPECT_EQ(items.GetMoneyIncomeFactor(), 2000);
}

TEST_F(ItemsTest, WhatIsOnItsWayIsCreditedOnceEvenIfTheGameIsLeft)
{
    int64_t dices = Get<GameDiceProgressManager>().Amount();
    // With a delay of one second the pack counts at once, while the money is still on its way and
    // the inventory says 30.
    items.AddItems({{MoneyItem(), 10}, {pack, 1}, {DiceItem(), 2}}, 1);
    EXPECT_EQ(inventory.GetItemAmount(pack), 1);
    EXPECT_EQ(Money(), 30);
    Get<GameStorageManager>().Restore(); // Starts from the stored state, as after a sudden end.
    Get<GameStorageManager>().Begin();
    EXPECT_EQ(Money(), 40);
    // Longer than the delay, so a second payment of the same 10 would show up here.
    Seconds(2);
    EXPECT_EQ(Money(), 40);
    EXPECT_EQ(StoredMoney(), 40);
    EXPECT_EQ(Get<GameDiceProgressManager>().Amount(), dices + 2);

    // Taking more than there is ends at zero, and an amount of zero is accepted here, although
    // InventoryManager::AddItem throws for it.
    items.AddItem({MoneyItem(), -100});
    items.AddItem({MoneyItem(), 0});
    EXPECT_EQ(Money(), 0);
}

TEST_F(ItemsTest, RewardsAreShownInOrder)
{
    std::string shown;
    for (const Reward& reward :
        items.ToRewards({{ChestItemTemplate(), 1}, {pack, 2}, {DiceItem(), 4}, {MoneyItem(), 5}}))
        shown += reward.Item.ToString() + " ";
    EXPECT_EQ(shown, "MoneyItemTemplate 5 DiceItemTemplate 4 CardPackItemTemplate 2 ChestItemTemplate 1 ");
}

TEST_F(ItemsTest, FiltersKnowWhatThePlayerHas)
{
    // The 30 is the money set by the fixture here; dice and shields are what a new game begins
    // with.
    Json filters = Json::Parse(R"({"cash":30,"dice":50,"shields":0})");
    EXPECT_TRUE(Get<ZandorraSegmentationManager>().CheckFilters(filters));
}
