/*
 * Plays back the moment when the token catches a spy. The step first lets the tooltip explain the
 * catch, then spawns the new spies, takes the caught one off its cell and hands it to a second
 * action, which throws it out and destroys it. The opponents are fetched last, because the tooltip
 * still looks up the caught spy among them.
 */
#include "game/spies/SpySteps.h"

#include "app/audio/IAudioManager.h"
#include "engine/motion/Tween.h"
#include "game/attack/GameOpponentsManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/BoardAdditionalView.h"
#include "game/board/scene/BoardView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/spies/GameSpyHuntManager.h"
#include "game/spies/SpyTooltip.h"

namespace Game {

// The token jumps, and the spy flies off its cell.
class KickOutSpyAction : public Flow {
public:
    explicit KickOutSpyAction(const Ref<BoardAdditionalView>& spy) : _spy(spy) {}

private:
    Routine Run() override;

    // Already taken off its cell, so this action has to destroy it at the end of Run.
    Ref<BoardAdditionalView> _spy;

    Inject<BoardView> _boardView{this};
    Inject<GameBoardManager> _board{this};
    Inject<IAudioManager> _audio{this};
};

Routine KickOutSpyAction::Run()
{
    constexpr float jumpSeconds = 0.2f, flightSeconds = 1;
    _audio->Play("sfx_spy_drive_away_02", AudioClipChannel::Sound);
    // The goal is the token's own position, so it hops on the spot.
    Tween::Jump(_boardView->token->model, _boardView->token->model->Position(), 0.3f, 1, jumpSeconds);
    co_await Seconds(jumpSeconds);

    Tween::PunchRotation(_board->CurrentCellView(), {25, 0, 0}, 0.35f, 4);
    Vec3 start = _spy->GetTransform()->Position();
    Vec3 way[] = {start + Vec3(0, 2, 1.5f), start + Vec3(0, 3, 6)};
    // Not awaited: two full turns (720 degrees) run beside the flight and last just as long.
    Tween::Spin(_spy, {0, 0, 720}, flightSeconds);
    co_await Tween::Path(_spy, way, flightSeconds);
    Destroy(_spy->Object());
}

Routine SpyHuntCollectOutputSubAction::Process()
{
    // A fast game skips the explanation but still updates the board.
    if (!_play->IsFastGame())
        co_await _states->RunBeside<ShowSpyHuntTooltipAction>(_output)->WaitForCompletion();
    _spies->SpawnSpies(_output->CellsAdded);
    // Taking the view frees the cell; where there is none, the flight is left out.
    if (Ref<BoardAdditionalView> spy = _board->GetCellView(_output->Cell)->TakeAdditionalView())
        co_await _states->RunBeside<KickOutSpyAction>(spy)->WaitForCompletion();
    co_await Seconds(0.5);
    _opponents->FetchSpyHuntOpponents();
}

}
