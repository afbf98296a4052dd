#pragma once

#include "clients/profile/StateRecords.h"
#include "services/RulesConfigs.h"
#include "services/RulesService.h"

namespace Game {

// It keeps no accounts: a player may spend what he says he has.
class ProfileService : public RulesService, public Tracked {
public:
    ProfileService(const RulesConfigs& configs, ClientEventBus& bus)
    {
        using namespace Shared::Profile;
        CardsConfig cards = configs.Cards();
        CardsState season{.CollectionRootKey = cards.Collection.RootKey,
            .StartedAt = Now(),
            .FinishAt = Now() + 90 * 24 * 3600};
        season.SegmentKey = configs.Items<CardCollectionSegmentScopeDto>()[0].Key;
        _cards.Init(std::move(cards), std::move(season));

        const auto& milestone = configs.Items<MilestoneCheckPointSegmentScopeDto>()[0];
        _checkPoints.Init({milestone.CheckPoints, milestone.CheckPointTargets},
            {.MilestoneRootKey = milestone.MilestoneRootKey,
                .MilestoneSegmentKey = milestone.Key,
                .StartedAt = Now(),
                .FinishAt = Now() + 7 * 24 * 3600});

        _missions.Init(configs.Missions());
        _missions.CheckAndUpdateProgress(Now());
        _calendar.Init(configs.Calendar());
        _calendar.CheckAndUpdateProgress(Now());
        _chests.Init(configs.Items<ChestScopeDto>());
        _experience.Init(configs.Named<ExperienceScopeDto>(configs.ProfileSegment().ExperienceKeys));
        _experience.SetEventBus(bus);
        _items = FromJson<ItemsResponse>(Assets::Load<TextAsset>("game/inventory-state")->text).Items;

        AddStates();
        AddPresents(configs);
        AddCards();
        AddMissions();
    }

    Profile::ProfileExperienceManager& Experience() { return _experience; }
    void AddEventPoints(int32_t points) { _checkPoints.AddPoints(points); }

    Event<const Profile::RewardDto&> REWARD_CREATED;
    Event<const ItemDefinitionList&> ITEMS_GIVEN; // of which the dice lie elsewhere

private:
    void AddStates()
    {
        using namespace Shared::Profile;
        Get("Game/state", [this] {
            return StateResponse{.Items = _items,
                .TakenGifts = _takenGifts,
                .Rewards = _rewards,
                .TutorialState = _tutorial,
                .CardsSeasonState = _cards.GetState(),
                .CalendarState = _calendar.GetState(),
                .ExperienceState = _experience.GetState(),
                .ChestState = _chests.GetState(),
                .CheckPointsState = _checkPoints.GetState(),
                .MissionsState = _missions.GetState()};
        });
        Get("Inventory/items", [this] { return ItemsResponse{.Items = _items}; });
        Get("Tutorial/state", [this] { return TutorialStateResponse{.State = _tutorial}; });
        Get("Collection/cards/state",
            [this] { return CardsStateResponse{.SeasonState = _cards.GetState()}; });
        Get("Calendar/state",
            [this] { return CalendarStateResponse{.CalendarState = _calendar.GetState()}; });
        Get("Experience/state",
            [this] { return ExperienceStateResponse{.ExperienceState = _experience.GetState()}; });
        Get("Chest/state", [this] { return ChestStateResponse{.State = _chests.GetState()}; });
        Get("CheckPoints/progress/state",
            [this] { return MilestoneProgressStateResponse{.State = _checkPoints.GetState()}; });
        Get("Mission/state", [this] { return MissionsStateResponse{.MissionsState = _missions.GetState()}; });

        Post<TutorialProgressRequest>("Tutorial/progress", [this](const auto& request) {
            _tutorial.Progress.RemoveWhere([&](const auto& item) { return item.Type == request.Type; });
            _tutorial.Progress.push_back({.Type = request.Type, .Step = request.Step});
            return TutorialProgressResponse();
        });
    }

    void AddPresents(const RulesConfigs& configs)
    {
        using namespace Shared::Profile;
        Get("Gift/history", [this] { return GiftHistoryResponse{.TakenGifts = _takenGifts}; });
        Get("Reward/list", [this] { return RewardListResponse{.Rewards = _rewards}; });

        Post<GiftCollectRequest>("Gift/collect", [=, this](const auto& request) {
            const GiftDto* gift = FindBy(configs.Items<GiftScopeDto>(), &GiftDto::Key, request.GiftKey);
            ITEMS_GIVEN.Invoke(
                FindBy(gift->Segments, &GiftSegmentDto::SegmentKey, request.SegmentKey)->Items);
            _takenGifts.push_back({.GiftKey = request.GiftKey, .CreatedAt = DateTime::UtcNow()});
            return GiftCollectResponse();
        });
        Post<RewardTakeRequest>("Reward/take", [this](const auto& request) {
            _rewards.RemoveWhere([&](const RewardDto& reward) {
                bool isTaken = request.RewardIds.Contains(reward.RewardId);
                if (isTaken)
                    ITEMS_GIVEN.Invoke(reward.Items);
                return isTaken;
            });
            return RewardTakeResponse();
        });
        // For the chest that he has brought along, the player gets a letter.
        Post<ChestOpenRequest>("Chest/open", [this](const auto& request) {
            ItemDefinitionList items;
            auto drops = _chests.TryOpenChest(request.ChestKey);
            for (const ChestDrop& drop : *drops)
                items.push_back(drop.Item);
            ITEMS_GIVEN.Invoke(items);
            bool isFirst =
                _items.RemoveWhere([&](const Poly<ItemDto>& item) { return item.Is<ChestItemDto>(); });
            if (isFirst) {
                _rewards.push_back({.RewardId = NewGuid(),
                    .OperationSource = OperationSource::SupportSupply,
                    .Items = {{DiceItem(), 5}}});
                REWARD_CREATED.Invoke(_rewards.back());
            }
            return ChestOpenResponse{{}, _chests.GetState()};
        });
    }

