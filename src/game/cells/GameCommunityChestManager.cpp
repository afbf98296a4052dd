#include "game/cells/GameCommunityChestManager.h"

#include "game/OrEmpty.h"
#include "sdk/time/INtpTimer.h"
#include "server/BoardServer.h"
#include "server/settings/GameSegmentsManager.h"

namespace Game {

void GameCommunityChestManager::OnBegin(State newest)
{
    const Board::CommunityChestDto& config = *OrEmpty(_segments->GetBoardSegment()).CommunityChest;
    if (newest.AvailableAt > Now() + config.CooldownTime.TotalSeconds()) // the device's clock was ahead
        newest.AvailableAt = 0;
    _chest.Init(config, std::move(newest));
    CHANGE_PROGRESS.Invoke();
}

int64_t GameCommunityChestManager::Now() const
{
    return _clock->GetTime().dateTime.ToUnixSeconds();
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
    _boardServer->ChestCollect();
    return items.value_or(ItemDefinitionList());
}

void GameCommunityChestManager::OnStateChanged()
{
    Store();
    CHANGE_PROGRESS.Invoke();
}

}
