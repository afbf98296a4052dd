/*
 * Plays whole games on random boards and checks each throw against rules that hold whatever is
 * drawn: what is paid matches what the outputs say is due, and the token moves by the dice. Play
 * builds settings and a saved state, PlayedGame joins the manager to an event bus, and CheckThrow
 * compares the state before a throw with the one after. Partway through, the state goes through
 * JSON into a second game, which must then give the same outputs. A long game with fixed settings
 * pins exact totals on top.
 */
#include "Lines.h"

#include "shared/board/GameManager.h"
#include "shared/board/Stars.h"
#include "shared/board/cells/CasinoCell.h"
#include "shared/board/cells/DarkScamCell.h"
#include "shared/board/cells/LawCell.h"
#include "shared/board/cells/PayingCells.h"
#include "shared/board/cells/PoliceCell.h"
#include "shared/board/cells/ShootingGalleryCell.h"
#include "shared/samples/BoardTestData.h"

#include <gtest/gtest.h>

using namespace Shared;
using namespace Shared::Board;
using namespace Shared::Samples;

namespace {

constexpr int32_t gamesPerRun = 125;
constexpr int32_t throwsPerGame = 50;

// Plays on boards that are put together from the sample set, from any saved state.
class Play : public testing::TestWithParam<int32_t> {
protected:
    // Both ends are included, so Any(0, 3) == 0 is true about one time in four.
    int32_t Any(int32_t from, int32_t to) { return random.Next(from, to + 1); }

    // Cells up to 50 may lie beyond the board and may repeat, as a saved state can belong to a
    // longer board.
    List<int32_t> AnyCells(int32_t most)
    {
        auto cells = List<int32_t>::Empty();
        for (int32_t count = Any(0, most); count > 0; --count)
            cells.push_back(Any(0, 50));
        return cells;
    }

    GameConfig AnyConfig()
    {
        GameConfig config = EngineTestData::GetConfig();
        List<Poly<CellDto>> cells;
        // The board may be as short as one cell, so a single throw can pass the start several
        // times.
        for (int32_t count = Any(1, 45); count > 0; --count)
            cells.push_back(config.Cells[Any(0, 35)]);
        if (random.Bool())
            config.Cells = cells;
        // Each die keeps at least one face, because Init refuses a die without any.
        for (List<int32_t>& faces : config.Cubes.Values)
            faces.resize(Any(1, 6));
        // These edits come before some settings are set to null below, since they need settings to
        // change.
        config.Shields.Edit().ShieldsOnBoard = Any(0, 6);
        config.Stars.Edit().StarsCount = Any(1, 3);
        config.SpyHunts.Edit().Stars = {
            {.StarsTo = 1, .RewardIncomeMultiplier = 2}, {.StarsFrom = 2, .StarsTo = 9}};
        config.EventPoints.Edit().PotIterationsMax = Any(0, 3);
        if (random.Bool())
            config.Predefined = EngineTestData::GetPredefinedDto();
        if (random.Bool())
            config.ActiveBoosters = {PoliceEscapeBooster(), BoardMoneyBooster{{}, 1.5}};
        if (Any(0, 3) == 0)
            config.SpyHunts = nullptr;
        if (Any(0, 3) == 0)
            config.EventPoints = nullptr;
        if (Any(0, 3) == 0)
            config.EngineBoosters.clear();
        return config;
    }

    BoardState AnyState()
    {
        // Braced initialisers run from left to right, so a seed gives the same draws, and with
        // them the same state, on each run.
        BoardState state{.Cell = Any(0, 50), .Circle = Any(0, 9), .ThrowsCount = Any(0, 20)};
        state.Random =
            RandomState{.Seed = Any(0, 1 << 30), .Iteration = Any(0, 9), .SubIteration = Any(0, 127)};
        // A part that is left out must be completed by Init, since the checks read it without a
        // null test.
        if (random.Bool())
            state.Shields = ShieldsState{.Current = Any(0, 3), .Limit = 3, .Cells = AnyCells(5)};
        if (random.Bool())
            state.SpyHunts = SpyHuntsState{.Limit = Any(0, 3), .Cells = AnyCells(5)};
        if (random.Bool())
            state.EventPoints =
                EventPointsState{.Cells = AnyCells(5), .RootKey = "default", .Random = state.Random};
        if (random.Bool())
            state.Boosters = GameBoostersState{
                .Boosters = {{.Cells = AnyCells(5), .BoosterKey = "unlimitedDices"}}, .Random = state.Random};
        return state;
    }

