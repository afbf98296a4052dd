/*
 * Checks single turns of the game manager on a small board whose outcome is known beforehand. A
 * test sets up the manager with the logger, event bus or output processor it needs, calls Init
 * with settings and a saved state, and then plays or raises an event. Outputs are compared as text
 * in sequence, so both content and order count. Saved states with gaps, absent settings and input
 * that must be refused are covered as well.
 */
#include "Lines.h"

#include "shared/board/GameManager.h"
#include "shared/board/NotImplementedException.h"
#include "shared/board/TurnOutputs.h"

#include <gmock/gmock.h>

using namespace Shared;
using namespace Shared::Board;
using namespace testing;

namespace {

// Log entries pile up, while received holds the last batch of outputs only.
struct Host : Tracked, IEngineLogger, IExternalOutputProcessor {
    void Info(std::string_view message) override { infos.emplace_back(message); }
    void Error(std::string_view message) override { errors.emplace_back(message); }
    void ProcessOutputs(const OutputList& outputs) override { received = Lines(outputs); }

    std::vector<std::string> infos;
    std::vector<std::string> errors;
    std::vector<std::string> received;
};

// A start and nine bribes that pay nothing, with one die that always shows the same face.
GameConfig SmallBoard(int32_t face)
{
    GameConfig config{.Cubes = {.Values = {{face}}}, .Stars = StarsDto(), .Shields = ShieldsDto()};
    config.Cells = FromJson<List<Poly<CellDto>>>(R"([{"$type":"StartCellDto","Key":"start"}])");
    config.Cells.insert(
        config.Cells.end(), 9, FromJson<Poly<CellDto>>(R"({"$type":"BribeCellDto","Key":"bribe"})"));
    return config;
}

BoardState SavedState(int32_t cell)
{
    return {.Cell = cell, .Random = RandomState{.Seed = 5, .Iteration = 2, .SubIteration = 7}};
}

}

TEST(Turn, PassesTheStartAndCountsTheLap)
{
    // Declared before the game and so destroyed after it; the game writes to it through a plain
    // pointer.
    Host host;
    GameManager game;
    game.SetLogger(&host);
    game.Init(SmallBoard(3), SavedState(8));
    auto lines = Lines(game.Play(1, PlayStrategyType::Default));
    // 8 + 3 passes the start of a ten-cell board and ends on 1. The move is told in two parts, and
    // the start pays in between. RandomOutput holds the position before the only draw, 7, and the
    // state holds 8 afterwards.
    EXPECT_THAT(lines, ElementsAre("RandomOutput 2 7", "CubesOutput 0 False 0 3", "CircleChangedOutput 1",
                           "MoveOutput 8 0 start False", "CellItemsOutput 0  ", "MoveOutput 0 1 bribe True",
                           "BribeOutput 1", "CellItemsOutput 1  "));
    // Both hash lines come before the outputs, so the log is written once the turn is over.
    lines.insert(lines.begin(), "Play start hash: 22");
    lines.insert(lines.begin() + 1, "Play finish hash: 18");
    EXPECT_EQ(host.infos, lines);

    BoardState state = game.GetState();
    EXPECT_EQ(state.Circle, 1);
    EXPECT_EQ(state.ThrowsCount, 1);
    EXPECT_EQ(state.Random->SubIteration, 8);
}

