#pragma once

#include "clients/profile/ProfileApi.h"
#include "sdk/files/KitFiles.h"
#include "server/GameServer.h"

namespace Game {

class IFeatures;

// What an advertisement has paid.
RECORD(SignedClaim, Profile::PurchaseSignedRequest,
    (int64_t) UserId, // whose it is
    (ItemDefinitionList) Items);

RECORD(LadderKeys, Record,
    (Nested<LadderKeyDto>) Global,
    (Nested<LadderKeyDto>) Geo);

// The player's progress, items and events.
class ProfileServer : public GameServer {
public:
    explicit ProfileServer(RpcManager& rpc);

    Task<bool> SetSegment(String segmentKey);

    // Fetches everything but purchases and referrals. Those below fetch one part each.
    Task<bool> FetchFullGameState();
    Task<bool> FetchState();
    Task<bool> FetchItems();
    Task<bool> FetchCards();
    Task<bool> FetchJournal();
    Task<bool> FetchMissionsState();
    Task<bool> FetchCalendarState();
    Task<bool> FetchMilestoneState();
    Task<bool> FetchPurchases();
    Task<bool> FetchTutorialState();
    Task<bool> FetchGiftsHistory();
    Task<bool> FetchRewards();
    Task<bool> FetchBoosters();
    Task<bool> FetchActiveBoosters();
    Task<bool> FetchChallenges();
    Task<bool> FetchActiveChallengeEvents();
    Task<bool> FetchThimbles();
    Task<bool> FetchActiveThimbleEvents();
    Task<bool> FetchReferrals();
    Task<bool> FetchChest();
    Task<bool> FetchSkins();

    void OpenPack(String segmentKey, String packRootKey, List<SignedBooster> activeBoosters);
    void OpenCheatPack(Profile::CardCollectionType type);
    void OpenSafe(Profile::CardCollectionType type, String safeKey);
    void SkipSafeCooldown(Profile::CardCollectionType type, String safeKey);
    void CompleteCardsIntro(Profile::CardCollectionType type, String segmentKey);
    void OpenChest(String chestKey);

    Task<bool> MissionsCompleteDaily(int32_t missionIndex);
    Task<bool> MissionsCompleteWeekly(String checkPointKey);
    Task<bool> CalendarCompleteDaily();
    Task<bool> CalendarCompleteCheckpoint(String checkPointKey);
    Task<bool> MilestoneCompleteCheckpoint(List<String> checkPointKeys);
    Task<bool> OpenExperienceCustomGroup(String groupKey);
    Task<bool> SetTutorialStep(int32_t type, int32_t step);

    Task<bool> CompletePurchase(List<String> orderIds, IapPayload payload);

    // A player who has watched an advertisement has nothing but this token for it. So it is kept until the
    // service has decided, however often the game must ask, or begin anew.
    Task<bool> CompletePurchaseSigned(Secret jwt, IapPayload payload, ItemDefinitionList items);

    // A start claims what the last games have left before it fetches the states, which count with it then.
    // The first claim that nobody decides on ends that. Afterwards the game goes on with the other ones.
    Task<> RepeatClaims(CancelToken cancel);
    void RepeatOtherClaims();
    Event<const ItemDefinitionList&>
        CLAIMED_LATE; // they are the player's, but the game doesn't have them yet

    Task<bool> CollectGift(String giftKey, String segmentKey);
    Task<bool> CollectReward(List<String> rewardIds, RewardPayload payload);

    // Answers the boosters that work from now on; none if the service hasn't agreed.
    Task<List<SignedBooster>> ActivateBoosterEvent(String eventKey, String segmentKey);
    Task<List<SignedBooster>> ActivateBoosterItem(String boosterKey);

    Task<Profile::ChallengeActivateResponse> ActivateChallenge(String eventKey, String segmentKey);
    // Asked for until the service has decided, because the next challenge takes the prizes of the last one
    // with it.
    Task<bool> ClaimChallengeTask(String eventKey, String taskKey);
    Task<bool> ClaimChallengeEvent(String eventKey, String rewardKey);

    Task<Profile::ThimbleActivateResponse> ActivateThimble(String eventKey, String segmentKey);
    Task<Profile::ThimblePlayResponse> PlayThimble(String eventKey, int32_t multiplier, RpcPayload payload);
    Task<Profile::EventExchangeResponse> ExchangeEventCurrency(List<String> resourceKeys);
    // Whether the service has yet to decide on an exchange.
    bool IsExchanging() const { return _rpc->Queue().Holds(_api.V1.Inventory.EventExchangeAsync.Path); }

    // The game keeps the player's choice even if the service refuses it.
    Task<bool> CollectSkin(String skinKey);
    Task<bool> SelectSkin(Profile::SkinType type, String skinKey);

    Task<bool> ClaimReferralCheckpointReward(String checkpointKey, String segmentKey);

    // For developers.
    Task<Profile::CheatInventoryCreditResponse> CheatAddInventory(List<ItemDefinition> items);
    Task<Profile::CheatProfileExperienceResponse> CheatAddExperience(int32_t experience);
    Task<Profile::ReferralRewardEngagementResponse> ClaimReferralEngagementReward(String segmentKey);
    Task<Profile::SkinsRewardResponse> ClaimSkinsReward(Profile::SkinType type, int32_t blockIndex);

private:
    List<SignedClaim> ReadClaims();
    List<SignedClaim> GetOwnClaims();
    void Forget(const SignedClaim& settled);
    Task<bool> Take(SignedClaim claim);
    Task<> TakeLate(SignedClaim claim);

    Profile::ProfileApi _api;
    int32_t _askedPurchases = 0, _newestPurchases = 0; // their lists, by number
    Inject<IFeatures> _features{this};
    Inject<KitFiles> _files{this};
};

}