    Random random{GetParam()};
};

// A game together with what the city tells it.
struct PlayedGame {
    PlayedGame(const GameConfig& config, const BoardState& state)
    {
        manager.SetCellRules(BoardRulesTestData::GetCells());
        manager.SetShieldRules(BoardRulesTestData::GetShields());
        manager.SetSpyHuntRules({{.Limit = 2}, {.Limit = 4}});
        manager.SetEventBus(city);
        manager.Init(config, state);
    }

    // The number alone decides on upgrade and strategy, so two games given the same numbers get
    // the same input. Even throws bring a new upgrade first.
    OutputList Throw(int32_t number, int32_t multiplier)
    {
        if (number % 2 == 0)
            city.CITY_UPGRADE.Invoke({.IsNewUpgrade = true});
        return manager.Play(multiplier, PlayStrategyType(number % 3));
    }

    GameManager manager;
    ClientEventBus city;
};

std::map<ItemType, int64_t> Sum(const List<ItemDefinition>& items)
{
    std::map<ItemType, int64_t> sums;
    for (const ItemDefinition& item : items)
        sums[GetItemType(item.Template)] += item.Amount;
    // An item with a sum of 0 would otherwise leave an entry on one side only and make equal
    // payments differ.
    std::erase_if(sums, [](const auto& sum) { return sum.second == 0; });
    return sums;
}

// Computes what an outcome should have paid from what it says itself.
ItemDefinitionList GetDue(const GameManager& game, const Output& output, int32_t multiplier)
{
    // Passing the start gives a move of its own that ends there, so this covers passing and
    // stopping alike.
    if (const auto* move = output.As<MoveOutput>())
        return game.GetConfig().Cells[move->CellTo].Is<StartCellDto>()
                   ? game.GetCellItems(move->CellTo, multiplier)
                   : ItemDefinitionList();
    if (output.As<BusinessOutput>() || output.As<BribeOutput>())
        return game.GetCellItems(output.As<CellOutput>()->Cell, multiplier);
    if (const auto* casino = output.As<CasinoOutput>())
        return casino->Items;
    if (const auto* law = output.As<LawOutput>())
        return law->Items;
    // One success among the results, or a booster, is enough for the reward; otherwise the fine is
    // due.
    if (const auto* police = output.As<PoliceOutput>())
        return police->HasBooster || police->Result.Contains(true) ? police->RewardItems : police->FineItems;
    if (const auto* heist = output.As<DarkScamBankHeistOutput>())
        return heist->RewardsAll.At(heist->RewardKey);
    if (const auto* shield = output.As<ShieldCollectOutput>())
        return shield->Items;
    if (const auto* spy = output.As<SpyHuntCollectOutput>())
        return spy->Items;
    if (const auto* stars = output.As<StarsCollectOutput>())
        return stars->Items;
    ItemDefinitionList items;
    if (const auto* gallery = output.As<ShootingGalleryOutput>()) {
        for (const ShootingGalleryResult& result : gallery->Results)
            items.Append(result.Rewards);
    }
    return items;
}

// How many objects lie on a cell that is taken already.
size_t CountOverlaps(const BoardState& state)
{
    // The state must have gone through Init, which fills the parts read here. Cells 3, 3 and 5
    // would be 3 objects on 2 cells, so one overlap.
    std::vector<int32_t> cells;
    auto add = [&](const List<int32_t>& more) { cells.insert(cells.end(), more.begin(), more.end()); };
    add(state.Shields->Cells);
    add(state.SpyHunts->Cells);
    add(state.EventPoints->Cells);
    for (const GameBoosterState& booster : state.Boosters->Boosters)
        add(booster.Cells);
    return cells.size() - std::set(cells.begin(), cells.end()).size();
}

void CheckThrow(
    const GameManager& game, const BoardState& before, const OutputList& outputs, int32_t multiplier)
{
    int32_t cellsCount = game.GetConfig().Cells.Count();
    ItemDefinitionList due;
    ItemDefinitionList paid;
    int64_t steps = 0;
    bool isRelocated = false;
    for (const auto& output : outputs) {
        due.Append(GetDue(game, *output, multiplier));
        if (const auto* items = output->As<ItemsOutput>())
            paid.Append(items->Items);
        if (const auto* cell = output->As<CellOutput>())
            EXPECT_TRUE(cell->Cell >= 0 && cell->Cell < cellsCount);
        if (const auto* cubes = output->As<CubesOutput>())
            steps = cubes->Cubes[0] + cubes->Cubes[1];
        if (const auto* law = output->As<LawOutput>())
            isRelocated |= law->RelocationCellType.has_value();
    }
    EXPECT_EQ(Sum(due), Sum(paid));

    const BoardState& after = game.GetLiveState();
    // From cell 8 to cell 1 of ten, with one more lap, the token has moved 10 + 1 - 8 = 3 steps.
    int64_t moved = (after.Circle - before.Circle) * cellsCount + after.Cell - before.Cell;
    // A law can send the token further, but the token stays put if no other cell of that kind
    // exists, hence "at least".
    EXPECT_TRUE(isRelocated ? moved >= steps : moved == steps);
    EXPECT_EQ(after.ThrowsCount, before.ThrowsCount + 1);
    EXPECT_LE(after.Shields->Current, after.Shields->Limit);
    // A random saved state may hold overlaps already; a throw must not add to them.
    EXPECT_LE(CountOverlaps(after), CountOverlaps(before));
}

}

