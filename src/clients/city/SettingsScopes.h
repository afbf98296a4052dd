#pragma once

#include "shared/city/CitySettings.h"

// The contents of the city's settings scopes. `CommonScopeDto` is one by itself.
namespace Shared::City {

RECORD(CommonSegmentScopeDto, Record, (List<CommonSegmentDto>) Items);
RECORD(CityDistrictScopeDto, Record, (List<CityDto>) Items);
RECORD(CityUpgradeScopeDto, Record, (List<CityUpgradeDto>) Items);
RECORD(CityVisualScopeDto, Record, (List<CityVisualDto>) Items);

}
