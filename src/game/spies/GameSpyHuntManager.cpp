#include "game/spies/GameSpyHuntManager.h"

#include "app/helpers/PlayerInfoHelper.h"
#include "base/Waits.h"
#include "engine/assets/Views.h"
#include "framework/actions/ActionManager.h"
#include "framework/context/IContext.h"
#include "framework/views/PrefabManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/scene/BoardAdditionalView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/SpawnObjectsAction.h"
#include "game/spies/SpyTooltip.h"

namespace Game {

using namespace Board;

void GameSpyHuntManager::Initialize()
{
    Manager::Initialize();
    _board->BUILT.Add(this, [this] {
        SpawnSpies(GetCellIndexes());
        ShowFaces();
    });
    if (_opponents)
        _opponents->CHANGE_SPY_HUNT.Add(this, &GameSpyHuntManager::ShowFaces);
}

List<int32_t> GameSpyHuntManager::GetCellIndexes() const
{
    bool canBeCaught = !_play->Game().GetConfig().SpyHunts.IsNull();
    return canBeCaught ? _play->Game().GetLiveState().SpyHunts->Cells : List<int32_t>();
}

void GameSpyHuntManager::UpdateSpyHunt()
{
    List<int32_t> before = GetCellIndexes();
    _play->ReInitGameManager(PrepareLogicType::SpyHunt);
    List<int32_t> added = GetCellIndexes();
    added.RemoveWhere([&](int32_t cell) { return before.Contains(cell); });
    SpawnSpies(added);
    CHANGE_STATE.Invoke();
    FetchOpponents();
}

void GameSpyHuntManager::FetchOpponents()
{
    if (_opponents)
        _opponents->FetchSpyHuntOpponents(GetCellIndexes());
}

void GameSpyHuntManager::SpawnSpies(const List<int32_t>& cells)
{
    _actions->AddAction<SpawnObjectsAction>(cells, "BoardSpyHunt");
}

void GameSpyHuntManager::ShowFaces()
{
    if (!_opponents)
        return;
    for (const GameOpponentData& opponent : _opponents->GetSpyHuntOpponents()) {
        if (opponent.CellIndex)
            Start(ShowFace(*opponent.CellIndex, opponent));
    }
}

// None where something else lies, or nothing.
static BoardSpyHuntView* SpyOn(BaseCellView& cell)
{
    if (cell.CanAddAdditionalView())
        return nullptr;
    return dynamic_cast<BoardSpyHuntView*>(cell.GetAdditionalView(false).Get());
}

Routine GameSpyHuntManager::ShowFace(int32_t cell, GameOpponentData opponent)
{
    auto picture = _prefabs->Get(opponent.Avatar.empty() ? PlayerInfoHelper::GetPlayerAvatar(opponent.UserId)
                                                         : std::string(opponent.Avatar));
    co_await *picture;
    if (auto* spy = SpyOn(*_board->GetCellView(cell)); spy && !picture->IsError()) {
        picture->RetainAsset();
        spy->SetAvatar(picture->Asset<Sprite>());
    }
}

void InstallSpies(IContext& game)
{
    game.Install<GameSpyHuntManager>();
    AddSpyTooltip(Views::Get());
}

}
