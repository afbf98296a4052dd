#include "game/spies/GameSpyHuntManager.h"

#include "app/PlayerModel.h"
#include "app/kit/IPlayerExperience.h"
#include "base/Waits.h"
#include "engine/assets/Views.h"
#include "framework/actions/ActionManager.h"
#include "framework/context/IContext.h"
#include "game/board/BoardObjects.h"
#include "game/board/GamePlayManager.h"
#include "game/spies/SpyTooltip.h"
#include "shared/Find.h"

namespace Game {

using namespace Board;

void GameSpyHuntManager::Initialize()
{
    Manager::Initialize();
    if (_experience)
        _experience->CHANGE_ITEM_STATE.Add(
            this, [this](const auto&, const IPlayerExperience::ItemState& item) {
                if (item.Type == Profile::ImprovementType::SpyHunt)
                    Start(ReInitEngine());
            });
}

List<int32_t> GameSpyHuntManager::GetCellIndexes() const
{
    bool canBeCaught = !_play->Game().GetConfig().SpyHunts.IsNull();
    return canBeCaught ? _play->Game().GetLiveState().SpyHunts->Cells : List<int32_t>();
}

ItemDefinitionList GameSpyHuntManager::GetCellItems(int32_t stars) const
{
    const GameConfig& config = _play->Game().GetConfig();
    const auto* range = FindFirst(config.SpyHunts->Stars,
        [&](const SpyHuntStarsDto& range) { return range.StarsFrom <= stars && stars <= range.StarsTo; });
    if (!range || !config.Income)
        return {};
    return {GetMoneyIncomeItem(*config.Income, _player->City(), range->RewardIncomeMultiplier)};
}

void GameSpyHuntManager::UpdateSpyHunt(const List<SpyHuntRuleDto>& rules)
{
    int32_t limit = GetLimit(rules, 0);
    if (limit > 0 && _play->IsReady() && limit != _play->Game().GetLiveState().SpyHunts->Cells.Count())
        Start(ReInitEngine());
}

// The rules themselves come within this frame.
Routine GameSpyHuntManager::ReInitEngine()
{
    co_await EndOfFrame();
    _play->ReInitGameManager(PrepareLogicType::SpyHunt);
    _actions->AddAction<SpawnObjectsAction>(GetCellIndexes(), spyObject);
    CHANGE_STATE.Invoke();
    FetchOpponents();
}

void GameSpyHuntManager::FetchOpponents()
{
    if (_opponents)
        _opponents->FetchSpyHuntOpponents(GetCellIndexes());
}

void InstallSpies(IContext& game)
{
    game.Install<GameSpyHuntManager>();
    AddSpyTooltip(Views::Get());
}

}
