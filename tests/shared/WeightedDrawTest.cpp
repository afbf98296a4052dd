/*
 * Checks the draw that picks an entry in proportion to its weight. One number below the sum of the
 * weights is drawn, and the entries are walked in order until their weights have used it up. Every
 * successful call costs one draw, even if nothing can be chosen.
 */
#include "shared/WeightedDraw.h"

#include <gtest/gtest.h>

using namespace Shared;

TEST(WeightedDraw, SharesOutTheSumInOrder)
{
    struct Case {
        std::vector<int32_t> weights;
        std::vector<int32_t> chosen; // by the drawn value, -1 for none
    };
    for (const Case& test : {Case{{2, 1, 3}, {0, 0, 1, 2, 2, 2}}, Case{{0, 2, 1}, {1, 1, 2}},
             Case{{-2, 5}, {1, 1, 1}}, Case{{0, 0}, {-1}}, Case{{}, {-1}}}) {
        Random random(7);
        for (int i = 0; i < 50; ++i) {
            // A copy of the generator foretells the value without using up a draw. The size of
            // chosen equals the sum of the weights, or stands for a sum of 0.
            int32_t value =
                Random(random).Next(0, static_cast<int32_t>(test.chosen[0] < 0 ? 0 : test.chosen.size()));
            auto draw = DrawByWeight(random, test.weights, std::identity());
            EXPECT_EQ(draw.value, value);
            EXPECT_EQ(draw.entry ? draw.entry - test.weights.data() : -1, test.chosen[value]);
        }
        EXPECT_EQ(random.GetState().SubIteration, 50);
    }
}

TEST(WeightedDraw, RefusesSumsThatCannotBeDrawn)
{
    Random random(7);
    std::vector<int32_t> large{2147483647, 2147483647, 5};
    EXPECT_THROW(DrawByWeight(random, large, std::identity(), WeightSum::MustFit), std::overflow_error);
    // The sum 4294967299 wraps around to 3 unless it must fit. Equality with a fresh generator's
    // first draw shows that the refused call drew nothing.
    EXPECT_EQ(DrawByWeight(random, large, std::identity()).value, Random(7).Next(0, 3));

    std::vector<int32_t> negative{-5, 2};
    EXPECT_THROW(DrawByWeight(random, negative, std::identity()), std::out_of_range);
}
