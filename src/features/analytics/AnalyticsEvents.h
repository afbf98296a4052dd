/*
 * Declares the reported events as records that inherit their common parameters. From
 * AnalyticsEvent the chain leads to CityEvent and PlayerEvent, where it splits into branches for a
 * request, the present bet and the last bet. Wrapping a parent in Always takes an event out of the
 * reach of the configuration. A sender fills in what it knows and passes the record to BackOffice,
 * as AdAnalytics does. Since names travel letter by letter, renaming a class or member changes the
 * report itself.
 */
#pragma once

#include "base/Enum.h"
#include "base/Record.h"

// The events that the game reports to its makers. The class names the event and its members the parameters,
// letter by letter. Missing texts and numbers are left out; enumerations and flags travel as numbers.
namespace Game {

// The constant belongs to the type, so whether an event can be switched off is settled when
// compiling and takes no room in the record.
struct AnalyticsEvent : Record {
    static constexpr bool isAlwaysSent = false; // if not, the configuration can switch it off

    FIELDS(Record)
};

// Hides the parent's constant with true and adds no parameter. Always<PlayerEvent> still derives
// from PlayerEvent, so its city and experience are there to be filled in. Events further down
// inherit the true as well: PurchaseEvent has it through PaidPurchaseEvent.
template <std::derived_from<AnalyticsEvent> Parent> struct Always : Parent {
    static constexpr bool isAlwaysSent = true;

    FIELDS(Parent)
};

// --- What many events share. `BackOffice` fills it in when nobody else has.

RECORD(CityEvent, AnalyticsEvent, (std::optional<int64_t>) District); // the number of the player's city
// Empty optionals show that nobody has set them yet, which a plain number could not.
RECORD(PlayerEvent, CityEvent, (std::optional<int64_t>) PlayerExp);

// The event holds the city and experience at the time of the request, though the answer may have changed
// them.
RECORD(RequestEvent, PlayerEvent, (String) InternalTransactionId);

// This and LastBetEvent have the same parameter but are separate types, so that the type tells
// which bet is meant. An event derives from one of them, not both.
RECORD(BetEvent, PlayerEvent, (std::optional<int64_t>) Multiplier);     // the present bet
RECORD(LastBetEvent, PlayerEvent, (std::optional<int64_t>) Multiplier); // that of the last throw
// The balances are plain numbers without an empty state, unlike the optional Multiplier they come
// with.
RECORD(ShopEvent, LastBetEvent, (int64_t) DiceBalance, (int64_t) CashBalance);

// --- The application

RECORD(GameStateEvent, Always<AnalyticsEvent>, // a step of the start has ended; times in milliseconds
    (String) State,
    (int64_t) StartTime,
    (int64_t) Time,
    (int64_t) PauseTime);

// City and experience come from PlayerEvent and are not repeated here.
RECORD(SessionStartEvent, Always<PlayerEvent>,
    (int64_t) ShieldBalance,
    (int64_t) DiceBalance,
    (int64_t) MoneyBalance,
    (int64_t) Friends,
    (bool) Vibration,
    (bool) Sound,
    (bool) Music,
    (String) RFMID,
    (String) RFMCode);

// Tells whether the player allows to be tracked in other apps. Only some devices ask for that.
RECORD(AttStatusResultEvent, Always<AnalyticsEvent>, (int64_t) Status);

RECORD(MemoryUsageEvent, Always<AnalyticsEvent>, // in MiB
    (int64_t) Time,
    (String) Screen,
    (int64_t) UsedRAM,
    (int64_t) FreeRAM,
    (int64_t) GcRAM);

RECORD(BtnClickEvent, Always<BetEvent>, (String) Btn); // the player has opened a legal page
RECORD(PushStatusEvent, Always<AnalyticsEvent>, (bool) System_os);
// Btn is a number here but a text in BtnClickEvent; the two share only the name.
RECORD(SettingsChangedEvent, AnalyticsEvent, (int64_t) Btn, (bool) Value, (String) ValueStr);
RECORD(RateUsEvent, AnalyticsEvent, (int64_t) Stars, (bool) Native, (bool) Support);
RECORD(UserprofileChangedEvent, Always<AnalyticsEvent>, (String) NewAvatar, (String) NewName);
// The friend is optional, so a status can be told without one.
RECORD(FriendsStatusEvent, Always<AnalyticsEvent>,
    (std::optional<int64_t>) FriendZandorraUID,
    (int64_t) Status,
    (int64_t) Friends);

// --- Errors

RECORD(ClientErrorEvent, CityEvent,
    (String) ErrorType,
    (String) Reason,
    (String) ConnectType,
    (String) AppState,
    (String) GameState,
    (String) Window);
// Derives from the root and so carries neither city nor experience. The configuration can switch
// it off, but not SyncErrorEvent.
RECORD(RpcErrorEvent, AnalyticsEvent, (String) Url, (int64_t) Code, (String) Alias, (String) Reason);
RECORD(SyncErrorEvent, Always<AnalyticsEvent>, (String) SyncType, (String) Reason);

// --- The board

RECORD(DiceRollEvent, BetEvent,
    (int64_t) RollResult,
    (bool) AutoRoll,
    (int64_t) Scenario,
    (std::optional<int64_t>) IsFreeRoll,
    (String) BoosterID,
    (int64_t) ScenarioDetails,
    (int64_t) DiceBalance,
    (String) CellType,
    (bool) ShieldCell,
    (int64_t) ShieldsBalance,
    (String) InternalTransactionId);

// The keys of the map become names of parameters, so the sender settles them at run time: an entry
// "a" with 3 travels as the parameter a.
RECORD(DiceStatsEvent, AnalyticsEvent, (Map<String, int64_t>) DiceStats); // a parameter for each entry
// Derives from PlayerEvent and not from BetEvent, since the bet is already there as NewMult and
// OldMult.
RECORD(MultChangedEvent, Always<PlayerEvent>, (int64_t) NewMult, (int64_t) OldMult);

// Scenario is a flag here, while DiceRollEvent has a number of that name.
RECORD(BoardMinigameResultEvent, BetEvent,
    (String) GameType,
    (bool) Scenario,
    (int64_t) GameResult,
    (std::optional<int64_t>) TargetZandorraUID,
    (String) InternalTransactionId,
    (std::optional<int64_t>) BoosterEnabled);

// District, from CityEvent, is the player's own city; DistrictVictim is that of the other player.
RECORD(HeistedPlayerEvent, Always<CityEvent>,
    (int64_t) VictimID,
    (String) ActivityType,
    (int64_t) ProductAmount,
    (int64_t) DistrictVictim);

RECORD(SpyEjectedEvent, Always<AnalyticsEvent>,
    (int64_t) OwnerZandorraUID,
    (int64_t) SpyAmount,
    (String) InternalTransactionId,
    (int64_t) CellIndex,
    (int64_t) BusinessStars);

RECORD(AttackDetailsEvent, Always<AnalyticsEvent>, (String) OpenID, (int64_t) FriendsAmount, (bool) FBStatus);

// Details2 may stay empty; Details1 is a plain number and has no such state.
RECORD(BoosterDetailsEvent, Always<BetEvent>,
    (String) InternalTransactionId,
    (int64_t) Details1,
    (std::optional<int64_t>) Details2,
    (int64_t) DiceBalance);

// --- Features

ENUM(CalendarStatus, (Opened, 1), (DayCollected), (CheckpointCollected));
// The statuses count from 1 and travel as numbers, so a new one belongs at the end, where it moves
// no other.
RECORD(CalendarEvent, BetEvent,
    (int64_t) Day,
    (int64_t) CheckpointProgress,
    (int64_t) CheckpointPoints,
    (String) InternalTransactionId,
    (CalendarStatus) Status);

// The player has reached a step of a tutorial.
RECORD(TutorialEvent, PlayerEvent, (String) StepName, (int64_t) StepId, (String) StepCategory);

// The gap is part of the report: Points is 1, CheckpointComplete 3 and PositionReward follows with
// 4. Closing it would change the meaning of what is sent.
ENUM(TournamentEventStatus, (Points, 1), (CheckpointComplete, 3), (PositionReward));
// Comes from the branch of RequestEvent, which knows no bet, and so declares a Multiplier of its
// own. Unlike that of BetEvent it is not optional.
RECORD(TournamentEvent, Always<RequestEvent>,
    (DateTime) TournamentStartDate,
    (String) TournamentKey,
    (String) SegmentID,
    (String) GroupId,
    (int64_t) PointsAmount,
    (int64_t) PointsBalance,
    (int64_t) CompletedCheckpoints,
    (int64_t) Place,
    (int64_t) TriggerActionID,
    (TournamentEventStatus) Status,
    (int64_t) Multiplier);

ENUM(DailyTaskStatus, (InProgress, 1), (Completed), (Rewarded));
// Parameters are flat, so three further tasks stand as numbered pairs of type and amount beside
// the unnumbered one. A fourth would need members of its own.
RECORD(DailyTasksEvent, Always<LastBetEvent>,
    (int64_t) TaskType,
    (int64_t) TaskNumber,
    (int64_t) TargetAmount,
    (int64_t) TaskType1,
    (int64_t) TargetAmount1,
    (int64_t) TaskType2,
    (int64_t) TargetAmount2,
    (int64_t) TaskType3,
    (int64_t) TargetAmount3,
    (int64_t) PointsAmount,
    (int64_t) CheckpointPoints,
    (DailyTaskStatus) Status);

RECORD(TarvoniUpgradeEvent, RequestEvent,
    (int64_t) UnitId,
    (int64_t) UnitLevel,
    (String) UpgradeType,
    (String) UpgradeMethod,
    (bool) BoardStars);

// No number is given, so Started is 0, unlike the statuses above that begin at 1.
ENUM(ChallengeStatus,
    (Started),
    (ReceivePoints),
    (CompleteTask),
    (ClaimTaskReward),
    (ChooseMainReward),
    (ClaimEventReward));
// What describes a single task's goal is optional, and so is the balance, so that a status without
// them can leave them out.
RECORD(ChallengeTasksEvent, BetEvent,
    (DateTime) EventStartDate,
    (String) EventKey,
    (String) TaskId,
    (std::optional<int64_t>) TaskType,
    (std::optional<int64_t>) TargetAmount,
    (int64_t) PointsAmount,
    (std::optional<int64_t>) PointsBalance,
    (ChallengeStatus) Status,
    (String) InternalTransactionId,
    (int64_t) TimeRemaining);

// Uses the same 1 and 3 as TournamentEventStatus for points and for a completed step.
ENUM(CheckpointsStatus, (Points, 1), (StepComplete, 3));
RECORD(CheckpointsEventEvent, BetEvent,
    (DateTime) EventStartDate,
    (String) EventKey,
    (int64_t) PointsAmount,
    (std::optional<float>) PointsMult,
    (String) BoosterID,
    (int64_t) PointsBalance,
    (int64_t) CompletedCheckpoints,
    (CheckpointsStatus) Status,
    (String) InternalTransactionId);

// Tells the figures by which the rules have chosen the target of a throw.
RECORD(SituationalEvent, AnalyticsEvent,
    (int64_t) EventStart,
    (String) EventKey,
    (int64_t) Perc,
    (int64_t) Ap,
    (int64_t) Pp,
    (int64_t) TargetCheckpoint,
    (int64_t) TargetGroup,
    (int64_t) Nat,
    (int64_t) Bd,
    (int64_t) M,
    (int64_t) Np,
    (float) Prbc,
    (int64_t) Pobc,
    (float) Prac,
    (int64_t) Poac,
    (float) Pot,
    (int64_t) Tv,
    (String) InternalTransactionId);

// Carries the present bet, city and experience through BetEvent; ThimblesCheckpointEvent has none
// of these.
RECORD(ThimblesPlayEvent, BetEvent,
    (DateTime) EventEndDate,
    (String) EventKey,
    (String) SegmentKey,
    (int64_t) PointsAmount,
    (int64_t) PointsBalance,
    (int64_t) PlayCount,
    (String) InternalTransactionId);

// The event and segment keys and the transaction appear in ThimblesPlayEvent too, by which the two
// can be matched.
RECORD(ThimblesCheckpointEvent, AnalyticsEvent,
    (DateTime) EventEndDate,
    (String) EventKey,
    (String) SegmentKey,
    (String) InternalTransactionId,
    (int64_t) CompletedCheckpoints);

// --- Cards

RECORD(CardReceivedEvent, PlayerEvent,
    (String) EventId,
    (String) CardId,
    (String) SetKey,
    (int64_t) CardStars,
    (String) PackRarity,
    (bool) IsNew,
    (int64_t) CompleteCount,
    (int64_t) SetProgress,
    (int64_t) CollectionProgress,
    (int64_t) StarsBalance,
    (String) InternalTransactionId,
    (std::optional<float>) BoosterMult);

// Shares EventId, SetKey and InternalTransactionId with CardReceivedEvent, so a finished set can
// be matched to a card received in the same transaction.
RECORD(CardSetCompletedEvent, AnalyticsEvent,
    (String) EventId,
    (String) SetKey,
    (int64_t) CompleteCount,
    (String) InternalTransactionId,
    (DateTime) CompletedAt);

// Has no SetKey, as it speaks of the whole collection.
RECORD(CardCollectionCompletedEvent, AnalyticsEvent,
    (String) EventId,
    (int64_t) CompleteCount,
    (String) InternalTransactionId,
    (DateTime) CompletedAt);

RECORD(CardStarsMovementEvent, PlayerEvent,
    (String) EventId,
    (String) Action,
    (String) SafeId,
    (String) PackRarity,
    (int64_t) StarsBalance,
    (int64_t) StarsAmount,
    (String) InternalTransactionId);

// --- What the player gets and spends

RECORD(MovementEvent, RequestEvent,
    (String) ProductType,
    (int64_t) ProductAmount,
    (int64_t) ProductBalance, // afterwards
    (String) Action,
    (String) TriggerSourceId);

// City, experience, transaction and the product itself come through MovementEvent; only the two
// multipliers are added, and they may be empty.
RECORD(ProductMovementEvent, MovementEvent,
    (std::optional<int64_t>) BaseCashMult,
    (std::optional<float>) BaseDiceMult);
// Adds no parameter. The type is needed because the class gives the event its name.
RECORD(CardPackMovementEvent, MovementEvent);

// Does not derive from MovementEvent: it has amounts of its own in place of a product, and no
// experience, since it builds on CityEvent.
RECORD(IncomeMovementEvent, CityEvent,
    (String) Action,
    (int64_t) MoneyAmount,
    (int64_t) IncomeAmount,
    (int64_t) IncomeFactor,
    (String) IncomeKey,
    (String) InternalTransactionId,
    (String) TriggerSourceId);

// --- Windows and the shop

RECORD(PopupShowEvent, Always<LastBetEvent>,
    (String) Placement,
    (String) TriggerSourceId,
    (String) TriggerSourceDetails,
    (String) OpenID,
    (String) PopupKey);

// The spelling counts: this event has OpenId, FreePurchaseEvent has OpenID, and these are two
// different parameters. The packs are counted by rarity, one member for each of the five.
RECORD(PaidPurchaseEvent, Always<ShopEvent>,
    (String) TriggerId,
    (String) TriggerSourceId,
    (String) OpenId,
    (String) ChainKey,
    (String) OfferExtKey,
    (String) InternalTransactionId,
    (float) Amount,
    (String) Currency,
    (std::optional<float>) PriceUSD,
    (std::optional<float>) PriceProduct,
    (int64_t) OfferCash,
    (int64_t) OfferDice,
    (int64_t) OfferPacksCommon,
    (int64_t) OfferPacksUncommon,
    (int64_t) OfferPacksRare,
    (int64_t) OfferPacksEpic,
    (int64_t) OfferPacksLegendary);
// Has the same parameters as its parent under a name of its own, and is always sent like it.
RECORD(ClickPurchaseEvent, PaidPurchaseEvent);
RECORD(PurchaseEvent, PaidPurchaseEvent, (String) ProductId, (String) TransactionId);

// Has no members for a price or currency, but the same balances and last bet as a paid purchase.
RECORD(FreePurchaseEvent, Always<ShopEvent>,
    (String) TriggerId,
    (String) TriggerSourceId,
    (String) OpenID,
    (String) OrderID,
    (String) OfferExtKey,
    (String) ChainKey,
    (String) InternalTransactionId);

// Can be switched off by the configuration, unlike OfferShowEvent. Both times are optional, so
// they can be left out.
RECORD(OfferIconShowEvent, ShopEvent,
    (String) TriggerId,
    (String) TriggerSourceId,
    (String) IconType,
    (String) OfferExtKey,
    (std::optional<DateTime>) TimeGeneratedDate,
    (std::optional<int64_t>) TimeRemaining);

// Has room for six variants or steps of an offer, which are shown at once.
RECORD(OfferShowEvent, Always<ShopEvent>,
    (String) TriggerId,
    (String) TriggerSourceId,
    (String) OpenID,
    (String) ChainKey,
    (std::optional<DateTime>) TimeGeneratedDate,
    (std::optional<int64_t>) TimeRemaining,
    (String) OfferExtKey,
    (String) OfferExtKey2,
    (String) OfferExtKey3,
    (String) OfferExtKey4,
    (String) OfferExtKey5,
    (String) OfferExtKey6,
    (std::optional<float>) Amount,
    (std::optional<float>) Amount2,
    (std::optional<float>) Amount3,
    (std::optional<float>) Amount4,
    (std::optional<float>) Amount5,
    (std::optional<float>) Amount6,
    (String) Currency,
    (std::optional<float>) PriceProduct,
    (std::optional<float>) PriceProduct2,
    (std::optional<float>) PriceProduct3,
    (std::optional<float>) PriceProduct4,
    (std::optional<float>) PriceProduct5,
    (std::optional<float>) PriceProduct6,
    (String) Group,
    (std::optional<int64_t>) GroupPriority,
    (std::optional<int64_t>) WindowPriority);

// Counts from 0, as no number is given; the order is therefore part of the report.
ENUM(OfferTaskStatus, (OpenWindow), (Points), (Completed), (Claimed));
RECORD(OfferTaskEvent, LastBetEvent,
    (String) OpenID,
    (String) OfferExtKey,
    (float) PriceUSD,
    (OfferTaskStatus) Status,
    (DateTime) TimeGeneratedDate,
    (int64_t) TimeRemaining,
    (String) InternalTransactionId,
    (String) ChainKey,
    (int64_t) TriggerActionId,
    (int64_t) PointsAmount,
    (int64_t) PointsBalance,
    (int64_t) PointsTarget);

// Names the step by Position as well as by OfferExtKey, within the chain of ChainKey.
RECORD(EndlessProgressEvent, LastBetEvent,
    (String) OpenID,
    (String) ChainKey,
    (String) OfferExtKey,
    (int64_t) Position,
    (int64_t) PointsAmount,
    (int64_t) PointsBalance,
    (int64_t) CompletedCheckpoints,
    (String) InternalTransactionId);

// The numbers run from 1 to 4 in this order.
ENUM(BattlePassStatus, (EarnedPoints, 1), (AchieveCheckpoint), (ClaimCheckpoint), (Unlock));
RECORD(PiggyPassEvent, Always<LastBetEvent>,
    (DateTime) EventStartDate,
    (String) EventKey,
    (bool) HasAccess,
    (String) OfferExtKey,
    (int64_t) PointsAmount,
    (int64_t) PointsBalance,
    (int64_t) CompletedCheckpoints,
    (String) InternalTransactionId,
    (BattlePassStatus) Status);

// --- Advertisements

// What the network says about an advertisement. Money is in dollars.
RECORD(AdEvent, BetEvent,
    (String) AdUnitId,
    (String) CreativeId,
    (String) Network,
    (int64_t) NCache, // how many are ready
    (float) AdRevenue,
    (String) OrderID,
    (String) OpenID,
    (String) OfferExtKey,
    (String) InternalTransactionId);
// AdAnalytics writes the number of its AdsActionType into Action, so renumbering that enumeration
// changes this report.
RECORD(AdStatusEvent, AdEvent, (int64_t) Action, (String) Reason, (String) PlacementId);
// AdsPlacement may carry a segment behind a colon, as in "shop:newcomers"; AdAnalytics adds it.
RECORD(AdShowEvent, AdEvent, (String) AdsPlacement, (String) AdReviewCreativeId);
// Builds on BetEvent and not on AdEvent: a click on an offer is told without details of the
// advertisement.
RECORD(AdClickEvent, BetEvent, (String) OpenID, (String) OfferExtKey, (String) InternalTransactionId);
// Holds no unit or network; OrderID and InternalTransactionId lead back to the AdShowEvent that
// has them.
RECORD(AdCompletedEvent, AnalyticsEvent, (String) OrderID, (float) AdRevenue, (String) InternalTransactionId);

RECORD(AdErrorEvent, PlayerEvent,
    (String) Type,
    (String) Error,
    (String) Details,
    (String) OfferExtKey,
    (String) Network,
    (String) OrderID);

// AdAnalytics counts loaded interstitials in NCache here, and rewarded ones in the other events.
// It leaves the inherited order and offer unset.
RECORD(AdInterstitialShowEvent, AdEvent, (String) Placement, (String) AdReviewCreativeId);
RECORD(AdInterstitialCompletedEvent, AnalyticsEvent,
    (String) Placement,
    (float) AdRevenue,
    (String) InternalTransactionId);
// Has a placement and the flag for blocking where AdErrorEvent has an offer and an order.
// AdAnalytics limits the two separately.
RECORD(AdInterstitialErrorEvent, PlayerEvent,
    (String) Type,
    (String) Error,
    (String) Details,
    (String) Network,
    (String) Placement,
    (bool) AdBlockDetected);

// Holds two parallel groups beside the ad itself: Ecpm goes with the AdSeen figures, CacheEcpm
// with the AdCache ones.
RECORD(AdCacheEvent, AnalyticsEvent,
    (String) AdsPlacement,
    (String) AdUnitId,
    (String) CreativeId,
    (String) AdReviewCreativeId,
    (String) Network,
    (int64_t) NCache,
    (float) AdRevenue,
    (float) Ecpm,
    (float) AdSeenRevenue,
    (int64_t) AdSeenRevenueCount,
    (float) CacheEcpm,
    (float) AdCacheRevenue,
    (int64_t) AdCacheRevenueCount);

}
