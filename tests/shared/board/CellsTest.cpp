/*
 * Plays single cells of the board and checks what they put out, which events follow and how many
 * random draws they cost. Each test enters a cell given as JSON, with a bet and either standing on
 * it or passing over it. A result comes from the play strategy, from the script or from the
 * generator, and a scripted one must not touch the generator. The game lives as long as the test,
 * so counters, cell states and draws carry over from one entry to the next and the order of the
 * calls matters.
 */
#include "Lines.h"

#include "shared/board/cells/CasinoCell.h"
#include "shared/board/cells/Cells.h"
#include "shared/board/cells/DarkScamCell.h"

#include <gmock/gmock.h>

using namespace Shared;
using namespace Shared::Board;
using namespace testing;

namespace {

constexpr int32_t cellIndex = 12;

// A player with an income of 100. Cells are written as the settings have them.
class Cells : public Test {
protected:
    Cells()
    {
        // Without FactorC the income is 100 for any city, so expected amounts are easy to trace.
        game.Config.Income = SharedIncomeDto{.FactorA = 100, .FactorB = 1, .FactorD = 1};
        game.Random = Random(1);
    }

    // Replaces the script but not the counters in the state. The numbers in a script thus count
    // all visits since the test began, not since this call.
    void Script(std::string_view json) { game.Config.Predefined = FromJson<GamePredefinedDto>(json); }

    // The multiplier is the bet. With isStand false the player only passes over the cell.
    OutputList Enter(std::string_view json, int32_t multiplier, bool isStand = true,
        PlayStrategyType strategy = PlayStrategyType::Default)
    {
        return ProcessMove(game, FromJson<Poly<CellDto>>(json),
            {.Cell = cellIndex, .Multiplier = multiplier, .IsStand = isStand, .PlayStrategyType = strategy});
    }

    // Counts all draws since the fixture was set up, so a test compares running totals. It would
    // start again after 128.
    int32_t Draws() const { return game.Random.GetState().SubIteration; }

    BoardGame game;
};

const char* start = R"({"$type":"StartCellDto","Key":"s","IncomeMultiplier":4})";
const char* business = R"({"$type":"BusinessCellDto","Key":"b1","IncomeMultiplier":2})";
const char* bribe = R"({"$type":"BribeCellDto","BribeMultiplier":2})";
const char* chest = R"({"$type":"CommunityChestCellDto","IncomeMultiplier":1})";

}

TEST_F(Cells, Pay)
{
    // 100 * 4 * 3. The start pays in passing too, and standing on it only adds an output. The
    // other cells here pay nothing in passing.
    EXPECT_THAT(Lines(Enter(start, 3, false)), ElementsAre("CellItemsOutput 12  MoneyItemTemplate 1200"));
    EXPECT_THAT(
        Lines(Enter(start, 3)), ElementsAre("CellItemsOutput 12  MoneyItemTemplate 1200", "StartOutput 12"));
    EXPECT_THAT(Lines(Enter(business, 3)),
        ElementsAre("BusinessOutput 12", "CellItemsOutput 12  MoneyItemTemplate 600"));
    EXPECT_THAT(Lines(Enter(chest, 5)), ElementsAre("CommunityChestOutput 12 5 MoneyItemTemplate 500"));
    for (const char* cell : {business, bribe, chest})
        EXPECT_THAT(Enter(cell, 3, false), IsEmpty());

    // Half amounts are rounded to the even neighbour. Bribes count neither the booster nor the bet.
    BoardMoneyBooster booster;
    booster.Multiplier = 1.5;
    game.Config.ActiveBoosters = {booster};
    // The bet is rounded together with the booster, before the income is applied: 3 * 1.5 = 4.5
    // becomes 4, and 5 * 1.5 = 7.5 becomes 8.
    EXPECT_THAT(Lines(Enter(chest, 3)), ElementsAre("CommunityChestOutput 12 3 MoneyItemTemplate 400"));
    EXPECT_THAT(Lines(Enter(chest, 5)), ElementsAre("CommunityChestOutput 12 5 MoneyItemTemplate 800"));
    EXPECT_THAT(
        Lines(Enter(bribe, 3)), ElementsAre("BribeOutput 12", "CellItemsOutput 12  MoneyItemTemplate 200"));
}

