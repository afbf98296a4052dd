/*
 * Maps the profile service to C++ objects: one struct for each group of calls, and one member for
 * each call with its path. A caller goes from `ProfileApi` through `V1` to a client and then to a
 * call, so `V1.Calendar.StateAsync` leads to "Calendar/state". The `_access` given to the
 * outermost object is handed down at each step. `Get` names its answer directly, as a function
 * without parameters, while the other kinds of call name a request type, which knows its own
 * answer. The kind of call is chosen for each member and can't be told from the answer.
 */
#pragma once

#include "clients/ServiceProxy.h"
#include "clients/profile/CheatRecords.h"
#include "clients/profile/SettingsV1Client.h"
#include "clients/profile/StateRecords.h"

// The clients of the profile service.
namespace Shared::Profile {

// Member initializers run after the base class is built, so `this` already holds a ready
// `ServiceClient` when the calls receive it. The other clients here rely on the same order.
struct BoosterV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<ActiveBoosterEventsResponse()> EventsAsync{this, "Booster/events"};
    Get<BoosterStateResponse()> StateAsync{this, "Booster/state"};
    Question<BoosterEventActivateRequest> ActivateEventAsync{this, "Booster/activate/event"};
    Claim<BoosterItemActivateRequest> ActivateItemAsync{this, "Booster/activate/item"};
};

// Both rewards answer with the item changes and the whole `CalendarState`, so the caller has the
// new calendar without another `StateAsync`.
struct CalendarV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<CalendarStateResponse()> StateAsync{this, "Calendar/state"};
    Deed<CalendarDailyRewardRequest> DailyRewardAsync{this, "Calendar/daily/reward"};
    Deed<CalendarCheckPointRequest> CheckPointAsync{this, "Calendar/check/point"};
};

struct ChallengeV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<ActiveChallengeEventsResponse()> EventsAsync{this, "Challenge/events"};
    Get<ChallengeStateResponse()> StateAsync{this, "Challenge/state"};
    Question<ChallengeActivateRequest> ActivateAsync{this, "Challenge/activate"};
    Claim<ChallengeRewardEventRequest> RewardEventAsync{this, "Challenge/reward/event"};
    Claim<ChallengeRewardTaskRequest> RewardTaskAsync{this, "Challenge/reward/task"};
};

struct CheatsV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Wish<CheatProfileExperienceRequest> ProfileExperienceAsync{this, "Cheats/profile/experience"};
    Wish<CheatInventoryCreditRequest> InventoryCreditAsync{this, "Cheats/inventory/credit"};
    Wish<CheatInventoryDebitRequest> InventoryDebitAsync{this, "Cheats/inventory/debit"};
    Wish<CheatSeasonFinishRequest> SeasonFinishAsync{this, "Cheats/season/finish"};
    Wish<CheatMilestoneFinishRequest> MilestoneFinishAsync{this, "Cheats/milestone/finish"};
    Wish<CheatCollectionFinishRequest> CollectionFinishAsync{this, "Cheats/collection/finish"};
};

struct CheckPointsV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<MilestoneProgressStateResponse()> ProgressStateAsync{this, "CheckPoints/progress/state"};
    Deed<MilestoneStepCompleteRequest> StepCompleteAsync{this, "CheckPoints/step/complete"};
};

struct ChestV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<ChestStateResponse()> StateAsync{this, "Chest/state"};
    Deed<ChestOpenRequest> OpenAsync{this, "Chest/open"};
};

struct CollectionV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<CardsStateResponse()> CardsStateAsync{this, "Collection/cards/state"};
    Deed<CardsPackIntroRequest> CardsPackIntroAsync{this, "Collection/cards/pack/intro"};
    Deed<CardsPackOpenRequest> CardsPackOpenAsync{this, "Collection/cards/pack/open"};
    Deed<CardsSafeOpenRequest> CardsSafeOpenAsync{this, "Collection/cards/safe/open"};
    Deed<CardsSafeReleaseRequest> CardsSafeReleaseAsync{this, "Collection/cards/safe/release"};
};

struct ExchangeV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<ExchangeStateResponse()> StateAsync{this, "Exchange/state"};
    Wish<CardAskBeginRequest> CardAskBeginAsync{this, "Exchange/card/ask/begin"};
    Wish<CardAskCloseRequest> CardAskCloseAsync{this, "Exchange/card/ask/close"};
    Wish<CardDonateRequest> CardDonateAsync{this, "Exchange/card/donate"};
};

// Only `StateAsync` brings the ladder keys. The answer to `UnlockAsync` has the item changes and
// the experience state.
struct ExperienceV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<ExperienceStateResponse()> StateAsync{this, "Experience/state"};
    Deed<ExperienceUnlockRequest> UnlockAsync{this, "Experience/unlock"};
};

struct GameV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    // One answer with the states that the tutorial, calendar, experience, mission and skins
    // clients also give one by one. It uses the same state types, so a change to one of them shows
    // in both places.
    Get<StateResponse()> StateAsync{this, "Game/state"};
};

struct GiftV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Deed<GiftCollectRequest> CollectAsync{this, "Gift/collect"};
    Get<GiftHistoryResponse()> HistoryAsync{this, "Gift/history"};
};

struct InventoryV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<ItemsResponse()> ItemsAsync{this, "Inventory/items"};
    Deed<EventExchangeRequest> EventExchangeAsync{this, "Inventory/event/exchange"};
};

struct JournalV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<JournalResponse()> RecordsAsync{this, "Journal/records"};
};

