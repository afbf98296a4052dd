/*
 * Draws one of two games when the token stops on the cell and works out its prizes. A bank heist
 * is played to its end here and pays at once, while a shutdown only lists its possible prizes.
 * Both add rule items chosen by game, so the game has to be drawn before anything is priced.
 * GetItems uses the same reward functions, which keeps the shown prize in line with the paid one.
 */
#include "shared/board/cells/DarkScamCell.h"

#include "base/Find.h"
#include "shared/WeightedDraw.h"
#include "shared/board/NotImplementedException.h"

namespace Shared::Board {

static ItemDefinitionList GetGameRuleItems(
    const BoardGame& game, const DarkScamCellDto& cell, int32_t multiplier, DarkScamGameType gameType)
{
    return GetRuleItems<CellDarkScamRuleDto>(game.CellRules, CellType::DarkScam, cell.Key, multiplier,
        [&](const CellDarkScamRuleDto& rule) { return rule.GameType == gameType; });
}

static ItemDefinitionList GetBankHeistReward(const BoardGame& game, const DarkScamBankHeistItemDto& item,
    int32_t multiplier, const ItemDefinitionList& ruleItems)
{
    return game.GetPayout(game.GetBoostedIncomeItems(item.IncomeMultiplier * multiplier), ruleItems);
}

// The bonus scales income and rule items, the shield factor only the income. With multiplier 2,
// ShieldOffMultiplier 5 and BonusMultiplier 3, no shield and a bonus give 2 * 5 * 3 = 30 times the
// income and three times the rule items.
static ItemDefinitionList GetShutDownReward(const BoardGame& game, const DarkScamShutDownDto& shutDown,
    int32_t multiplier, const ItemDefinitionList& ruleItems, DarkScamShutDownRewardCondition condition)
{
    int32_t bonus = condition.BonusOn ? shutDown.BonusMultiplier : 1;
    int32_t factor = condition.ShieldOn ? shutDown.ShieldOnMultiplier : shutDown.ShieldOffMultiplier;
    return game.GetPayout(game.GetBoostedIncomeItems(multiplier * factor * bonus),
        ItemsHelper::MultiplyItems(ruleItems, bonus));
}

static DarkScamGameType DrawGame(BoardGame& game, const DarkScamCellDto& cell, bool& predefined)
{
    const DarkScamGameType* script =
        game.NextPredefined(&GamePredefinedDto::DarkScamGame, &GamePredefinedState::DarkScamGamesCount);
    bool hasHeist = !cell.BankHeist->Items.empty(); // some cells are for attacks only
    // A scripted heist is passed over on a cell without bags, and the game is drawn instead.
    // GamesProbability must likewise not offer a heist there, since PlayBankHeist needs a winning
    // bag.
    if (script && (hasHeist || *script != DarkScamGameType::BankHeist)) {
        predefined = true;
        return *script;
    }

    auto draw = DrawByWeight(
        game.Random, cell.GamesProbability, [](const auto& entry) { return entry.second; },
        WeightSum::MustFit);
    if (draw.entry)
        return draw.entry->first;
    game.LogError("{0}, can't find game for value {1}", "Shared.Board.DarkScamCellStrategy", draw.value);
    return DarkScamGameType::BankHeist;
}

// Opens bags until there are enough of one kind, which then is the reward's key.
static void OpenBags(BoardGame& game, const DarkScamBankHeistDto& bankHeist, DarkScamBankHeistOutput& output)
{
    List<String> bags;
    // One entry per bag, so a kind with more bags is likelier to be drawn. A negative count is
    // taken as no bags.
    for (const DarkScamBankHeistItemDto& item : bankHeist.Items)
        bags.insert(bags.end(), std::max(item.ItemsCount, 0), item.Key);

    const List<String>* script = game.NextPredefined(
        &GamePredefinedDto::DarkScamBankHeistResult, &GamePredefinedState::DarkScamBankHeistCount);
    // The limit is never short: with three kinds and a CollectCount of 3, six bags can hold two of
    // each, and the seventh must complete a kind. The bags themselves have to suffice, which they
    // do if at least one kind has CollectCount of them.
    for (int32_t i = 0; i < bankHeist.CollectCount * bankHeist.Items.Count(); ++i) {
        String key;
        // A scripted key is used only while a bag of that kind is left, because the erase below
        // needs one to remove. Otherwise this one bag is drawn, and the script goes on with the
        // next.
        if (script && i < script->Count() && bags.Contains((*script)[i])) {
            key = (*script)[i];
            output.Predefined = true;
        } else {
            key = bags[game.Random.Next(0, bags.Count())];
        }
        // Removes a single bag, not the whole kind. With three bags each of two kinds, opening one
        // leaves its kind two chances in five.
        bags.erase(std::ranges::find(bags, key));
        output.ResultKeys.push_back(key);
        if (std::ranges::count(output.ResultKeys, key) >= bankHeist.CollectCount) {
            output.RewardKey = key;
            return;
        }
    }
}

static OutputList PlayBankHeist(
    BoardGame& game, const DarkScamCellDto& cell, const CellMove& move, const ItemDefinitionList& ruleItems)
{
    DarkScamBankHeistOutput output(move.Cell);
    for (const DarkScamBankHeistItemDto& item : cell.BankHeist->Items) {
        // The key alone tells kinds apart. A second kind with the same key would overwrite the
        // first one's prize, and the bags of both would be counted together.
        if (output.RewardsAll.Contains(item.Key))
            throw std::invalid_argument(
                Format("The bank heist of {0} has two kinds of bags {1}", cell.Key, item.Key));
        output.RewardsAll[item.Key] = GetBankHeistReward(game, item, move.Multiplier, ruleItems);
    }
    OpenBags(game, *cell.BankHeist, output);

    // The payout is read from the table just filled, so it equals the prize listed under the
    // winning key.
    CellItemsOutput items(move.Cell, output.RewardsAll.At(output.RewardKey));
    // Always found, as the bags carry the keys of this same list.
    const auto* won = FindBy(cell.BankHeist->Items, &DarkScamBankHeistItemDto::Key, output.RewardKey);
    output.RewardType = won->Type;
    output.IncomeMultiplier = won->IncomeMultiplier;
    return {std::move(output), std::move(items)};
}

// Tells what the attack can pay. Nothing is paid yet, since that depends on how it goes.
static OutputList PlayShutDown(
    BoardGame& game, const DarkScamCellDto& cell, const CellMove& move, const ItemDefinitionList& ruleItems)
{
    DarkScamShutDownOutput output(move.Cell);
    // Lists all four cases in a fixed order: neither, bonus only, shield only, both. Each entry
    // also carries its condition, so the right one can be found without relying on the order.
    for (bool shieldOn : {false, true}) {
        for (bool bonusOn : {false, true}) {
            DarkScamShutDownRewardCondition condition{.ShieldOn = shieldOn, .BonusOn = bonusOn};
            output.Rewards.push_back({.Condition = condition,
                .Items = GetShutDownReward(game, *cell.ShutDown, move.Multiplier, ruleItems, condition)});
        }
    }
    output.BonusTargetSize = cell.ShutDown->BonusTargetSize;
    output.BonusMoveSpeed = cell.ShutDown->BonusMoveSpeed;
    output.BonusMultiplier = static_cast<float>(cell.ShutDown->BonusMultiplier);
    return {std::move(output)};
}

OutputList ProcessMove(BoardGame& game, const DarkScamCellDto& cell, const CellMove& move)
{
    if (!move.IsStand)
        return {};

    DarkScamOutput output(move.Cell);
    output.GameType = DrawGame(game, cell, output.Predefined);
    ItemDefinitionList ruleItems = GetGameRuleItems(game, cell, move.Multiplier, output.GameType);

    // Takes a copy, because the game type is still read from output below. The general outcome
    // comes first, followed by those of the game.
    OutputList outputs{output};
    switch (output.GameType) {
    case DarkScamGameType::BankHeist:
        outputs.Append(PlayBankHeist(game, cell, move, ruleItems));
        return outputs;
    case DarkScamGameType::ShutDown:
        outputs.Append(PlayShutDown(game, cell, move, ruleItems));
        return outputs;
    }
    throw NotImplementedException(NameOf(output.GameType));
}

ItemDefinitionList GetItems(
    const BoardGame& game, const DarkScamCellDto& cell, int32_t multiplier, DarkScamGameType gameType)
{
    ItemDefinitionList ruleItems = GetGameRuleItems(game, cell, multiplier, gameType);
    switch (gameType) {
    case DarkScamGameType::BankHeist: {
        const List<DarkScamBankHeistItemDto>& items = cell.BankHeist->Items;
        if (items.empty())
            return {};
        // Comparing the income multipliers is enough, since the player's multiplier and the rule
        // items are the same for each kind of bag.
        auto largest = std::ranges::max_element(items, {}, &DarkScamBankHeistItemDto::IncomeMultiplier);
        return GetBankHeistReward(game, items[largest - items.begin()], multiplier, ruleItems);
    }
    // An attack with the bonus and without a shield stands for the largest prize, which holds as
    // long as the settings pay no less for a missing shield and the bonus is at least 1.
    case DarkScamGameType::ShutDown:
        return GetShutDownReward(
            game, *cell.ShutDown, multiplier, ruleItems, {.ShieldOn = false, .BonusOn = true});
    }
    throw NotImplementedException(NameOf(gameType));
}

std::string DarkScamOutput::ToString() const
{
    return Format("{0} {1} {2} {3}", ClassName(), Cell, Predefined, GameType);
}

std::vector<BoardEventData> DarkScamOutput::GetEventData() const
{
    return {{GameActionType::CellDarkScam}};
}

std::string DarkScamBankHeistOutput::ToString() const
{
    std::string rewards;
    for (const auto& [key, items] : RewardsAll)
        rewards += Format("{0}: {1} ", key, Joined(items));
    return Format("{0} {1} {2} {3}, rewardKey: {4}, rewards: {5}, income: {6}", ClassName(), Cell, Predefined,
        Joined(ResultKeys), RewardKey, rewards, IncomeMultiplier);
}

std::vector<BoardEventData> DarkScamBankHeistOutput::GetEventData() const
{
    std::vector<BoardEventData> events{{GameActionType::BankHeist}};
    // The size comes from the type of the winning kind, not from its key or the amount paid, and
    // is counted in addition to the heist itself.
    switch (RewardType) {
    case BankHeistType::Small:
        events.push_back({GameActionType::BankHeistSmall});
        break;
    case BankHeistType::Medium:
        events.push_back({GameActionType::BankHeistMedium});
        break;
    case BankHeistType::Large:
        events.push_back({GameActionType::BankHeistLarge});
        break;
    }
    return events;
}

std::string DarkScamShutDownOutput::ToString() const
{
    std::string rewards;
    for (const DarkScamShutDownReward& reward : Rewards)
        rewards += Format("shield:{0} bonus:{1} reward:{2}; ", reward.Condition.ShieldOn,
            reward.Condition.BonusOn, Joined(reward.Items));
    return Format("{0} {1} {2} {3} {4} {5}", ClassName(), Cell, BonusMultiplier, BonusTargetSize,
        BonusMoveSpeed, rewards);
}

std::vector<BoardEventData> DarkScamShutDownOutput::GetEventData() const
{
    return {{GameActionType::ShutDown}};
}

}
