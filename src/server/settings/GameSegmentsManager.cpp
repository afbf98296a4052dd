/*
 * Picks one segment of the settings for each service. `InitSegments` fixes the keys, from the test
 * data and from the player's filters, and the getters look these keys up in the current settings
 * at each call. So it has to run once the settings are there, and again when the player's filters
 * may give another result.
 */
#include "server/settings/GameSegmentsManager.h"

#include "base/Find.h"
#include "framework/log/Log.h"
#include "server/IPlayerFilters.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

void GameSegmentsManager::InitSegments()
{
    // The getters read this copy, so test data that arrives in mid-game doesn't switch segments
    // before the next call.
    _abData = _newestAbData;
    if (!_filters)
        return;
    _filters->ResetDefaultCheckContext();
    auto choose = [this](String& key, const auto& segments) {
        // The first match wins, so the order of the segments in the settings matters when the
        // filters of several fit.
        auto matches = [this](const auto& segment) { return _filters->CheckFilters(segment.Filters); };
        if (const auto* segment = FindFirst(segments.Items, matches))
            key = segment->Key;
    };
    choose(_matching.BoardSegmentKey, _settings->Get<Board::CommonSegmentScopeDto>());
    choose(_matching.CitySegmentKey, _settings->Get<City::CommonSegmentScopeDto>());
    choose(_matching.ProfileSegmentKey, _settings->Get<Profile::CommonSegmentScopeDto>());
}

template <class Segment>
static const Segment* FindSegment(std::string_view service, const List<Segment>& segments,
    const String& abKey, const String& matchingKey, const String& defaultKey)
{
    // A test key that the settings don't know is passed over, and the choice goes on as if there
    // were no test.
    const Segment* tested = abKey.empty() ? nullptr : FindBy(segments, &Segment::Key, abKey);
    if (tested)
        return tested;
    // A matching key settles the matter, found or not. With segments "a" and "b" and the default
    // "b", the matching key "c" gives null, while an empty one gives "b".
    if (!matchingKey.empty())
        return FindBy(segments, &Segment::Key, matchingKey);
    if (const Segment* segment = FindBy(segments, &Segment::Key, defaultKey))
        return segment;
    Log::Warning(LogChannel::Game, "Can't find {} segment for key: {}", service, defaultKey);
    // The result points into the list that was passed in, so it must not outlive those settings.
    return segments.empty() ? nullptr : &segments[0];
}

const Board::CommonSegmentDto* GameSegmentsManager::GetBoardSegment() const
{
    return FindSegment("board", _settings->Get<Board::CommonSegmentScopeDto>().Items, _abData.BoardSegmentKey,
        _matching.BoardSegmentKey, _settings->Get<Board::CommonScopeDto>().DefaultSegmentKey);
}

const City::CommonSegmentDto* GameSegmentsManager::GetCitySegment() const
{
    return FindSegment("city", _settings->Get<City::CommonSegmentScopeDto>().Items, _abData.CitySegmentKey,
        _matching.CitySegmentKey, _settings->Get<City::CommonScopeDto>().DefaultSegmentKey);
}

const Profile::CommonSegmentDto* GameSegmentsManager::GetProfileSegment() const
{
    return FindSegment("profile", _settings->Get<Profile::CommonSegmentScopeDto>().Items,
        _abData.ProfileSegmentKey, _matching.ProfileSegmentKey,
        _settings->Get<Profile::CommonScopeDto>().DefaultSegmentKey);
}

}
