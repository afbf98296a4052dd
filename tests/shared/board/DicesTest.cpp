/*
 * Checks how a dice manager refills, spends and picks multipliers, how a community chest fills and
 * cools down, and how board rules are found by key. The dice tests start from ten dice at a fixed
 * second, and Hold replaces the whole state, so one test can go through several unrelated
 * situations. Times are handed in as plain seconds.
 */
#include "shared/board/Dices.h"
#include "shared/board/BoardRulesManager.h"
#include "shared/board/CommunityChest.h"

#include <gmock/gmock.h>

using namespace Shared;
using namespace Shared::Board;

namespace {

constexpr int64_t start = 1'000'000;

DicesMultiplierDto Multiplier(int32_t requirement, int32_t multiplier)
{
    return {.DicesRequirement = requirement, .Multiplier = multiplier};
}

DicesDto Settings()
{
    return {.DefaultDices = 20,
        .Limit = 30,
        .RefillAmount = 6,
        .RefillTime = TimeSpan(0, 1, 0),
        .Multipliers = {
            Multiplier(0, 1), Multiplier(0, 2), Multiplier(0, 3), Multiplier(50, 5), Multiplier(100, 10)}};
}

struct Dices : testing::Test {
    Dices() { Hold(10); }

    void Hold(int64_t amount, int32_t multiplier = 1)
    {
        dices.Init(
            {Settings(), {}}, DicesState{.Amount = amount, .RefillAt = start, .Multiplier = multiplier});
    }

    DicesManager dices;
};

}

TEST_F(Dices, RefillUpToTheLimit)
{
    struct Case {
        int64_t amount, seconds, added, overhead, refillAt;
    };
    // At 6 dice a minute, 150 seconds are two full refills, or 12 dice, and the odd 30 seconds
    // stay due because RefillAt moves by 120 only. From 25 dice just 5 fit below 30, so 7 are
    // overhead and RefillAt jumps to the present. A clock set back changes nothing.
    for (const Case& test : std::initializer_list<Case>{{10, 150, 12, 0, 120}, {25, 150, 5, 7, 150},
             {40, 150, 0, 12, 150}, {10, 59, 0, 0, 0}, {10, -500, 0, 0, 0}}) {
        Hold(test.amount);
        auto refill = dices.UpdateRefillState(start + test.seconds);
        EXPECT_EQ(refill.Added, test.added);
        EXPECT_EQ(refill.Overhead, test.overhead);
        EXPECT_EQ(dices.GetState().Amount, test.amount + test.added);
        EXPECT_EQ(dices.GetState().RefillAt, start + test.refillAt);
    }
}

TEST_F(Dices, BeginToRefillBelowTheLimit)
{
    Hold(30);
    dices.AddDices(-1, start + 5);
    EXPECT_EQ(dices.GetState().RefillAt, start + 5);
    // The count stops at 0, and RefillAt stays because the dice were below the limit already.
    dices.AddDices(-100, start + 9);
    EXPECT_EQ(dices.GetState().RefillAt, start + 5);
    EXPECT_EQ(dices.GetState().Amount, 0);

    // An empty state gets the default of 20 dice, and the first update sets its RefillAt.
    dices.Init({Settings(), {}}, {});
    EXPECT_EQ(dices.GetState().Amount, 20);
    dices.UpdateRefillState(start);
    EXPECT_EQ(dices.GetState().RefillAt, start);
}

TEST_F(Dices, ObeyTheRulesInForce)
{
    // A rule replaces the limit of 30 even with a lower one.
    dices.SetDiceRules({DiceLimitRuleDto{{}, 20}, DiceLimitRuleDto{{}, 15}, DiceRefillRuleDto{{}, 1}});
    EXPECT_EQ(dices.GetLimit(), 20);
    EXPECT_EQ(dices.GetRefillAmount(), 1);
    dices.SetDiceRules({});
    EXPECT_EQ(dices.GetLimit(), 30);
}

TEST_F(Dices, ChooseAMultiplierWithinReach)
{
    Hold(60, 3);
    dices.SetNextMultiplier();
    EXPECT_EQ(dices.GetState().Multiplier, 5);
    EXPECT_TRUE(dices.IsMaxMultiplier());
    dices.SetNextMultiplier();
    EXPECT_EQ(dices.GetState().Multiplier, 1);
    // With 60 dice 10 is out of reach, as it requires 100, so 5 is the highest. SetMultiplier
    // accepts 10 all the same: it asks for a listed value, not for enough dice.
    EXPECT_EQ(dices.ClampMultiplier(), 5);
    EXPECT_TRUE(dices.SetMultiplier(10));
    EXPECT_FALSE(dices.SetMultiplier(4));

    Hold(2);
    // 3 requires 0 dice but is still too much for a stock of 2.
    EXPECT_EQ(dices.ClampMultiplier(), 2);
    Hold(0);
    EXPECT_EQ(dices.ClampMultiplier(), 1);
}

TEST_F(Dices, TakeMultipliersFromABooster)
{
    DicesState state{.Amount = 60};
    dices.Init({Settings(), {DiceMultiplierBooster{{}, {Multiplier(0, 7)}}}}, state);
    EXPECT_EQ(dices.GetState().Multiplier, 7);
    // A booster without a list leaves the usual multipliers in force, while an empty list replaces
    // them and leaves just 1.
    dices.Init({Settings(), {DiceMultiplierBooster()}}, state);
    EXPECT_EQ(dices.GetState().Multiplier, 1);

    dices.Init({Settings(), {DiceMultiplierBooster{{}, List<DicesMultiplierDto>::Empty()}}}, state);
    EXPECT_TRUE(dices.IsMaxMultiplier());
    dices.SetNextMultiplier();
    EXPECT_EQ(dices.GetState().Multiplier, 1);
}

TEST(CommunityChest, FillsAndClosesForAWhile)
{
    CommunityChestManager chest;
    chest.Init({.CooldownTime = TimeSpan(0, 5, 0)});
    chest.AddItems({{MoneyItem(), 1000}}, 2);
    chest.AddItems({{MoneyItem(), 2500}}, 3);
    EXPECT_EQ(chest.GetState().DebitCount, 5);
    EXPECT_EQ(chest.Collect(start), (List<ItemDefinition>{{MoneyItem(), 3500}}));

    chest.AddItems({{DiceItem(), 1}}, 1);
    // The cooldown of 300 seconds still holds in its last second, and the refused call keeps the
    // items for the next one.
    EXPECT_EQ(chest.Collect(start + 300), std::nullopt);
    EXPECT_EQ(chest.Collect(start + 301)->Count(), 1);
}

TEST(BoardRules, AreChosenByKey)
{
    BoardRulesManager rules;
    EXPECT_TRUE(rules.Shields.GetRules({"a"}).IsNull());
    rules.Shields.SetData({{.Key = "a", .Limit = 1}, {.Key = "b"}, {.Key = "a", .Limit = 3}});
    rules.Dices.SetData({DiceLimitRuleDto{{.Key = "limit"}, 5}});
    EXPECT_EQ(rules.Shields.GetRules({"a", "a"}).Count(), 2);
    // Of two rules with the same key the first one counts.
    EXPECT_EQ(rules.Shields.GetRule("a")->Limit, 1);
    EXPECT_EQ(rules.Dices.GetRule("limit")->As<DiceLimitRuleDto>()->Limit, 5);
    EXPECT_EQ(rules.Dices.GetRule("refill"), nullptr);
}
