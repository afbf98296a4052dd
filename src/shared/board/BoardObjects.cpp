/*
 * Chooses cells for the objects of a feature. PlaceObjects asks DrawCell for one cell at a time,
 * and DrawCell tries the script, then groups without an object, then all groups. Script counters
 * and generators advance on the way, so the order of the checks decides which numbers later calls
 * see.
 */
#include "shared/board/BoardObjects.h"

#include "shared/board/Output.h"

namespace Shared::Board {

bool IsCellFree(const BoardState& state, int32_t cell)
{
    // Stars do not occupy a cell, and the player's own cell is left to IsTaken.
    return !state.Shields->Cells.Contains(cell) && !state.SpyHunts->Cells.Contains(cell) &&
           !state.EventPoints->Cells.Contains(cell) &&
           std::ranges::none_of(state.Boosters->Boosters,
               [&](const GameBoosterState& booster) { return booster.Cells.Contains(cell); });
}

std::string GetObjectDebug(const BoardState& state)
{
    std::string text;
    auto add = [&](std::string_view name, const List<int32_t>& cells) {
        if (!cells.IsNull())
            text.append(name).append(Joined(cells)).append(" ");
    };
    // A missing list is skipped with its label, while an empty one still writes the label.
    add("sh: ", state.Shields->Cells);
    add("sp: ", state.SpyHunts->Cells);
    add("ep: ", state.EventPoints->Cells);
    if (!state.Boosters->Boosters.IsNull())
        text += "b: ";
    for (const GameBoosterState& booster : state.Boosters->Boosters)
        add("", booster.Cells);
    return text;
}

namespace {

bool IsTaken(const ObjectPlacement& placement, int32_t cell)
{
    return cell == placement.CurrentCell || placement.Cells.Contains(cell);
}

const int32_t* TakeScriptedCell(BoardGame& game, const ObjectPlacement& placement)
{
    if (!placement.Script)
        return nullptr;

    // The counter advances even when the cell is then refused, so a refused entry is not tried
    // again for the next object.
    const int32_t* cell = game.NextPredefined(placement.Script, placement.ScriptCounter);
    bool isAllowed = cell && !IsTaken(placement, *cell) && IsCellFree(game.State, *cell) &&
                     std::ranges::any_of(placement.Groups,
                         [&](const CellGroupDto& group) { return group.Cells.Contains(*cell); });
    return isAllowed ? cell : nullptr;
}

// Looks for a group without an object first, then for any cell. A group that is of no use has cost its draw.
// Where no cell is free, there is no draw at all: one side may look more often than the other.
std::optional<int32_t> DrawCell(BoardGame& game, const ObjectPlacement& placement)
{
    auto isFree = [&](int32_t cell) { return !IsTaken(placement, cell) && IsCellFree(game.State, cell); };
    // This comes before the script as well, so a full board leaves its counter alone. It also
    // guarantees that `free` has an entry at the final draw.
    if (std::ranges::none_of(placement.Groups,
            [&](const CellGroupDto& group) { return std::ranges::any_of(group.Cells, isFree); }))
        return {};
    if (const int32_t* scripted = TakeScriptedCell(game, placement))
        return *scripted;

    std::vector<int32_t> free;
    auto addFree = [&](const CellGroupDto& group) {
        std::ranges::copy_if(group.Cells, std::back_inserter(free), isFree);
    };

    std::vector<const CellGroupDto*> groups;
    for (const CellGroupDto& group : placement.Groups)
        groups.push_back(&group);
    // With groups {1, 2} and {5, 6} and an object on 1, drawing the first group only removes it.
    // The next draw, now among one group, takes the second, and a last draw picks 5 or 6.
    while (!groups.empty() && free.empty()) {
        auto group = groups.begin() + placement.Random.Next(0, static_cast<int32_t>(groups.size()));
        // The current cell counts here too, so the group around it is passed over at first.
        if (std::ranges::none_of((*group)->Cells, [&](int32_t cell) { return IsTaken(placement, cell); }))
            addFree(**group);
        // Erasing keeps the order of the rest, on which the meaning of the next drawn index
        // depends.
        groups.erase(group);
    }
    // A cell that two groups list enters twice here and is twice as likely.
    if (free.empty())
        std::ranges::for_each(placement.Groups, addFree);

    return free[placement.Random.Next(0, static_cast<int32_t>(free.size()))];
}

}

List<int32_t> PlaceObjects(BoardGame& game, const ObjectPlacement& placement)
{
    if (placement.Cells.Count() >= placement.Count)
        return {};

    List<int32_t> added;
    while (placement.Cells.Count() < placement.Count) {
        auto cell = DrawCell(game, placement);
        if (!cell) {
            game.LogError(
                "No cell is free for object {0} of {1}", placement.Cells.Count() + 1, placement.Count);
            break;
        }
        // Added at once, so that the next DrawCell sees the cell and its group as taken.
        placement.Cells.push_back(*cell);
        added.push_back(*cell);
    }
    // Saved after an early stop too, since cells may have been drawn before it.
    if (placement.SavedRandom)
        placement.SavedRandom->Edit() = placement.Random.GetState();
    return added;
}

bool TakeObject(List<int32_t>& cells, int32_t cell)
{
    auto object = std::ranges::find(cells, cell);
    if (object == cells.end())
        return false;
    cells.erase(object);
    return true;
}

}
