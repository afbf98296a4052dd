#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "server/Opponents.h"

namespace ZandorraSDK {
class CoreStorage;
class DevicePrefsFile;
class IZandorraIdService;
class ProfilesService;
}

namespace Game {

class FacebookManager;
class RpcManager;
class ZandorraManager;

// The names and pictures of players. Players without them get default ones.
class PlayerInfoManager : public Manager, public IPlayerInfos {
public:
    using KnownAs = Interfaces<IPlayerInfos>;

    Event<> PROFILE_CHANGED; // the player's own name or picture is another one

    const PlayerInfo& GetMyPlayerInfo() const { return _player; }
    // The same with a change on which the service has yet to agree: the next one goes out with it.
    const PlayerInfo& GetChosenInfo() const { return _chosen ? *_chosen : _player; }
    Task<bool> GetMyPlayerInfoAsync(); // false: no service has answered

    // Changes name and picture when the service has agreed. False: they stay as they were.
    Task<bool> ChangeMyPlayerInfo(PlayerInfo info);

    // The answers are in the same order.
    Task<List<PlayerInfo>> GetPlayerInfoListAsync(List<int64_t> userIds) override;

protected:
    void Initialize() override;

private:
    void FollowSocialAvatar();

    PlayerInfo _player;
    std::optional<PlayerInfo> _chosen;
    Task<> _newestChange; // for which the next one waits

    Inject<FacebookManager> _facebook{this};
    Inject<CoreStorage> _core{this};
    Inject<IZandorraIdService> _account{this};
    Inject<DevicePrefsFile> _prefs{this};
    Inject<ProfilesService> _profiles{this};
    Inject<RpcManager> _rpc{this};
    Inject<ZandorraManager> _zandorra{this};
};

}
