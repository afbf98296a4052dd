/*
 * Finds out the player's segments once and keeps them in the context, compares two contexts and
 * logs them. Both getters of segments go through GetActiveIds, which fills the cache.
 */
#include "sdk/remoteconfigs/CheckContext.h"

#include "sdk/log/ZandorraDebug.h"
#include "sdk/remoteconfigs/Segmentation.h"

namespace ZandorraSDK {

static constexpr const char* logCategory = "CONFIGS_CONTEXT";

const Ids* CheckContext::GetActiveIds() const
{
    // Null tells that segments can't be known; filters on $segment treat that differently from an
    // empty set.
    if (!segmentation)
        return nullptr;
    if (!cache) {
        cache.emplace(Cache{.segments = segmentation->GetActiveSegments(*this)});
        for (const Segment& segment : cache->segments)
            cache->ids.insert(segment.id);
    }
    return &cache->ids;
}

const std::vector<Segment>& CheckContext::GetActiveSegments() const
{
    static const std::vector<Segment> none;
    return GetActiveIds() ? cache->segments : none;
}

// Fields that aren't sought may be there too, except when nothing is sought: then there must be
// none. Of $ts only the presence counts.
static bool HasAll(const Fields& fields, const Fields& sought)
{
    return fields.IsEmpty() == sought.IsEmpty() && std::ranges::all_of(sought, [&](const auto& field) {
        const FieldValue* value = fields.Find(field.first);
        return value && (*value == field.second || field.first == "$ts");
    });
}

bool CheckContext::IsMatch(const CheckContext& other) const
{
    return HasAll(other.customFields, customFields) && HasAll(other.specialFields, specialFields);
}

void CheckContext::LogFields() const
{
    if (!ZandorraDebug::IsLogAllowed(logCategory, ZandorraLogType::Debug))
        return;
    std::string lines = "Log Context Fields: ";
    for (const auto& [name, value] : specialFields)
        lines += fmt::format("\nspecialField: key: {} value: {}", name, JsonOf(value).Text());
    for (const auto& [name, value] : customFields)
        lines += fmt::format("\ncustomField: key: {} value: {}", name, JsonOf(value).Text());
    // Shows segments only if they were found out already: logging doesn't set off the search.
    if (cache) {
        for (const std::string& id : cache->ids)
            lines += fmt::format("\nactiveSegmentId: {}", id);
    }
    if (specialFeatureFields.boughtOffers) {
        for (const std::string& offer : *specialFeatureFields.boughtOffers)
            lines += fmt::format("\nboughtOffer: {}", offer);
    }
    ZandorraDebug::LogDebug(logCategory, "{}", lines);
}

}