// Both completions answer with the whole `MissionsState` beside the item changes. The daily one
// takes a number, the weekly one a check point's key.
struct MissionV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<MissionsStateResponse()> StateAsync{this, "Mission/state"};
    Deed<MissionsCompleteDailyRequest> DailyCompleteAsync{this, "Mission/daily/complete"};
    Deed<MissionsCompleteWeeklyRequest> WeeklyCompleteAsync{this, "Mission/weekly/complete"};
};

// The answers to both updates add no fields, so a caller who wants to see the stored name or
// avatar has to call `InfoAsync` again.
struct ProfileV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<ProfileResponse()> InfoAsync{this, "Profile/info"};
    Wish<ProfileNameUpdateRequest> NameUpdateAsync{this, "Profile/name/update"};
    Wish<ProfileAvatarUpdateRequest> AvatarUpdateAsync{this, "Profile/avatar/update"};
};

struct PurchaseV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<PurchaseListResponse()> ListAsync{this, "Purchase/list"};
    Deed<PurchaseTakeRequest> TakeAsync{this, "Purchase/take"};
    // Shares its path and request type with `TakeOldSignedAsync`, and only the kind of call
    // differs. If the path changes, it must change in both.
    Claim<PurchaseSignedRequest> TakeSignedAsync{this, "Purchase/take/signed"};
    // For a start. A claim would overwrite the last game's deeds there, which the queue has yet to read.
    Wish<PurchaseSignedRequest> TakeOldSignedAsync{this, "Purchase/take/signed"};
};

// The two rewards are different kinds of call although both answer with nothing but item changes.
// Both requests also need a `SegmentKey`, and neither answer brings the referral state, which
// `StateAsync` has to fetch again.
struct ReferralsV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<ReferralStateResponse()> StateAsync{this, "Referrals/state"};
    Claim<ReferralRewardCheckPointRequest> RewardCheckpointAsync{this, "Referrals/reward/checkpoint"};
    Wish<ReferralRewardEngagementRequest> RewardEngagementAsync{this, "Referrals/reward/engagement"};
};

struct RewardV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<RewardListResponse()> ListAsync{this, "Reward/list"};
    Deed<RewardTakeRequest> TakeAsync{this, "Reward/take"};
};

struct SegmentV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    // `SegmentUpdateResponse` adds no fields, so the answer has no news about the segment.
    Notice<SegmentUpdateRequest> UpdateAsync{this, "Segment/update"};
};

struct SkinsV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<SkinsResponse()> StateAsync{this, "Skins/state"};
    Deed<SkinsCollectRequest> CollectAsync{this, "Skins/collect"};
    // The last argument is the name of a field in `SkinsSelectRequest`, given as text. The
    // compiler doesn't connect the two, so they have to be renamed together.
    Deed<SkinsSelectRequest> SelectAsync{this, "Skins/select", "SkinType"};
    Wish<SkinsRewardRequest> RewardAsync{this, "Skins/reward"};
};

struct ThimbleV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<ActiveThimbleEventsResponse()> EventsAsync{this, "Thimble/events"};
    Get<ThimbleStateResponse()> StateAsync{this, "Thimble/state"};
    Question<ThimbleActivateRequest> ActivateAsync{this, "Thimble/activate"};
    Wish<ThimbleMultiplierRequest> MultiplierAsync{this, "Thimble/multiplier"};
    Deed<ThimblePlayRequest> PlayAsync{this, "Thimble/play"};
};

struct TutorialV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<TutorialStateResponse()> StateAsync{this, "Tutorial/state"};
    // "Type" is the field of `TutorialProgressRequest` with that name, tied to it by its spelling
    // alone, as "SkinType" is for the skins.
    Deed<TutorialProgressRequest> ProgressAsync{this, "Tutorial/progress", "Type"};
};

// Builds every client from the same inherited `_access`, which is ready because the base class is
// constructed before the members. A new client can be reached only after it gets a member here.
// Apart from `Settings`, the name of each member is also the first part of its client's paths.
struct ProfileApiV1 : ServiceProxy {
    using ServiceProxy::ServiceProxy;

    BoosterV1Client Booster{_access};
    CalendarV1Client Calendar{_access};
    ChallengeV1Client Challenge{_access};
    CheatsV1Client Cheats{_access};
    CheckPointsV1Client CheckPoints{_access};
    ChestV1Client Chest{_access};
    CollectionV1Client Collection{_access};
    ExchangeV1Client Exchange{_access};
    ExperienceV1Client Experience{_access};
    GameV1Client Game{_access};
    GiftV1Client Gift{_access};
    InventoryV1Client Inventory{_access};
    JournalV1Client Journal{_access};
    MissionV1Client Mission{_access};
    ProfileV1Client Profile{_access};
    PurchaseV1Client Purchase{_access};
    ReferralsV1Client Referrals{_access};
    RewardV1Client Reward{_access};
    SegmentV1Client Segment{_access};
    // The one client here that is based on `SettingsClient`. Its calls are addressed by the name
    // of a scope instead of a path.
    SettingsV1Client Settings{_access};
    SkinsV1Client Skins{_access};
    ThimbleV1Client Thimble{_access};
    TutorialV1Client Tutorial{_access};
};

// Keeps the version as a step of its own, `V1`. None of the paths above contains it, so another
// version would need its own struct beside this member.
struct ProfileApi : ServiceProxy {
    using ServiceProxy::ServiceProxy;

    ProfileApiV1 V1{_access};
};

}