TEST_F(Cells, PayWhatRulesAddToItemsOfTheSameKind)
{
    game.CellRules = FromJson<List<Poly<CellRuleDto>>>(R"([
        {"$type":"CellIncomeRuleDto","Type":2,"CellKeys":["b1","b2"],"Items":[
            {"Template":{"$type":"MoneyItemTemplate"},"Amount":10},{"Template":{"$type":"DiceItemTemplate"},"Amount":1}]},
        {"$type":"CellIncomeRuleDto","Type":2,"CellKeys":["b3"],"Items":[
            {"Template":{"$type":"MoneyItemTemplate"},"Amount":7000}]},
        {"$type":"CellLawRuleDto","Type":2},
        {"$type":"CellIncomeRuleDto","Type":2,"Items":[{"Template":{"$type":"MoneyItemTemplate"},"Amount":1}]}])");
    // (200 + 10 + 1) * 3. A rule without keys holds for all cells of its type, while the one for
    // "b3" and the law rule do not apply. The dice are dropped because the cell itself pays none.
    EXPECT_THAT(Lines(Enter(business, 3)),
        ElementsAre("BusinessOutput 12", "CellItemsOutput 12  MoneyItemTemplate 633"));
}

TEST_F(Cells, CasinoPaysForTheLastRowThatIsWon)
{
    ExpectError("No mission counts a casino row");
    const char* casino = R"({"$type":"CasinoCellDto","SlotsCount":3,"ItemTemplates":[2,1000],"Rewards":[
        {"ResultTemplates":[{"Template":1000,"Count":3}],"Items":[{"Template":{"$type":"DiceItemTemplate"},"Amount":20}]},
        {"ResultTemplates":[{"Template":2,"Count":3}],"IncomeMultiplier":10},
        {"ResultTemplates":[{"Template":2,"Count":2}],"IncomeMultiplier":3,
            "Items":[{"Template":{"$type":"DiceItemTemplate"},"Amount":1}]},
        {"ResultTemplates":[{"Template":2,"Count":2},{"Template":1000,"Count":1}],"IncomeMultiplier":2},
        {"ResultTemplates":[{"Template":20,"Count":0}],"IncomeMultiplier":99}]})";
    Script(R"({"CasinoResult":{"0":[2,1000,2],"1":[2,2,2],"2":[1000,20,2],"3":[2]}})");

    OutputList mixed = Enter(casino, 2);
    // Two Money and one Dice win both the third and the fourth row. The later one sets the income,
    // 100 * 2 * 2 = 400 instead of 600, while the dice of the earlier one still count, 1 * 2. The
    // last row asks for zero of a template and is not won by that.
    EXPECT_THAT(Lines(mixed),
        ElementsAre("CasinoOutput 12 True Money Dice Money, MoneyItemTemplate 400 DiceItemTemplate 2",
            "CellItemsOutput 12  MoneyItemTemplate 400 DiceItemTemplate 2"));
    EXPECT_THAT(Events(mixed), ElementsAre(1002, 5101, 5202));
    EXPECT_THAT(Events(Enter(casino, 1)), ElementsAre(1002, 5203, 5000));
    EXPECT_THAT(Lines(Enter(casino, 1)),
        ElementsAre("CasinoOutput 12 True Dice Chest Money, ", "CellItemsOutput 12  "));
    EXPECT_EQ(Draws(), 0);

    // The fourth script holds one of three slots, so the other two are drawn.
    EXPECT_EQ(Enter(casino, 1)[0]->As<CasinoOutput>()->Result.Count(), 3);
    EXPECT_EQ(Draws(), 2);
    // This strategy picks the row that gives dice, 20 * 2, without a draw.
    EXPECT_THAT(Lines(Enter(casino, 2, true, PlayStrategyType::IncreaseDices)).front(),
        "CasinoOutput 12 False Dice Dice Dice, DiceItemTemplate 40");
    EXPECT_EQ(Draws(), 2);

    Enter(casino, 1, false);
    // Five visits were played standing. The pass just above does not count.
    EXPECT_EQ(game.State.Predefined->CasinoCount, 5);
    // With no templates there is nothing to fill the slot from.
    EXPECT_THROW(Enter(R"({"$type":"CasinoCellDto","SlotsCount":1})", 1), std::out_of_range);

    // Missions know rows of up to three.
    EXPECT_THAT(Events(Enter(R"({"$type":"CasinoCellDto","SlotsCount":4,"ItemTemplates":[2]})", 1)),
        ElementsAre(1002));
}

