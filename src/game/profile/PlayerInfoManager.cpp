/*
 * Holds the player's own name and picture, and looks up those of others. _player is what has been
 * agreed on, while _chosen is a change still on its way to the service. Online, both reading and
 * writing go through the profiles service; offline, the player's own info lives in the
 * preferences.
 */
#include "game/profile/PlayerInfoManager.h"

#include "app/helpers/PlayerInfoHelper.h"
#include "app/helpers/PrefabPathProviderConfiguration.h"
#include "app/kit/ZandorraManager.h"
#include "base/Find.h"
#include "engine/net/Url.h"
#include "engine/platform/App.h"
#include "engine/services/Reports.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/profile/FacebookManager.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/core/CoreStorage.h"
#include "sdk/profiles/ProfilesService.h"
#include "server/RpcManager.h"

namespace Game {

static constexpr std::string_view offlineKey = "player.info"; // where there are no services

static PlayerInfo WithDefaults(PlayerInfo info)
{
    PlayerInfoHelper::FillDefaults(info.UserId, info.Name, info.Avatar);
    return info;
}

void PlayerInfoManager::Initialize()
{
    Manager::Initialize();
    // Online the player starts with defaults, which stay until GetMyPlayerInfoAsync has an answer.
    _player = WithDefaults(_rpc->Settings.Online ? PlayerInfo() : _prefs->Get<PlayerInfo>(offlineKey));
    _facebook->FB_RECEIVE_PROFILE.Add(this, &PlayerInfoManager::FollowSocialAvatar);
    _zandorra->INITED.Add(this, [this](bool) {
        if (App::Build().stage == ReleaseStage::Production)
            return;
        Log::Info(LogChannel::Game, "############# CoreSDK.GetReferrer={}", _core->Data().referrer);
        Log::Info(LogChannel::Game, "############# last DL={}", HostOf(Attribution::LastLink()));
    });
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

    // This copy stays as the service sent it, apart from the id, so the comparison below shows
    // whether defaults had to be filled in.
    PlayerInfo known = *answer.Data;
    known.UserId = userId;
    _player = WithDefaults(known);
    PROFILE_CHANGED.Invoke();
    if (_player != known)
        ChangeMyPlayerInfo(_player); // so that others see the same
    FollowSocialAvatar();
    co_return true;
}

// The address of the player's picture at the social network changes now and then.
void PlayerInfoManager::FollowSocialAvatar()
{
    // Name and picture are sent together, so this starts from the newest choice; otherwise a new
    // name on its way would be overwritten by the old one. Players whose picture isn't a social
    // one keep theirs, and an address that is still empty or unchanged sends nothing.
    PlayerInfo info = GetChosenInfo();
    info.Avatar = _facebook->ImageUrl();
    bool isSocial = _player.Avatar.starts_with(PrefabPathProviderConfiguration::avatarPrefix);
    if (isSocial && !info.Avatar.empty() && info != _player)
        ChangeMyPlayerInfo(info);
}

Task<bool> PlayerInfoManager::ChangeMyPlayerInfo(PlayerInfo info)
{
    Map<String, Json> fields{{"data.name", Json::Of(info.Name)}, {"data.avatar", Json::Of(info.Avatar)}};
    if (!_rpc->Settings.Online) {
        _prefs->SetAsync(offlineKey, info);
    } else {
        _chosen = info;
        Completion<> turn; // ends with this call. Without turns an older change might come last
        // Each change leaves its own task for the next one and waits for the one before. With
        // changes A, B and C, B waits for A and C waits for B, even when A fails.
        co_await std::exchange(_newestChange, turn.GetTask()).Ended();
        bool isSaved = (co_await _profiles->SetData(fields)).Success;
        // If B was chosen while A was being saved, _chosen holds B by now and must stay until B is
        // done.
        if (_chosen == info)
            _chosen.reset();
        if (!isSaved)
            co_return false;
    }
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
        // An id without a profile still gets an entry with defaults, so the list has one entry per
        // id. Offline, or when the request fails, this goes for all of them.
        const PlayerInfo* info = FindBy(known, &PlayerInfo::UserId, userId);
        infos.push_back(WithDefaults(info ? *info : PlayerInfo{.UserId = userId}));
    }
    co_return infos;
}

}
