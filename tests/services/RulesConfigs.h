#pragma once

#include "clients/board/SettingsScopes.h"
#include "clients/city/SettingsScopes.h"
#include "clients/profile/SettingsScopes.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/settings/GameSettingsManager.h"
#include "shared/Find.h"
#include "shared/board/Dices.h"
#include "shared/board/GameConfig.h"
#include "shared/city/City.h"
#include "shared/profile/Cards.h"

namespace Game {

// What the rules need to know of the settings, for the player's segment.
class RulesConfigs {
public:
    explicit RulesConfigs(IContext& context)
        : _settings(context.Get<GameSettingsManager>()),
          _segments(context.Get<GameSegmentsManager>())
    {}

    template <class Scope> const auto& Items() const { return _settings->Get<Scope>().Items; }

    // Those entries of a scope that the segment names, in its order.
    template <class Scope> auto Named(const List<String>& keys) const
    {
        auto entries = std::remove_cvref_t<decltype(Items<Scope>())>::Empty();
        for (const String& key : keys) {
            if (const auto* entry = FindFirst(Items<Scope>(), HasKey{key}))
                entries.push_back(*entry);
        }
        return entries;
    }
    template <class Scope> auto Named(const String& key) const
    {
        auto entries = Named<Scope>(List<String>{key});
        return entries.empty() ? typename decltype(entries)::value_type() : entries[0];
    }

    const Board::CommonSegmentDto& BoardSegment() const { return *_segments->GetBoardSegment(); }
    const Profile::CommonSegmentDto& ProfileSegment() const { return *_segments->GetProfileSegment(); }

    Board::GameConfig Board() const
    {
        using namespace Shared::Board;
        const CommonSegmentDto& segment = BoardSegment();
        return {.Cells = Named<EngineCellScopeDto>(segment.BoardCellKeys),
            .Income = Named<SharedIncomeScopeDto>(segment.IncomeKey),
            .Cubes = *_settings->Get<CommonScopeDto>().Cubes,
            .Stars = Named<EngineStarScopeDto>(segment.StarsKey),
            .Shields = Named<EngineShieldScopeDto>(segment.ShieldsKey),
            .SpyHunts = Named<EngineSpyHuntScopeDto>(segment.SpyHuntsKey),
            .EventPoints = Named<EngineEventPointsScopeDto>(segment.EventPointKeys[0]),
            .Predefined = Named<EnginePredefinedScopeDto>(segment.PredefinedKey)};
    }

    City::CityConfig City(int32_t index) const
    {
        using namespace Shared::City;
        const CommonSegmentDto& segment = *_segments->GetCitySegment();
        return CityConfig::Get(Named<CityDistrictScopeDto>(segment.CityDistrictKey),
            Named<CityUpgradeScopeDto>(segment.CityUpgradeKeys), segment.Predefined,
            Named<SharedIncomeScopeDto>(segment.IncomeKey), index)
            .value();
    }

    Profile::CardsConfig Cards() const
    {
        using namespace Shared::Profile;
        const CardCollectionSegmentDto& segment = Items<CardCollectionSegmentScopeDto>()[0];
        CardsConfig config{.Collection = Named<CardCollectionScopeDto>(segment.CardCollectionKeys[0]),
            .CardPacks = Named<CardPackScopeDto>(segment.CardPackKeys),
            .CardChances = Items<CardChancesScopeDto>()};
        config.Cards =
            *FindBy(Items<CardSetsScopeDto>(), &CardSetsDto::CollectionRootKey, config.Collection.RootKey);
        config.RepeatsSafe = Named<CardRepeatsSafeScopeDto>(config.Collection.RepeatsSafeKey);
        return config;
    }

    Profile::MissionsConfig Missions() const
    {
        using namespace Shared::Profile;
        const CommonSegmentDto& segment = ProfileSegment();
        return {.Clock = Clock(),
            .GlobalDailySets = Items<DailyMissionSetScopeDto>(),
            .GlobalWeeklyMissions = Items<WeeklyMissionScopeDto>(),
            .SegmentDailySets = Named<DailyMissionSetScopeDto>(segment.DailyMissionSetKeys),
            .SegmentDailyPools = Items<DailyMissionPoolScopeDto>(),
            .SegmentDailyMissions = Items<DailyMissionScopeDto>(),
            .SegmentWeeklyMission = Named<WeeklyMissionScopeDto>(segment.WeeklyMissionKey)};
    }

    Profile::CalendarConfig Calendar() const
    {
        using namespace Shared::Profile;
        const CommonSegmentDto& segment = ProfileSegment();
        return {.Clock = Clock(),
            .GlobalDays = Items<CalendarDayScopeDto>(),
            .GlobalTargets = Items<CalendarTargetScopeDto>(),
            .SegmentDays = Named<CalendarDayScopeDto>(segment.CalendarDayKeys),
            .SegmentTarget = Named<CalendarTargetScopeDto>(segment.CalendarTargetKey)};
    }

private:
    struct HasKey {
        const String& key;

        bool operator()(const auto& entry) const
        {
            if constexpr (requires { entry.Key; })
                return entry.Key == key;
            else
                return entry->Key == key;
        }
    };

    CalendarClock Clock() const
    {
        const auto& common = _settings->Get<Profile::CommonScopeDto>();
        return {common.FirstDayOfWeek, common.NewDayUtcOffset, common.TestDayDuration};
    }

    Ref<GameSettingsManager> _settings;
    Ref<GameSegmentsManager> _segments;
};

}
