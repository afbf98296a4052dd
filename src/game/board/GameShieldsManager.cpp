/*
 * Reads the shields from GamePlayManager's live state, and uses one up there when a notification
 * asks for it.
 */
#include "game/board/GameShieldsManager.h"

#include "game/board/GamePlayManager.h"
#include "server/notify/GameNotifyManager.h"

namespace Game {

void GameShieldsManager::Initialize()
{
    Manager::Initialize();
    _notify->Handle<Board::ShieldRemoveNotifyMessage>(this, [this](const auto&) { UseShield(); });
}

int32_t GameShieldsManager::ShieldsCount() const
{
    return _play->Game().GetLiveState().Shields->Current;
}

int32_t GameShieldsManager::ShieldsLimit() const
{
    return _play->Game().GetLiveState().Shields->Limit;
}

void GameShieldsManager::UseShield()
{
    // Refused while the board isn't ready; then CHANGED isn't raised either.
    if (_play->UseShield())
        CHANGED.Invoke();
}

}
