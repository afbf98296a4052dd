/*
 * Plays back two things that happen to stars: one flies to a shop, or the large ones of a group
 * gather and lead to the wheel. The steps overlap on purpose: the first ends while its star is
 * still in the air, so the second has to wait until flights and merging are over. It then sends
 * copies of the large stars to one point, opens the wheel if there are rewards, and destroys the
 * copies in Dispose.
 */
#include "game/wheel/StarSteps.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "engine/motion/Tween.h"
#include "framework/log/Log.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/BoardView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/items/GameItemsManager.h"
#include "game/lobby/LobbyView.h"
#include "game/rewards/FlyRewardsAction.h"
#include "game/rewards/Sparks.h"
#include "game/wheel/WheelOfFortuneWindow.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// Times the gathering flight and also the waits before and after it in Process, so a change
// affects them all.
constexpr float newStarFlyDuration = 0.7f;

Routine StarLevelChangedOutputSubAction::Process()
{
    AudioHelper::TriggerPlay(AudioTrigger::BoardStarAdded);
    auto* cell = dynamic_cast<BusinessCellView*>(_board->GetCellView(_output->Cell).Get());
    // Only shops have stars. On another cell the step logs a warning and ends, without holding up
    // the playback.
    if (!cell) {
        Log::Warning(LogChannel::Board, "Trying to update star level in cell {} but it's not a BusinessCell",
            _output->Cell);
        co_return;
    }
    // Not awaited, so everything that OnFinish needs is captured: a Ref to the cell and a copy of
    // the level. The step itself goes on after 0.12 seconds.
    _actionManager->AddAction<FlyRewardsAction>(RewardFlight{.Amount = 1,
        .Picture = "icon_star",
        .Start = _lobby->gameHud->stars->GetTransform(),
        .End = cell->GetTransform(),
        .OnFinish = [cell = Ref(cell), level = _output->StarLevel] {
            // Below the full level the stars are simply set. If fullLevel were 5, level 4 would be
            // set here, while level 5 would go on to the sound, the vibration and the effect.
            if (level < cell->fullLevel)
                return cell->SetStarLevel(level);
            AudioHelper::TriggerPlay(AudioTrigger::BoardStarModified);
            VibrationHelper::TriggerPlay(VibrationTrigger::BoardStarsLevelUp);
            cell->PlayStarsVfx();
        }});
    co_await Seconds(0.12);
}

void StarsCollectOutputSubAction::Prepare()
{
    // Kept for the wheel window, which receives it as the prize.
    _payouts = _items->Owe(_output->Items);
}

// Returns whether all stars of the group are seen. The one that has just filled a shop may still be on its
// way.
bool StarsCollectOutputSubAction::AreAllThere() const
{
    auto isMerging = [this](int32_t id) {
        auto* cell = dynamic_cast<BusinessCellView*>(_board->GetCellView(id).Get());
        return cell && cell->IsMerging();
    };
    // Both checks are needed: the effect in the shop starts only when a flight lands, so during
    // the flight its cell is not merging yet. Any flight of rewards counts, not only those of
    // stars.
    return !_actionManager->HaveActiveAction<FlyRewardsAction>() &&
           std::ranges::none_of(_output->Cells, isMerging);
}

Routine StarsCollectOutputSubAction::Process()
{
    co_await Until([this] { return AreAllThere(); });
    co_await Seconds(newStarFlyDuration);
    AudioHelper::TriggerPlay(AudioTrigger::WheelStarsGathering);
    auto eye = _boardView->camera->Object()->Get<TouchCamera>();
    // One common goal for all stars, a unit above the point that the camera looks at.
    Vec3 centre = eye->LookedAt() + Vec3(0, 1, 0);
    for (int32_t id : _output->Cells) {
        if (auto* cell = dynamic_cast<BusinessCellView*>(_board->GetCellView(id).Get()))
            TakeStar(*cell, centre);
    }
    // TakeStar only starts the flights, so this wait lets them land.
    co_await Seconds(newStarFlyDuration);
    VibrationHelper::TriggerPlay(VibrationTrigger::WheelOfFortuneStars);
    co_await Seconds(0.6);
    AudioHelper::TriggerPlay(AudioTrigger::LuckyWheelAppear);
    // Without rewards no window opens, but the interlude still takes place.
    if (!_output->RewardsAll.empty())
        co_await _windows->ShowChain(WheelOfFortuneWindowData{.Output = *_output, .Prize = _payouts});
    co_await _states->Interlude(InterludeMoment::Wheel);
}

void StarsCollectOutputSubAction::TakeStar(BusinessCellView& cell, const Vec3& centre)
{
    // Copied before the level is set to 0, while the cell still has its large star.
    Ref<SceneObject> star = cell.CloneMegaStar();
    _stars.push_back(star);
    cell.SetStarLevel(0);
    cell.PlayMegaStarsCollectVfx();
    Tween::Spin(star, {0, 360, 0}, newStarFlyDuration).With(Ease::InOutSine);
    Tween::Scale(star, 5, newStarFlyDuration).With(Ease::InQuad);
    // On arrival the copy is only hidden, and its position is still used for the sparks. Dispose
    // destroys it later through _stars.
    Tween::Move(star, centre, newStarFlyDuration).With(Ease::InQuad).Then(this, [this, star] {
        star->SetActive(false);
        ScatterSparks(_lobby->Object(), PlaceOnCanvas(*star->GetTransform()), 10, 3);
    });
}

void StarsCollectOutputSubAction::Dispose()
{
    for (const Ref<SceneObject>& star : _stars) {
        if (star)
            Destroy(star);
    }
}

}
