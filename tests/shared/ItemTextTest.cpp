/*
 * Checks how a text id and an amount become an item definition. The id is split at double
 * underscores into a kind and its parameters, and an id that yields no complete item throws.
 */
#include "shared/ItemText.h"

#include <gtest/gtest.h>

using namespace Shared;

TEST(ItemText, NamesAnItem)
{
    struct Case {
        const char* id;
        Item item;
    };
    // Empty parts are skipped and surplus ones ignored. A third underscore belongs to the key
    // after it, hence "_a".
    for (const Case& test : std::initializer_list<Case>{
             {"Money", MoneyItem()},
             {"Money__extra", MoneyItem()},
             {"Booster__a_b", BoosterItemTemplate{.BoosterKey = "a_b"}},
             {"Booster___a", BoosterItemTemplate{.BoosterKey = "_a"}},
             {"__Booster__a__", BoosterItemTemplate{.BoosterKey = "a"}},
             {"Chest__a__b", ChestItemTemplate{.ChestKey = "a"}},
             {"Income", IncomeItem()},
             {"Income__city2", IncomeItemTemplate{.IncomeKey = "city2"}},
             {"CardPack__gold", CardPackItemTemplate{.PackRootKey = "gold", .IsPaidPack = false}},
             {"CardPack__gold__TRUE", CardPackItemTemplate{.PackRootKey = "gold", .IsPaidPack = true}},
             {"CardPack__gold__1", CardPackItemTemplate{.PackRootKey = "gold", .IsPaidPack = true}},
             {"CardPack__gold__yes", CardPackItemTemplate{.PackRootKey = "gold", .IsPaidPack = false}},
         })
        EXPECT_EQ(CreateItemDefinition({.Id = test.id, .Amount = 3}), ItemDefinition(test.item, 3))
            << test.id;
    // Compared as text because matching ignores the key of an income. An amount that is not given
    // counts as 0.
    EXPECT_EQ(ToJson(CreateItemDefinition({.Id = "Income"})), ToJson(ItemDefinition(IncomeItem(), 0)));
}

TEST(ItemText, RefusesWhatNamesNone)
{
    // Kinds are case-sensitive. Boosters and card packs need a key, unlike a bare "Income".
    for (const char* id : {"money", "FortuneWheel", "Booster", "CardPack", "", "____"})
        EXPECT_THROW(CreateItemDefinition({.Id = id}), std::invalid_argument) << id;
}
