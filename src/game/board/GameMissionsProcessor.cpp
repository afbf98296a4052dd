/*
 * Turns what throws and the board's other outputs report into progress counts, which reach the
 * listeners through Count.
 */
#include "game/board/GameMissionsProcessor.h"

#include "game/board/GameMultiplierManager.h"
#include "game/board/GamePlayManager.h"

namespace Game {

void GameMissionsProcessor::Initialize()
{
    Manager::Initialize();
    _play->ON_OUTPUTS.Add(this, [this](const Board::OutputList& outputs, const BoardPlayPayload&) {
        OnBoard(GetBoardEvents(outputs));
    });
    _play->ON_EXTERNAL_OUTPUT.Add(
        this, [this](const Board::Output& output) { OnBoard(output.GetEventData()); });
}

void GameMissionsProcessor::OnBoard(const std::vector<Board::BoardEventData>& events)
{
    // Read once for the whole batch. At a multiplier of 3, an event with Progress 2 counts 6, or 2
    // without UseMultiplier.
    int32_t multiplier = _multiplier->CurrentMultiplier();
    for (const Board::BoardEventData& event : events)
        Count(event.Type, event.Progress * (event.UseMultiplier ? multiplier : 1));
}

}
