/*
 * Turns a list of outputs into plain strings or event numbers, in the order they came, so that a
 * test can compare whole sequences with literals.
 */
#pragma once

#include "shared/board/Output.h"

namespace Shared::Board {

// What happened, as the log tells it.
inline std::vector<std::string> Lines(const OutputList& outputs)
{
    std::vector<std::string> lines;
    for (const auto& output : outputs)
        lines.push_back(output->ToString());
    return lines;
}

inline std::vector<int32_t> Events(const OutputList& outputs)
{
    std::vector<int32_t> events;
    for (const BoardEventData& event : GetBoardEvents(outputs))
        events.push_back(int32_t(event.Type));
    return events;
}

}
