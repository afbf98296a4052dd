#pragma once

#include "shared/city/City.h"

// Four districts with their prices and rewards, for tools and tests.
namespace Shared::Samples::CityTestData {

City::CityDto GetCityData();
List<City::CityUpgradeDto> GetUpgradeData();
List<City::CityPredefinedDto> GetPredefinedData();
SharedIncomeDto GetSharedIncome();

}
