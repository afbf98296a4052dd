#include "game/board/GameMissionsProcessor.h"

#include "game/board/GameMultiplierManager.h"
#include "game/board/GamePlayManager.h"
#include "game/city/GameCityManager.h"

namespace Game {

void GameMissionsProcessor::Initialize()
{
    Manager::Initialize();
    _city->ON_PRE_UPGRADE.Add( // tasks that the upgrade unlocks begin after it
        this, [this](const CityUpgradePayload&) { PROGRESS.Invoke(GameActionType::UnitUpgrade, 1); });
    _play->ON_OUTPUTS.Add(this, [this](const Board::OutputList& outputs, const BoardPlayPayload&) {
        OnBoard(GetBoardEvents(outputs));
    });
    _play->ON_EXTERNAL_OUTPUT.Add(
        this, [this](const Board::Output& output) { OnBoard(output.GetEventData()); });
}

void GameMissionsProcessor::OnBoard(const std::vector<Board::BoardEventData>& events)
{
    int32_t multiplier = _multiplier->CurrentMultiplier();
    for (const Board::BoardEventData& event : events)
        PROGRESS.Invoke(event.Type, event.Progress * (event.UseMultiplier ? multiplier : 1));
}

}