TEST(Turn, FollowsALawToTheNextCellOfAKind)
{
    GameConfig config = SmallBoard(2);
    config.Cells[2] = FromJson<Poly<CellDto>>(
        R"({"$type":"LawCellDto","Key":"law","Laws":[{"Key":"go","Probability":1,"Type":2,"RelocationCellType":8}]})");
    GameManager game;
    game.Init(config, SavedState(0));
    // No other law cell exists yet, so the token stays on 2.
    EXPECT_THAT(Lines(game.Play(1, PlayStrategyType::Default)),
        ElementsAre(_, _, "MoveOutput 0 2 law True", "LawOutput 2 False go Relocation Law  "));
    EXPECT_EQ(game.GetState().Cell, 2);

    // The card that is drawn there moves the token no further.
    config.Cells[5] = config.Cells[2];
    // Both cards are certain to relocate, so a second relocation would lead from 5 back to 2 and
    // go on without end.
    game.Init(config, SavedState(0));
    EXPECT_THAT(Lines(game.Play(1, PlayStrategyType::Default)),
        ElementsAre(_, _, "MoveOutput 0 2 law True", "LawOutput 2 False go Relocation Law  ",
            "MoveOutput 2 5 law True", "LawOutput 5 False go Relocation Law  "));
    EXPECT_EQ(game.GetState().Cell, 5);
}

TEST(Turn, CompletesWhatTheStateLacks)
{
    GameConfig config = SmallBoard(0);
    config.Cells[3] = config.Cells[7] =
        FromJson<Poly<CellDto>>(R"({"$type":"PoliceCellDto","CellMultiplierDefault":4})");
    GameManager game;
    game.Init(config, FromJson<BoardState>(R"({"Cell":23,"CityIndex":3,"Random":{"Seed":5},
            "CellStates":[null,{"$type":"PoliceCellState","Cell":7,"CellMultiplier":2}]})"));
    BoardState state = game.GetState();
    EXPECT_EQ(state.Cell, 3); // of a longer board
    EXPECT_EQ(state.CityIndex, 0);
    // The null entry and the saved multiplier of cell 7 stay as they are. Cell 3 had no entry, so
    // one is added at the end with the default of 4.
    EXPECT_EQ(ToJson(state.CellStates), R"([null,{"$type":"PoliceCellState","Cell":7,"CellMultiplier":2},)"
                                        R"({"$type":"PoliceCellState","Cell":3,"CellMultiplier":4}])");
    EXPECT_EQ(state.Stars->Random->Seed, 5);
    EXPECT_EQ(state.Boosters->Random->Seed, 5);
    EXPECT_EQ(state.EventPoints->Random->Seed, 5);
    EXPECT_FALSE(state.Shields->Cells.IsNull());

    EXPECT_THAT(Lines(game.Play(1, PlayStrategyType::Default)), SizeIs(2)); // it stays where it is
}

TEST(Turn, RefusesWhatCannotBePlayed)
{
    GameManager game;
    GameConfig config = SmallBoard(1);
    config.Cubes.Values.push_back({});
    EXPECT_THROW(game.Init(config), std::invalid_argument);
    config = SmallBoard(1);
    config.Cells[4] = nullptr;
    EXPECT_THROW(game.Init(config), NotImplementedException);
    config.Cells.clear();
    EXPECT_THROW(game.Init(config), std::invalid_argument);
    // No Init has succeeded yet, so Play has no board to use and leaves the state alone.
    EXPECT_THROW(game.Play(1, PlayStrategyType::IncreaseDices), std::logic_error);
    EXPECT_EQ(game.GetState().ThrowsCount, 0);

    game.Init(SmallBoard(1));
    EXPECT_THROW(game.PrepareState({PrepareLogicType(4)}), NotImplementedException);
    try {
        // Cells run from 0 to 9, so 10 is the first one outside.
        game.GetCellItems(10, 1);
        FAIL();
    } catch (const std::out_of_range& error) {
        EXPECT_STREQ(error.what(), "Shared.Board.GameManager 10 10");
    }
}

