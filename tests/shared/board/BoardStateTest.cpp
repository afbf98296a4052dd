/*
 * Checks that a board state survives the trip through JSON and that its hash is the one expected
 * for given progress. The hash is a plain sum of counters in 32 bits.
 */
#include "shared/board/BoardState.h"

#include <gtest/gtest.h>

using namespace Shared::Board;

TEST(BoardState, TravelsAsTheServicesWriteIt)
{
    auto state = Base::FromJson<BoardState>(R"({"Cell":5,"Circle":2,"ThrowsCount":40,
        "Random":{"Seed":1000,"Iteration":2,"SubIteration":17},
        "CellStates":[{"$type":"PoliceCellState","CellMultiplier":3,"Cell":18}],
        "Stars":{"Groups":[{"GroupKey":"a","CellLevels":{"8":1,"7":0,"3":5}}],"Random":null},
        "Boosters":{"Boosters":[{"Cells":[1,2],"BoosterKey":"b"}]}})");
    EXPECT_EQ(state.CellStates[0].As<PoliceCellState>()->CellMultiplier, 3);
    // Levels keep the order of the text and are not sorted by key, otherwise 3 would come first.
    EXPECT_EQ(state.Stars->Groups[0].CellLevels.begin()->first, 8);
    EXPECT_TRUE(state.Shields.IsNull());
    EXPECT_TRUE(Base::FromJson<BoardState>(Base::ToJson(state)) == state);
}

TEST(BoardState, HashesItsProgress)
{
    BoardState state{.Cell = 5, .Circle = 2, .ThrowsCount = 40};
    EXPECT_EQ(GetStateHashCode(state), 47);
    state.Random = Shared::RandomState{.Seed = 1000, .Iteration = 2, .SubIteration = 17};
    // 5 + 2 + 40 is 47, and the random state adds 1000 + 2 + 17.
    EXPECT_EQ(GetStateHashCode(state), 1066);
    state.Random = Shared::RandomState{.Seed = 2147483647, .Iteration = 1};
    // 2147483647 + 1 wraps around to -2147483648 before 47 is added.
    EXPECT_EQ(GetStateHashCode(state), 47 - 2147483648);
}
