#pragma once

#include "framework/Manager.h"
#include "sdk/remoteconfigs/AdvertisingConfigService.h"
#include "sdk/remoteconfigs/CheckContext.h"

namespace Game {

class AdUnits;
class ZandorraSegmentationManager;

// Keeps the player from seeing too many advertisements: knows where one may be shown now, and counts each.
class AdLimits : public Manager {
public:
    bool Allow(const AdUnits& ads, std::string_view placement) const;
    void Count(const AdUnits& ads, const String& placement); // one that was shown there

    // In which segment of players the settings of this place put the player, or null.
    Json GetSegment(const AdUnits& ads, std::string_view placement) const;

    // The player, once for each advertisement that is loaded: a limit or an offer may be meant for a certain
    // one only.
    std::vector<CheckContext> Describe(
        const AdUnits& ads, const Map<String, FieldValue>& situation = {}) const;

private:
    std::optional<AdUnit> FindUnit(const AdUnits& ads, std::string_view placement) const;

    Inject<AdvertisingConfigService> _limits{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
};

}
