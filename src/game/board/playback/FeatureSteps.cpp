/*
 * Plays what features add to a throw: police counters, shields, spies and stars. Each Process() is
 * a routine that reads `_output` and decides by its awaits how long the playback is held up.
 * Effects added without an await go on beside the steps that follow. Cells and counters are mostly
 * updated when the matching flight has ended, so the numbers don't run ahead of the picture.
 */
#include "game/board/playback/FeatureSteps.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "engine/assets/Theme.h"
#include "engine/motion/Tween.h"
#include "framework/log/Log.h"
#include "game/board/BoardObjects.h"
#include "game/board/GameStateManager.h"
#include "game/board/playback/RisingText.h"
#include "game/board/scene/BoardAdditionalView.h"
#include "game/board/scene/BoardView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/lobby/LobbyView.h"
#include "game/rewards/CollectAction.h"
#include "game/rewards/FlyRewardsAction.h"
#include "game/shields/GameShieldsManager.h"
#include "game/spies/GameSpyHuntManager.h"
#include "game/spies/SpyTooltip.h"
#include "shared/Find.h"

namespace Game {

Routine PoliceStateChangedOutputSubAction::Process()
{
    if (auto* police = _board->GetCellMediator<PoliceCellMediator>(_output->Cell))
        police->UpdateDiceCounter(_output->CellMultiplier);
    co_return;
}

// --- Shields

Routine ShieldCollectOutputSubAction::Process()
{
    constexpr int32_t maxShields = 5; // in the air
    _actionManager->AddAction<SpawnObjectsAction>(_output->CellsAdded, shieldObject);
    VibrationHelper::TriggerPlay(VibrationTrigger::BoardShieldContact);
    AudioHelper::TriggerPlay(AudioTrigger::ShieldsAdded);

    const Ref<BaseCellView>& cell = _board->GetCellView(_output->Cell);
    if (Ref<BoardAdditionalView> shield = cell->GetAdditionalView(true))
        shield->AnimateCollect();
    // No flight is shown when no shield was added. Otherwise the full amount is passed on, but the
    // pieces are capped: 7 shields fly as 5.
    if (_output->ShieldsAdded > 0) {
        auto flight = _actionManager->AddAction<CollectAction>(CollectedItem{.Picture = "icon_shield",
            .Amount = _output->ShieldsAdded,
            .Start = cell->GetTransform(),
            .End = _lobby->gameHud->shields->GetTransform(),
            .Pieces = std::min(_output->ShieldsAdded, maxShields)});
        co_await flight->WaitForCompletion();
    }
    // This follows the awaited flight, so the counter changes when the shields have arrived.
    _shields->UpdateShields();

    auto isDice = [](const ItemDefinition& item) { return GetItemType(item.Template) == ItemType::Dice; };
    // Only the first dice item is shown. The dice start from the shield counter, not from the
    // cell, and nobody waits for their flight.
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

// --- Spies

Routine SpyHuntCollectOutputSubAction::Process()
{
    // The tooltip must finish before the spy is kicked out. Both run beside the state and so end
    // with it at the latest. The new spies are spawned in between without a wait.
    co_await _states->RunBeside<ShowSpyHuntTooltipAction>(_output)->WaitForCompletion();
    _actionManager->AddAction<SpawnObjectsAction>(_output->CellsAdded, spyObject);
    if (Ref<BoardAdditionalView> spy = _board->GetCellView(_output->Cell)->GetAdditionalView(true))
        co_await _states->RunBeside<KickOutSpyAction>(spy)->WaitForCompletion();
    co_await Seconds(0.5);
    // Opponents are fetched last, after the animations and the pause.
    _spies->FetchOpponents();
}

// --- Stars

constexpr float newStarFlyDuration = 0.7f;

Routine StarLevelChangedOutputSubAction::Process()
{
    AudioHelper::TriggerPlay(AudioTrigger::BoardStarAdded);
    // Only business cells carry stars. For others the cast gives null, and the step ends with a
    // warning and no animation.
    auto* cell = dynamic_cast<BusinessCellView*>(_board->GetCellView(_output->Cell).Get());
    if (!cell) {
        Log::Warning(LogChannel::Board, "Trying to update star level in cell {} but it's not a BusinessCell",
            _output->Cell);
        co_return;
    }
    // The cell and the level are captured by value, because the flight isn't awaited and may
    // finish after this routine, which goes on for just 0.12 seconds.
    _actionManager->AddAction<FlyRewardsAction>(RewardFlight{.Amount = 1,
        .Picture = "icon_star",
        .Start = _lobby->gameHud->stars->GetTransform(),
        .End = cell->GetTransform(),
        .OnFinish = [cell = Ref(cell), level = _output->StarLevel] {
            // Below the mega level the cell simply shows the new level. From there on the effect
            // with its own sound and vibration plays instead.
            if (level < BusinessCellView::megaLevel)
                return cell->SetStarLevel(level);
            AudioHelper::TriggerPlay(AudioTrigger::BoardStarModified);
            VibrationHelper::TriggerPlay(VibrationTrigger::BoardStarsLevelUp);
            cell->PlayStarsVfx();
        }});
    co_await Seconds(0.12);
}

Routine StarsCollectOutputSubAction::Process()
{
    // Leaves time for a star that was just sent to a cell. Together with the gathering and the
    // pause after it, 0.7 + 0.7 + 0.6 makes about 2 seconds before the wheel's sound.
    co_await Seconds(newStarFlyDuration);
    AudioHelper::TriggerPlay(AudioTrigger::WheelStarsGathering);
    auto eye = _view->camera->Object()->Get<TouchCamera>();
    Vec3 centre = eye->LookedAt() + Vec3(0, 1, 0);
    for (int32_t id : _output->Cells) {
        // Cells of another kind are passed over silently. The stars start together, so one wait
        // covers them all.
        if (auto* cell = dynamic_cast<BusinessCellView*>(_board->GetCellView(id).Get()))
            TakeStar(*cell, centre);
    }
    co_await Seconds(newStarFlyDuration);
    VibrationHelper::TriggerPlay(VibrationTrigger::WheelOfFortuneStars);
    co_await Seconds(0.6);
    AudioHelper::TriggerPlay(AudioTrigger::LuckyWheelAppear);
    co_await _states->Pause(PauseMoment::Wheel);
}

void StarsCollectOutputSubAction::TakeStar(BusinessCellView& cell, const Vec3& centre)
{
    // The clone is taken before the level drops to 0, so it can fly while the cell is already
    // cleared. It is also remembered at once, because this step has to destroy it.
    Ref<SceneObject> star = cell.GetMegaStarClone();
    _stars.push_back(star);
    cell.SetStarLevel(0);
    cell.PlayMegaStarsCollectVfx();
    Tween::Spin(star, {0, 360, 0}, newStarFlyDuration).With(Ease::InOutSine);
    // The spin and the move last equally long. On arrival the star is only hidden; Dispose()
    // destroys it.
    Tween::Move(star, centre, newStarFlyDuration).With(Ease::InQuad).Then(star.Get(), [star] {
        star->SetActive(false);
    });
}

// Destroys the clones here, so that those still in flight go too. The check passes over those that
// no longer exist.
void StarsCollectOutputSubAction::Dispose()
{
    for (const Ref<SceneObject>& star : _stars) {
        if (star)
            Destroy(star);
    }
}

}
