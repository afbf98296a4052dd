/*
 * Checks that the generator repeats the sequence of .NET's System.Random and can resume from a
 * saved state. The state counts draws, so code that takes one draw more or less shifts all later
 * results. The tests therefore fix both the values and the number of draws.
 */
#include "shared/Random.h"

#include <gmock/gmock.h>

using namespace Shared;

// Takes the generator by value, so the caller's own does not move. Equal bounds ask for plain
// draws without a range.
static std::vector<int32_t> Draw(Random random, int count, int32_t from = 0, int32_t to = 0)
{
    std::vector<int32_t> values;
    for (int i = 0; i < count; ++i)
        values.push_back(from == to ? random.Next() : random.Next(from, to));
    return values;
}

TEST(Random, DrawsWhatTheServicesDraw)
{
    EXPECT_THAT(
        Draw(Random(0), 5), testing::ElementsAre(1559595546, 1755192844, 1649316166, 1198642031, 442452829));
    EXPECT_THAT(Draw(Random(1), 6, 1, 7), testing::ElementsAre(2, 1, 3, 5, 4, 3));
    EXPECT_EQ(Draw(Random(0), 129).back(), 437695727);
    std::array<uint8_t, 3> bytes;
    Random(0).NextBytes(bytes);
    EXPECT_THAT(bytes, testing::ElementsAre(26, 12, 70));
    // The sign of a seed is ignored. INT32_MIN has no positive counterpart and counts as
    // INT32_MAX.
    EXPECT_EQ(Draw(Random(5), 50), Draw(Random(-5), 50));
    EXPECT_EQ(Draw(Random(INT32_MIN), 50), Draw(Random(INT32_MAX), 50));
}

TEST(Random, GoesOnFromAnyState)
{
    Random random(7);
    for (int i = 0; i < 300; ++i) {
        EXPECT_EQ(Draw(Random(random.GetState()), 3), Draw(random, 3));
        random.Next();
    }
    // An iteration is 128 draws: 300 = 2 * 128 + 44.
    EXPECT_TRUE(random.GetState() == (RandomState{.Seed = 7, .Iteration = 2, .SubIteration = 44}));

    // A damaged state stands where as many draws would have led.
    EXPECT_TRUE(Random({.Seed = 7, .SubIteration = 300}).GetState() == random.GetState());
    EXPECT_TRUE(Random({.Seed = 7, .SubIteration = -3}).GetState() == Random(7).GetState());
    Random({.Seed = 7, .SubIteration = INT32_MAX});
}

TEST(Random, CountsEveryDraw)
{
    Random random(3);
    // Returns the draws since its last call. This holds while the total stays below 128, where
    // SubIteration starts again.
    auto draws = [&, last = 0]() mutable {
        return random.GetState().SubIteration - std::exchange(last, random.GetState().SubIteration);
    };
    std::vector<int> items = {0, 2, -1, 3, 0};
    std::vector<int> none;

    // A range with a single possible value still costs a draw.
    EXPECT_EQ(random.Next(3, 3), 3);
    EXPECT_EQ(random.Next(0, 1), 0);
    EXPECT_EQ(draws(), 2);
    // A range wider than an int32_t takes two draws.
    random.Next(INT32_MIN, INT32_MAX);
    EXPECT_EQ(draws(), 2);
    random.Sign();
    random.Bool();
    EXPECT_EQ(draws(), 2);
    EXPECT_TRUE(random.Sample(items));
    // One draw for each of the five items. With weights, only the two positive ones cost a draw.
    EXPECT_EQ(draws(), 5);
    EXPECT_GT(*random.Sample(items, [](int weight) { return weight; }), 0);
    EXPECT_EQ(draws(), 2);
    EXPECT_TRUE(random.GetItem(items));
    EXPECT_EQ(draws(), 1);
    EXPECT_FALSE(random.GetItem(none));
    EXPECT_FALSE(random.Sample(none));
    EXPECT_THROW(random.Next(2, 1), std::out_of_range);
    // Empty lists and reversed bounds leave the generator untouched.
    EXPECT_EQ(draws(), 0);
}

TEST(Random, ScalesByTheServicesFactor)
{
    // The exact reciprocal would give one less.
    EXPECT_EQ(Random({.SubIteration = 15}).Next(0, INT32_MAX), 65212616);
}
