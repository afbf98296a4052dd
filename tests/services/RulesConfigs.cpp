/*
 * Builds the configs that the rules of board, city, cards, missions and calendar take as input. A
 * method fetches a segment, whose keys then choose entries from the settings through the lookups
 * of the header, while some scopes are passed on whole. Nothing is kept between calls, so a config
 * shows the settings as they were when it was asked for.
 */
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
    List<Poly<CellDto>> cells;
    // Looks the keys up one by one, since a cell's place on the board is its place in this list.
    // `Named` with all keys at once would use the order of the settings and drop unknown or
    // repeated keys.
    for (const String& key : segment.BoardCellKeys) { // an unknown one is an empty shop
        auto cell = Named<EngineCellScopeDto>(key);
        cells.push_back(cell ? cell : BusinessCellDto{CellDto{.Key = key}});
    }
    // The cubes don't depend on the segment and are dereferenced, so the common scope must have
    // them. The parts found by `Known` may be null. Of the event point keys only the first counts.
    return {.Cells = std::move(cells),
        .Income = Known<SharedIncomeScopeDto>(segment.IncomeKey),
        .Cubes = *_settings->Get<CommonScopeDto>().Cubes,
        .Stars = Known<EngineStarScopeDto>(segment.StarsKey),
        .Shields = Known<EngineShieldScopeDto>(segment.ShieldsKey),
        .SpyHunts = Known<EngineSpyHuntScopeDto>(segment.SpyHuntsKey),
        .EventPoints = Known<EngineEventPointsScopeDto>(FirstOf(segment.EventPointKeys)),
        .Predefined = Known<EnginePredefinedScopeDto>(segment.PredefinedKey)};
}

City::CityConfig RulesConfigs::City(int32_t index) const
{
    using namespace Shared::City;
    const CommonSegmentDto& segment = OrEmpty(_segments->GetCitySegment());
    // If `Get` yields no config, the caller gets one that holds nothing but the index.
    return CityConfig::Get(Named<CityDistrictScopeDto>(segment.CityDistrictKey),
        Named<CityUpgradeScopeDto>(segment.CityUpgradeKeys), segment.Predefined,
        Named<SharedIncomeScopeDto>(segment.IncomeKey), index)
        .value_or(CityConfig{.CityIndex = index});
}

Profile::CardsConfig RulesConfigs::Cards() const
{
    using namespace Shared::Profile;
    // Only the first segment entry counts, and of its collections only the first.
    const CardCollectionSegmentDto segment = FirstOf(Items<CardCollectionSegmentScopeDto>());
    CardsConfig config{.Collection = Named<CardCollectionScopeDto>(FirstOf(segment.CardCollectionKeys)),
        .CardPacks = Named<CardPackScopeDto>(segment.CardPackKeys),
        .CardChances = Items<CardChancesScopeDto>()};
    // The collection must be in the config by now, because its root key finds the sets and another
    // of its keys the safe for repeats.
    config.Cards = OrEmpty(
        FindBy(Items<CardSetsScopeDto>(), &CardSetsDto::CollectionRootKey, config.Collection.RootKey));
    config.RepeatsSafe = Named<CardRepeatsSafeScopeDto>(config.Collection.RepeatsSafeKey);
    return config;
}

Profile::MissionsConfig RulesConfigs::Missions() const
{
    using namespace Shared::Profile;
    const CommonSegmentDto& segment = ProfileSegment();
    // The segment's keys choose only the daily sets and the weekly mission. Pools and daily
    // missions are passed whole, for the rules to pick from.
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
    // The clock comes from the same scope as that of the missions. A day chosen by the segment is
    // also among the global days, which aren't filtered.
    return {.Clock = ClockOf(_settings->Get<CommonScopeDto>()),
        .GlobalDays = Items<CalendarDayScopeDto>(),
        .GlobalTargets = Items<CalendarTargetScopeDto>(),
        .SegmentDays = Named<CalendarDayScopeDto>(segment.CalendarDayKeys),
        .SegmentTarget = Named<CalendarTargetScopeDto>(segment.CalendarTargetKey)};
}

}
