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

        Get("Game/state", [this](const std::string& query) {
            constexpr std::string_view other = "userId=";
            return query.starts_with(other) ? StateOf(std::stoll(query.substr(other.size())))
                                            : State<StateResponse>();
        });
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

    // What other players have built follows from their numbers.
    City::StateResponse StateOf(int64_t userId) const
    {
        City::StateResponse answer{.CityIndex = int32_t(userId % 24) + 1};
        for (const auto& item : _configs.City(answer.CityIndex).Items)
            answer.CityItems.push_back({.Key = item.Key, .Level = 2, .MaxUpgradedLevel = 2});
        return answer;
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
