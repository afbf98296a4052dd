/*
 * Reports how many dice the player has spent, as fields for segmentation. The list in the game's
 * parameters drives both halves: Fetch asks the server for its periods, and GetSegmentationParams
 * looks up the same periods in the stats held here.
 */
#include "game/board/GameDiceStats.h"

#include "app/kit/GameParamsManager.h"
#include "app/kit/ZandorraSegmentationManager.h"
#include "base/Find.h"
#include "server/BoardServer.h"

namespace Game {

void GameDiceStats::Initialize()
{
    Manager::Initialize();
    _segmentation->COLLECT_FIELDS.Add(this, [this](CustomFields& fields) {
        for (const auto& [name, value] : GetSegmentationParams())
            fields.Put(name, value);
    });
}

Task<bool> GameDiceStats::Fetch()
{
    List<int32_t> periods;
    for (const GameParamsDiceStats& wanted : _params->Config().DiceStats)
        periods.push_back(wanted.Period);
    return _boardServer->FetchDiceStats(std::move(periods));
}

Map<String, int64_t> GameDiceStats::GetSegmentationParams() const
{
    Map<String, int64_t> params;
    auto put = [&](const String& name, int64_t value) {
        // An empty name in the parameters leaves that field out.
        if (!name.empty())
            params[name] = value;
    };
    for (const GameParamsDiceStats& wanted : _params->Config().DiceStats) {
        // A period without stats gets no fields at all, rather than zeros.
        if (const auto* stats = FindBy(_stats, &Board::DicesStatsDto::NumberOfDays, wanted.Period)) {
            put(wanted.DiceParamName, stats->AbsoluteSpend);
            // With 500 expected and 300 absolute, 200 were free and the total is 500.
            put(wanted.FreeDiceParamName, stats->ExpectedSpend - stats->AbsoluteSpend);
            put(wanted.TotalParamName, stats->ExpectedSpend);
        }
    }
    return params;
}

}
