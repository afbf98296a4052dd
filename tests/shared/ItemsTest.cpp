#include "shared/Items.h"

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
    EXPECT_TRUE(Match(Income("a"), Income("b")));
    EXPECT_FALSE(Match(Item(), EmptyItemTemplate()));
    EXPECT_FALSE(
        Match(ResourceItemTemplate{.ResourceType = ResourceType::HardCurrency}, ResourceItemTemplate()));
}

TEST(Items, MergeWhatIsEqual)
{
    ItemDefinitionList items = {{MoneyItem(), 10}, {Booster("a"), 1}, {Income("x"), 3}, {MoneyItem(), 5},
        {Booster("a"), 1}, {Income("y"), 4}, {Income("x"), 1}};
    EXPECT_EQ(ItemsHelper::MergeItems(items), (ItemDefinitionList{{MoneyItem(), 15}, {Booster("a"), 1},
                                                  {Income("x"), 4}, {Booster("a"), 1}, {Income("y"), 4}}));
}

TEST(Items, AddOnlyKindsThatAreThere)
{
    ItemDefinitionList extra = {{MoneyItem(), 100}, {DiceItem(), 2}};
    ItemDefinitionList income = {{Income("x"), 1}};
    ItemsHelper::AddItemsIfTemplateExist(income, extra);
    EXPECT_EQ(income, (ItemDefinitionList{{Income("x"), 1}, {MoneyItem(), 100}}));

    ItemDefinitionList dice = {{DiceItem(), 1}};
    ItemsHelper::AddItemsIfTemplateExist(dice, extra);
    EXPECT_EQ(dice, (ItemDefinitionList{{DiceItem(), 1}, {DiceItem(), 2}}));
}

TEST(Items, DivideTowardZero)
{
    ItemDefinitionList items = {{MoneyItem(), 7}, {MoneyItem(), -7}};
    EXPECT_EQ(ItemsHelper::DivideItems(items, 2), (ItemDefinitionList{{MoneyItem(), 3}, {MoneyItem(), -3}}));
    EXPECT_EQ(ItemsHelper::DivideItems(items, 0), (ItemDefinitionList{{MoneyItem(), 0}, {MoneyItem(), 0}}));
}

TEST(Items, TravelWithTheirKind)
{
    std::string text = R"({"Template":{"$type":"CardPackItemTemplate","PackRootKey":"gold"},"Amount":2})";
    auto item = FromJson<ItemDefinition>(text);
    EXPECT_EQ(item.Template.As<CardPackItemTemplate>()->PackRootKey, "gold");
    EXPECT_EQ(ToJson(item), text);
    EXPECT_EQ(item.ToString(), "CardPackItemTemplate 2");
}
