#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "server/Opponents.h"

namespace ZandorraSDK {
class IZandorraIdService;
class PlayerPrefsFile;
class ProfilesService;
}

namespace Game {

class FacebookManager;
class RpcManager;

// What everybody may know of the players: their names and pictures. Those who have none get the usual ones.
class PlayerInfoManager : public Manager, public IPlayerInfos {
public:
    using KnownAs = Interfaces<IPlayerInfos>;

    Event<> PROFILE_CHANGED; // the player's own

    const PlayerInfo& GetMyPlayerInfo() const { return _player; }
    Task<bool> GetMyPlayerInfoAsync(); // false: nobody could say it

    // Name or picture are his when the service has agreed. False: they stay as they were.
    Task<bool> ChangeMyPlayerInfo(PlayerInfo info);

    // In the same order.
    Task<List<PlayerInfo>> GetPlayerInfoListAsync(List<int64_t> userIds) override;

protected:
    void Initialize() override;

private:
    void FollowSocialAvatar();

    PlayerInfo _player;

    Inject<FacebookManager> _facebook{this};
    Inject<IZandorraIdService> _account{this};
    Inject<PlayerPrefsFile> _prefs{this};
    Inject<ProfilesService> _profiles{this};
    Inject<RpcManager> _rpc{this};
};

}
