/*
 * Turns a city's number into a location, a district within it and a round, and picks the
 * characters who live there. The locations of the player's segment are sorted by index and laid
 * end to end, each as long as its district count. FindPlace does this lookup anew on each call,
 * and the methods that take a city build their answer from its result.
 */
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
    // At least 1, so that a location takes up a city and the sum in FindPlace can't be zero.
    return std::max(location->LocationInfo->DistrictsCount, 1);
}

std::vector<const CityVisualDto*> GameCityVisualManager::FindLocations() const
{
    const List<String>& ours = OrEmpty(_segments->GetCitySegment()).CityVisualKeys;
    std::vector<const CityVisualDto*> locations;
    for (const CityVisualDto& location : _settings->Get<City::CityVisualScopeDto>().Items) {
        // A segment without a list of keys gets all locations.
        if (ours.IsNull() || ours.Contains(location.Key))
            locations.push_back(&location);
    }
    std::ranges::stable_sort(locations, {}, &CityVisualDto::LocationIndex);
    return locations;
}

GameCityVisualManager::Place GameCityVisualManager::FindPlace(int32_t city) const
{
    std::vector<const CityVisualDto*> locations = FindLocations();
    if (locations.empty()) {
        Log::Error(LogChannel::Game, "Can't find location for city {}, segment {}", city,
            OrEmpty(_segments->GetCitySegment()).Key);
        const List<CityVisualDto>& all = _settings->Get<City::CityVisualScopeDto>().Items;
        const CityVisualDto& any = OrEmpty(all.empty() ? nullptr : &all[0]);
        return {&any, 0, &any};
    }

    int32_t districts = 0;
    for (const CityVisualDto* location : locations)
        districts += CountDistricts(location);
    // Cities count from 1. With locations of 3 and 2 districts, city 9 gives 8 / 5 = round 1 and 8
    // % 5 = 3. The loop takes off the first location's 3, which leaves district 0 of the second
    // location, and the next location wraps round to the first.
    int32_t round = std::max(city - 1, 0) / districts, district = std::max(city - 1, 0) % districts;
    size_t i = 0;
    for (; district >= CountDistricts(locations[i]); ++i)
        district -= CountDistricts(locations[i]);
    return {locations[i], district, locations[(i + 1) % locations.size()], round};
}

static CityInfo ToInfo(const CityVisualDto* location, int32_t district)
{
    CityInfo info{*location->LocationInfo, district};
    info.DistrictsCount = CountDistricts(location);
    return info;
}

CityInfo GameCityVisualManager::GetCityInfo(int32_t city) const
{
    Place place = FindPlace(city);
    CityInfo info = ToInfo(place.Location, place.District);
    info.Round = place.Round;
    return info;
}

CityInfo GameCityVisualManager::GetNextLocationInfo(int32_t city) const
{
    return ToInfo(FindPlace(city).NextLocation, 0);
}

std::vector<CityInfo> GameCityVisualManager::GetWorld() const
{
    std::vector<CityInfo> world;
    for (const CityVisualDto* location : FindLocations())
        world.push_back(ToInfo(location, 0));
    return world;
}

// Districts without a pool of their own share those of others, each in an order that is the same on every
// device.
static List<String> GetPool(List<City::CityVisualHeroesPoolDto> pools, int32_t district, int32_t city)
{
    std::ranges::stable_sort(pools, {}, &City::CityVisualHeroesPoolDto::PoolIndex);
    List<String> ids;
    if (!pools.empty())
        ids = pools[size_t(district % pools.Count())].HeroIds;
    // Pads a short list up to five: two ids are followed by "03", "04" and "05".
    while (ids.Count() < 5)
        ids.push_back(fmt::format("0{}", ids.Count() + 1));
    // With 3 pools, districts 0 to 2 keep their pool's order. District 4 borrows pool 1, which is
    // then shuffled with the city's number as the seed.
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
