#pragma once

#include "clients/city/GameRecords.h"
#include "services/RulesConfigs.h"
#include "services/RulesService.h"

namespace Game {

class CityService : public RulesService {
public:
    CityService(const RulesConfigs& configs, ClientEventBus& bus) : _configs(configs)
    {
        using namespace Shared::City;
        _city.Init(configs.City(1));
        _city.SetEventBus(bus);

        Get("Game/state", [this] { return State<StateResponse>(); });
        Post<UpgradeRequest>("Game/upgrade", [this](const auto& request) {
            Upgrade(request.UpgradeKey);
            return State<UpgradeResponse>();
        });
        Post<UpgradeBatchRequest>("Game/upgrade/batch", [this](const auto& batch) {
            for (const UpgradeRequest& request : batch.Requests)
                Upgrade(request.UpgradeKey);
            return State<UpgradeBatchResponse>();
        });
        Post<CheatCityIndexRequest>("Cheats/city/index", [this](const auto& request) {
            _city.Init(_configs.City(request.CityIndex));
            return State<CheatCityIndexResponse>();
        });
    }

private:
    // The next city begins as soon as this one stands.
    void Upgrade(const String& key)
    {
        _city.Upgrade(key);
        if (_city.IsCompleted())
            _city.Init(_configs.City(_city.GetConfig().CityIndex + 1));
    }

    // Items that were never built are left out.
    template <class Answer> Answer State() const
    {
        Answer answer;
        answer.CityIndex = _city.GetConfig().CityIndex;
        answer.CityItems = _city.GetState().Items;
        answer.CityItems.RemoveWhere([](const auto& item) { return item.MaxUpgradedLevel == 0; });
        return answer;
    }

    RulesConfigs _configs;
    City::CityManager _city;
};

}