TEST_F(Cells, PoliceRewardGrowsWithEveryPass)
{
    auto police = [](int32_t throwsCount) {
        return Format(
            R"({"$type":"PoliceCellDto","ThrowsCount":{0},"SuccessProbability":1,"FineProbability":5,
            "CellMultiplierDefault":1,"CellMultiplierMax":3,"FineMultiplier":-1,
            "Items":[{"Template":{"$type":"DiceItemTemplate"},"Amount":1}]})",
            throwsCount);
    };
    Script(R"({"PoliceResult":{"0":[false,false],"1":[false,true]}})");
    // Each pass raises the multiplier by one from its default of 1. Once it has reached the
    // maximum of 3, passing puts out nothing.
    EXPECT_THAT(Lines(Enter(police(2), 1, false)), ElementsAre("PoliceStateChangedOutput 12 2 3"));
    EXPECT_THAT(Lines(Enter(police(2), 1, false)), ElementsAre("PoliceStateChangedOutput 12 3 3"));
    EXPECT_THAT(Enter(police(2), 1, false), IsEmpty());

    OutputList arrest = Enter(police(2), 2);
    // Reward and fine are both listed, but the failed throws make only the fine count. The reward
    // is 1 * 2 * 3 from the bet and the raised multiplier. The fine stays at 100 whatever the bet.
    // Standing here sets the multiplier back to 1.
    EXPECT_THAT(Lines(arrest),
        ElementsAre("PoliceOutput 12 True False 2, False False, DiceItemTemplate 6, MoneyItemTemplate -100",
            "CellItemsOutput 12  MoneyItemTemplate -100", "PoliceStateChangedOutput 12 1 3"));
    EXPECT_THAT(Events(arrest), ElementsAre(1003, 4000));
    EXPECT_THAT(Events(Enter(police(2), 2)), ElementsAre(1003, 4001));
    EXPECT_EQ(Draws(), 0);

    EXPECT_THAT(Lines(Enter(police(2), 1, true, PlayStrategyType::IncreaseDices))[0],
        "PoliceOutput 12 False False 2, True False, DiceItemTemplate 1, MoneyItemTemplate -100");
    EXPECT_EQ(Draws(), 0);
    // A negative number of throws counts as none. Nobody can succeed without a throw, so the fine
    // is due, and nothing is drawn.
    EXPECT_THAT(Lines(Enter(police(-1), 1)),
        ElementsAre("PoliceOutput 12 False False 0, , DiceItemTemplate 1, MoneyItemTemplate -100",
            "CellItemsOutput 12  MoneyItemTemplate -100", "PoliceStateChangedOutput 12 1 3"));

    // A booster makes do with the first throw, though a failed one still counts as an arrest.
    game.Config.ActiveBoosters = {PoliceEscapeBooster()};
    // Four visits were played standing before this one, hence the key "4". Passes were not
    // counted.
    Script(R"({"PoliceResult":{"4":[false,false]}})");
    OutputList escape = Enter(police(2), 1);
    EXPECT_THAT(Lines(escape)[1], "CellItemsOutput 12  DiceItemTemplate 1");
    EXPECT_THAT(Events(escape), ElementsAre(1003, 4000));
}

