#pragma once

#include "clients/profile/ItemRecords.h"
#include "framework/Manager.h"
#include "server/states/GameStorageManager.h"
#include "server/states/IStateKeeper.h"

namespace ZandorraSDK {
class INtpTimer;
class RemoteConfigsService;
}

namespace Game {

class GameItemsManager;
class GameNotifyManager;
class GameSettingsManager;
class IPlayerFilters;
class ProfileServer;

// A letter with a present. Its texts are keys.
struct GiftInfo {
    String Title;
    String Description;
    String LetterSkin;
    String GiftKey; // of one for everybody, with the segment that the player belongs to
    String SegmentKey;
    String RewardKey; // of one for this player
    DateTime FinishAt;
    List<ItemDefinition> Items; // as the player gets them
};

// Presents that wait for the player: timed ones, once for everybody, and rewards of his own.
class GameGiftManager : public Manager,
                        public IStateKeeper<List<Profile::TakenGiftDto>>,
                        public IStateKeeper<List<Profile::RewardDto>>,
                        public IStoredState {
public:
    using KnownAs =
        Interfaces<IStateKeeper<List<Profile::TakenGiftDto>>, IStateKeeper<List<Profile::RewardDto>>>;

    List<GiftInfo> GetAvailableGifts() const;

    // From now on it counts as taken. Whoever shows it pays the items; the service adds them by itself.
    void CollectGift(const GiftInfo& gift);

    void SetState(List<Profile::TakenGiftDto> takenGifts) override;
    void SetState(List<Profile::RewardDto> rewards) override;
    void AddReward(const Profile::RewardDto& reward);

protected:
    void Initialize() override;

private:
    void AddGifts(List<GiftInfo>& letters) const;
    void AddRewards(List<GiftInfo>& letters) const;
    Task<> CollectTimedGift(GiftInfo gift);
    void TakeReward(const String& rewardId);

    StateFile File() const override { return StateFile::Gifts; }
    void Restore() override;
    void Begin() override {}
    std::function<std::string()> Text() const override;

    Inject<GameItemsManager> _items{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<GameStorageManager> _storage{this};
    Inject<RemoteConfigsService> _configs{this};
    Inject<INtpTimer> _clock{this};
    Inject<IPlayerFilters> _filters{this};
    Inject<ProfileServer> _profileServer{this};

    List<Profile::TakenGiftDto> _takenGifts;
    List<Profile::RewardDto> _rewards;
    List<String> _collectedRewards; // since the last fetch, because a push may come late
};

}
