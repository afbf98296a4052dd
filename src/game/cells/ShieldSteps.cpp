/*
 * Plays the moment when the player collects shields from a board cell. The coroutine takes its
 * facts from _output: it lets the added shields appear on the board, clears the collected one and
 * sends icons to the counter in the lobby. It awaits that flight before it refreshes the counter,
 * so the number changes when the icons arrive. Returned dice set out from the same counter
 * afterwards.
 */
#include "game/cells/ShieldSteps.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "base/Find.h"
#include "engine/assets/Theme.h"
#include "game/ITutorials.h"
#include "game/board/playback/RisingText.h"
#include "game/board/scene/BoardAdditionalView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/lobby/LobbyView.h"
#include "game/rewards/CollectAction.h"
#include "game/rewards/FlyRewardsAction.h"
#include "game/shields/GameShieldsManager.h"

namespace Game {

Routine ShieldCollectOutputSubAction::Process()
{
    // Without that tutorial no effects are played, but the counter is still brought up to date.
    if (!HasLearned(_tutorials.Get(), TutorialType::Attack)) // the shield lay there unseen
        co_return _shields->UpdateShields();

    constexpr int32_t maxShields = 5; // no more shields than that fly at the same time
    _shields->ShowShields(_output->CellsAdded);
    VibrationHelper::TriggerPlay(VibrationTrigger::BoardShieldContact);
    AudioHelper::TriggerPlay(AudioTrigger::ShieldsAdded);

    const Ref<BaseCellView>& cell = _board->GetCellView(_output->Cell);
    if (!cell->CanAddAdditionalView())
        cell->TakeAdditionalView()->AnimateCollect();
    if (_output->ShieldsAdded > 0) {
        // Pieces limits the icons in flight while Amount keeps the true number: 8 shields fly as 5
        // pieces with an amount of 8.
        auto flight = _actionManager->AddAction<CollectAction>(CollectedItem{.Picture = "icon_shield",
            .Amount = _output->ShieldsAdded,
            .Start = cell->GetTransform(),
            .End = _lobby->gameHud->shields->GetTransform(),
            .Pieces = std::min(_output->ShieldsAdded, maxShields)});
        co_await flight->WaitForCompletion();
        VibrationHelper::TriggerPlay(VibrationTrigger::BoardShieldAdded);
    }
    // Also reached when ShieldsAdded is 0, so it must stay outside the block above.
    _shields->UpdateShields();

    auto isDice = [](const ItemDefinition& item) { return GetItemType(item.Template) == ItemType::Dice; };
    if (const ItemDefinition* dice = FindFirst(_output->Items, isDice)) {
        AudioHelper::TriggerPlay(AudioTrigger::DiceReturned);
        _actionManager->AddAction<FlyRewardsAction>(RewardFlight{.Amount = dice->Amount,
            .Type = ItemType::Dice,
            .Start = _lobby->gameHud->shields->GetTransform(),
            .Radius = 0.5f});
        _actionManager->AddAction<ShowRisingTextAction>(
            Format("+{0}", dice->Amount), Theme::azure, _lobby->diceProgress->GetTransform());
    }
    co_await Seconds(0.4);
}

}
