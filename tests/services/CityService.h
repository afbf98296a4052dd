/*
 * Declares the rules of the player's city, which take their data from the settings, pay through
 * ProfileService and announce each later city with CITY_BEGUN.
 */
#pragma once

#include "clients/city/GameRecords.h"
#include "services/RulesConfigs.h"
#include "services/RulesService.h"

namespace Game {

class ProfileService;

// Builds the player's city, for his money.
class CityService : public RulesService {
public:
    CityService(const RulesConfigs& configs, ClientEventBus& bus, ProfileService& profile);

    Event<int32_t> CITY_BEGUN;

private:
    InventoryDeltaResponse Upgrade(const City::UpgradeRequest& request);
    void Begin(int32_t city);
    City::StateResponse StateOf(int64_t userId) const;
    City::AttackResponse Attack(const City::AttackRequest& request);
    // Defined in the .cpp, so only code there can use it.
    template <class Answer> Answer State(Answer answer = {}) const;

    RulesConfigs _configs;
    ProfileService& _profile;
    City::CityManager _city;
};

}
