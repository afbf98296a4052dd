/*
 * Waits until the queue reports the player free, then opens the city or the shop, depending on the
 * action type. Other types open nothing.
 */
#include "game/shop/GoToGameActionTypeAction.h"

#include "base/Waits.h"
#include "game/lobby/GameUIManager.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/shop/ShopWindow.h"

namespace Game {

Routine GoToGameActionTypeAction::Run()
{
    // Comes before the switch, so that nothing opens while the player is still busy.
    co_await Until([this] { return _queue->IsPlayerFree(); });
    switch (_type) {
    case GameActionType::UnitUpgrade:
    case GameActionType::DistrictComplete:
    case GameActionType::LocationComplete:
    case GameActionType::CollectStars:
        co_return _ui->OpenCity();
    case GameActionType::CollectCard:
    case GameActionType::CollectCardStars:
        _ui->Open(ShopWindowData::Id(), ShopWindowData{});
    default: // on the board
        break;
    }
}

}
