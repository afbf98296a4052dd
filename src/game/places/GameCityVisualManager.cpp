#include "game/places/GameCityVisualManager.h"

#include "framework/log/Log.h"
#include "game/OrEmpty.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/settings/GameSettingsManager.h"
#include "shared/Random.h"

namespace Game {

using City::CityVisualDto;

static int32_t CountDistricts(const CityVisualDto* location)
{
    return std::max(location->LocationInfo->DistrictsCount, 1);
}

GameCityVisualManager::Place GameCityVisualManager::FindPlace(int32_t city) const
{
    const City::CommonSegmentDto& segment = OrEmpty(_segments->GetCitySegment());
    const List<CityVisualDto>& all = _settings->Get<City::CityVisualScopeDto>().Items;
    std::vector<const CityVisualDto*> locations;
    int32_t districts = 0;
    for (const CityVisualDto& location : all) {
        if (segment.CityVisualKeys.IsNull() || segment.CityVisualKeys.Contains(location.Key)) {
            locations.push_back(&location);
            districts += CountDistricts(&location);
        }
    }
    if (locations.empty()) {
        Log::Error(LogChannel::Game, "Can't find location for city {}, segment {}", city, segment.Key);
        const CityVisualDto& any = OrEmpty(all.empty() ? nullptr : &all[0]);
        return {&any, 0, &any};
    }

    std::ranges::stable_sort(locations, {}, &CityVisualDto::LocationIndex);
    int32_t district = std::max(city - 1, 0) % districts;
    size_t i = 0;
    for (; district >= CountDistricts(locations[i]); ++i)
        district -= CountDistricts(locations[i]);
    return {locations[i], district, locations[(i + 1) % locations.size()]};
}

static CityInfo ToInfo(const CityVisualDto* location, int32_t district)
{
    CityInfo info{*location->LocationInfo, district};
    info.DistrictsCount = CountDistricts(location);
    info.MetaPartsCount = std::max(info.MetaPartsCount, 1);
    return info;
}

CityInfo GameCityVisualManager::GetCityInfo(int32_t city) const
{
    Place place = FindPlace(city);
    return ToInfo(place.Location, place.District);
}

CityInfo GameCityVisualManager::GetNextLocationInfo(int32_t city) const
{
    return ToInfo(FindPlace(city).NextLocation, 0);
}

// Districts without a pool of their own share those of others, each in an order that is the same on every
// device.
static List<String> GetPool(List<City::CityVisualHeroesPoolDto> pools, int32_t district, int32_t city)
{
    std::ranges::stable_sort(pools, {}, &City::CityVisualHeroesPoolDto::PoolIndex);
    List<String> ids;
    if (!pools.empty())
        ids = pools[size_t(district % pools.Count())].HeroIds;
    while (ids.Count() < 5)
        ids.push_back(fmt::format("0{}", ids.Count() + 1));
    if (district < pools.Count())
        return ids;

    List<String> shuffled;
    for (Random random(city); !ids.empty();) {
        auto next = size_t(random.Next(0, ids.Count()));
        shuffled.push_back(ids[next]);
        ids.RemoveAt(next);
    }
    return shuffled;
}

List<String> GameCityVisualManager::GetHeroIds(int32_t city) const
{
    Place place = FindPlace(city);
    return GetPool(place.Location->Heroes, place.District, city);
}

List<String> GameCityVisualManager::GetEnemiesIds(int32_t city) const
{
    Place place = FindPlace(city);
    return GetPool(place.Location->Enemies, place.District, city);
}

}
