/*
 * Asks the limits service about each loaded advertisement in turn and takes the first answer that
 * allows one. `Describe` turns the advertisements into contexts, `FindUnit` searches them, and
 * `Allow`, `Count` and `GetSegment` build on its result. A place is checked and counted together
 * with its fallback, if it has one.
 */
#include "game/shop/AdLimits.h"

#include "app/kit/ZandorraSegmentationManager.h"
#include "framework/log/Log.h"
#include "game/shop/AdUnits.h"

namespace Game {

static constexpr const char* provider = "fake"; // its name in the limits

std::vector<CheckContext> AdLimits::Describe(
    const AdUnits& ads, const Map<String, FieldValue>& situation) const
{
    std::vector<CheckContext> contexts;
    for (const AdInfo& info : ads.Loaded()) {
        Map<String, FieldValue> fields = situation;
        fields["ads_ad_unit_group"] = ads.GroupOf(info.unit);
        fields["ads_ad_unit_id"] = String(info.unit);
        fields["ads_network"] = String(info.network);
        fields["ads_revenue"] = float(info.revenue);
        fields["ads_format"] = String(info.format);
        fields["ads_type"] = String(ads.Kind());
        contexts.push_back(_segmentation->Describe(fields));
    }
    // With nothing loaded there is still one context, made from the situation alone, so `FindUnit`
    // asks at least once.
    return contexts.empty() ? std::vector{_segmentation->Describe(situation)} : contexts;
}

std::optional<AdUnit> AdLimits::FindUnit(const AdUnits& ads, std::string_view placement) const
{
    for (const CheckContext& context : Describe(ads)) {
        AdvertisingAvailabilityResult answer = _limits->IsAdvertisingAvailable(placement, context);
        if (answer.status == AdvertisingAvailabilityStatus::Available)
            return answer.unit;
    }
    return {};
}

// A fallback with limits must agree first. Then the place's own limits decide. If it has none, the
// fallback's consent is enough, and with no limits on either the answer is no.
bool AdLimits::Allow(const AdUnits& ads, std::string_view placement) const
{
    String fallback = ads.FallbackOf(placement);
    bool isLimited = !fallback.empty() && _limits->HasAdvertisingConfig(fallback);
    if (isLimited && !FindUnit(ads, fallback))
        return false;
    return _limits->HasAdvertisingConfig(placement) ? FindUnit(ads, placement).has_value() : isLimited;
}

void AdLimits::Count(const AdUnits& ads, const String& placement)
{
    for (const String& place : {placement, ads.FallbackOf(placement)}) {
        if (place.empty() || !_limits->HasAdvertisingConfig(place))
            continue;
        // Without a named network the impression is counted under `provider`.
        const auto mediators = FindUnit(ads, place).value_or(AdUnit()).mediatorPriority;
        String network = mediators.empty() || mediators[0].empty() ? String(provider) : mediators[0];
        Log::Info(LogChannel::Ads, "AddImpression: {} {}", place, network);
        _limits->AddImpression(place, network);
    }
}

Json AdLimits::GetSegment(const AdUnits& ads, std::string_view placement) const
{
    return FindUnit(ads, placement).value_or(AdUnit()).customField;
}

}
