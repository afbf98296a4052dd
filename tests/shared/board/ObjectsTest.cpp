/*
 * Checks the objects that lie on the board: shields, spies, event points, booster objects and
 * stars. The tests change the settings or saved state of one sample game and then call the
 * functions of an object directly, such as PrepareState to put out or clear objects and
 * ProcessStandOnCell to collect them. Results are read both from the returned outputs and from the
 * game state, because some changes are made without an output. Draws are compared too, since the
 * random position is saved with the game.
 */
#include "Lines.h"

#include "shared/board/BoardObjects.h"
#include "shared/board/EngineBoosters.h"
#include "shared/board/EventPoints.h"
#include "shared/board/Shields.h"
#include "shared/board/SpyHunts.h"
#include "shared/board/Stars.h"
#include "shared/board/cells/DarkScamCell.h"
#include "shared/samples/BoardTestData.h"

#include <gmock/gmock.h>

using namespace Shared;
using namespace Shared::Board;
using namespace testing;

namespace {

struct ErrorLog : Tracked, IEngineLogger {
    void Info(std::string_view) override {}
    void Error(std::string_view message) override { errors.emplace_back(message); }
    std::vector<std::string> errors;
};

// The sample board with an income of 100, before anything lies on it.
class Objects : public Test {
protected:
    Objects()
    {
        game.Config =
            Samples::EngineTestData::GetConfig(SharedIncomeDto{.FactorA = 100, .FactorB = 1, .FactorD = 1});
        game.Logger = &log;
        // The streams start alike but move on separately, so a test can tell which one was used.
        game.Random = game.StarsRandom = game.EventPointsRandom = game.BoostersRandom = Random(3);
        game.State.Random = game.Random.GetState();
    }

    int32_t Draws() const { return game.Random.GetState().SubIteration; }

    ErrorLog log;
    BoardGame game;
};

}

TEST_F(Objects, SpreadOverTheGroups)
{
    game.State.Cell = 5; // blocks the first group
    // A copy of the stream predicts the cells. For each shield, groups are drawn without return
    // until one is free, and then one of its four cells. A rejected group costs a draw as well, so
    // the order of calls here must match the tested code exactly.
    Random same = game.Random;
    std::vector<int32_t> groups{0, 1, 2, 3, 4};
    std::vector<int32_t> expected;
    while (expected.size() < 4) {
        auto left = groups;
        int32_t group;
        do {
            auto drawn = left.begin() + same.Next(0, static_cast<int32_t>(left.size()));
            group = *drawn;
            left.erase(drawn);
        } while (group == 0 || std::ranges::any_of(expected, [&](int32_t cell) {
            return game.Config.Shields->Groups[group].Cells.Contains(cell);
        }));
        expected.push_back(game.Config.Shields->Groups[group].Cells[same.Next(0, 4)]);
    }
    OutputList outputs = Shields::PrepareState(game);
    EXPECT_THAT(game.State.Shields->Cells, ElementsAreArray(expected));
    EXPECT_THAT(Lines(outputs), ElementsAre("ShieldStateChangedOutput " + Joined(expected)));
    EXPECT_EQ(game.Random.GetState().SubIteration, same.GetState().SubIteration);
    EXPECT_THAT(Shields::PrepareState(game), IsEmpty());
}

TEST_F(Objects, StopWhereNoCellIsFree)
{
    // Cell 3 holds a spy, which leaves 1 and 2 for four shields. The two that fit are kept, and
    // the third ends the search with one error, not one for each shield left.
    game.Config.Shields.Edit().Groups = {{.Cells = {1, 2}}, {.Cells = {2, 3}}};
    game.State.SpyHunts.Edit().Cells = {3};
    EXPECT_THAT(Lines(Shields::PrepareState(game)),
        AnyOf(ElementsAre("ShieldStateChangedOutput 1 2"), ElementsAre("ShieldStateChangedOutput 2 1")));
    EXPECT_THAT(log.errors, ElementsAre("No cell is free for object 3 of 4"));
}

