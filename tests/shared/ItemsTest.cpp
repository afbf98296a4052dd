/*
 * Checks how items are compared, merged, scaled, written as JSON and used as map keys. Two
 * questions are kept apart: Match asks whether items are of the same kind, EqualsParameters
 * whether they are qualified alike. Merging depends on both, and on whether an item has to stand
 * alone.
 */
#include "shared/InventoryItem.h"

#include <gmock/gmock.h>

using namespace Shared;

static Item Booster(const char* key)
{
    return BoosterItemTemplate{.BoosterKey = key};
}

static Item Income(const char* key)
{
    return IncomeItemTemplate{.IncomeKey = key};
}

TEST(Items, MatchByTypeAndKey)
{
    EXPECT_TRUE(Match(Booster("a"), Booster("a")));
    EXPECT_FALSE(Match(Booster("a"), Booster("b")));
    EXPECT_FALSE(Match(MoneyItem(), DiceItem()));
    // The key of an income only qualifies it, while the key of a booster is part of what it is.
    EXPECT_TRUE(Match(Income("a"), Income("b")));
    EXPECT_FALSE(Match(Item(), EmptyItemTemplate()));
    EXPECT_FALSE(
        Match(ResourceItemTemplate{.ResourceType = ResourceType::HardCurrency}, ResourceItemTemplate()));
}

TEST(Items, MergeWhatIsEqual)
{
    ItemDefinitionList items = {{MoneyItem(), 10}, {Booster("a"), 1}, {Income("x"), 3}, {MoneyItem(), 5},
        {Booster("a"), 1}, {Income("y"), 4}, {Income("x"), 1}};
    // Sums stay at the place of the first entry: money is 10 + 5 and income "x" is 3 + 1. Income
    // "y" differs in its parameters, and boosters stay separate even with equal keys.
    EXPECT_EQ(ItemsHelper::MergeItems(items), (ItemDefinitionList{{MoneyItem(), 15}, {Booster("a"), 1},
                                                  {Income("x"), 4}, {Booster("a"), 1}, {Income("y"), 4}}));
}

TEST(Items, AddOnlyKindsThatAreThere)
{
    ItemDefinitionList extra = {{MoneyItem(), 100}, {DiceItem(), 2}};
    ItemDefinitionList income = {{Income("x"), 1}};
    ItemsHelper::AddItemsIfTemplateExist(income, extra);
    // An income entry lets money in, but not dice. Added items are appended and not merged, as the
    // two dice entries below show.
    EXPECT_EQ(income, (ItemDefinitionList{{Income("x"), 1}, {MoneyItem(), 100}}));

    ItemDefinitionList dice = {{DiceItem(), 1}};
    ItemsHelper::AddItemsIfTemplateExist(dice, extra);
    EXPECT_EQ(dice, (ItemDefinitionList{{DiceItem(), 1}, {DiceItem(), 2}}));
}

TEST(Items, DivideTowardZero)
{
    ItemDefinitionList items = {{MoneyItem(), 7}, {MoneyItem(), -7}};
    EXPECT_EQ(ItemsHelper::DivideItems(items, 2), (ItemDefinitionList{{MoneyItem(), 3}, {MoneyItem(), -3}}));
    // A divisor of zero yields zero amounts instead of failing.
    EXPECT_EQ(ItemsHelper::DivideItems(items, 0), (ItemDefinitionList{{MoneyItem(), 0}, {MoneyItem(), 0}}));
}

TEST(Items, TravelWithTheirKind)
{
    // The text has no IsPaidPack, and writing the item back must not add it, or the comparison
    // fails.
    std::string text = R"({"Template":{"$type":"CardPackItemTemplate","PackRootKey":"gold"},"Amount":2})";
    auto item = FromJson<ItemDefinition>(text);
    EXPECT_EQ(item.Template.As<CardPackItemTemplate>()->PackRootKey, "gold");
    EXPECT_EQ(ToJson(item), text);
    EXPECT_EQ(item.ToString(), "CardPackItemTemplate 2");
}

TEST(Items, AreFoundInMaps)
{
    // The hash has to agree with the matcher: items that match must hash alike, or the map would
    // hold them twice. Six items of four kinds go in.
    std::unordered_map<Item, int64_t, ItemHash, ItemMatch> amounts;
    for (const Item& item : {Booster("a"), MoneyItem(), Booster("b"), Booster("a"), DiceItem(), MoneyItem()})
        ++amounts[item];
    EXPECT_EQ(amounts.size(), 4u);
    EXPECT_EQ(amounts[Booster("a")], 2);
    EXPECT_EQ(ToJson(ItemDefinition(Booster("a"), 1).GetAttributes()), R"({"BoosterKey":"a"})");
    EXPECT_TRUE(ItemDefinition().GetAttributes().empty());

    EXPECT_TRUE(IsStandalone(Booster("a")));
    EXPECT_FALSE(IsStandalone(MoneyItem()));
}

TEST(Items, MayBeQualifiedDifferently)
{
    EXPECT_TRUE(EqualsParameters(Income("a"), Income("a")));
    EXPECT_FALSE(EqualsParameters(Income("a"), IncomeItem()));
    EXPECT_TRUE(EqualsParameters(Booster("a"), Booster("b"))); // their keys make them different items
    EXPECT_FALSE(EqualsParameters(MoneyItem(), DiceItem()));
    // An empty item cannot be compared and throws, whereas two different kinds are merely unequal.
    EXPECT_THROW(EqualsParameters(MoneyItem(), {}), std::invalid_argument);
}