TEST_F(Cells, ShootingGalleryTakesEachTargetAway)
{
    const char* gallery = R"({"$type":"ShootingGalleryCellDto","InitialBullets":2,"MoveSpeed":1.5,"Items":[
        {"Key":"a","ItemsCount":1,"Probability":0,"IncomeMultiplier":1,"Bullets":2},
        {"Key":"b","ItemsCount":2,"Probability":5},{"Key":"c","ItemsCount":-1,"Probability":50}]})";
    Script(R"({"ShootingGalleryResult":{"0":["a","a"]}})");
    OutputList outputs = Enter(gallery, 3);
    // Target "a" exists once, so the second scripted "a" is skipped and the script gives way to
    // draws. Only "b" is left, as "c" has a negative count. Two bullets and two more from "a"
    // would allow four shots, but the targets run out after three.
    EXPECT_THAT(Lines(outputs),
        ElementsAre("ShootingGalleryOutput 12 True 2 1.5 results: a MoneyItemTemplate 300, bullets: 2, "
                    "b , bullets: 0, b , bullets: 0, ",
            "ShootingGalleryTargetsOutput 12 3", "CellItemsOutput 12  MoneyItemTemplate 300"));
    EXPECT_THAT(Events(outputs), ElementsAre(1006, 7001, 7000));
    EXPECT_EQ(Draws(), 2);

    EXPECT_THAT(Lines(Enter(R"({"$type":"ShootingGalleryCellDto"})", 3)),
        ElementsAre("ShootingGalleryOutput 12 False 0 0 results: ", "ShootingGalleryTargetsOutput 12 0",
            "CellItemsOutput 12  "));
    // A gallery without targets still counts as a visit, so scripts for later visits stay in step.
    EXPECT_EQ(game.State.Predefined->ShootingGalleryCount, 2);
}

TEST_F(Cells, LawRewardsFinesAndRelocates)
{
    const char* law = R"({"$type":"LawCellDto","Laws":[
        {"Key":"pay","Probability":0,"Type":0,"IncomeMultiplier":2,"RelocationCellType":9,"Info":{"Name":"n"}},
        {"Key":"fine","Probability":5,"Type":1,"IncomeMultiplier":-3,
            "Items":[{"Template":{"$type":"MoneyItemTemplate"},"Amount":-100}]},
        {"Key":"dice","Type":0,"Items":[{"Template":{"$type":"DiceItemTemplate"},"Amount":10}]},
        {"Key":"go","Type":2,"RelocationCellType":4,"IncomeMultiplier":1}]})";
    Script(R"({"LawResult":{"0":"pay","1":"go","2":"unknown"}})");
    OutputList reward = Enter(law, 10);
    // 100 * 2 * 10. The script can choose a law whose probability is 0. A relocation type on a
    // reward is reported but changes nothing in the payment.
    EXPECT_THAT(Lines(reward), ElementsAre("LawOutput 12 True pay Reward DarkScam MoneyItemTemplate 2000 n",
                                   "CellItemsOutput 12  MoneyItemTemplate 2000"));
    EXPECT_THAT(Events(reward), ElementsAre(1009, 6000));
    // A relocation pays nothing, even with an income multiplier.
    EXPECT_THAT(Lines(Enter(law, 10)), ElementsAre("LawOutput 12 True go Relocation Casino  "));
    EXPECT_EQ(Draws(), 0);
    // An unknown key in the script leads to a draw, which can only find "fine", the one law with a
    // probability. Its 100 * -3 - 100 is not multiplied by the bet of 10.
    EXPECT_THAT(Lines(Enter(law, 10)), ElementsAre("LawOutput 12 False fine Penalty  MoneyItemTemplate -400 ",
                                           "CellItemsOutput 12  MoneyItemTemplate -400"));
    EXPECT_EQ(Draws(), 1);
    EXPECT_THAT(Lines(Enter(law, 2, true, PlayStrategyType::IncreaseDices))[1],
        "CellItemsOutput 12  DiceItemTemplate 20");
    EXPECT_EQ(Draws(), 1);
    EXPECT_THROW(Enter(R"({"$type":"LawCellDto"})", 1), std::out_of_range);
    // Includes the visit that threw, so the counter goes up before a law is chosen.
    EXPECT_EQ(game.State.Predefined->LawCount, 5);
}

