/*
 * Answers requests about the player's city from rules kept in memory. The constructor registers a
 * handler for each path; the handlers change _city and the purse in _profile, and replies about
 * the player's own city pass through State, which adds the city as it stands after the change.
 * Finishing a city pays its rewards and starts the next one through Begin, which tells the
 * listeners of CITY_BEGUN. An upgrade that isn't possible throws a Refusal before it is built or
 * paid.
 */
#include "services/CityService.h"

#include "services/ProfileService.h"

namespace Game {

using namespace Shared::City;

CityService::CityService(const RulesConfigs& configs, ClientEventBus& bus, ProfileService& profile)
    : _configs(configs),
      _profile(profile)
{
    // The first city is set directly, not through Begin, since nobody can have added a listener to
    // CITY_BEGUN yet.
    _city.Init(configs.City(1));
    _city.SetEventBus(bus);

    Get("Game/state", [this](const std::string& query) {
        constexpr std::string_view other = "userId=";
        return query.starts_with(other) ? StateOf(std::stoll(query.substr(other.size())))
                                        : State<StateResponse>();
    });
    Get("Game/ads/placement", [] {
        return AdsPlacementResponse{.AdsPlacement = SignedPayload<AdsPlacement>{.Signature = "signed"}};
    });
    Post<AttackRequest>("Game/attack", [this](const auto& request) { return Attack(request); });
    Post<UpgradeRequest>(
        "Game/upgrade", [this](const auto& request) { return State(UpgradeResponse{Upgrade(request)}); });
    Post<UpgradeBatchRequest>("Game/upgrade/batch", [this](const auto& batch) {
        UpgradeBatchResponse answer;
        // Upgrades run in order, so each price and purse check already sees the ones before. State
        // comes last and may show the next city.
        for (const UpgradeRequest& request : batch.Requests) {
            InventoryDeltaResponse changes = Upgrade(request);
            answer.DebitDelta.Edit().InventoryDelta.Append(changes.DebitDelta->InventoryDelta);
            answer.CreditDelta.Edit().InventoryDelta.Append(changes.CreditDelta->InventoryDelta);
        }
        return State(std::move(answer));
    });
    Post<CheatCityIndexRequest>("Cheats/city/index", [this](const auto& request) {
        Begin(request.CityIndex);
        return State<CheatCityIndexResponse>();
    });
}

// The next city begins as soon as this one stands. The last one that the settings know begins anew.
InventoryDeltaResponse CityService::Upgrade(const UpgradeRequest& request)
{
    auto price = _city.GetPrice(request.UpgradeKey);
    if (!price)
        throw Refusal{"there is nothing left to build"};
    // A free upgrade is still counted and can still complete the city.
    if (request.FreeUpgrade)
        price->Amount = 0;
    if (!_profile.Has(*price))
        throw Refusal{"there isn't enough money"};
    _city.Upgrade(request.UpgradeKey);
    _profile.Count({{GameActionType::UnitUpgrade}});

    ItemDefinitionList balance{{price->Template, -price->Amount}};
    if (!_city.IsCompleted())
        return _profile.Give(balance);
    // The rewards must be read before Begin, which puts another city into _city.
    balance.Append(_city.GetCompleteRewards());
    InventoryDeltaResponse changes = _profile.Give(balance);
    int32_t city = _city.GetConfig().CityIndex;
    // If 5 is the last city with items, City(6) has none and 5 starts over.
    Begin(_configs.City(city + 1).Items.empty() ? city : city + 1);
    return changes;
}

// Invents the city of another player from his id.
StateResponse CityService::StateOf(int64_t userId) const
{
    // The same id gives the same city: 107 % 24 is 11, so city 12.
    StateResponse answer{.CityIndex = int32_t(userId % 24) + 1};
    for (const auto& item : _configs.City(answer.CityIndex).Items)
        answer.CityItems.push_back({.Key = item.Key, .Level = 2, .MaxUpgradedLevel = 2});
    return answer;
}

// Pays the reward without its smallest part, which has come with the throw already.
AttackResponse CityService::Attack(const AttackRequest& request)
{
    const ShutDownPayload& ticket = *request.Payload;
    for (const ShutDownReward& reward : ticket.Rewards) {
        if (reward.ShieldOn != ticket.ShieldOn || reward.BonusOn != request.BonusOn)
            continue;
        ItemDefinitionList rest = reward.Items;
        // Rewards[2] counts as the smallest by its place, so a ticket with a match needs three
        // rewards. A match of 500 against 100 there pays 400.
        rest.Append(Shared::ItemsHelper::MultiplyItems(ticket.Rewards[2].Items, -1));
        _profile.GiveByMessage(rest, OperationSource::ShutDown);
    }
    return {};
}

void CityService::Begin(int32_t city)
{
    _city.Init(_configs.City(city));
    CITY_BEGUN.Invoke(city);
}

// Fills in the player's city. Houses that were never built are left out.
template <class Answer> Answer CityService::State(Answer answer) const
{
    answer.CityIndex = _city.GetConfig().CityIndex;
    answer.CityItems = _city.GetState().Items;
    answer.CityItems.RemoveWhere([](const auto& item) { return item.MaxUpgradedLevel == 0; });
    return answer;
}

}