TEST_F(Objects, LieWhereTheScriptSays)
{
    // The script maps the number of a shield to its cell. Shield 1 finds 17 taken and shield 2 is
    // sent to a cell of no group, so both are drawn instead, and ShieldCount still includes them.
    game.Config.Predefined = GamePredefinedDto{.ShieldPosition = {{0, 17}, {1, 17}, {2, 3}, {3, 11}}};
    Shields::PrepareState(game);
    const auto& cells = game.State.Shields->Cells;
    EXPECT_EQ(cells[0], 17);
    EXPECT_NE(cells[1], 17);
    EXPECT_NE(cells[2], 3); // in no group
    EXPECT_EQ(game.State.Predefined->ShieldCount, 4);
}

TEST_F(Objects, ShieldsBeyondTheLimitPay)
{
    // With 0 wanted on the board no replacement is drawn, which leaves the space for new cells
    // empty in the lines.
    game.Config.Shields.Edit().ShieldsOnBoard = 0;
    game.State.Shields = ShieldsState{.Limit = 3, .Cells = {5, 7, 8}};
    EXPECT_THAT(Lines(Shields::ProcessStandOnCell(game, 5, 2)), ElementsAre("ShieldCollectOutput 5 2  "));
    // Two shields are held and 3 more come in, but the limit is 3: one is kept and the other two
    // turn into 2 dice. The event still reports all 3.
    OutputList outputs = Shields::ProcessStandOnCell(game, 7, 3);
    EXPECT_THAT(Lines(outputs), ElementsAre("ShieldCollectOutput 7 1  DiceItemTemplate 2",
                                    "CellItemsOutput 7 Shield DiceItemTemplate 2"));
    EXPECT_EQ(
        GetBoardEvents(outputs), (std::vector<BoardEventData>{{GameActionType::CollectShields, 3, false}}));
    EXPECT_EQ(game.State.Shields->Current, 3);
    EXPECT_THAT(Shields::ProcessStandOnCell(game, 7, 3), IsEmpty());

    Shields::SetRules(game, Samples::BoardRulesTestData::GetShields());
    // A rule adds to the limit, 3 + 2 = 5, and the new rules replace those of the call before.
    Shields::SetRules(game, {{.Limit = 2}});
    EXPECT_EQ(game.State.Shields->Limit, 5);
}

TEST_F(Objects, SpiesPayByTheStarsOfTheirCell)
{
    game.Config.SpyHunts.Edit().Limit = 0;
    // The reward is the income times the reward multiplier times the play multiplier: 2 stars on
    // cell 1 give 100 * 3 * 2 = 600. The penalty of 7 is not doubled. The 9 stars on cell 5 fit no
    // range and are paid by the entry for 1 to 2.
    game.Config.SpyHunts.Edit().Stars = {
        {.StarsFrom = 1, .StarsTo = 2, .PenaltyIncomeMultiplier = 7, .RewardIncomeMultiplier = 3},
        {.StarsFrom = 0, .StarsTo = 1, .RewardIncomeMultiplier = 1}};
    game.State.Stars = StarsState{.Groups = {{.CellLevels = {{1, 2}, {2, 0}, {5, 9}}}}};
    game.State.SpyHunts = SpyHuntsState{.Limit = 3, .Cells = {1, 2, 5}};
    EXPECT_THAT(Lines(SpyHunts::ProcessStandOnCell(game, 1, 2)),
        ElementsAre("SpyHuntCollectOutput 1  MoneyItemTemplate 600, penalty: 7",
            "CellItemsOutput 1 SpyHunt MoneyItemTemplate 600"));
    EXPECT_THAT(Lines(SpyHunts::ProcessStandOnCell(game, 2, 2))[0],
        "SpyHuntCollectOutput 2  MoneyItemTemplate 200, penalty: 0");
    EXPECT_THAT(SpyHunts::PrepareState(game), IsEmpty());
    EXPECT_THAT(Lines(SpyHunts::ProcessStandOnCell(game, 5, 1))[0],
        "SpyHuntCollectOutput 5  MoneyItemTemplate 300, penalty: 7");
}

