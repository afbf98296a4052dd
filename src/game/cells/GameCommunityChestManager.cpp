/*
 * Joins the shared rules of the chest to the clock, the board's settings and the server. Changes
 * go to the chest first, then Changed is called, and a collection is also passed to the server.
 */
#include "game/cells/GameCommunityChestManager.h"

#include "game/OrEmpty.h"
#include "sdk/time/INtpTimer.h"
#include "server/BoardServer.h"
#include "server/RpcManager.h"
#include "server/settings/GameSegmentsManager.h"

namespace Game {

// Offline, with a pause of 3600 seconds, an opening 5000 seconds ahead becomes 0, while one 3000
// seconds ahead stays.
void GameCommunityChestManager::OnBegin(State newest)
{
    const Board::CommunityChestDto& config = *OrEmpty(_segments->GetBoardSegment()).CommunityChest;
    // The device's clock may have been ahead. A service keeps to the pause that it has begun.
    if (!_rpc->Settings.Online && newest.AvailableAt > Now() + config.CooldownTime.TotalSeconds())
        newest.AvailableAt = 0;
    _chest.Init(config, std::move(newest));
}

int64_t GameCommunityChestManager::Now() const
{
    return _clock->GetTime().dateTime.ToUnixSeconds();
}

void GameCommunityChestManager::AddItems(const ItemDefinitionList& items, int32_t debitCount)
{
    _chest.AddItems(items, debitCount);
    Changed();
}

bool GameCommunityChestManager::IsAvailable() const
{
    return _chest.IsAvailable(Now());
}

ItemDefinitionList GameCommunityChestManager::Collect()
{
    auto items = _chest.Collect(Now());
    Changed();
    _boardServer->ChestCollect();
    // Callers get an empty list when nothing was given out, and can loop over it without a check.
    return items.value_or(ItemDefinitionList());
}

}
