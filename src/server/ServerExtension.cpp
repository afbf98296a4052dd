/*
 * Fills the context with what the game needs to reach its services, `RpcManager` ahead of the
 * others: `GameSettingsManager`, for one, is constructed from it and asks it for hosts and access
 * at once.
 */
#include "server/ServerExtension.h"

#include "server/BoardServer.h"
#include "server/CityServer.h"
#include "server/ProfileServer.h"
#include "server/notify/GameNotifyManager.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/settings/GameSettingsManager.h"
#include "server/states/GameStorageManager.h"
#include "server/sync/GameSyncManager.h"

namespace Game {

void ServerExtension::Extend(IContext& context)
{
    context.Install<RpcManager>();
    context.Install<BoardServer>();
    context.Install<CityServer>();
    context.Install<ProfileServer>();
    context.Install<GameSettingsManager>();
    context.Install<GameSegmentsManager>();
    context.Install<GameStorageManager>();
    context.Install<GameSyncManager>();
    context.Install<GameNotifyManager>();
}

}