TEST_P(Play, GoesOnEquallyFromAnySavedState)
{
    for (int32_t i = 0; i < gamesPerRun; ++i) {
        GameConfig config = AnyConfig();
        PlayedGame game(config, AnyState());
        std::optional<PlayedGame> resumed;
        // The range ends at the last throw, so the resumed game exists by the final comparison.
        int32_t resumesAt = Any(throwsPerGame / 2, throwsPerGame - 1);
        for (int32_t number = 0; number < throwsPerGame; ++number) {
            BoardState before = game.manager.GetState();
            // The snapshot is taken before the throw, so both games play this same throw.
            if (number == resumesAt)
                resumed.emplace(config, FromJson<BoardState>(ToJson(before)));

            int32_t multiplier = Any(1, 100);
            OutputList outputs = game.Throw(number, multiplier);
            CheckThrow(game.manager, before, outputs, multiplier);
            if (resumed)
                EXPECT_EQ(Lines(resumed->Throw(number, multiplier)), Lines(outputs));
            // A failed EXPECT does not stop the loop, so the first bad throw ends the test here
            // and prints the state that leads to it.
            if (HasFailure()) {
                FAIL() << "game " << i << ", throw " << number << ": " << ToJson(before);
                return;
            }
        }
        EXPECT_EQ(ToJson(resumed->manager.GetState()), ToJson(game.manager.GetState()));
    }
}

// Eight seeds with 125 games of 50 throws make 50,000 throws.
INSTANTIATE_TEST_SUITE_P(Runs, Play, testing::Range(0, 8));

// The numbers were computed apart from this code. A single draw more or less changes them.
TEST(LongGame, EndsAsExpected)
{
    PlayedGame game(EngineTestData::GetConfig({}, EngineTestData::GetPredefinedDto()),
        {.CityIndex = 7, .Random = RandomState{.Seed = 5}});
    ItemDefinitionList paid;
    for (int32_t number = 0; number < 1000; ++number) {
        for (const auto& output : game.Throw(number, number % 10 + 1)) {
            if (const auto* items = output->As<ItemsOutput>())
                paid.Append(items->Items);
        }
    }
    EXPECT_EQ(
        Sum(paid), (std::map<ItemType, int64_t>{{ItemType::Money, 881706350}, {ItemType::Dice, 10087}}));

    const BoardState& state = game.manager.GetLiveState();
    // 193 laps of 36 cells and 22 more are 6970 cells, close to 7 a throw for two dice.
    EXPECT_EQ(state.Circle, 193);
    EXPECT_EQ(state.Cell, 22);
    EXPECT_EQ(*state.Random, (RandomState{.Seed = 5, .Iteration = 24, .SubIteration = 34}));
    // Stars, event points and boosters share the seed of the main stream, but each keeps its own
    // position.
    EXPECT_EQ(*state.Stars->Random, (RandomState{.Seed = 5, .Iteration = 7, .SubIteration = 114}));
    EXPECT_EQ(*state.EventPoints->Random, (RandomState{.Seed = 5, .Iteration = 1, .SubIteration = 46}));
    EXPECT_EQ(*state.Boosters->Random, (RandomState{.Seed = 5, .Iteration = 3, .SubIteration = 84}));
}
