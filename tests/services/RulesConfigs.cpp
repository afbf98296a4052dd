#include "services/RulesConfigs.h"

#include "framework/context/IContext.h"

namespace Game {

RulesConfigs::RulesConfigs(IContext& context)
    : _settings(context.Get<GameSettingsManager>()),
      _segments(context.Get<GameSegmentsManager>())
{}

Board::GameConfig RulesConfigs::Board() const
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

City::CityConfig RulesConfigs::City(int32_t index) const
{
    using namespace Shared::City;
    const CommonSegmentDto& segment = *_segments->GetCitySegment();
    return CityConfig::Get(Named<CityDistrictScopeDto>(segment.CityDistrictKey),
        Named<CityUpgradeScopeDto>(segment.CityUpgradeKeys), segment.Predefined,
        Named<SharedIncomeScopeDto>(segment.IncomeKey), index)
        .value();
}

Profile::CardsConfig RulesConfigs::Cards() const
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

Profile::MissionsConfig RulesConfigs::Missions() const
{
    using namespace Shared::Profile;
    const CommonSegmentDto& segment = ProfileSegment();
    return {.Clock = ClockOf(_settings->Get<CommonScopeDto>()),
        .GlobalDailySets = Items<DailyMissionSetScopeDto>(),
        .GlobalWeeklyMissions = Items<WeeklyMissionScopeDto>(),
        .SegmentDailySets = Named<DailyMissionSetScopeDto>(segment.DailyMissionSetKeys),
        .SegmentDailyPools = Items<DailyMissionPoolScopeDto>(),
        .SegmentDailyMissions = Items<DailyMissionScopeDto>(),
        .SegmentWeeklyMission = Named<WeeklyMissionScopeDto>(segment.WeeklyMissionKey)};
}

Profile::CalendarConfig RulesConfigs::Calendar() const
{
    using namespace Shared::Profile;
    const CommonSegmentDto& segment = ProfileSegment();
    return {.Clock = ClockOf(_settings->Get<CommonScopeDto>()),
        .GlobalDays = Items<CalendarDayScopeDto>(),
        .GlobalTargets = Items<CalendarTargetScopeDto>(),
        .SegmentDays = Named<CalendarDayScopeDto>(segment.CalendarDayKeys),
        .SegmentTarget = Named<CalendarTargetScopeDto>(segment.CalendarTargetKey)};
}

}
