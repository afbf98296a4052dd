/*
 * Puts the attack feature together: first its two managers, then its views and windows, and last
 * the board step that plays an attack.
 */
#include "game/attack/Attack.h"

#include "engine/assets/Views.h"
#include "game/attack/AttackSteps.h"
#include "game/attack/AttackTickerView.h"
#include "game/attack/AttackWindow.h"
#include "game/attack/GameOpponentsManager.h"
#include "game/attack/RewardPopup.h"
#include "game/attack/UIPlayerInfoView.h"
#include "game/board/playback/BoardSteps.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallAttack(IContext& game)
{
    game.Install<GameOpponentsManager>();
    game.Install<GameAttackManager>();
    // The functions in each list share one signature, which is what lets a loop call them.
    for (auto add : {AddAttackTicker, AddPlayerInfo})
        add(Views::Get());
    for (auto add : {AddAttackWindow, AddRewardPopup})
        add(*game.Get<ModuleManager>());
    game.Get<BoardSteps>()->AddGame<DarkScamShutDownOutputSubAction>();
}

}
