/*
 * Keeps the player's city and joins its rules in `_rules` to money, missions, badges, services and
 * the board. An upgrade or an attack is first checked by the rules, then changes their state, and
 * only then do `Changed` and the events tell others, so listeners find the new state. `OnBegin`
 * gives the rules the settings of the city in which the player is, so `CompleteCity` must move the
 * player before calling it. Rewards are shown by the upgrade that completes the city, but owed
 * only by `CompleteCity`.
 */
#include "game/city/GameCityManager.h"

#include "app/PlayerModel.h"
#include "base/Find.h"
#include "framework/log/Log.h"
#include "game/OrEmpty.h"
#include "game/board/GameMissionsProcessor.h"
#include "game/board/GamePlayManager.h"
#include "game/items/GameBoosterManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "game/places/GameCityVisualManager.h"
#include "game/shop/AdsManager.h"
#include "game/shop/GameOffers.h"
#include "server/CityServer.h"
#include "server/notify/GameNotifyManager.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

using namespace City;

void GameCityManager::Initialize()
{
    StateKeeper::Initialize();
    _rules.SetEventBus(_play->ClientEvents);
    _notify->Handle<Profile::ShutDownNotifyMessage>(this, [this](const auto& message) {
        WhenBegun([=, this] {
            // A message about a city that the player has left is dropped, since its key might not
            // fit this one. A shield or an empty key also leaves the city as it is.
            if (message.CityIndex != _player->City())
                Log::Info(LogChannel::Game, "ProcessShutDown: skip by city {} {}", _player->City(),
                    message.CityIndex);
            else if (!message.ShieldOn && !message.ItemKey.empty())
                TryAttackItem(message.ItemKey);
        });
    });
    CHANGE_STATE.Add(this, &GameCityManager::ChooseIncome);
    CHANGE_STATE.Add(this, &GameCityManager::CountPossibleUpgrades);
    // Money changes without the city changing, and the count depends on both.
    _inventory->STATE_CHANGED.Add(this, &GameCityManager::CountPossibleUpgrades);
}

// For the services the next city begins with the last house of this one, though its safe is still shut. They
// pay what the player wins meanwhile, such as a set of cards, by the next one's income.
void GameCityManager::ChooseIncome()
{
    int32_t city = _player->City();
    // With city 4 complete and settings for 5, the income is that of 5. Without settings for 5 it
    // stays that of 4.
    _player->SetIncomeCity(IsCompleted() && GetConfig(city + 1) ? city + 1 : city);
}

// Tells the city's button what can be done there. A finished city's safe waits, too, if the player has left
// before it could open.
void GameCityManager::CountPossibleUpgrades()
{
    // Real counts begin at 0, so -1 can't be mistaken for one.
    constexpr int32_t something = -1;
    _badges->SetNotificationState(
        BubbleNotificationType::CityUpgrade, IsCompleted() ? something : GetCountOfPossibleUpgrades());
}

// Without settings for it the state stays as it is until there are some.
void GameCityManager::OnBegin(State newest)
{
    auto config = GetConfig(_player->City());
    if (!config)
        Log::Error(LogChannel::City, "Can't find config for city {}", _player->City());
    // An empty config makes `HasCity` false, so a city without settings doesn't count as complete.
    // `newest` is moved away here, which is why the loop below reads the state from the rules.
    _rules.Init(config.value_or(CityConfig()), std::move(newest));
    for (const CityItemState& item : _rules.GetState().Items) {
        if (config && !FindBy(config->Items, &CityUpgradeItemDto::Key, item.Key))
            Log::Error(LogChannel::City, "Can't find info in config for item with key : {}", item.Key);
    }
}

std::optional<CityConfig> GameCityManager::GetConfig(int32_t city) const
{
    const CommonSegmentDto& segment = OrEmpty(_segments->GetCitySegment());
    const auto& incomes = _settings->Get<SharedIncomeScopeDto>().Items;
    const auto& districts = _settings->Get<CityDistrictScopeDto>().Items;
    // This is a list of its own, because the upgrades outside the player's segment are removed
    // from it and the settings must keep them.
    List<CityUpgradeDto> upgrades = _settings->Get<CityUpgradeScopeDto>().Items;
    upgrades.RemoveWhere([&](const auto& upgrade) { return !segment.CityUpgradeKeys.Contains(upgrade.Key); });
    return CityConfig::Get(OrEmpty(FindBy(districts, &CityDto::Key, segment.CityDistrictKey)), upgrades,
        segment.Predefined, OrEmpty(FindBy(incomes, &SharedIncomeDto::Key, segment.IncomeKey)), city);
}

// Follows the settings' order, since services leave out what was never built.
std::vector<CityItemInfo> GameCityManager::GetCityItemsInfoList() const
{
    std::vector<CityItemInfo> infos;
    for (const CityUpgradeItemDto& item : _rules.GetConfig().Items) {
        // Needs a state in the rules for each configured item, even for one that was never built.
        const CityItemState& state = *FindBy(_rules.GetState().Items, &CityItemState::Key, item.Key);
        auto price = _rules.GetPrice(item.Key);
        // There is one multiplier per level: with five of them the item is finished at level 5.
        // The index is the size before the item is added, so the first gets 0.
        infos.push_back({.Index = int32_t(infos.size()),
            .Key = item.Key,
            .Level = state.Level,
            .MaxLevel = item.UpgradePriceMultipliers.Count(),
            .NeedToFix = state.Damaged,
            .UpgradeCost = price ? price->Amount : 0});
    }
    return infos;
}