TEST(Turn, PutsAStarOnTheBoardForEachNewUpgrade)
{
    Host host;
    ClientEventBus bus;
    GameManager game;
    game.SetExternalOutputProcessor(&host);
    game.SetEventBus(bus);
    GameConfig config = SmallBoard(1);
    // Room for five stars on cell 4 gives the last check its meaning: the level stays at 1 because
    // Deinit ends the subscription, not because the cell is full.
    config.Stars = StarsDto{.StarsCount = 5, .Groups = {{.Cells = {4}}}};
    game.Init(config, SavedState(0));
    bus.CITY_UPGRADE.Invoke({.IsNewUpgrade = false});
    EXPECT_THAT(host.received, IsEmpty());
    // This star is placed outside of a turn, so its output reaches the host through the processor
    // and not through a result of Play.
    bus.CITY_UPGRADE.Invoke({.IsNewUpgrade = true});
    EXPECT_THAT(host.received, ElementsAre("StarLevelChangedOutput 4 1"));

    game.Deinit();
    bus.CITY_UPGRADE.Invoke({.IsNewUpgrade = true});
    EXPECT_EQ(game.GetState().Stars->Groups[0].CellLevels.At(4), 1);
}

TEST(Turn, KeepsTheStateWhereSettingsAreMissing)
{
    ExpectError("no settings for stars");
    ExpectError("no settings for shields");
    GameConfig config = SmallBoard(1);
    config.Stars = nullptr;
    config.Shields = nullptr;
    BoardState state = SavedState(0);
    state.Stars = StarsState{.Groups = {{.CellLevels = {{1, 5}}}}, .Random = state.Random};

    ClientEventBus bus;
    GameManager game;
    game.SetEventBus(bus);
    game.Init(config, state);
    bus.CITY_UPGRADE.Invoke({.IsNewUpgrade = true});
    // Five outputs are those of a plain turn onto a bribe: random position, dice, move, bribe and
    // its items. The upgrade adds none.
    EXPECT_THAT(game.Play(1, PlayStrategyType::Default), SizeIs(5));
    EXPECT_TRUE(*game.GetState().Stars == *state.Stars);
    EXPECT_TRUE(game.GetState().Shields.IsNull());

    config.Shields = ShieldsDto{.Limit = 3};
    game.Init(config, game.GetState());
    EXPECT_EQ(game.GetState().Shields->Limit, 3);
}

TEST(Turn, ShowsTheObjectsInDebugMode)
{
    GameConfig config = SmallBoard(1);
    config.Shields = ShieldsDto{.ShieldsOnBoard = 1, .Groups = {{.Cells = {3}}}};
    config.EngineBoosters = {EngineBoosterUnlimitedDicesDto()}; // without objects
    GameManager game;
    game.Init(config, SavedState(0));
    // Only event points are prepared here, so the shield for cell 3 has to wait until Play.
    EXPECT_THAT(Lines(game.PrepareState({PrepareLogicType::EventPoints}, true)),
        ElementsAre("DebugOutput 0, objects: sh:  sp:  ep:  b: "));
    // The debug number goes on from the call before, and the two lines of this turn show the
    // objects before and after they are put out.
    auto lines = Lines(game.Play(1, PlayStrategyType::Default, {}, true));
    lines.resize(4);
    EXPECT_THAT(lines, ElementsAre("RandomOutput 2 7", "DebugOutput 1, objects: sh:  sp:  ep:  b: ",
                           "ShieldStateChangedOutput 3", "DebugOutput 2, objects: sh: 3 sp:  ep:  b:  "));
}

TEST(Turn, CountsDiceAndLapsForMissions)
{
    struct Case {
        List<int32_t> cubes;
        std::vector<int32_t> events;
    };
    // The sum is added to 110000 and the pair to 120000, lower die first: 6 and 2 give 110008 and
    // 120206. Equal dice bring 100000 as well. A single die has neither sum nor pair, and a 0
    // leaves out the pair.
    for (const Case& test : {Case{{4, 4}, {120000, 100000, 110008, 120404, 1000}},
             Case{{6, 2}, {120000, 110008, 120206, 1000}}, Case{{5}, {120000, 1000}},
             Case{{0, 3}, {120000, 110003, 1000}}, Case{{2, 9}, {120000, 110011, 120209, 1000}}}) {
        CubesOutput cubes;
        cubes.Cubes = test.cubes;
        EXPECT_EQ(Events({RandomOutput(1, 2), cubes, CircleChangedOutput(7)}), test.events);
    }
}
