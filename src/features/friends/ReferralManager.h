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
class ToastManager;
class WindowsQueueManager;

// A reward for inviting a number of friends.
struct FriendsInviteCheckpointInfo {
    String Key;
    String SegmentKey;
    int32_t CurrentUsers = 0;        // friends who came and stayed
    int32_t TotalUsers = 0;          // how many it takes
    int32_t ExperienceThreshold = 0; // that a friend must reach to count
    bool CanClaim = false;
    bool Claimed = false;
    ItemDefinitionList Items; // with income turned into money

    bool IsReached() const { return CurrentUsers >= TotalUsers; }
};

// Invitations to friends, and the rewards for friends who have come.
class ReferralManager : public Manager, public IStateKeeper<Profile::ReferralStateResponse> {
public:
    using KnownAs = Interfaces<IStateKeeper<Profile::ReferralStateResponse>>;

    List<FriendsInviteCheckpointInfo> GetReferralProgress() const;
    // Hands over the items in a window of its own. Returns false if the service has refused.
    Task<bool> ClaimCheckpoint(FriendsInviteCheckpointInfo checkpoint);

    // Opens the phone's own sheet for sharing the player's link. Where there is none, the link is copied.
    Task<> OpenNativeShare();

    void SetState(Fetched state) override { _state = *state; }

private:
    void SetTaken(const String& checkpointKey, bool isTaken);

    Profile::ReferralStateResponse _state;

    Inject<FriendsService> _friends{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<IPlayerFilters> _filters{this};
    Inject<LocalizationManager> _texts{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<ToastManager> _toasts{this};
    Inject<WindowsQueueManager> _queue{this};
};

}
