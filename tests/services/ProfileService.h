#pragma once

#include "clients/profile/CardRecords.h"
#include "clients/profile/EventRecords.h"
#include "clients/profile/ItemRecords.h"
#include "clients/profile/PlayerRecords.h"
#include "services/RulesConfigs.h"
#include "services/RulesService.h"
#include "shared/InventoryItem.h"
#include "shared/board/Output.h"
#include "shared/profile/Calendar.h"
#include "shared/profile/Challenges.h"
#include "shared/profile/CheckPoints.h"
#include "shared/profile/Experience.h"
#include "shared/profile/Missions.h"
#include "shared/profile/Skins.h"
#include "shared/profile/Thimbles.h"
#include "shared/profile/TutorialState.h"

namespace ZandorraSDK {
class ShopService;
}

namespace Game {

// The player's progress and all that he owns but his dice, which lie on the board.
class ProfileService : public RulesService {
public:
    ProfileService(const RulesConfigs& configs, ClientEventBus& bus);

    // Gives the player these items, or takes them from him where the amount is below 0. The result says what
    // has changed, and belongs into the answer to the game:
    //
    //     return ChestOpenResponse{Give(prizes), _chests.GetState()};
    InventoryDeltaResponse Give(
        const ItemDefinitionList& items, OperationSource source = OperationSource::None);
    InventoryDeltaResponse Give(
        const std::optional<ItemDefinitionList>& reward); // refuses one that isn't due

    // The same where the answer can't tell the changes. A message does it then.
    void GiveByMessage(const ItemDefinitionList& items, OperationSource source);

    bool Has(const ItemDefinition& price) const;

    Event<int64_t, OperationSource> DICE_GIVEN;

    Profile::ProfileExperienceManager& Experience() { return _experience; }
    const String& Fair() const { return _checkPoints.GetState().MilestoneRootKey; }
    void AddEventPoints(const String& fair, int32_t points, const List<SignedBooster>& boosters);
    void Count(const std::vector<Board::BoardEventData>& events, int32_t multiplier = 1); // for his tasks
    void SetCity(int32_t city) { _city = city; }
    void SetShop(ShopService& shop) { _shop = &shop; }

    void SetTime(int64_t time) override; // days and events end with it
    void BeginSeason();
    void BeginFair();
    void BeginChallenge();
    void BeginCups();
    void BeginBooster();

private:
    void AddStates();
    void AddPresents();
    void AddCards();
    void AddMissions();
    void AddEvents();
    void PayLastFair();
    void AddCups();
    void AddBoosters();
    void AddReferrals();
    void AddSkins();
    void AddPurchases();
    Profile::CardsPackOpenResponse FillAlbum(const List<String>& cards, ItemDefinitionList balance);
    SignedBooster Activate(const String& boosterKey);
    ItemDefinitionList Resolve(const ItemDefinitionList& items);
    void Change(const ItemDefinition& item, InventoryDeltaResponse& changes);
    List<Poly<ItemDto>> Items() const;

    RulesConfigs _configs;
    int32_t _city = 1;
    InventoryItems _items;
    List<Profile::TakenGiftDto> _takenGifts;
    List<Profile::RewardDto> _rewards;
    bool _hasOpenedChest = false;
    List<SignedBooster> _boosters;
    Profile::ActiveBoosterEventDto _boosterEvent;
    Profile::ReferralStateResponse _referrals{.EngagedUsers = 3}; // friends who came
    ShopService* _shop = nullptr;
    List<String> _takenOrders;
    Profile::TutorialState _tutorial;
    Profile::CardsManager _cards;
    Profile::ChestManager _chests;
    Profile::MissionsManager _missions;
    Profile::CalendarManager _calendar;
    Profile::CheckPointsManager _checkPoints;
    Profile::CheckPointsManager _lastFair; // whose last prizes the game may still claim
    Profile::ActiveChallengeEventDto _challengeEvent;
    Profile::ChallengesManager _challenges;
    Profile::ActiveThimbleEventDto _thimbleEvent;
    Profile::ThimblesManager _thimbles;
    Profile::SkinsManager _skins;
    Profile::ProfileExperienceManager _experience;
};

}
