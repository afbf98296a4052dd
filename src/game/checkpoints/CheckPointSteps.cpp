/*
 * Brings event points from a board cell to the event's progress bar and hands over the checkpoints
 * reached. Prepare adds the points to the state, Process clears the cell and starts the action,
 * and the action flies the points to the lobby before it moves the bar and pays. _sum, the total
 * after adding, links these steps.
 */
#include "game/checkpoints/CheckPointSteps.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/helpers/StringExtension.h"
#include "game/board/scene/BoardAdditionalView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "game/items/GameItemsManager.h"
#include "game/lobby/LobbyView.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/rewards/CollectAction.h"
#include "game/rewards/CollectRewardAction.h"
#include "game/rewards/RewardWindow.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

void EventPointsCollectOutputSubAction::Prepare()
{
    // The key is kept so that Process can tell whether this event is still the active one.
    _event = _checkPoints->GetState()->MilestoneRootKey;
    // Boosted points are added to the state here, ahead of any animation; _sum stays untouched
    // when there is no event to add to.
    if (_checkPoints->HasActiveEvent() && !_checkPoints->IsCompleted())
        _sum = _checkPoints->AddPoints(_checkPoints->Boost(_output->Points));
}

Routine EventPointsCollectOutputSubAction::Process()
{
    Ref<BaseCellView> cell = _board->GetCellView(_output->Cell);
    if (!cell->CanAddAdditionalView()) {
        VibrationHelper::TriggerPlay(VibrationTrigger::BoardStopOnEventScore);
        cell->TakeAdditionalView()->AnimateCollect();
    }
    if (_sum == 0 || !_checkPoints->IsActive(_event)) // or the event has ended meanwhile
        co_return;

    _checkPoints->PutOnBoard(_output->CellsAdded);
    if (_checkPoints->HasReward(_sum)) {
        AddAction<CollectEventPointsAction>(_output, _sum);
    } else {
        // Without a reward this step doesn't wait for the action, which may still be running after
        // the half second.
        _actionManager->AddAction<CollectEventPointsAction>(_output, _sum);
        co_await Seconds(0.5);
    }
}

// Without a visual config the flight is left out, but the bar and the rewards are still dealt
// with.
Routine CollectEventPointsAction::Run()
{
    const auto* visual = _checkPoints->GetVisualConfig();
    if (visual) {
        int64_t boosted = _checkPoints->Boost(_output->Points);
        AudioHelper::TriggerPlay(AudioTrigger::CheckpointEventClaim);
        CollectedItem points{.Picture = visual->ObjectPrefab,
            .Amount = _output->Points,
            .Start = _board->GetCellView(_output->Cell)->GetTransform(),
            .End = _lobby->checkPoints->picture->GetTransform()};
        // The booster is shown just when it changes the number: 10 points boosted to 10 fly as
        // plain points.
        if (const auto* booster = _checkPoints->GetBooster(); booster && boosted != _output->Points) {
            points.BoostedAmount = boosted;
            points.BoosterPicture = booster->RewardIconName;
            points.BoosterColor = StringExtension::TryParseColor(booster->PackColor);
        }
        auto flight = _actionManager->AddAction<CollectAction>(std::move(points));
        AudioHelper::TriggerPlay(AudioTrigger::CheckpointEventFly, 1);
        co_await flight->WaitForCompletion();
    }
    _checkPoints->ShowPoints(_sum);
    if (!_checkPoints->HasReward(_sum))
        co_return;

    co_await Seconds(0.6); // the bar needs this time to get there
    if (_checkPoints->IsCompleted())
        _checkPoints->ClearBoard();
    // The prizes are booked as owed before they are shown; both ways below merely present what Owe
    // returned.
    Rewards won = _items->Owe(_checkPoints->CollectCheckpoints());
    if (won.empty())
        co_return;
    if (_queue->HasSeenNews())
        co_return co_await TakeFromPanel(std::move(won));
    RewardCheckpointsEventWindowData window{.Items = std::move(won)};
    if (visual)
        window.Picture = visual->Icon;
    co_await _windows->ShowChain(std::move(window));
}

// Hands over the prizes on the panel. After another celebration this one is small.
Task<> CollectEventPointsAction::TakeFromPanel(Rewards won)
{
    // The panel must hold the items before the action starts, as the action collects from it.
    _lobby->checkPoints->won->SetItems(won);
    co_await _actionManager->AddAction<CollectRewardAction>(_lobby->checkPoints->won)->WaitForCompletion();
}

}
