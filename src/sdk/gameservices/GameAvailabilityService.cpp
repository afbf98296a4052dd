/*
 * Keeps the switches from the remote configuration by lower-case name and tells listeners which of
 * them have changed. UpdateData rebuilds them at Init and after each completed fetch. IsAvailable
 * evaluates the filters at each call, so its answer can change between two events.
 */
#include "sdk/gameservices/GameAvailabilityService.h"

#include "base/Text.h"
#include "sdk/gameservices/GameSegmentationService.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"

namespace ZandorraSDK {

void GameAvailabilityService::Init()
{
    UpdateData();
    _configs->FETCH_COMPLETED.Add(this, [this](const ConfigResponse&) { UpdateData(); });
}

void GameAvailabilityService::UpdateData()
{
    _switches = {};
    auto list = _configs->TryParseConfig<List<GameAvailabilityData>>("gameservices", "availability");
    for (const GameAvailabilityData& data : list.value_or(List<GameAvailabilityData>())) {
        // Types that differ only in case share one entry, and the later one wins.
        if (!data.Type.empty())
            _switches[ToLower(data.Type)] = data;
    }

    // Collected first and told after the loop: listeners find all switches up to date, and one
    // that calls UpdateData doesn't disturb the iteration.
    std::vector<std::string> changed;
    for (const auto& [feature, data] : _switches) {
        bool isOn = IsOn(data);
        // A switch seen for the first time is compared with itself, so it raises no event, even if
        // it is off.
        if (_lastAnswers.Get(feature, isOn) != isOn)
            changed.push_back(feature);
        _lastAnswers[feature] = isOn;
    }
    for (const std::string& feature : changed)
        AVAILABILITY_CHANGED.Invoke(feature);
}

bool GameAvailabilityService::IsAvailable(std::string_view feature) const
{
    const GameAvailabilityData* data = GetAvailabilityData(feature);
    return !data || IsOn(*data);
}

const GameAvailabilityData* GameAvailabilityService::GetAvailabilityData(std::string_view feature) const
{
    return _switches.Find(ToLower(feature));
}

bool GameAvailabilityService::IsOn(const GameAvailabilityData& data) const
{
    return data.IsEnabled && (data.Filters.empty() || _segmentation->CheckFilters(data.Filters));
}

}
