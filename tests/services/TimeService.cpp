/*
 * Builds SNTP answers, either a fixed one or one with the time at which the request came in.
 */
#include "services/TimeService.h"

#include "base/DateTime.h"

namespace ZandorraSDK {

static std::string Now()
{
    return TimeService::Answer(uint32_t((DateTime::UtcNow() - DateTime(1900, 1, 1)).TotalSeconds()));
}

TimeService::TimeService(std::string answer)
    : _peer([answer](const std::string&) { return answer.empty() ? Now() : answer; })
{}

std::string TimeService::Answer(uint32_t seconds, uint32_t fraction)
{
    // The transmit timestamp starts at byte 40, and its numbers go out with the highest byte
    // first, hence the shifts from 24 down to 0.
    std::string answer(40, '\0');
    for (uint32_t number : {seconds, fraction}) {
        for (int shift = 24; shift >= 0; shift -= 8)
            answer += char(number >> shift);
    }
    return answer;
}

}
