/*
 * Brings life to the things on the cells: one action puts them there, one drives a spy away, and
 * one serves the lobby with spies' faces and explanations. The first ends at once, the second with
 * its animation, and the third stays and reacts to events. SpyOn decides for both faces and taps
 * whether a cell holds a spy.
 */
#include "game/board/BoardObjects.h"

#include "app/audio/IAudioManager.h"
#include "app/helpers/PlayerInfoHelper.h"
#include "app/settings/LocalizationManager.h"
#include "base/Waits.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Views.h"
#include "framework/log/Log.h"
#include "framework/views/PrefabManager.h"
#include "game/board/BoardFeatures.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/BoardAdditionalView.h"
#include "game/board/scene/BoardView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/rewards/FlyRewardsAction.h"
#include "ui/core/GameTooltipsManager.h"

namespace Game {

bool SpawnObjectsAction::Do()
{
    for (int32_t id : _cells) {
        // A cell that doesn't exist or is taken costs only a warning, and the other cells still
        // get their object.
        Ref<BaseCellView> cell = _board->GetCellView(id);
        if (cell && cell->CanAddAdditionalView())
            cell->AddAdditionalView(
                Assets::Load<ViewTemplate>(_template)->Instantiate<BoardAdditionalView>());
        else
            Log::Warning(LogChannel::Board, "BoardCell {} has no room for {}", id, _template);
    }
    return true;
}

Routine KickOutSpyAction::Run()
{
    constexpr float jumpSeconds = 0.2f, flightSeconds = 1;
    _audio->Play("sfx_spy_drive_away_02", AudioClipChannel::Sound);
    // The jump leads back to the token's own position, so it hops on the spot. The wait below
    // lasts just as long, so the cell is shaken as the token lands.
    Tween::Jump(_view->token->model, _view->token->model->Position(), 0.3f, 1, jumpSeconds);
    co_await Seconds(jumpSeconds);

    Tween::PunchRotation(_board->CurrentCellView(), {25, 0, 0}, 0.35f, 4);
    Vec3 start = _spy->GetTransform()->Position();
    Vec3 way[] = {start + Vec3(0, 2, 1.5f), start + Vec3(0, 3, 6)};
    // Not awaited, so that the spy turns twice around while it flies. Both last flightSeconds, and
    // the object is destroyed only after them.
    Tween::Spin(_spy, {0, 0, 720}, flightSeconds);
    co_await Tween::Path(_spy, way, flightSeconds);
    Destroy(_spy->Object());
}

bool LobbyBoardObjectsAction::Do()
{
    _view->touch->ON_CELLVIEW_CLICK.Add(this, [this](const Ref<BaseCellView>& cell) { Explain(*cell); });
    if (_opponents) {
        // Later changes come by the event, and the call below covers the opponents that are known
        // already.
        _opponents->CHANGE_SPY_HUNT.Add(this, &LobbyBoardObjectsAction::ShowFaces);
        ShowFaces();
    }
    // Not done yet: the handlers above have to go on working.
    return false;
}

// None where something else lies, or nothing.
static BoardSpyHuntView* SpyOn(BaseCellView& cell)
{
    if (cell.CanAddAdditionalView())
        return nullptr;
    return dynamic_cast<BoardSpyHuntView*>(cell.GetAdditionalView(false).Get());
}

void LobbyBoardObjectsAction::ShowFaces()
{
    for (const GameOpponentData& opponent : _opponents->GetSpyHuntOpponents()) {
        if (opponent.CellIndex)
            Start(ShowFace(*opponent.CellIndex, opponent));
    }
}

// Takes the opponent by value, because the routine goes on after the loop in ShowFaces, whose
// reference may be gone by then.
Routine LobbyBoardObjectsAction::ShowFace(int32_t cell, GameOpponentData opponent)
{
    auto picture = _prefabs->Get(opponent.Avatar.empty() ? PlayerInfoHelper::GetPlayerAvatar(opponent.UserId)
                                                         : std::string(opponent.Avatar));
    co_await *picture;
    // The spy is looked up only after the picture has loaded, since it may have left the cell
    // meanwhile. If the load failed, the spy keeps the face it has.
    if (auto* spy = SpyOn(*_board->GetCellView(cell)); spy && !picture->IsError()) {
        // The sprite stays in use after this routine and its handle have ended, so the asset is
        // retained first.
        picture->RetainAsset();
        spy->SetAvatar(picture->Asset<Sprite>());
    }
}

void LobbyBoardObjectsAction::Explain(BaseCellView& cell)
{
    // While a turn is running, a tap on a spy explains nothing.
    if (_states->Current() != GameState::Idle || !SpyOn(cell))
        return;
    Vec3 place = PlaceOnCanvas(*cell.GetTransform());
    _tooltips->ShowTooltip({.WorldPosition = place, .Height = 0.7f}, _texts->Get("SPY_EJECT_STRANGER"));
}

}
