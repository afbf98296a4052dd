/*
 * Holds the rules for building, attacking and completing a city. CityConfig::Get gathers from the
 * settings what applies to one city number, and CityManager::Init joins that with the player's
 * state. CanUpgrade is the check that GetPrice, Upgrade and IsCompleted all rest on. Upgrade
 * changes the state first and then lets AnnounceUpgrade decide what the event bus hears.
 */
#include "shared/city/City.h"

#include "base/Find.h"

namespace Shared::City {

// Cities run through the districts again and again. They count from 1 and places from 0, so the last city of
// a district has the number of the next one's first place.
static bool IsLastOfDistrict(List<CityDistrictDto> districts, int32_t cityIndex)
{
    // Sorts the function's own copy; the settings keep their order.
    std::ranges::stable_sort(districts, {}, &CityDistrictDto::Index);
    int32_t total = 0;
    for (const CityDistrictDto& district : districts)
        total += district.DistrictsCount;

    // With districts of 3 and 2 cities the total is 5 and the first places are 0 and 3. Cities 3,
    // 5 and 8 give 3, 0 and 3 and end a district; city 4 doesn't. A total of 0 skips the division.
    int32_t place = total ? cityIndex % total : cityIndex;
    int32_t start = 0;
    for (const CityDistrictDto& district : districts) {
        if (place == start)
            return true;
        start += district.DistrictsCount;
    }
    return false;
}

// Where ranges overlap, the first in the list counts. Both a reward and an upgrade range must hold
// the city, or there is no config.
std::optional<CityConfig> CityConfig::Get(const CityDto& city, const List<CityUpgradeDto>& upgrades,
    const List<CityPredefinedDto>& predefined, const SharedIncomeDto& income, int32_t cityIndex)
{
    auto holdsCity = [&](const auto& range) {
        return range.IndexFrom <= cityIndex && cityIndex <= range.IndexTo;
    };
    const CityRewardDto* reward = FindFirst(city.Rewards, holdsCity);
    const CityUpgradeDto* upgrade = FindFirst(upgrades, holdsCity);
    if (!reward || !upgrade)
        return {};

    CityConfig config{.Items = upgrade->UpgradeItems,
        .CityIncome = income,
        .CityIndex = cityIndex,
        .CompleteRewards = reward->DistrictRewards,
        .IsLastDistrict = IsLastOfDistrict(city.Districts, cityIndex),
        .RepairPriceDivider = upgrade->RepairPriceDivider};
    // The last city of a district pays both lists. Merging joins what they have in common.
    if (config.IsLastDistrict) {
        config.CompleteRewards.Append(reward->CityRewards);
        config.CompleteRewards = ItemsHelper::MergeItems(config.CompleteRewards);
    }
    if (const auto* script = FindBy(predefined, &CityPredefinedDto::CityIndex, cityIndex))
        config.Predefined = *script;
    return config;
}

void CityManager::Init(CityConfig config, CityState state)
{
    _config = std::move(config);
    _state = std::move(state);
    for (const CityUpgradeItemDto& item : _config.Items) {
        CityItemState* known = FindBy(_state.Items, &CityItemState::Key, item.Key);
        if (!known) {
            _state.Items.push_back({.Key = item.Key});
            continue;
        }
        // Brings a loaded state in order: no level below 0, and a highest level that is at least
        // the current one. The second step relies on the first. Items that the config doesn't know
        // are left as they are.
        known->Level = std::max(known->Level, 0);
        known->MaxUpgradedLevel = std::max(known->MaxUpgradedLevel, known->Level);
    }
}

CityItemUpgradeStatus CityManager::CanUpgrade(std::string_view key) const
{
    const CityUpgradeItemDto* config = FindBy(_config.Items, &CityUpgradeItemDto::Key, key);
    const CityItemState* item = FindBy(_state.Items, &CityItemState::Key, key);
    if (!config)
        return CityItemUpgradeStatus::ConfigNotFound;
    if (!item)
        return CityItemUpgradeStatus::StateNotFound;
    // The level is also the index of the next price. With three prices, levels 0 to 2 can go up
    // and 3 is the end.
    return item->Level < config->UpgradePriceMultipliers.Count() ? CityItemUpgradeStatus::Ok
                                                                 : CityItemUpgradeStatus::AlreadyMaxed;
}

std::optional<ItemDefinition> CityManager::GetPrice(std::string_view key) const
{
    if (CanUpgrade(key) != CityItemUpgradeStatus::Ok)
        return {};

    // Both lookups are bound to succeed, since CanUpgrade has just found the same key in both
    // lists.
    const CityUpgradeItemDto& config = *FindBy(_config.Items, &CityUpgradeItemDto::Key, key);
    const CityItemState& item = *FindBy(_state.Items, &CityItemState::Key, key);
    int64_t price = GetMoneyIncomeFactor(_config.CityIncome, _config.CityIndex) *
                    config.UpgradePriceMultipliers[item.Level];
    // A factor of 100 and a multiplier of 5 make 500; a divider of 2 halves that to 250 for a
    // repair. A divider of 0 leaves the full price. Rounding comes last.
    if (item.Damaged && _config.RepairPriceDivider != 0)
        price /= _config.RepairPriceDivider;
    return ItemDefinition(MoneyItem(), GetCustomFloorValue(price));
}

// Doesn't charge anything: the caller has to take GetPrice beforehand, because the level, and with
// it the price, changes here.
CityUpgradeResult CityManager::Upgrade(std::string_view key)
{
    CityUpgradeResult result{.Status = CanUpgrade(key)};
    if (result.Status != CityItemUpgradeStatus::Ok)
        return result;

    CityItemState& item = *FindBy(_state.Items, &CityItemState::Key, key);
    result.Level = ++item.Level;
    result.WasDamaged = item.Damaged;
    // Must be worked out before the two fields below change. The check for damage matters for an
    // item attacked at level 0: its repair reaches level 1 for the first time and still isn't new.
    bool isNew = item.MaxUpgradedLevel < item.Level && !item.Damaged; // a repair never is
    item.MaxUpgradedLevel = std::max(item.MaxUpgradedLevel, item.Level);
    // One upgrade clears the damage however many levels the attacks took. The levels after it cost
    // the full price but aren't new up to the old highest.
    item.Damaged = false;
    item.AttackerUserId.reset();
    result.IsNewUpgrade = AnnounceUpgrade(isNew);
    return result;
}

std::optional<bool> CityManager::AnnounceUpgrade(bool isNew)
{
    if (_config.Predefined) {
        // Adds up the highest levels, so attacks don't lower the sum, and this upgrade is already
        // in it. With limits of 2 and 4, sums up to 2 stay silent, 3 and 4 are told as not new,
        // and from 5 on `isNew` stands.
        int32_t levels = 0;
        for (const CityItemState& item : _state.Items)
            levels += item.MaxUpgradedLevel;
        if (levels <= _config.Predefined->IgnoredCityEventsCount)
            return {};
        isNew = isNew && levels > _config.Predefined->IgnoredNewUpdateCount;
    }
    if (_bus)
        _bus->TellUpgrade(isNew);
    return isNew;
}

bool CityManager::CanAttack() const
{
    return std::ranges::any_of(_state.Items, [](const CityItemState& item) { return item.Level > 0; });
}

// An item at level 0 stays there but is marked as damaged all the same. A later attack replaces
// the attacker's id.
bool CityManager::Attack(std::string_view key, int64_t attackerUserId)
{
    CityItemState* item = FindBy(_state.Items, &CityItemState::Key, key);
    if (!item)
        return false;

    item->Damaged = true;
    item->Level = std::max(item->Level - 1, 0);
    item->AttackerUserId = attackerUserId;
    return true;
}

// Asks whether some item can still go up. One that the config doesn't know doesn't hold the city
// back, and a state without items counts as completed.
bool CityManager::IsCompleted() const
{
    return std::ranges::none_of(_state.Items,
        [&](const CityItemState& item) { return CanUpgrade(item.Key) == CityItemUpgradeStatus::Ok; });
}

}
