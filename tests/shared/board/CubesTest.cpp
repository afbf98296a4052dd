/*
 * Checks how the two dice are thrown under chance, a script, a play strategy or a cheat. The
 * number of draws tells which way was taken: two for chance, one for choosing among pairs of a
 * wanted sum, none for a cheat. The fixture throws without moving the player, so position and
 * throw count stay where a test puts them.
 */
#include "shared/board/Cubes.h"

#include "shared/samples/BoardTestData.h"

#include <gmock/gmock.h>

using namespace Shared;
using namespace Shared::Board;
using namespace testing;

namespace {

class Cubes : public Test {
protected:
    Cubes()
    {
        game.Config = Samples::EngineTestData::GetConfig();
        game.Random = Random(3);
    }

    List<int32_t> Throw(PlayStrategyType strategy = PlayStrategyType::Default)
    {
        return ThrowCubes(game, strategy, predefined);
    }

    CellType ThrowToCell(PlayStrategyType strategy)
    {
        // Looks up where the throw would lead, wrapping at the end of the board. The player stays
        // put.
        List<int32_t> cubes = Throw(strategy);
        return GetCellType(game.Config.Cells[game.Wrap(game.State.Cell + cubes[0] + cubes[1])]);
    }

    int32_t Draws() const { return game.Random.GetState().SubIteration; }

    BoardGame game;
    bool predefined = false;
};

}

TEST_F(Cubes, FallAtRandom)
{
    // Starts above zero so that the reset by an ordinary throw can be seen.
    game.State.PotIteration = 5;
    Random same(3);
    EXPECT_THAT(Throw(), ElementsAre(same.Next(0, 6) + 1, same.Next(0, 6) + 1));
    EXPECT_EQ(Draws(), 2);
    EXPECT_EQ(game.State.PotIteration, 0);
}

TEST_F(Cubes, FollowTheScriptWhereTheDiceCan)
{
    game.Config.Predefined = GamePredefinedDto{.CubesSum = {{0, 7}, {1, 13}}};
    // All pairs with the sum 7, in the order the choice goes by. One draw picks the index, so a
    // change of order would change games played from the same seed.
    const List<int32_t> inOrder[] = {{6, 1}, {5, 2}, {4, 3}, {3, 4}, {2, 5}, {1, 6}};
    for (int i = 0; i < 20; ++i) {
        auto expected = inOrder[Random(game.Random).Next(0, 6)];
        // The script goes before the strategy. The throw count stays 0 here, so the same entry
        // serves all 20 throws.
        EXPECT_EQ(Throw(PlayStrategyType::IncreaseDices), expected);
        EXPECT_TRUE(predefined);
    }
    EXPECT_EQ(Draws(), 20);

    // The entry for this throw asks for 13, which two dice cannot show. The throw is left to
    // chance and costs two draws, 20 + 2.
    game.State.ThrowsCount = 1;
    Throw();
    EXPECT_FALSE(predefined);
    EXPECT_EQ(Draws(), 22);
}

TEST_F(Cubes, AimAtCellsThatMayGiveDice)
{
    game.State.Cell = 16; // two cells before the police
    for (int i = 0; i < 20; ++i)
        EXPECT_THAT(ThrowToCell(PlayStrategyType::IncreaseDices), AnyOf(CellType::Police, CellType::Casino));

    game.State.Shields.Edit().Cells = {20};
    game.State.Cell = 18;
    // Takes away the target nine cells ahead. The shield on cell 20 is then the only aim from 18,
    // and a sum of 2 can only be 1 and 1.
    game.Config.Cells[27] = game.Config.Cells[0];
    EXPECT_THAT(Throw(PlayStrategyType::IncreaseDices), ElementsAre(1, 1));
}

TEST_F(Cubes, LeaveOneThrowToChanceWhileAnEventRuns)
{
    game.Config.EventPoints.Edit().PotIterationsMax = 2;
    game.State.EventPoints.Edit().RootKey = "event";
    game.State.Cell = 16;
    std::vector<int32_t> iterations;
    for (int i = 0; i < 4; ++i) {
        Throw(PlayStrategyType::IncreaseDices);
        iterations.push_back(game.State.PotIteration);
    }
    // After two aimed throws the third is left to chance and sets the counter back, then aiming
    // resumes. The draws are 1 + 1 + 2 + 1.
    EXPECT_THAT(iterations, ElementsAre(1, 2, 0, 1));
    EXPECT_EQ(Draws(), 5);
}

TEST_F(Cubes, AvoidEventPoints)
{
    game.State.Cell = 30; // the end of the board is near
    // The cells go on from 35 to 0, so the sums 2, 4, 5 and 6 to 9 would hit event points.
    game.State.EventPoints.Edit().Cells = {32, 34, 35, 0, 1, 2, 3};
    for (int i = 0; i < 20; ++i) {
        List<int32_t> cubes = Throw(PlayStrategyType::IgnoreEventPoints);
        EXPECT_THAT(cubes[0] + cubes[1], AnyOf(11, 12));
    }
}

TEST_F(Cubes, ObeyCheatsWithoutADraw)
{
    game.Config.CubesStrategyType = CubesStrategyType::CheatCellTypes;
    // This script would cost one draw if it were followed. The cheat comes first, and without
    // target types the throw falls to chance with two draws, still past the script.
    game.Config.Predefined = GamePredefinedDto{.CubesSum = {{0, 7}}};
    game.TargetCellTypes = {CellType::Bribe, CellType::DarkScam};
    EXPECT_THAT(Throw(), ElementsAre(3, 1));
    EXPECT_EQ(Draws(), 0);

    game.TargetCellTypes.clear();
    Throw();
    EXPECT_EQ(Draws(), 2);
}