TEST_F(Objects, SpiesLeaveWithTheirFeature)
{
    game.Config.SpyHunts = nullptr;
    game.State.SpyHunts = SpyHuntsState{.Cells = {1, 2}};
    EXPECT_THAT(SpyHunts::ProcessStandOnCell(game, 1, 2), IsEmpty());
    // Without settings the leftover spies go, and the output lists no cells. The later call finds
    // nothing to clear and stays silent.
    EXPECT_THAT(Lines(SpyHunts::PrepareState(game)), ElementsAre("SpyHuntStateChangedOutput "));
    EXPECT_THAT(game.State.SpyHunts->Cells, IsEmpty());

    SpyHunts::SetRules(game, {{.Limit = 2}});
    EXPECT_THAT(SpyHunts::PrepareState(game), IsEmpty());
    EXPECT_EQ(game.State.SpyHunts->Limit, 2);
    EXPECT_EQ(Draws(), 0);
}

TEST_F(Objects, EventPointsComeAndGoWithTheirEvent)
{
    EventPoints::InitState(game);
    Lines(EventPoints::PrepareState(game));
    auto first = game.State.EventPoints->Cells;
    EXPECT_EQ(first.Count(), 4);
    EXPECT_EQ(game.State.EventPoints->Random->SubIteration, game.EventPointsRandom.GetState().SubIteration);
    EXPECT_EQ(Draws(), 0);

    OutputList heist{DarkScamBankHeistOutput(1), DarkScamShutDownOutput(2)};
    // At multiplier 2 the 3 points of the object become 6 and the 5 of the shutdown become 10. The
    // bank heist puts nothing between them.
    OutputList outputs = EventPoints::ProcessStandOnCell(game, first[0], 2, heist);
    const auto* object = outputs[0]->As<EventPointsCollectOutput>();
    EXPECT_EQ(object->Points, 6);
    EXPECT_EQ(object->CellsAdded.Count(), 1);
    EXPECT_NE(object->CellsAdded[0], first[0]);
    auto position = game.State.EventPoints->Random->SubIteration;
    EXPECT_THAT(Lines(outputs)[1],
        Format("EventPointsCollectOutput {0} 10  ShutDown, random: 0 {1}", first[0], position));

    game.Config.EventPoints.Edit().EventRootKey = "next";
    game.Config.EventPoints.Edit().ObjectsOnBoard = 0;
    // A changed root key drops the cells of the old event without an output; the loss of the
    // settings further down is reported.
    EXPECT_THAT(EventPoints::PrepareState(game), IsEmpty());
    EXPECT_EQ(game.State.EventPoints->RootKey, "next");
    EXPECT_THAT(game.State.EventPoints->Cells, IsEmpty());

    game.State.EventPoints.Edit().Cells = {3};
    game.Config.EventPoints = nullptr;
    EXPECT_THAT(Lines(EventPoints::PrepareState(game)),
        ElementsAre(Format("EventPointsStateChangedOutput , random: 0 {0}", position)));
    EXPECT_TRUE(game.State.EventPoints->RootKey.IsNull());
}

TEST_F(Objects, BoostersBringTheirOwn)
{
    EngineBoosters::InitState(game);
    // This booster has no objects, so the state still holds a single entry.
    game.Config.EngineBoosters.push_back(EngineBoosterPoliceEscapeDto());
    OutputList outputs = EngineBoosters::PrepareState(game);
    auto cells = game.State.Boosters->Boosters[0].Cells;
    EXPECT_THAT(
        Lines(outputs), ElementsAre("BoosterObjectsStateChangedOutput unlimitedDices " + Joined(cells)));
    EXPECT_EQ(game.State.Boosters->Boosters.Count(), 1);

    EXPECT_THAT(EngineBoosters::ProcessStandOnCell(game, 3), IsEmpty());
    // The collected object leaves its place and the new one goes to the end of the list, at index
    // 3.
    outputs = EngineBoosters::ProcessStandOnCell(game, cells[1]);
    EXPECT_THAT(
        Lines(outputs), ElementsAre(Format("BoosterObjectUnlimitedDicesCollectOutput {0} {1} 00:01:00",
                            cells[1], game.State.Boosters->Boosters[0].Cells[3])));

    game.Config.EngineBoosters.RemoveAt(0);
    EXPECT_THAT(EngineBoosters::PrepareState(game), IsEmpty());
    EXPECT_THAT(game.State.Boosters->Boosters, IsEmpty());

    game.State.Boosters.Edit().Boosters = {{.BoosterKey = "gone"}};
    game.Config.EngineBoosters.clear();
    EXPECT_THAT(Lines(EngineBoosters::PrepareState(game)), ElementsAre("BoosterObjectsStateChangedOutput  "));
}