int32_t GameCityManager::GetCountOfPossibleUpgrades() const
{
    int64_t money = _inventory->GetItemAmount(MoneyItem());
    // With 100 coins and costs of 60, 70 and 120 this gives 2, though only one can be paid.
    // Finished items must be left out by level, since their cost of 0 would pass as affordable.
    return int32_t(std::ranges::count_if(GetCityItemsInfoList(),
        [=](const CityItemInfo& item) { return !item.IsFinished() && item.UpgradeCost <= money; }));
}

bool GameCityManager::TryUpgradeCityItem(String key, bool freeUpgrade)
{
    if (!CanUpgrade(key))
        return false;
    // Read before the rules upgrade the item, because afterwards they would give the price of the
    // level after this one.
    ItemDefinition price = *_rules.GetPrice(key);
    // Tested before anything changes, so a refusal leaves no counted mission and no event behind.
    if (!freeUpgrade && !_inventory->HasItem(MoneyItem(), price.Amount))
        return false;

    _wantedPrice = 0;
    _missions->Count(GameActionType::UnitUpgrade, 1); // tasks that the upgrade unlocks begin after it
    CityUpgradePayload payload;
    // The payload is still blank here. `Describe` fills it once the upgrade is done.
    ON_PRE_UPGRADE.Invoke(payload);
    CityUpgradeResult upgrade = _rules.Upgrade(key);
    if (!freeUpgrade && price.Amount > 0)
        _inventory->TryRemoveItem(MoneyItem(), price.Amount);
    Changed();
    ON_CHANGE.Invoke(key);

    // Must follow the upgrade, as it asks whether the city is complete now. The service and the
    // listeners below get the filled payload.
    Describe(upgrade, freeUpgrade, payload);
    _cityServer->UpgradeItem(
        _player->City(), key, _boosters->GetActiveBoosters<UnlimitedDicesBooster>(), payload, freeUpgrade);
    ON_UPGRADE.Invoke({.Key = key,
        .Price = price,
        .CompleteRewards = IsCompleted() ? _items->Convert(_rules.GetCompleteRewards(), _player->City())
                                         : ItemDefinitionList(),
        .Payload = payload});
    return true;
}

bool GameCityManager::CanUpgrade(const String& key) const
{
    CityItemUpgradeStatus status = _rules.CanUpgrade(key);
    // An item at its highest level is refused like the others, but without an error in the log.
    if (status != CityItemUpgradeStatus::Ok && status != CityItemUpgradeStatus::AlreadyMaxed)
        Log::Error(LogChannel::City, "can't Upgrade item {} with error : {}", key, NameOf(status));
    return status == CityItemUpgradeStatus::Ok;
}

void GameCityManager::Describe(const CityUpgradeResult& upgrade, bool isAd, CityUpgradePayload& payload) const
{
    payload.IsNewUpgrade = upgrade.IsNewUpgrade;
    payload.IsHeal = upgrade.WasDamaged;
    payload.IsAd = isAd;
    if (IsCompleted()) {
        // Districts are counted from 0, so the first is reported as 1, while the city keeps its
        // own number.
        payload.CompletedDistrict = _visuals->GetCityInfo(_player->City()).DistrictIndex + 1;
        payload.CompletedCity = _player->City();
    }
}

Task<AdsPayload> GameCityManager::FetchAdsPlacement()
{
    if (!_gameOffers->PresentAd(OfferPlacement::AdsCityUpgrade))
        co_return {};
    Task<AdsPlacementResponse> answer = _cityServer->AdsPlacementAsync();
    // If the request fails, the placement is null. Without an advertisement to present, no request
    // is sent at all.
    co_return {.Placement = co_await answer.Ended() ? answer.Result().AdsPlacement : nullptr};
}

// The arguments are taken by value, because the caller's own may be gone while the advertisement
// runs.
Task<bool> GameCityManager::UpgradeForAd(String key, AdsPayload placement, std::string openId)
{
    // The upgrade is tried only after `Watch` has given true. It is checked anew then, so the
    // result can be false even after that.
    co_return co_await _ads->Watch(OfferPlacement::AdsCityUpgrade, openId, placement) &&
        TryUpgradeCityItem(key, true);
}

bool GameCityManager::TryAttackItem(const String& key)
{
    constexpr int64_t somebody = -1;
    // If either call refuses, nothing is announced.
    if (!_rules.CanAttack() || !_rules.Attack(key, somebody))
        return false;
    Changed();
    ON_CHANGE.Invoke(key);
    return true;
}

std::optional<Rewards> GameCityManager::CompleteCity()
{
    if (!IsCompleted())
        return {};
    // Kept because `SetCity` changes it, while the rewards and the event below are about the
    // finished city.
    int32_t city = _player->City();
    // The next city's income would pay more.
    Rewards rewards = _items->Owe(_items->Convert(_rules.GetCompleteRewards(), city));
    if (GetConfig(city + 1))
        _player->SetCity(city + 1);
    else
        Log::Error(LogChannel::City, "Can't find config for city {}", city + 1); // this one begins anew
    // Begins with an empty state and reads the player's city again, so it must come after
    // `SetCity`. It also replaces the config, so the rewards had to be taken before.
    OnBegin({});
    Changed();
    _play->ReInitGameManager(); // the board pays more, too
    // After city 4 this passes 4, while the player is in 5 already.
    CITY_COMPLETED.Invoke(city);
    return rewards;
}

}