TEST_F(Cells, DarkScamPlaysOneOfTwoGames)
{
    const char* darkScam = R"({"$type":"DarkScamCellDto","GamesProbability":{"ShutDown":0,"BankHeist":1},
        "BankHeist":{"CollectCount":3,"Items":[{"Key":"L","Type":2,"ItemsCount":5,"IncomeMultiplier":3},
            {"Key":"S","Type":0,"ItemsCount":3,"IncomeMultiplier":1}]},
        "ShutDown":{"ShieldOnMultiplier":1,"ShieldOffMultiplier":2,"BonusMultiplier":2,"BonusMoveSpeed":0.5}})";
    game.CellRules =
        FromJson<List<Poly<CellRuleDto>>>(R"([{"$type":"CellDarkScamRuleDto","Type":9,"GameType":1,
        "Items":[{"Template":{"$type":"MoneyItemTemplate"},"Amount":5}]}])");
    Script(R"({"DarkScamGame":{"0":1},"DarkScamBankHeistResult":{"0":["S","S","S","S"],"1":["S","X"]}})");

    OutputList shutDown = Enter(darkScam, 1);
    // The rule for this game adds 5 to the income before the bonus doubles it: without a shield
    // 200 + 5 = 205 and 410, with one 100 + 5 = 105 and 210.
    EXPECT_THAT(Lines(shutDown),
        ElementsAre("DarkScamOutput 12 True ShutDown",
            "DarkScamShutDownOutput 12 2 0 0.5 shield:False bonus:False reward:MoneyItemTemplate 205; "
            "shield:False bonus:True reward:MoneyItemTemplate 410; shield:True bonus:False "
            "reward:MoneyItemTemplate "
            "105; shield:True bonus:True reward:MoneyItemTemplate 210; "));
    EXPECT_THAT(Events(shutDown), ElementsAre(1005, 3000));
    EXPECT_EQ(Draws(), 0);

    OutputList bankHeist = Enter(darkScam, 2);
    // The game is drawn and the bags are scripted, hence False and then True. The fourth "S" is
    // left over, as three are collected. The rule's 5 is missing because it belongs to the other
    // game.
    EXPECT_THAT(Lines(bankHeist),
        ElementsAre("DarkScamOutput 12 False BankHeist",
            "DarkScamBankHeistOutput 12 True S S S, rewardKey: S, rewards: L: MoneyItemTemplate 600 "
            "S: MoneyItemTemplate 200 , income: 1",
            "CellItemsOutput 12  MoneyItemTemplate 200"));
    EXPECT_THAT(Events(bankHeist), ElementsAre(1005, 2000, 2003));
    EXPECT_EQ(Draws(), 1);

    // "X" is no bag of this game, so the script is used for one bag and draws supply the rest.
    auto count = Enter(darkScam, 1)[1]->As<DarkScamBankHeistOutput>()->ResultKeys.Count();
    EXPECT_EQ(Draws(), 1 + count); // one for the game, one for every bag but the scripted one
    EXPECT_EQ(game.State.Predefined->DarkScamBankHeistCount, 2);

    auto cell = FromJson<Poly<CellDto>>(darkScam);
    EXPECT_EQ(GetItems(game, cell, 2, DarkScamGameType::BankHeist)[0].Amount, 600);
    // (200 + 5) * 2 * 2: the case without a shield and with the bonus, at a bet of 2. Without a
    // named game the call throws, since each game has its own prizes.
    EXPECT_EQ(GetItems(game, cell, 2, DarkScamGameType::ShutDown)[0].Amount, 820);
    EXPECT_THROW(GetItems(game, cell, 2, std::nullopt), std::invalid_argument);
}
