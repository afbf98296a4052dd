/*
 * Plays the collecting of a golden die: its time is owed first and paid out once the picture has
 * reached the play button.
 */
#include "game/boosters/BoosterSteps.h"

#include "app/audio/AudioHelper.h"
#include "app/services/TimeManager.h"
#include "game/board/scene/BoardAdditionalView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/boosters/FreeThrowsManager.h"
#include "game/lobby/LobbyView.h"
#include "game/rewards/CollectAction.h"

namespace Game {

void BoosterObjectUnlimitedDicesCollectSubAction::Prepare()
{
    // The debt is stored, so if the playback breaks off, `FreeThrowsManager` can still pay it when
    // the board is idle.
    _freeThrows->Owe(_output->Duration);
}

Routine BoosterObjectUnlimitedDicesCollectSubAction::Process()
{
    const Ref<BaseCellView>& cell = _board->GetCellView(_output->Cell);
    // Empties the cell before new dice are placed, which may need the room.
    if (Ref<BoardAdditionalView> die = cell->TakeAdditionalView())
        die->AnimateCollect();
    _freeThrows->SpawnObjects(_output->CellsAdded);
    AudioHelper::TriggerPlay(AudioTrigger::CheckpointEventClaim);
    auto flight = _actionManager->AddAction<CollectAction>(CollectedItem{.Picture = "booster_dice",
        .Words = _times->Format(_output->Duration.TotalSeconds()),
        .Start = cell->GetTransform(),
        .End = _lobby->playButton->GetTransform()});
    co_await flight->WaitForCompletion();
    _freeThrows->Pay();
}

}