TEST_F(Objects, StarsFillTheirGroups)
{
    game.Config.Stars.Edit().StarsCount = 1;
    // Cell 4 counts once though it is listed twice, so with one star per cell there are four
    // places: 4 and 3 in a, 3 and 5 in b.
    game.Config.Stars.Edit().Groups = {
        {.GroupKey = "a", .Cells = {4, 3, 4}}, {.GroupKey = "b", .Cells = {3, 5}}};
    game.Config.Stars.Edit().RewardItems.resize(1);
    game.Config.Predefined = GamePredefinedDto{.StarPosition = {{0, 5}, {1, 5}}};
    Stars::InitState(game);
    EXPECT_THAT(Lines(Stars::AddStar(game)), ElementsAre("StarLevelChangedOutput 5 1"));
    // The script took cell 5 without a draw. It names 5 again for the next star, but that cell is
    // full, so the next three stars each draw a group and a cell: 6 draws.
    EXPECT_EQ(game.State.Stars->Random->SubIteration, 0);
    for (int i = 0; i < 3; ++i)
        EXPECT_THAT(Lines(Stars::AddStar(game)), ElementsAre(EndsWith(" 1")));
    EXPECT_EQ(game.State.Stars->Random->SubIteration, 6);

    // With no room left a star first pays for its group.
    auto lines = Lines(Stars::AddStar(game));
    EXPECT_THAT(lines, ElementsAre(AnyOf("StarsCollectOutput a Income 1 4 3, MoneyItemTemplate 200",
                                       "StarsCollectOutput b Income 1 3 5, MoneyItemTemplate 200"),
                           "ItemsOutput MoneyItemTemplate 200", EndsWith(" 1")));

    // A cell belongs to the first group that lists it.
    game.State.Stars.Edit().Groups[0].CellLevels = {{4, 1}, {3, 0}};
    game.State.Stars.Edit().Groups[1].CellLevels = {{3, 1}, {5, 1}};
    // Group a lists cell 3 first and has no star on it, so the star that b has there does not pay.
    EXPECT_THAT(Stars::ProcessStandOnCell(game, 3), IsEmpty());
    EXPECT_THAT(Stars::ProcessStandOnCell(game, 5), SizeIs(2));
    EXPECT_THAT(Stars::ProcessStandOnCell(game, 5), IsEmpty());

    int32_t index = 0;
    EXPECT_EQ(Stars::SpinFortuneWheel(game, index)[0].Amount, 200);
    EXPECT_EQ(index, 1);
    // A copy of the stream foresees the next number, which shows that InitState does not rewind a
    // stream already in use.
    int32_t next = Random(game.StarsRandom.GetState()).Next(0, 1000);
    Stars::InitState(game); // as after a start, or when boosters change
    EXPECT_EQ(game.StarsRandom.Next(0, 1000), next);
    game.State.Stars = nullptr;
    game.Config.Stars.Edit().Groups = {{.GroupKey = "empty"}};
    Stars::InitState(game);
    EXPECT_THAT(ToJson(game.State.Stars), HasSubstr(R"("Groups":[{"GroupKey":"empty","CellLevels":{}}])"));
    game.Config.Stars = nullptr;
    EXPECT_THAT(Stars::SpinFortuneWheel(game, index), IsEmpty());
    EXPECT_EQ(index, -1);
}
