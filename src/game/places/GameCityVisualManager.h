#pragma once

#include "framework/Manager.h"
#include "shared/city/CitySettings.h"

namespace Game {

class GameSegmentsManager;
class GameSettingsManager;

// Where a city lies. A location spans several cities in a row, which are its districts.
struct CityInfo : City::CityVisualLocationInfoDto {
    int32_t DistrictIndex = 0; // from 0
    int32_t Round = 0;         // how often the player has built the whole world before

    bool IsLastDistrict() const { return DistrictIndex + 1 == DistrictsCount; }
};

// Knows in which location each city lies, and who lives there. After the last location the first one follows
// again.
class GameCityVisualManager : public Manager {
public:
    CityInfo GetCityInfo(int32_t city) const;
    CityInfo GetNextLocationInfo(int32_t city) const;
    std::vector<CityInfo> GetWorld() const; // all locations, the first one first

    // The ids of the characters. The heroes belong to the items with the same indexes, and there are at least
    // five.
    List<String> GetHeroIds(int32_t city) const;
    List<String> GetEnemiesIds(int32_t city) const;

private:
    struct Place {
        const City::CityVisualDto* Location;
        int32_t District;
        const City::CityVisualDto* NextLocation;
        int32_t Round = 0;
    };
    std::vector<const City::CityVisualDto*> FindLocations() const;
    Place FindPlace(int32_t city) const;

    Inject<GameSegmentsManager> _segments{this};
    Inject<GameSettingsManager> _settings{this};
};

}
