/*
 * Turns the outcomes shared by all parts of a turn into log lines and, for throws and laps, into
 * the events they count for. A throw is the only one here with more than one event.
 */
#include "shared/board/TurnOutputs.h"

namespace Shared::Board {

std::string RandomOutput::ToString() const
{
    return Format("{0} {1} {2}", ClassName(), Iteration, SubIteration);
}

std::string DebugOutput::ToString() const
{
    return Format("{0} {1}, objects: {2}", ClassName(), Iteration, Objects);
}

std::string CubesOutput::ToString() const
{
    return Format(
        "{0} {1} {2} {3} {4}", ClassName(), int32_t(Type), Predefined, int32_t(PlayStrategy), Joined(Cubes));
}

std::vector<BoardEventData> CubesOutput::GetEventData() const
{
    std::vector<BoardEventData> events{{GameActionType::DiceRoll}};
    // Doubles, sums and pairs are defined for two dice only; other throws count just as a roll.
    if (Cubes.size() != 2)
        return events;

    // Sums and pairs beyond those of two common dice keep their number, though it has no name.
    auto [low, high] = std::minmax(Cubes[0], Cubes[1]);
    if (low == high)
        events.push_back({GameActionType::DiceDouble});
    // Ordering the dice makes 5 and 2 the same as 2 and 5: both give 110007 here and DiceRoll +
    // 205 below.
    events.push_back({GameActionType(110000 + low + high)});
    if (low >= 1 && low <= 6)
        events.push_back({GameActionType(int32_t(GameActionType::DiceRoll) + 100 * low + high)});
    return events;
}

std::string CircleChangedOutput::ToString() const
{
    return Format("{0} {1}", ClassName(), Circle);
}

std::vector<BoardEventData> CircleChangedOutput::GetEventData() const
{
    return {{GameActionType::PassLap}};
}

std::string MoveOutput::ToString() const
{
    return Format("{0} {1} {2} {3} {4}", ClassName(), CellFrom, CellTo, CellToKey, IsStand);
}

std::string ItemsOutput::ToString() const
{
    return Format("{0} {1}", ClassName(), Joined(Items));
}

std::string CellItemsOutput::ToString() const
{
    return Format("{0} {1} {2} {3}", ClassName(), Cell, ObjectType, Joined(Items));
}

}
