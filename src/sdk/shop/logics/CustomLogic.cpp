/*
 * Decides for whom rules and their variants are. The check on whole rules reads just an index of
 * places and filters, while the two checks on a variant share AskFilters, which turns unreadable
 * filters into a no.
 */
#include "sdk/shop/logics/CustomLogic.h"

#include "sdk/log/ZandorraDebug.h"
#include "sdk/remoteconfigs/Filters.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"

namespace ZandorraSDK {

void CustomLogicData::LogUnreadable(const JsonError& error) const
{
    ZandorraDebug::LogError("IAP", "The logic '{}' can't be read: {}", key, error.what());
}

// Reads the variants without their configs, whose form differs by type.
struct LogicIndex : Record {
    List<String> placements;
    List<ConditionalRecord> variants;

    FIELDS(Record, FIELD(placements, "pla"), FIELD(variants, "con"))
};

bool CustomLogicData::IsFor(std::string_view placement, const CheckContext* player) const
{
    // Without an index nothing can be ruled out here.
    if (!isIndexed)
        return true;
    auto index = data.As<LogicIndex>();
    if (!placement.empty() && !index.placements.Contains(placement))
        return false;
    auto isForAll = [](const ConditionalRecord& variant) { return variant.filters.IsNull(); };
    // No variants at all also count as open to everybody. Once one variant has filters, those
    // without no longer help: the player must meet all conditions of a filtered one.
    return !player || std::ranges::all_of(index.variants, isForAll) ||
           std::ranges::any_of(index.variants, [&](const ConditionalRecord& variant) {
               return !isForAll(variant) && variant.MeetsAll(*player);
           });
}

template <class Check> static bool AskFilters(const ConditionalRecord& variant, Check check)
{
    try {
        // Building the filters stands inside the try too, so an error there also costs only this
        // variant.
        return check(Filters(variant.filters));
    } catch (const JsonError& error) {
        ZandorraDebug::LogError("IAP", "Nobody gets the variant '{}': {}", variant.key, error.what());
        return false;
    }
}

bool ConditionalRecord::IsFor(const CheckContext& player, std::vector<Segment>* segments) const
{
    return AskFilters(
        *this, [&](const Filters& conditions) { return conditions.HoldsInPart(player, segments); });
}

bool ConditionalRecord::MeetsAll(const CheckContext& player, std::vector<Segment>* segments) const
{
    return AskFilters(*this, [&](const Filters& conditions) { return conditions.Holds(player, segments); });
}

}
