#pragma once

#include "game/items/Reward.h"
#include "game/shop/OfferItemInfo.h"
#include "server/RpcPayload.h"
#include "server/states/StateKeeper.h"
#include "shared/city/City.h"

namespace Game {

class AdsManager;
class CityServer;
class GameBoosterManager;
class GameBubbleNotificationManager;
class GameCityVisualManager;
class GameItemsManager;
class GameMissionsProcessor;
class GameNotifyManager;
class GameOffers;
class GamePlayManager;
class GameSegmentsManager;
class GameSettingsManager;
class InventoryManager;
class PlayerModel;

// Something that is built in a city, level by level.
struct CityItemInfo {
    int32_t Index = 0; // its fixed place in the city
    String Key;
    int32_t Level = 0;
    int32_t MaxLevel = 0;
    bool NeedToFix = false;  // an attack has damaged it, which makes the next level cheaper
    int64_t UpgradeCost = 0; // 0: there is no next level

    bool IsFinished() const { return Level >= MaxLevel; }
};

struct GameCityUpgradeResult {
    String Key;
    ItemDefinition Price;
    ItemDefinitionList CompleteRewards; // what the city pays if this upgrade has completed it
    CityUpgradePayload Payload;
};

// The city that the player builds. When it is complete, the next one follows.
class GameCityManager : public StateKeeper<City::CityState, StateFile::City> {
public:
    // Tells that an upgrade begins. Whatever the board does before ON_UPGRADE belongs to it.
    Event<const CityUpgradePayload&> ON_PRE_UPGRADE;
    Event<const String&> ON_CHANGE; // the item with this key was upgraded or attacked
    Event<const GameCityUpgradeResult&> ON_UPGRADE;
    Event<int32_t> CITY_COMPLETED; // the player is in the next city already

    const State* GetState() const override { return &_rules.GetState(); }

    bool HasCity() const { return !_rules.GetConfig().Items.empty(); } // false if the settings know none
    bool IsCompleted() const override { return HasCity() && _rules.IsCompleted(); }
    const City::CityConfig& GetCurrentConfig() const { return _rules.GetConfig(); }
    std::optional<City::CityConfig> GetConfig(int32_t city) const;

    std::vector<CityItemInfo> GetCityItemsInfoList() const;
    int32_t GetCountOfPossibleUpgrades() const; // for how many items the money is enough, each taken alone

    // Builds the next level. The player pays for it, unless `freeUpgrade` is set.
    bool TryUpgradeCityItem(String key, bool freeUpgrade = false);
    // The same for an advertisement: `UpgradeForAd` needs the placement that the service has signed for it.
    Task<AdsPayload> FetchAdsPlacement();
    Task<bool> UpgradeForAd(String key, AdsPayload placement, std::string openId);

    // What the player wants to build but can't pay. Offers of money depend on it. 0 after the next upgrade.
    void SetWantedPrice(int64_t price) { _wantedPrice = price; }
    int64_t WantedPrice() const { return _wantedPrice; }

    // Leads the player to the next city, and returns what this one pays, which is owed from now on. None
    // unless it is complete.
    std::optional<Rewards> CompleteCity();

protected:
    void Initialize() override;

private:
    void OnBegin(State newest) override;
    void ChooseIncome();
    void CountPossibleUpgrades();
    bool CanUpgrade(const String& key) const;
    void Describe(const City::CityUpgradeResult& upgrade, bool isAd, CityUpgradePayload& payload) const;
    bool TryAttackItem(const String& key);

    City::CityManager _rules;
    int64_t _wantedPrice = 0;

    Inject<AdsManager> _ads{this};
    Inject<CityServer> _cityServer{this};
    Inject<GameBoosterManager> _boosters{this};
    Inject<GameBubbleNotificationManager> _badges{this};
    Inject<GameCityVisualManager> _visuals{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameMissionsProcessor> _missions{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameSegmentsManager> _segments{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<InventoryManager> _inventory{this};
    Inject<PlayerModel> _player{this};
};

}
