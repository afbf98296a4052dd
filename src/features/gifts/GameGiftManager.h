#pragma once

#include "clients/profile/ItemRecords.h"
#include "framework/Manager.h"
#include "server/states/GameStorageManager.h"
#include "server/states/IStateKeeper.h"

namespace ZandorraSDK {
class INtpTimer;
}

namespace Game {

class GameItemsManager;
class GameNotifyManager;
class GameSettingsManager;
class IPlayerFilters;
class ProfileServer;
class ZandorraManager;

// What the letters say for each reason that a reward may have. The remote configuration "reward_params".
RECORD(GiftRemoteConfigItem, Record,
    (int32_t) Source, // an OperationSource
    (String) TitleKey,
    (String) DescriptionKey,
    (String) LetterSkin);
RECORD(GiftRemoteConfig, Record, (List<GiftRemoteConfigItem>) Sources);

// A letter with a present. Its texts are keys.
struct GiftInfo {
    String Title;
    String Description;
    String LetterSkin;
    String GiftKey; // only of a gift for everybody, with the player's segment
    String SegmentKey;
    String RewardKey; // only of a reward for this player
    DateTime FinishAt;
    List<ItemDefinition> Items; // with income turned into money
};

// Presents that wait for the player: timed ones, which everybody gets once, and rewards for this player
// alone.
class GameGiftManager : public Manager,
                        public IStateKeeper<List<Profile::TakenGiftDto>>,
                        public IStateKeeper<List<Profile::RewardDto>>,
                        public IStoredState {
public:
    using KnownAs =
        Interfaces<IStateKeeper<List<Profile::TakenGiftDto>>, IStateKeeper<List<Profile::RewardDto>>>;

    List<GiftInfo> GetAvailableGifts() const;

    // Marks the gift as taken. The caller gives the items to the player; the service adds them on its own
    // side.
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
    Inject<INtpTimer> _clock{this};
    Inject<IPlayerFilters> _filters{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<ZandorraManager> _zandorra{this};

    GiftRemoteConfig _config;
    List<Profile::TakenGiftDto> _takenGifts;
    List<Profile::RewardDto> _rewards;
    List<String> _collectedRewards; // since the last fetch, because a push may come late
};

}
