#pragma once

#include "clients/profile/PlayerRecords.h"
#include "framework/Manager.h"
#include "server/states/IStateKeeper.h"

namespace ZandorraSDK {
class FriendsService;
}

namespace Game {

class GameItemsManager;
class GameSettingsManager;
class IPlayerFilters;
class LocalizationManager;
class ProfileServer;
class WindowsManager;

// A step on the way of a player who brings friends along.
struct FriendsInviteCheckpointInfo {
    String Key;
    String SegmentKey;
    int32_t CurrentUsers = 0; // friends who came and stayed
    int32_t TotalUsers = 0;   // that the step asks for
    bool CanClaim = false;
    bool Claimed = false;
    ItemDefinitionList Items; // as the player gets them

    bool IsReached() const { return CurrentUsers >= TotalUsers; }
};

// Invitations to friends, and what the player gets for those who come.
class ReferralManager : public Manager, public IStateKeeper<Profile::ReferralStateResponse> {
public:
    using KnownAs = Interfaces<IStateKeeper<Profile::ReferralStateResponse>>;

    List<FriendsInviteCheckpointInfo> GetReferralProgress() const;
    // The player gets the items in a window, whoever has asked for them. False: the service hasn't agreed.
    Task<bool> ClaimCheckpoint(FriendsInviteCheckpointInfo checkpoint);

    void OpenNativeShare(); // the phone's own sheet, with the player's link

    void SetState(Fetched state) override { _state = *state; }

private:
    Profile::ReferralStateResponse _state;

    Inject<FriendsService> _friends{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<IPlayerFilters> _filters{this};
    Inject<LocalizationManager> _texts{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<WindowsManager> _windows{this};
};

}
