/*
 * Stars gather on cells that are arranged in groups, and a full group is exchanged for a drawn
 * reward. AddStar raises the level of one drawn cell, while ProcessStandOnCell looks at the cell
 * under the token; both pay through RewardGroup, which empties the group again. The draws use
 * game.StarsRandom, a generator apart from the main one, and its position is copied into the saved
 * state so that a loaded game goes on from there. InitState has to come first, since it creates
 * the levels and loads that generator.
 */
#include "shared/board/Stars.h"

#include "base/Find.h"
#include "shared/WeightedDraw.h"
#include "shared/board/TurnOutputs.h"

namespace Shared::Board {

std::string StarLevelChangedOutput::ToString() const
{
    return Format("{0} {1} {2}", ClassName(), Cell, StarLevel);
}

std::vector<BoardEventData> StarLevelChangedOutput::GetEventData() const
{
    return {{GameActionType::CollectStars}};
}

std::string StarsCollectOutput::ToString() const
{
    return Format(
        "{0} {1} {2} {3} {4}, {5}", ClassName(), GroupKey, RewardKey, Index, Joined(Cells), Joined(Items));
}

static StarsState GetDefaultState(const StarsDto& stars, int32_t seed)
{
    StarsState state{.Groups = List<StarsGroupState>::Empty(), .Random = RandomState{.Seed = seed}};
    for (const StarsGroupDto& group : stars.Groups) {
        StarsGroupState& groupState = state.Groups.emplace_back();
        groupState.GroupKey = group.GroupKey;
        groupState.CellLevels.clear();
        // Each cell gets an entry even at level 0, because FindGroup and DrawNextCell know a
        // group's cells only by the keys of this map.
        for (int32_t cell : group.Cells)
            groupState.CellLevels[cell] = 0;
    }
    return state;
}

// A saved state keeps its groups, whatever the settings say by now. So there is none until they say
// something.
void Stars::InitState(BoardGame& game)
{
    if (game.Config.Stars.IsNull())
        return;
    if (game.State.Stars.IsNull())
        game.State.Stars = GetDefaultState(*game.Config.Stars, game.State.Random->Seed);

    // The generator's position is written back at once, so a new state holds what the generator
    // reports and not just the seed it began with.
    StarsState& state = game.State.Stars.Edit();
    game.StarsRandom = Random(state.Random);
    state.Random = game.StarsRandom.GetState();
}

namespace {

bool IsFull(const BoardGame& game, int32_t level)
{
    // A saved level may exceed the count if the settings were lowered: level 4 with a StarsCount
    // of 3 is still full.
    return level >= game.Config.Stars->StarsCount;
}

// True for a group without cells as well, so such a group takes part in the draw only when all
// others are full too.
bool IsGroupFull(const BoardGame& game, const StarsGroupState& group)
{
    return std::ranges::all_of(
        group.CellLevels, [&](const auto& entry) { return IsFull(game, entry.second); });
}

// The first group that holds the cell, or none.
StarsGroupState* FindGroup(BoardGame& game, int32_t cell)
{
    return FindFirst(game.State.Stars.Edit().Groups,
        [&](const StarsGroupState& group) { return group.CellLevels.Contains(cell); });
}

struct Place {
    StarsGroupState* group = nullptr; // none when there is no cell at all
    int32_t cell = 0;
};

// Draws a group and then one of its cells for the next star. Full ones take part only if there are no others.
Place DrawNextCell(BoardGame& game)
{
    // A scripted cell counts only if some group holds it and it has room; otherwise the star is
    // drawn as usual.
    if (const int32_t* cell =
            game.NextPredefined(&GamePredefinedDto::StarPosition, &GamePredefinedState::StarCount)) {
        StarsGroupState* group = FindGroup(game, *cell);
        if (group && !IsFull(game, group->CellLevels.At(*cell)))
            return {group, *cell};
    }

    List<StarsGroupState>& all = game.State.Stars.Edit().Groups;
    bool areAllFull = std::ranges::all_of(all, [&](const auto& group) { return IsGroupFull(game, group); });
    std::vector<StarsGroupState*> groups;
    for (StarsGroupState& group : all) {
        if (areAllFull || !IsGroupFull(game, group))
            groups.push_back(&group);
    }
    if (groups.empty())
        return {};
    // The group is drawn before the cell, so its number of open cells has no say: one open cell
    // here and three there still make a draw between two groups.
    StarsGroupState* group = groups[game.StarsRandom.Next(0, static_cast<int32_t>(groups.size()))];

    std::vector<int32_t> cells;
    for (const auto& [cell, level] : group->CellLevels) {
        if (areAllFull || !IsFull(game, level))
            cells.push_back(cell);
    }
    int32_t index = game.StarsRandom.Next(0, static_cast<int32_t>(cells.size()));
    return cells.empty() ? Place() : Place{group, cells[index]};
}

const StarsRewardItemDto* DrawReward(BoardGame& game)
{
    const List<StarsRewardItemDto>& rewards = game.Config.Stars->RewardItems;
    if (rewards.empty())
        return nullptr;

    // Moves the generator without saving its position; that is left to the callers.
    auto draw = DrawByWeight(game.StarsRandom, rewards, &StarsRewardItemDto::Probability);
    if (draw.entry)
        return draw.entry;
    game.LogError("{0}, can't find star reward for value {1}", "Shared.Board.GameStarsManager", draw.value);
    return &rewards[0];
}

// What a reward pays. Neither the throw's multiplier nor a booster scales that.
ItemDefinitionList GetItems(const BoardGame& game, const StarsRewardItemDto& reward)
{
    ItemDefinitionList items;
    // Income goes in before the fixed rewards, so that both are resolved and equal items merged in
    // one pass.
    if (reward.IncomeMultiplier != 0)
        items = game.GetIncomeItems(reward.IncomeMultiplier);
    items.Append(reward.Rewards);
    return ItemsHelper::MergeItems(game.ResolveIncomeItems(items));
}

// Empties the group even if the table has no rewards; the output then names only the group and its
// cells.
OutputList RewardGroup(BoardGame& game, StarsGroupState& group)
{
    StarsCollectOutput output;
    output.GroupKey = group.GroupKey;
    for (auto& [cell, level] : group.CellLevels) {
        output.Cells.push_back(cell);
        level = 0;
    }
    if (const StarsRewardItemDto* reward = DrawReward(game)) {
        output.RewardKey = reward->Key;
        output.Index = reward->Index;
        output.Items = GetItems(game, *reward);
    }
    // Every entry is priced at the same moment as the one that was won, so the list can be shown
    // beside the real prize.
    for (const StarsRewardItemDto& reward : game.Config.Stars->RewardItems)
        output.RewardsAll.push_back({reward.Index, GetItems(game, reward)});
    game.State.Stars.Edit().Random.Edit() = game.StarsRandom.GetState();

    if (output.Items.empty())
        return {std::move(output)};
    ItemsOutput items(output.Items);
    return {std::move(output), std::move(items)};
}

}

OutputList Stars::AddStar(BoardGame& game)
{
    if (game.Config.Stars.IsNull())
        return {};

    // The pointer leads into the saved state, so the changes below need no copying back.
    auto [group, cell] = DrawNextCell(game);
    if (!group)
        return {};

    OutputList outputs;
    // A full group is drawn only when all are full. It has to be paid before the star is added,
    // because paying sets its levels to 0: with a StarsCount of 5, the drawn cell goes from 5 to 0
    // and then to 1. A star that fills a group pays nothing by itself.
    if (IsGroupFull(game, *group))
        outputs = RewardGroup(game, *group);
    outputs.Add(StarLevelChangedOutput(cell, ++group->CellLevels[cell]));
    game.State.Stars.Edit().Random.Edit() = game.StarsRandom.GetState();
    return outputs;
}

OutputList Stars::ProcessStandOnCell(BoardGame& game, int32_t cell)
{
    if (game.Config.Stars.IsNull())
        return {};

    StarsGroupState* group = FindGroup(game, cell);
    return group && IsGroupFull(game, *group) ? RewardGroup(game, *group) : OutputList();
}

// Leaves the groups and their levels alone and hands the items back instead of making outputs. The
// star settings must be present, as DrawReward reads them without asking.
ItemDefinitionList Stars::SpinFortuneWheel(BoardGame& game, int32_t& index)
{
    const StarsRewardItemDto* reward = DrawReward(game);
    index = reward ? reward->Index : -1;
    if (!reward)
        return {};
    game.State.Stars.Edit().Random.Edit() = game.StarsRandom.GetState();
    return GetItems(game, *reward);
}

}
