#include "game/cells/GameCommunityChestManager.h"

#include "game/OrEmpty.h"
#include "sdk/time/INtpTimer.h"
#include "server/BoardServer.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/states/GameStorageManager.h"

namespace Game {

void GameCommunityChestManager::InitChest()
{
    _chest.Init(*OrEmpty(_segments->GetBoardSegment()).CommunityChest,
        _fetched ? *std::exchange(_fetched, {}) : _chest.GetState());
    CHANGE_PROGRESS.Invoke();
}

int64_t GameCommunityChestManager::Now() const
{
    return _time->GetTime().dateTime.ToUnixSeconds();
}

void GameCommunityChestManager::AddItems(const ItemDefinitionList& items, int32_t debitCount)
{
    _chest.AddItems(items, debitCount);
    OnStateChanged();
}

bool GameCommunityChestManager::IsAvailable() const
{
    return _chest.IsAvailable(Now());
}

ItemDefinitionList GameCommunityChestManager::Collect()
{
    auto items = _chest.Collect(Now());
    OnStateChanged();
    _server->ChestCollect();
    return items.value_or(ItemDefinitionList());
}

void GameCommunityChestManager::OnStateChanged()
{
    _storage->Write(StateFile::CommunityChest, _chest.GetState());
    CHANGE_PROGRESS.Invoke();
}

}
