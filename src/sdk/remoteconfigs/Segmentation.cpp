#include "sdk/remoteconfigs/Segmentation.h"

#include "sdk/log/ZandorraDebug.h"
#include "sdk/remoteconfigs/CheckContext.h"

#include <set>

namespace ZandorraSDK {

Segmentation::Segmentation(const SegmentData& data) : _nonce(data.nonce)
{
    std::set<std::string_view> ids;
    for (const SegmentDefinition& segment : data.segments) {
        if (!ids.insert(segment.id).second)
            continue;
        try {
            _segments.emplace_back(segment, Filters(segment.filters));
        } catch (const JsonError& error) {
            _isDamaged = true;
            ZandorraDebug::LogError("CONFIGS",
                "nobody belongs to the segment '{}', whose filter is wrong: {}", segment.id, error.what());
        }
    }
}

std::vector<Segment> Segmentation::GetActiveSegments(const CheckContext& context) const
{
    CheckContext player{.customFields = context.customFields, .specialFields = context.specialFields};
    std::vector<Segment> active;
    for (const auto& [segment, filters] : _segments) {
        if (filters.Holds(player))
            active.push_back(segment);
    }
    return active;
}

}
