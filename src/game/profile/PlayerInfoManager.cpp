#include "game/profile/PlayerInfoManager.h"

#include "app/helpers/PlayerInfoHelper.h"
#include "framework/context/IContext.h"
#include "game/profile/ReferralManager.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/profiles/ProfilesService.h"
#include "server/RpcManager.h"
#include "shared/Find.h"

namespace Game {

static PlayerInfo WithDefaults(PlayerInfo info)
{
    if (info.Name.empty())
        info.Name = PlayerInfoHelper::GetPlayerName(info.UserId);
    if (info.Avatar.empty())
        info.Avatar = PlayerInfoHelper::GetPlayerAvatar(info.UserId);
    else if (auto renamed = PlayerInfoHelper::FindNewAvatar(info.Avatar))
        info.Avatar = *renamed;
    return info;
}

void PlayerInfoManager::Initialize()
{
    Manager::Initialize();
    _player = WithDefaults({});
}

// --- The player himself

Task<bool> PlayerInfoManager::GetMyPlayerInfoAsync()
{
    int64_t userId = _account->GetAccountInternalUserId();
    if (userId == 0)
        co_return false;
    auto answer = co_await _profiles->GetProfile<PlayerInfo>(userId);
    if (!answer.Success)
        co_return false;

    PlayerInfo known = *answer.Data;
    known.UserId = userId;
    _player = WithDefaults(known);
    PROFILE_CHANGED.Invoke();
    if (_player != known)
        ChangeMyPlayerInfo(_player); // so that others see the same
    co_return true;
}

Task<bool> PlayerInfoManager::ChangeMyPlayerInfo(PlayerInfo info)
{
    Map<String, Json> fields{{"data.name", Json::Of(info.Name)}, {"data.avatar", Json::Of(info.Avatar)}};
    auto answer = co_await _profiles->SetData(fields);
    if (!answer.Success)
        co_return false;
    _player = info;
    PROFILE_CHANGED.Invoke();
    co_return true;
}

// --- The others

Task<List<PlayerInfo>> PlayerInfoManager::GetPlayerInfoListAsync(List<int64_t> userIds)
{
    List<PlayerInfo> known;
    if (_rpc->Settings.Online) {
        auto answer = co_await _profiles->GetProfiles<PlayerInfo>(userIds);
        if (answer.Success)
            known = *answer.Data;
    }
    List<PlayerInfo> infos;
    for (int64_t userId : userIds) {
        const PlayerInfo* info = FindBy(known, &PlayerInfo::UserId, userId);
        infos.push_back(WithDefaults(info ? *info : PlayerInfo{.UserId = userId}));
    }
    co_return infos;
}

void InstallProfile(IContext& game)
{
    game.Install<PlayerInfoManager>();
    game.Install<ReferralManager>();
}

}
