/*
 * Settles a move on a law cell: one law is drawn and its reward or penalty becomes items.
 * ProcessMove does nothing for a pass. For a stand, DrawLaw picks the law, its fields are copied
 * into a LawOutput, and GetReward or GetPenalty fills in the items. Those items then go out a
 * second time as a CellItemsOutput behind the law itself.
 */
#include "shared/board/cells/LawCell.h"

#include "base/Find.h"
#include "shared/WeightedDraw.h"

namespace Shared::Board {

static bool GivesDice(const LawItemCellDto& law)
{
    return std::ranges::any_of(
        law.Items, [](const ItemDefinition& item) { return GetItemType(item.Template) == ItemType::Dice; });
}

// The result refers to an entry of cell.Laws, so it must not outlive the cell's settings.
// `predefined` is touched only when the script decides.
static const LawItemCellDto& DrawLaw(
    BoardGame& game, const LawCellDto& cell, PlayStrategyType playStrategy, bool& predefined)
{
    // A script comes before the strategy and the weights. An empty key, or one that no law of this
    // cell has, falls through to them.
    const String* script = game.NextPredefined(&GamePredefinedDto::LawResult, &GamePredefinedState::LawCount);
    if (script && !script->empty()) {
        if (const auto* law = FindBy(cell.Laws, &LawItemCellDto::Key, *script)) {
            predefined = true;
            return *law;
        }
    }

    // Takes the first such law in list order, whatever its weight, and uses up no random number.
    if (playStrategy == PlayStrategyType::IncreaseDices) {
        if (const auto* law = FindFirst(cell.Laws, GivesDice))
            return *law;
    }

    auto draw = DrawByWeight(game.Random, cell.Laws, &LawItemCellDto::Probability, WeightSum::MustFit);
    if (draw.entry)
        return *draw.entry;
    game.LogError("{0}, can't find law for value {1}", "Shared.Board.LawCellStrategy", draw.value);
    // A draw without a result still has to give a law, so cell.Laws must hold at least one.
    return cell.Laws[0];
}

static ItemDefinitionList GetReward(
    const BoardGame& game, const LawCellDto& cell, const LawItemCellDto& law, int32_t multiplier)
{
    ItemDefinitionList items = ItemsHelper::MultiplyItems(law.Items, multiplier);
    // Income grows with the throw: an IncomeMultiplier of 2 at a multiplier of 3 asks for 6.
    // Negative values belong to GetPenalty.
    if (law.IncomeMultiplier > 0)
        items.Append(game.GetBoostedIncomeItems(multiplier * law.IncomeMultiplier));
    return game.GetPayout(
        std::move(items), GetRuleItems<CellLawRuleDto>(game.CellRules, CellType::Law, cell.Key, multiplier,
                              [](const CellLawRuleDto& rule) { return rule.Law == LawType::Reward; }));
}

// A penalty is the same for every throw, whatever that cost.
static ItemDefinitionList GetPenalty(const BoardGame& game, const LawItemCellDto& law)
{
    ItemDefinitionList items = law.Items;
    // The multiplier is passed on with its minus sign, and without boosters.
    if (law.IncomeMultiplier < 0)
        items.Append(game.GetIncomeItems(law.IncomeMultiplier));
    return ItemsHelper::MergeItems(game.ResolveIncomeItems(items));
}

OutputList ProcessMove(BoardGame& game, const LawCellDto& cell, const CellMove& move)
{
    if (!move.IsStand)
        return {};

    LawOutput output(move.Cell);
    const LawItemCellDto& law = DrawLaw(game, cell, move.PlayStrategyType, output.Predefined);
    output.Key = law.Key;
    output.Type = law.Type;
    output.RelocationCellType = law.RelocationCellType;
    output.Info = law.Info;
    if (law.Type == LawType::Reward)
        output.Items = GetReward(game, cell, law, move.Multiplier);
    if (law.Type == LawType::Penalty)
        output.Items = GetPenalty(game, law);
    if (output.Items.empty())
        return {std::move(output)};

    // Has to be built before the return below moves `output` away, because it reads output.Items.
    CellItemsOutput items(move.Cell, output.Items);
    return {std::move(output), std::move(items)};
}

std::string LawOutput::ToString() const
{
    return Format("{0} {1} {2} {3} {4} {5} {6} {7}", ClassName(), Cell, Predefined, Key, Type,
        RelocationCellType, Joined(Items), Info->Name);
}

std::vector<BoardEventData> LawOutput::GetEventData() const
{
    // The general event comes first; the type of the law then adds one of its own.
    std::vector<BoardEventData> events{{GameActionType::CellLaw}};
    switch (Type) {
    case LawType::Reward:
        events.push_back({GameActionType::LawReward});
        break;
    case LawType::Penalty:
        events.push_back({GameActionType::LawPenalty});
        break;
    case LawType::Relocation:
        events.push_back({GameActionType::LawRelocation});
        break;
    }
    return events;
}

}
