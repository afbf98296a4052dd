/*
 * Gathers mission progress from outputs in their order, and gives cell outputs a default log line.
 */
#include "shared/board/Output.h"

namespace Shared::Board {

std::vector<BoardEventData> GetBoardEvents(const OutputList& outputs)
{
    std::vector<BoardEventData> events;
    for (const auto& output : outputs)
        std::ranges::copy(output->GetEventData(), std::back_inserter(events));
    return events;
}

std::string CellOutput::ToString() const
{
    return Format("{0} {1}", ClassName(), Cell);
}

}
