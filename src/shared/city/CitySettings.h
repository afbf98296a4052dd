#pragma once

#include "shared/Items.h"

// Cities as the settings describe them. They are numbered; ranges of numbers include both ends.
namespace Shared::City {

RECORD(CommonScopeDto, Record, (String) DefaultSegmentKey);

// Scripted values for one city: while its items have few levels in all, upgrades tell the board less.
RECORD(CityPredefinedDto, Record,
    (int32_t) CityIndex,
    (int32_t) IgnoredCityEventsCount,
    (int32_t) IgnoredNewUpdateCount);

// Keys of the settings that hold for the players whom the filters match.
RECORD(CommonSegmentDto, Record,
    (String) Key,
    (Json) Filters,
    (String) IncomeKey,
    (String) DiceIncomeKey,
    (String) CityDistrictKey,
    (List<String>) CityUpgradeKeys,
    (List<CityPredefinedDto>) Predefined,
    (List<String>) CityVisualKeys); // missing: all of them

RECORD(CityDistrictDto, Record,
    (String) Key,
    (int32_t) Index,
    (int32_t) DistrictsCount); // cities in a row that it spans

RECORD(CityRewardDto, Record,
    (int32_t) IndexFrom,
    (int32_t) IndexTo,
    (List<ItemDefinition>) DistrictRewards, // for each city
    (List<ItemDefinition>) CityRewards); // besides, for the last one of a district

// How cities are laid out into districts.
RECORD(CityDto, Record,
    (String) Key,
    (List<CityDistrictDto>) Districts,
    (List<CityRewardDto>) Rewards);

RECORD(CityUpgradeItemDto, Record,
    (String) Key,
    (List<int32_t>) UpgradePriceMultipliers); // one a level

RECORD(CityUpgradeDto, Record,
    (String) Key,
    (int32_t) IndexFrom,
    (int32_t) IndexTo,
    (List<CityUpgradeItemDto>) UpgradeItems,
    (int32_t) RepairPriceDivider);

RECORD(CityVisualLocationInfoDto, Record,
    (String) LocationId,
    (String) Name,
    (int32_t) DistrictsCount, // cities in a row that show it
    (int32_t) MetaPartsCount,
    (int32_t) MapType,
    (int32_t) MapRoadType);

RECORD(CityVisualHeroesPoolDto, Record,
    (int32_t) PoolIndex,
    (List<String>) HeroIds);

// The look of a location.
RECORD(CityVisualDto, Record,
    (String) Key,
    (int32_t) LocationIndex,
    (Nested<CityVisualLocationInfoDto>) LocationInfo,
    (List<CityVisualHeroesPoolDto>) Heroes,
    (List<CityVisualHeroesPoolDto>) Enemies);

}