    void AddCards()
    {
        using namespace Shared::Profile;
        Post<CardsPackOpenRequest>("Collection/cards/pack/open", [this](const auto& request) {
            const auto& boosters = request.ActiveBoosters;
            const auto* booster =
                boosters.empty() ? nullptr : (*boosters[0].Booster).template As<CardPackBooster>();
            auto pack = _cards.TryOpenPack({{}, request.PackRootKey}, booster, Now());
            CardsPackOpenResponse answer{.CollectedCards = pack ? pack->Cards : List<String>()};
            for (const auto& [key, rewards] :
                _cards.TryCompleteSet().value_or(Map<String, List<ItemDefinition>>()))
                answer.CompletedSets.push_back(key);
            answer.CollectionCompleted = _cards.TryCompleteCollection().has_value();
            _cards.TryRepeatCollection();
            answer.State = _cards.GetState();
            return answer;
        });
        Post<CardsPackIntroRequest>("Collection/cards/pack/intro", [this](const auto&) {
            _cards.TryCompleteIntro();
            return CardsPackIntroResponse{{}, _cards.GetState()};
        });
        Post<CardsSafeOpenRequest>("Collection/cards/safe/open", [this](const auto& request) {
            _cards.TryOpenSafe(request.SafeKey, Now());
            return CardsSafeOpenResponse{{}, _cards.GetState()};
        });
        Post<CardsSafeReleaseRequest>("Collection/cards/safe/release", [this](const auto& request) {
            _cards.TrySkipSafeCooldown(request.SafeKey, Now());
            return CardsSafeReleaseResponse{{}, _cards.GetState()};
        });
    }

    void AddMissions()
    {
        using namespace Shared::Profile;
        Post<MissionsCompleteDailyRequest>("Mission/daily/complete", [this](const auto& request) {
            // Nobody tells it what the player has done for a mission, so it takes his word.
            for (int32_t i = 0; i <= request.MissionIndex; ++i) {
                const DailyMissionState& mission = _missions.GetState().DailyMissions[i];
                if (!mission.Completed)
                    _missions.HandleProgress(mission.ActionType, int32_t(mission.TargetAmount));
            }
            _missions.TryCompleteDaily(request.MissionIndex);
            return MissionsCompleteDailyResponse{{}, _missions.GetState()};
        });
        Post<MissionsCompleteWeeklyRequest>("Mission/weekly/complete", [this](const auto& request) {
            _missions.TryCompleteWeekly(request.CheckPointKey);
            return MissionsCompleteWeeklyResponse{{}, _missions.GetState()};
        });
        Post<CalendarDailyRewardRequest>("Calendar/daily/reward", [this](const auto&) {
            _calendar.TryCompleteDaily(Now());
            return CalendarDailyRewardResponse{{}, _calendar.GetState()};
        });
        Post<CalendarCheckPointRequest>("Calendar/check/point", [this](const auto& request) {
            _calendar.TryCompleteCheckPoint(request.CheckPointKey);
            return CalendarCheckPointResponse{{}, _calendar.GetState()};
        });
        Post<MilestoneStepCompleteRequest>("CheckPoints/step/complete", [this](const auto& request) {
            for (const String& key : request.CheckPointKeys)
                _checkPoints.TryComplete(key);
            return MilestoneStepCompleteResponse{{}, _checkPoints.GetState()};
        });
        Post<ExperienceUnlockRequest>("Experience/unlock", [this](const auto& request) {
            _experience.OpenCustomGroup(request.GroupKey);
            return ExperienceUnlockResponse{{}, _experience.GetState()};
        });
    }

    List<Poly<ItemDto>> _items;
    List<Profile::TakenGiftDto> _takenGifts;
    List<Profile::RewardDto> _rewards;
    Profile::TutorialState _tutorial;
    Profile::CardsManager _cards;
    Profile::ChestManager _chests;
    Profile::MissionsManager _missions;
    Profile::CalendarManager _calendar;
    Profile::CheckPointsManager _checkPoints;
    Profile::ProfileExperienceManager _experience;
};

}
