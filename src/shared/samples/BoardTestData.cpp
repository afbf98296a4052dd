/*
 * Builds fixed settings, scripted outcomes and rules for a board game. GetConfig puts together the
 * cells, stars, object groups and booster; the script and the rule lists are built apart from it,
 * and a caller who wants scripted outcomes hands them to GetConfig. The board has 36 cells, four
 * corners with eight cells after each, and the groups point into it by number, counting Start as
 * 0. The script names outcomes by keys that the cells define, so cell order, group numbers and
 * keys have to change together.
 */
#include "shared/samples/BoardTestData.h"

#include "base/Format.h"

namespace Shared::Samples {

using namespace Board;

namespace {

template <class Kind> Kind MakeCell(String key)
{
    Kind cell;
    cell.Key = std::move(key);
    return cell;
}

template <class Kind> Kind MakePayingCell(String key, int32_t incomeMultiplier)
{
    Kind cell = MakeCell<Kind>(std::move(key));
    cell.IncomeMultiplier = incomeMultiplier;
    return cell;
}

// GetCells passes -1 for every line, so the bribe does not grow along the board as the income
// does.
BribeCellDto GetBribeCellDto(int32_t line, int32_t bribeMultiplier)
{
    auto cell = MakeCell<BribeCellDto>(Format("Bribe_{0}", line));
    cell.BribeMultiplier = bribeMultiplier;
    return cell;
}

DarkScamCellDto GetDarkScamCellDto(int32_t line)
{
    auto cell = MakeCell<DarkScamCellDto>(Format("DarkScam_{0}", line));
    cell.GamesProbability = {{DarkScamGameType::BankHeist, 50}, {DarkScamGameType::ShutDown, 50}};
    cell.BankHeist = DarkScamBankHeistDto{.CollectCount = 3,
        .Items = {{.Key = "Large", .Type = BankHeistType::Large, .ItemsCount = 5, .IncomeMultiplier = 3},
            {.Key = "Medium", .Type = BankHeistType::Medium, .ItemsCount = 4, .IncomeMultiplier = 2},
            {.Key = "Small", .Type = BankHeistType::Small, .ItemsCount = 3, .IncomeMultiplier = 1}}};
    cell.ShutDown = DarkScamShutDownDto{.ShieldOnMultiplier = 1,
        .ShieldOffMultiplier = 2,
        .BonusMultiplier = 2,
        .BonusTargetSize = 1,
        .BonusMoveSpeed = 1};
    return cell;
}

LawCellDto GetLawCellDto(int32_t line)
{
    auto cell = MakeCell<LawCellDto>(Format("Law_{0}", line));
    // The probabilities add up to 120, so they make sense as weights and not as percentages:
    // Relocation with 40 is one in three.
    cell.Laws = {{.Key = "Reward_Income", .Probability = 40, .Type = LawType::Reward, .IncomeMultiplier = 1},
        {.Key = "Reward_Dice", .Probability = 20, .Type = LawType::Reward, .Items = {{DiceItem(), 10}}},
        {.Key = "Penalty", .Probability = 20, .Type = LawType::Penalty, .IncomeMultiplier = -1},
        {.Key = "Relocation",
            .Probability = 40,
            .Type = LawType::Relocation,
            .RelocationCellType = CellType::DarkScam}};
    return cell;
}

ShootingGalleryCellDto GetShootingGalleryCellDto()
{
    auto cell = MakeCell<ShootingGalleryCellDto>("ShootingGallery");
    cell.InitialBullets = 3;
    cell.MoveSpeed = 1;
    cell.Items = {{.Key = "Income_1", .ItemsCount = 5, .Probability = 10, .IncomeMultiplier = 1},
        {.Key = "Income_2", .ItemsCount = 3, .Probability = 10, .IncomeMultiplier = 2},
        {.Key = "Income_3_Bullet_1",
            .ItemsCount = 1,
            .Probability = 10,
            .IncomeMultiplier = 3,
            .Bullets = 1}};
    cell.Icons = {"duck_1", "duck_2", "duck_3"};
    return cell;
}

PoliceCellDto GetPoliceCellDto()
{
    auto cell = MakeCell<PoliceCellDto>("Police");
    cell.ThrowsCount = 2;
    cell.SuccessProbability = 1;
    cell.FineProbability = 5;
    cell.CellMultiplierDefault = 1;
    cell.CellMultiplierMax = 10;
    cell.Items = {{DiceItem(), 1}};
    cell.FineMultiplier = -1;
    return cell;
}

CasinoCellDto GetCasinoCellDto()
{
    auto cell = MakeCell<CasinoCellDto>("Casino");
    cell.SlotsCount = 3;
    cell.ItemTemplates = {ItemType::Money, ItemType::Dice};
    // Three slots with two templates can show four mixes, and each has its reward here: three of
    // either, or two of one and one of the other. Another template or slot count needs more
    // entries, or some results would match none. The scripted Money, Dice, Money falls under two
    // Money and one Dice, with an income multiplier of 1.
    cell.Rewards = {
        {.ResultTemplates = {{.Template = ItemType::Dice, .Count = 3}}, .Items = {{DiceItem(), 20}}},
        {.ResultTemplates = {{.Template = ItemType::Money, .Count = 3}}, .IncomeMultiplier = 5},
        {.ResultTemplates = {{.Template = ItemType::Money, .Count = 2},
             {.Template = ItemType::Dice, .Count = 1}},
            .IncomeMultiplier = 1},
        {.ResultTemplates = {{.Template = ItemType::Money, .Count = 1},
             {.Template = ItemType::Dice, .Count = 2}},
            .IncomeMultiplier = 1}};
    return cell;
}

// The eight cells between two corners.
void AddCellLine(List<Poly<CellDto>>& cells, int32_t line, int32_t incomeMultiplier, int32_t bribeMultiplier)
{
    // Numbers run from 0 to 4 within a line, so Business_2_3 is the fourth business of the third
    // line.
    auto addBusiness = [&](int32_t number) {
        cells.push_back(
            MakePayingCell<BusinessCellDto>(Format("Business_{0}_{1}", line, number), incomeMultiplier));
    };
    addBusiness(0);
    addBusiness(1);
    cells.push_back(
        MakePayingCell<CommunityChestCellDto>(Format("CommunityChest_{0}", line), incomeMultiplier));
    cells.push_back(GetDarkScamCellDto(line));
    addBusiness(2);
    if (line % 2 == 1)
        cells.push_back(GetLawCellDto(line));
    else
        cells.push_back(GetBribeCellDto(line, bribeMultiplier));
    addBusiness(3);
    addBusiness(4);
}

List<Poly<CellDto>> GetCells()
{
    List<Poly<CellDto>> cells;
    // The corners take the numbers 0, 9, 18 and 27. The income multiplier grows from 1 on the
    // first line to 4 on the last, which is also that of Start.
    cells.push_back(MakePayingCell<StartCellDto>("Start", 4));
    AddCellLine(cells, 0, 1, -1);
    cells.push_back(GetShootingGalleryCellDto());
    AddCellLine(cells, 1, 2, -1);
    cells.push_back(GetPoliceCellDto());
    AddCellLine(cells, 2, 3, -1);
    cells.push_back(GetCasinoCellDto());
    AddCellLine(cells, 3, 4, -1);
    return cells;
}

StarsDto GetStarsDto()
{
    // As with the laws, the probabilities add up to 120, so by weight Dice_200 is one in six.
    StarsDto stars{.Key = "Stars",
        .StarsCount = 5,
        .RewardItems = {
            {.Key = "Income", .Index = 1, .Probability = 50, .IncomeMultiplier = 2, .Icon = "red"},
            {.Key = "Dice_50",
                .Index = 2,
                .Probability = 50,
                .Rewards = {{DiceItem(), 50}},
                .Icon = "yellow"},
            {.Key = "Dice_200",
                .Index = 3,
                .Probability = 20,
                .Rewards = {{DiceItem(), 200}},
                .Icon = "green"}}};
    for (int32_t i = 0; i < 4; ++i) {
        // This is the last business before the next corner. For i = 1 it is 17, and the offsets
        // give 10, 11, 14, 16 and 17, the five businesses of that line.
        int32_t last = 8 + 9 * i;
        stars.Groups.push_back({.GroupKey = Format("StarGroup_{0}", i),
            .Cells = {last - 7, last - 6, last - 3, last - 1, last}});
    }
    return stars;
}

// All objects share the same cells.
List<CellGroupDto> GetGroups(std::string_view name)
{
    List<CellGroupDto> groups;
    // These are the 20 business cells in board order, cut into five groups of four, so a group can
    // reach past a corner, as 8 and 10 do around cell 9. The count is read before the push, which
    // numbers the keys from 0 to 4.
    for (const List<int32_t>& cells : std::initializer_list<List<int32_t>>{
             {1, 2, 5, 7}, {8, 10, 11, 14}, {16, 17, 19, 20}, {23, 25, 26, 28}, {29, 32, 34, 35}})
        groups.push_back({.GroupKey = Format("{0}_{1}", name, groups.Count()), .Cells = cells});
    return groups;
}

EngineBoosterUnlimitedDicesDto GetUnlimitedDices()
{
    EngineBoosterUnlimitedDicesDto booster;
    booster.Key = "unlimitedDices";
    booster.ObjectsOnBoard = 4;
    booster.Groups = GetGroups("BoosterEventGroup");
    booster.Duration = TimeSpan::FromSeconds(60);
    return booster;
}

}

GameConfig EngineTestData::GetConfig(Nested<SharedIncomeDto> income, Nested<GamePredefinedDto> predefined)
{
    // A null income gets these defaults, while a null script is passed on as it is.
    if (income.IsNull())
        income = SharedIncomeDto{.FactorA = 2, .FactorB = 5, .FactorC = 10, .FactorD = 1};

    List<int32_t> die{1, 2, 3, 4, 5, 6};
    return {.Cells = GetCells(),
        .Income = std::move(income),
        .Cubes = {.Values = {die, die}},
        .Stars = GetStarsDto(),
        .Shields = ShieldsDto{.Key = "default",
            .Limit = 3,
            .ShieldsOnBoard = 4,
            .OverflowRewards = {{DiceItem(), 1}},
            .Groups = GetGroups("ShieldGroup")},
        .SpyHunts = SpyHuntsDto{.Key = "default", .Limit = 3, .Groups = GetGroups("SpyHuntGroup")},
        .EventPoints = EventPointsDto{.Key = "default",
            .EventRootKey = "default",
            .ObjectsOnBoard = 4,
            .ObjectPoints = 3,
            .Groups = GetGroups("EventPointsGroup"),
            .AdditionalSources = {{.SourceKey = "EventPoints_ShutDown",
                .Source = EventPointSourceType::ShutDown,
                .Points = 5}}},
        .Predefined = std::move(predefined),
        .EngineBoosters = {GetUnlimitedDices()}};
}

GamePredefinedDto EngineTestData::GetPredefinedDto()
{
    GamePredefinedDto script;
    for (int32_t i = 0; i <= 13; ++i)
        script.CubesSum[i] = i + 2;
    // The same outcomes stand under each index from 0 to 4. Their names have to match keys in the
    // cells: Large and Medium from the bank heist, Relocation from the laws, Income_1 from the
    // shooting gallery.
    for (int32_t i = 0; i <= 4; ++i) {
        script.DarkScamGame[i] = DarkScamGameType::BankHeist;
        script.DarkScamBankHeistResult[i] = {"Large", "Large", "Medium"};
        script.CasinoResult[i] = {ItemType::Money, ItemType::Dice, ItemType::Money};
        script.PoliceResult[i] = {true};
        script.LawResult[i] = "Relocation";
        script.ShootingGalleryResult[i] = {"Income_1", "Income_1"};
    }
    script.StarPosition = {{0, 1}, {1, 2}, {2, 10}, {3, 1}};
    script.ShieldPosition = script.SpyHuntPosition = {{0, 1}, {1, 2}, {2, 1}};
    return script;
}

// Serves any rule type that has a Key, a Type and Items; the reward is a single entry of money.
template <class Rule> static Rule MakeRule(String key, CellType type, int64_t money)
{
    Rule rule;
    rule.Key = std::move(key);
    rule.Type = type;
    rule.Items = {{MoneyItem(), money}};
    return rule;
}

// Both dark scam games share one cell type, so the game type is what tells their rules apart.
static CellDarkScamRuleDto MakeDarkScamRule(String key, DarkScamGameType gameType, int64_t money)
{
    auto rule = MakeRule<CellDarkScamRuleDto>(std::move(key), CellType::DarkScam, money);
    rule.GameType = gameType;
    return rule;
}

List<Poly<CellRuleDto>> EngineTestData::GetCellRules()
{
    return {MakeRule<CellIncomeRuleDto>({}, CellType::Start, 1000)};
}

List<Poly<CellRuleDto>> BoardRulesTestData::GetCells()
{
    // The number in a key counts within its kind, and the amount rises with it: ShutDown goes from
    // 15000 to 100000 to 200000. The kinds are mixed, so a rule's place in the list does not
    // follow from its number.
    return {MakeRule<CellIncomeRuleDto>("StartCell_1", CellType::Start, 1000),
        MakeDarkScamRule("ShutDown_1", DarkScamGameType::ShutDown, 15000),
        MakeDarkScamRule("BankHeist_1", DarkScamGameType::BankHeist, 100000),
        MakeRule<CellIncomeRuleDto>("BusinessCell_1", CellType::Business, 10000),
        MakeRule<CellLawRuleDto>("LawReward_1", CellType::Law, 4000),
        MakeDarkScamRule("ShutDown_2", DarkScamGameType::ShutDown, 100000),
        MakeDarkScamRule("ShutDown_3", DarkScamGameType::ShutDown, 200000),
        MakeDarkScamRule("BankHeist_2", DarkScamGameType::BankHeist, 970000),
        MakeRule<CellLawRuleDto>("LawReward_2", CellType::Law, 240000),
        MakeRule<CellIncomeRuleDto>("BusinessCell_2", CellType::Business, 50000),
        MakeRule<CellIncomeRuleDto>("StartCell_2", CellType::Start, 500000)};
}

List<Poly<DiceRuleDto>> BoardRulesTestData::GetDices()
{
    auto limit = [](int32_t number, int32_t value) {
        DiceLimitRuleDto rule;
        rule.Key = Format("DiceLimit_{0}", number);
        rule.Limit = value;
        return rule;
    };
    auto refill = [](int32_t number, int32_t value) {
        DiceRefillRuleDto rule;
        rule.Key = Format("DiceRefill_{0}", number);
        rule.Amount = value;
        return rule;
    };
    // Limits and refills are numbered apart, each from 1, and stand mixed in one list: the second
    // refill, of 8, comes after the fourth limit, of 70. Code that wants one kind has to pick by
    // rule type.
    return {limit(1, 40), limit(2, 50), refill(1, 7), limit(3, 60), limit(4, 70), refill(2, 8), limit(5, 80),
        refill(3, 9)};
}

List<ShieldRuleDto> BoardRulesTestData::GetShields()
{
    // Both limits lie above the 3 that GetConfig sets for shields.
    return {{.Key = "Shields_1", .Limit = 4}, {.Key = "Shields_2", .Limit = 5}};
}

}
