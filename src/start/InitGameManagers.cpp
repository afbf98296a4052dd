/*
 * Runs the first step of five managers in a fixed order, each behind its own try block, so that an
 * exception is reported under the manager's type name and the next one still begins.
 */
#include "start/InitGameManagers.h"

#include "app/kit/PushNotificationsManager.h"
#include "base/Console.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayManager.h"
#include "game/cells/GameCommunityChestManager.h"
#include "game/lobby/GameUIManager.h"

namespace Game {

// An odd record in one state must not keep the others from beginning.
template <class Manager> static void Begin(IContext& context, void (Manager::*init)())
try {
    (context.Get<Manager>()->*init)();
} catch (...) {
    // The block covers context.Get too, and leaving this handler returns normally to the caller.
    Console::CaughtException(TypeName<Manager>());
}

void InitGameManagers(IContext& context)
{
    Begin(context, &GamePlayManager::InitGame);
    Begin(context, &GameCommunityChestManager::InitChest);
    Begin(context, &GameDiceProgressManager::InitDices);
    Begin(context, &GameUIManager::InitGameUI);
    Begin(context, &PushNotificationsManager::Init);
}

}
