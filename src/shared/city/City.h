#pragma once

#include "shared/ClientEventBus.h"
#include "shared/Income.h"
#include "shared/city/CitySettings.h"
#include "shared/city/CityState.h"

namespace Shared::City {

struct CityConfig {
    List<CityUpgradeItemDto> Items;
    SharedIncomeDto CityIncome;
    int32_t CityIndex = 0;
    List<ItemDefinition> CompleteRewards;
    bool IsLastDistrict = false; // the last city of its district
    int32_t RepairPriceDivider = 0;
    Nested<CityPredefinedDto> Predefined;

    // Built from the settings of the player's segment. None when they don't know the city.
    static std::optional<CityConfig> Get(const CityDto& city, const List<CityUpgradeDto>& upgrades,
        const List<CityPredefinedDto>& predefined, const SharedIncomeDto& income, int32_t cityIndex);
};

ENUM(CityItemUpgradeStatus, (Ok), (StateNotFound), (ConfigNotFound), (AlreadyMaxed));

struct CityUpgradeResult {
    CityItemUpgradeStatus Status = CityItemUpgradeStatus::Ok; // with any other one nothing has changed
    int32_t Level = 0;
    std::optional<bool> IsNewUpgrade; // none when nobody was told of the upgrade
    bool WasDamaged = false;
};

// The rules of the city, which the player builds level by level and others attack.
class CityManager {
public:
    // Items that the state lacks are added to it, unbuilt.
    void Init(CityConfig config, CityState state = {});
    void SetEventBus(ClientEventBus& bus) { _bus = &bus; }

    const CityConfig& GetConfig() const { return _config; }
    const CityState& GetState() const { return _state; }

    CityItemUpgradeStatus CanUpgrade(std::string_view key) const;

    // The price of the next level, which is lower for a repair. There is none without a next level.
    std::optional<ItemDefinition> GetPrice(std::string_view key) const;
    CityUpgradeResult Upgrade(std::string_view key);

    bool CanAttack() const;
    bool Attack(std::string_view key, int64_t attackerUserId);

    bool IsCompleted() const;
    const List<ItemDefinition>& GetCompleteRewards() const { return _config.CompleteRewards; }

private:
    std::optional<bool> AnnounceUpgrade(bool isNew);

    CityConfig _config;
    CityState _state;
    Ref<ClientEventBus> _bus;
};

}
