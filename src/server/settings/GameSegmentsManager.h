#pragma once

#include "clients/board/SettingsScopes.h"
#include "clients/city/SettingsScopes.h"
#include "clients/profile/SettingsScopes.h"
#include "framework/Manager.h"

namespace Game {

class GameSettingsManager;
class IPlayerFilters;

// A segment for each service.
RECORD(SegmentsAbData, Record,
    (String) BoardSegmentKey,
    (String) CitySegmentKey,
    (String) ProfileSegmentKey);

// Which of the settings hold for this player: those of a test group, of the first segment whose filters
// match, or else the default ones.
class GameSegmentsManager : public Manager {
public:
    void InitSegments(); // looks at the player anew
    // Counts from the next `InitSegments` on, when the services are told of it, too.
    void SetAbData(SegmentsAbData abData) { _newestAbData = std::move(abData); }

    // None where the settings have no such segment.
    const Board::CommonSegmentDto* GetBoardSegment() const;
    const City::CommonSegmentDto* GetCitySegment() const;
    const Profile::CommonSegmentDto* GetProfileSegment() const;

private:
    Inject<GameSettingsManager> _settings{this};
    Inject<IPlayerFilters> _filters{this};
    SegmentsAbData _newestAbData;
    SegmentsAbData _abData;
    SegmentsAbData _matching;
};

}
