/*
 * Keeps the spies on the board in step with the game state and gives them their owners' faces.
 * When the board is built, a spy is spawned on each cell that the play manager names; when the
 * SpyHunt rules change, only the newly named cells get one. Faces come separately: CHANGE_SPY_HUNT
 * starts one loading routine per opponent, and each routine looks for the spy's view once its
 * picture is there.
 */
#include "game/spies/GameSpyHuntManager.h"

#include "app/helpers/PlayerInfoHelper.h"
#include "base/Waits.h"
#include "framework/actions/ActionManager.h"
#include "game/attack/GameOpponentsManager.h"
#include "game/board/BoardSources.h"
#include "game/board/GamePlayManager.h"
#include "game/board/scene/BoardAdditionalView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/SpawnObjectsAction.h"
#include "game/items/GameItemsManager.h"
#include "shared/board/SpyHunts.h"
#include "ui/widgets/SpriteManager.h"

namespace Game {

using namespace Board;

void GameSpyHuntManager::Initialize()
{
    Manager::Initialize();
    _board->BUILT.Add(this, [this] { SpawnSpies(_play->SpyCells()); });
    _levels->RULES_CHANGED.Add(this, [this](Profile::ImprovementType type) {
        if (type == Profile::ImprovementType::SpyHunt)
            UpdateSpyHunt();
    });
    _opponents->CHANGE_SPY_HUNT.Add(this, &GameSpyHuntManager::ShowFaces);
}

ItemDefinitionList GameSpyHuntManager::GetCellItems(int32_t stars) const
{
    // Without a range for this number of stars the list is empty, so callers must cope with no
    // items.
    const auto* range = SpyHunts::FindStars(_play->Game().GetConfig().SpyHunts->Stars, stars);
    return range ? _items->Convert({{IncomeItem(), range->RewardIncomeMultiplier}}) : ItemDefinitionList();
}

void GameSpyHuntManager::UpdateSpyHunt()
{
    // This copy must be taken before ReInitGameManager, as the new cells are found by comparison.
    // With 3 and 12 before and 3, 12 and 25 after, only 25 is spawned, and the spies already
    // standing are not doubled.
    List<int32_t> before = _play->SpyCells();
    _play->ReInitGameManager();
    List<int32_t> added = _play->SpyCells();
    added.RemoveWhere([&](int32_t cell) { return before.Contains(cell); });
    SpawnSpies(added);
    CHANGE_STATE.Invoke();
    _opponents->FetchSpyHuntOpponents();
}

void GameSpyHuntManager::SpawnSpies(const List<int32_t>& cells)
{
    _actions->AddAction<SpawnObjectsAction>(cells, "BoardSpyHunt");
}

void GameSpyHuntManager::ShowFaces()
{
    for (const GameOpponentData& opponent : _opponents->SpyHuntOpponents())
        Start(ShowFace(opponent));
}

// Returns null where something else lies, or nothing.
static BoardSpyHuntView* SpyOn(const Ref<BaseCellView>& cell)
{
    // A cell that can still take an additional view counts as empty here.
    if (!cell || cell->CanAddAdditionalView())
        return nullptr;
    return dynamic_cast<BoardSpyHuntView*>(cell->GetAdditionalView().Get());
}

// The opponent is taken by value because the routine outlives the loop in ShowFaces that starts
// it. Its CellIndex must be set.
Routine GameSpyHuntManager::ShowFace(GameOpponentData opponent)
{
    auto face = co_await _sprites->Load(opponent.Avatar, PlayerInfoHelper::GetPlayerAvatar(opponent.UserId));
    // The view is looked up only after the loading, since the spy may have left its cell
    // meanwhile; then the face is dropped.
    if (auto* spy = SpyOn(_board->GetCellView(*opponent.CellIndex)))
        spy->SetAvatar(face);
}

}
