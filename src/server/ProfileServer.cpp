/*
 * Talks to the profile service in three ways. Fetches hand the parts of an answer to their
 * keepers. Moves go through Send or Do, which announce them and have their answers followed, while
 * a few plain calls only report whether they came through. Signed claims are also kept in a file,
 * which is written before the request leaves and cleared once the service has decided, so that a
 * later start can repeat them. That file is shared by all players of the device, and each claim
 * carries the id of its owner.
 */
#include "server/ProfileServer.h"

#include "base/Waits.h"
#include "framework/log/Log.h"
#include "server/IFeatures.h"

namespace Game {

using namespace Profile;

// One file for all players, so every write must keep the claims of the others. It is read anew for
// each change and never held in memory between them.
static const KitFile claimsFile{.name = "game/claims.data", .password = &KitPasswords::Core};

ProfileServer::ProfileServer(RpcManager& rpc) : GameServer(rpc), _api(rpc.Access(rpc.Hosts().Profile)) {}

Task<bool> ProfileServer::SetSegment(String segmentKey)
{
    // Called straight on the endpoint and not through Send, so no observer hears of it and its
    // answer isn't compared with anything. A failure only reaches the log.
    return Succeeds(_api.V1.Segment.UpdateAsync({.SegmentKey = segmentKey}));
}

// --- Fetches

Task<bool> ProfileServer::FetchFullGameState()
{
    auto call = _api.V1.Game.StateAsync();
    if (!co_await Fetch(call, &StateResponse::Items, &StateResponse::ActiveBoosters,
            &StateResponse::BoosterEvents, &StateResponse::TutorialState, &StateResponse::CardsSeasonState,
            &StateResponse::CalendarState, &StateResponse::ExperienceState, &StateResponse::ChestState,
            &StateResponse::TakenGifts, &StateResponse::Rewards, &StateResponse::JournalRecords,
            &StateResponse::MissionsState, &StateResponse::ChallengeStates, &StateResponse::ChallengeEvents,
            &StateResponse::ThimblesState, &StateResponse::ThimbleEvents, &StateResponse::SkinsState))
        co_return false;

    // The result may be read only here, after Fetch has answered true. Of a call that failed there
    // is none.
    const StateResponse& state = call.Result();
    // The two keys are loose fields of the answer, but one keeper takes both, so they are packed
    // into one record first. FetchState does the same with its own answer.
    Hand(LadderKeys{.Global = state.GlobalXpLadderKey, .Geo = state.GlobalXpGeoLadderKey});
    // With the feature off the keeper isn't touched and stays with what it has, even if the answer
    // brings a state.
    if (IsAvailable(_features, FeatureType::MilestoneCheckPoints))
        Hand(state.CheckPointsState);
    co_return true;
}

Task<bool> ProfileServer::FetchState()
{
    auto call = _api.V1.Experience.StateAsync();
    // Only the experience is handed over by Fetch. The ladder keys need the packing below and so
    // wait for its true.
    if (!co_await Fetch(call, &ExperienceStateResponse::ExperienceState))
        co_return false;
    Hand(LadderKeys{.Global = call.Result().GlobalXpLadderKey, .Geo = call.Result().GlobalXpGeoLadderKey});
    co_return true;
}

Task<bool> ProfileServer::FetchItems()
{
    return Fetch(_api.V1.Inventory.ItemsAsync(), &ItemsResponse::Items);
}

Task<bool> ProfileServer::FetchCards()
{
    return Fetch(_api.V1.Collection.CardsStateAsync(), &CardsStateResponse::SeasonState);
}

Task<bool> ProfileServer::FetchJournal()
{
    return Fetch(_api.V1.Journal.RecordsAsync(), &JournalResponse::Records);
}

Task<bool> ProfileServer::FetchMissionsState()
{
    return Fetch(_api.V1.Mission.StateAsync(), &MissionsStateResponse::MissionsState);
}

Task<bool> ProfileServer::FetchCalendarState()
{
    return Fetch(_api.V1.Calendar.StateAsync(), &CalendarStateResponse::CalendarState);
}

Task<bool> ProfileServer::FetchMilestoneState()
{
    return Fetch(_api.V1.CheckPoints.ProgressStateAsync(), &MilestoneProgressStateResponse::State);
}

// An older list may come after a newer one. It lacks what was granted between them.
Task<bool> ProfileServer::FetchPurchases()
{
    // Numbers the request when it is asked, not when it is answered, because the order of asking
    // tells which list is newer.
    int32_t number = ++_askedPurchases;
    auto call = _api.V1.Purchase.ListAsync();
    if (!co_await Succeeds(call))
        co_return false;
    // Say lists 1 and 2 are under way and 2 comes first: the newest becomes 2, and when 1 arrives,
    // 1 > 2 is false and it is dropped. If 2 fails instead, the newest stays 0 and list 1 is still
    // taken. A dropped list answers true all the same, since the call came through.
    if (number > _newestPurchases) {
        _newestPurchases = number;
        Hand(call.Result().Purchases);
    }
    co_return true;
}

Task<bool> ProfileServer::FetchTutorialState()
{
    return Fetch(_api.V1.Tutorial.StateAsync(), &TutorialStateResponse::State);
}

Task<bool> ProfileServer::FetchGiftsHistory()
{
    return Fetch(_api.V1.Gift.HistoryAsync(), &GiftHistoryResponse::TakenGifts);
}

Task<bool> ProfileServer::FetchRewards()
{
    return Fetch(_api.V1.Reward.ListAsync(), &RewardListResponse::Rewards);
}

Task<bool> ProfileServer::FetchBoosters()
{
    return Fetch(_api.V1.Booster.StateAsync(), &BoosterStateResponse::Boosters);
}

Task<bool> ProfileServer::FetchActiveBoosters()
{
    return Fetch(_api.V1.Booster.EventsAsync(), &ActiveBoosterEventsResponse::BoosterEvents);
}

Task<bool> ProfileServer::FetchChallenges()
{
    return Fetch(_api.V1.Challenge.StateAsync(), &ChallengeStateResponse::Challenges);
}

Task<bool> ProfileServer::FetchActiveChallengeEvents()
{
    return Fetch(_api.V1.Challenge.EventsAsync(), &ActiveChallengeEventsResponse::ChallengeEvents);
}

Task<bool> ProfileServer::FetchThimbles()
{
    return Fetch(_api.V1.Thimble.StateAsync(), &ThimbleStateResponse::ThimblesState);
}

Task<bool> ProfileServer::FetchActiveThimbleEvents()
{
    return Fetch(_api.V1.Thimble.EventsAsync(), &ActiveThimbleEventsResponse::ThimbleEvents);
}

Task<bool> ProfileServer::FetchReferrals()
{
    auto call = _api.V1.Referrals.StateAsync();
    if (!co_await Succeeds(call))
        co_return false;
    // Here the whole answer is the state, so it is handed over as it is instead of by its parts.
    Hand(call.Result());
    co_return true;
}

Task<bool> ProfileServer::FetchChest()
{
    return Fetch(_api.V1.Chest.StateAsync(), &ChestStateResponse::State);
}

Task<bool> ProfileServer::FetchSkins()
{
    return Fetch(_api.V1.Skins.StateAsync(), &SkinsResponse::SkinsState);
}

// --- Moves

void ProfileServer::OpenPack(String segmentKey, String packRootKey, List<SignedBooster> activeBoosters)
{
    CollectionOpenPackPayload payload{.PackRootKey = packRootKey};
    // Only the first card pack booster counts: with multipliers 2 and 3 in the list, the payload
    // gets 2. Without one it keeps its default. The request below still carries all the boosters.
    for (const SignedBooster& booster : activeBoosters) {
        if (auto* packs = (*booster.Booster).As<CardPackBooster>()) {
            payload.BoosterMult = static_cast<float>(packs->Multiplier);
            break;
        }
    }
    Log::Info(LogChannel::Game, "OpenServerPack: {} {}, {}", segmentKey, packRootKey, activeBoosters.size());
    if (activeBoosters.empty())
        activeBoosters.Reset(false); // the service expects null then
    // The task is dropped, as in the other void moves. Send has already arranged for the answer to
    // be followed, so nothing is lost by not waiting.
    Send(_api.V1.Collection.CardsPackOpenAsync,
        {.SegmentKey = segmentKey, .PackRootKey = packRootKey, .ActiveBoosters = activeBoosters}, payload);
}

void ProfileServer::OpenCheatPack(CardCollectionType type)
{
    Log::Info(LogChannel::Game, "OpenServerCheatPack");
    // The payload names no pack, because this request finishes a collection by its type.
    Send(_api.V1.Cheats.CollectionFinishAsync, {.CollectionType = type}, CollectionOpenPackPayload());
}

void ProfileServer::OpenSafe(CardCollectionType type, String safeKey)
{
    Log::Info(LogChannel::Game, "OpenServerSafe: {}", safeKey);
    Send(_api.V1.Collection.CardsSafeOpenAsync, {.CollectionType = type, .SafeKey = safeKey},
        CollectionOpenSafePayload{.SafeKey = safeKey});
}

void ProfileServer::SkipSafeCooldown(CardCollectionType type, String safeKey)
{
    Log::Info(LogChannel::Game, "SkipServerSafeCooldown: {}", safeKey);
    // A plain payload without a type of its own goes along, as there is nothing more to tell about
    // this move.
    Send(
        _api.V1.Collection.CardsSafeReleaseAsync, {.CollectionType = type, .SafeKey = safeKey}, RpcPayload());
}

void ProfileServer::CompleteCardsIntro(CardCollectionType type, String segmentKey)
{
    Log::Info(LogChannel::Game, "ServerCompleteCardsIntroAction");
    Send(_api.V1.Collection.CardsPackIntroAsync, {.CollectionType = type, .SegmentKey = segmentKey},
        RpcPayload(RpcPayloadType::CollectionIntro));
}

void ProfileServer::OpenChest(String chestKey)
{
    Log::Info(LogChannel::Game, "OpenServerChest: {}", chestKey);
    Send(_api.V1.Chest.OpenAsync, {.ChestKey = chestKey}, ChestOpenPayload{.ChestKey = chestKey});
}

Task<bool> ProfileServer::MissionsCompleteDaily(int32_t missionIndex)
{
    return Do(_api.V1.Mission.DailyCompleteAsync, {.MissionIndex = missionIndex},
        RpcPayload(RpcPayloadType::DailyTasksCollect));
}

Task<bool> ProfileServer::MissionsCompleteWeekly(String checkPointKey)
{
    return Do(_api.V1.Mission.WeeklyCompleteAsync, {.CheckPointKey = checkPointKey},
        RpcPayload(RpcPayloadType::WeeklyTasksCollect));
}

Task<bool> ProfileServer::CalendarCompleteDaily()
{
    return Do(_api.V1.Calendar.DailyRewardAsync, {}, RpcPayload(RpcPayloadType::CalendarDayCollect));
}

Task<bool> ProfileServer::CalendarCompleteCheckpoint(String checkPointKey)
{
    return Do(_api.V1.Calendar.CheckPointAsync, {.CheckPointKey = checkPointKey},
        RpcPayload(RpcPayloadType::CalendarCheckpointCollect));
}

Task<bool> ProfileServer::MilestoneCompleteCheckpoint(List<String> checkPointKeys)
{
    return Do(_api.V1.CheckPoints.StepCompleteAsync, {.CheckPointKeys = checkPointKeys},
        RpcPayload(RpcPayloadType::MilestoneCheckpointCollect));
}

Task<bool> ProfileServer::OpenExperienceCustomGroup(String groupKey)
{
    return Do(_api.V1.Experience.UnlockAsync, {.GroupKey = groupKey},
        RpcPayload(RpcPayloadType::ExperienceCustomGroup));
}

Task<bool> ProfileServer::SetTutorialStep(int32_t type, int32_t step)
{
    // A tutorial step is reported without being announced as a move, so no payload goes with it.
    return Succeeds(_api.V1.Tutorial.ProgressAsync({.Type = type, .Step = step}));
}

Task<bool> ProfileServer::CompletePurchase(List<String> orderIds, IapPayload payload)
{
    // One call takes several orders at once, and the single answer holds for all of them together.
    return Do(_api.V1.Purchase.TakeAsync, {.OrderIds = orderIds}, payload);
}

// --- Claims that the service must decide on

Task<bool> ProfileServer::CompletePurchaseSigned(Secret jwt, IapPayload payload, ItemDefinitionList items)
{
    SignedClaim claim;
    claim.OfferJwt = jwt;
    // Kept as JSON inside the claim, so that Take can rebuild the payload from the file after a
    // restart, when the caller's object is long gone.
    claim.DeveloperPayload = AsJson(payload);
    claim.UserId = _rpc->UserId();
    claim.Items = items;
    // The claim is written before it is sent. If the game is closed while the request is under
    // way, the next start finds it in the file; the other order would lose it.
    if (_rpc->Settings.Online) { // else no start would ever claim it
        // There is no co_await between reading and writing, so no other coroutine of this thread
        // can change the file in between.
        List<SignedClaim> claims = ReadClaims();
        claims.push_back(claim);
        _files->Write(claimsFile, claims);
    }
    return Take(claim);
}

Task<bool> ProfileServer::Take(SignedClaim claim)
{
    // Ended answers a bool instead of throwing, so the lines below run after a failure too.
    bool isTaken =
        co_await Send(_api.V1.Purchase.TakeSignedAsync, claim, claim.DeveloperPayload.As<IapPayload>())
            .Ended();
    // With the connection still up, the claim is forgotten whether it was granted or refused,
    // since asking again would change nothing. With the connection lost it stays in the file for a
    // later start.
    if (_rpc->IsConnected()) // else nobody has decided on it
        Forget(claim);
    co_return isTaken;
}

Task<> ProfileServer::RepeatClaims(CancelToken cancel)
{
    // The list is a copy, so Forget may rewrite the file while the loop goes on.
    for (const SignedClaim& claim : GetOwnClaims()) {
        // One claim at a time, each waiting for the last. Of three claims where the first is
        // decided and the second isn't, the first leaves the file and the other two stay for
        // RepeatOtherClaims. These calls bypass Send, so observers hear nothing of them.
        if (!co_await IsDecided(_api.V1.Purchase.TakeOldSignedAsync(claim, cancel)))
            co_return;
        Forget(claim);
    }
}

void ProfileServer::RepeatOtherClaims()
{
    // What RepeatClaims has settled is no longer in the file, so it isn't claimed twice. Each
    // claim gets a task of its own, and all of them wait their time side by side without holding
    // up the caller.
    for (const SignedClaim& claim : GetOwnClaims())
        TakeLate(claim);
}

// Takes the claim by value, because the list it comes from is gone long before the wait is over.
Task<> ProfileServer::TakeLate(SignedClaim claim)
{
    co_await Seconds(30); // in which the game gets to the lobby
    // Only a granted claim is told. The items come from the claim itself, which is why they are
    // stored with it. A refused one ends here in silence.
    if (co_await Take(claim))
        CLAIMED_LATE.Invoke(claim.Items);
}

List<SignedClaim> ProfileServer::ReadClaims()
{
    // No stored list counts as an empty one, so callers needn't tell a first run from a later one.
    return _files->Read<List<SignedClaim>>(claimsFile).value_or(List<SignedClaim>());
}

List<SignedClaim> ProfileServer::GetOwnClaims()
{
    List<SignedClaim> claims = ReadClaims();
    bool isOld = false; // those of an earlier version name nobody and are the first one's who plays
    // Runs over the whole list and not just the player's part, because the file is written back
    // from it. If player 7 plays and the file names 0, 7 and 9, it then names 7, 7 and 9, and two
    // claims are returned.
    for (SignedClaim& claim : claims) {
        if (claim.UserId == 0) {
            claim.UserId = _rpc->UserId();
            isOld = true;
        }
    }
    if (isOld)
        _files->Write(claimsFile, claims);
    // Must come after the write. Filtered earlier, the claims of other players would vanish from
    // the file.
    claims.RemoveWhere([this](const SignedClaim& claim) { return claim.UserId != _rpc->UserId(); });
    return claims;
}

void ProfileServer::Forget(const SignedClaim& settled)
{
    // Read anew, because claims may have been added while the service was deciding on this one.
    List<SignedClaim> claims = ReadClaims();
    // The token tells claims apart, not the owner or the items. If the claim was never stored,
    // nothing matches and the list is written back as it was.
    claims.RemoveWhere([&](const SignedClaim& claim) { return claim.OfferJwt == settled.OfferJwt; });
    _files->Write(claimsFile, claims);
}

Task<bool> ProfileServer::ClaimChallengeTask(String eventKey, String taskKey)
{
    return Do(_api.V1.Challenge.RewardTaskAsync, {.EventKey = eventKey, .TaskKey = taskKey},
        RpcPayload(RpcPayloadType::ChallengeClaimTask));
}

Task<bool> ProfileServer::ClaimChallengeEvent(String eventKey, String rewardKey)
{
    return Do(_api.V1.Challenge.RewardEventAsync, {.EventKey = eventKey, .RewardKey = rewardKey},
        RpcPayload(RpcPayloadType::ChallengeClaimEvent));
}

// --- Gifts, boosters and events

Task<bool> ProfileServer::CollectGift(String giftKey, String segmentKey)
{
    return Do(_api.V1.Gift.CollectAsync, {.GiftKey = giftKey, .SegmentKey = segmentKey},
        RpcPayload(RpcPayloadType::Gift));
}

Task<bool> ProfileServer::CollectReward(List<String> rewardIds, RewardPayload payload)
{
    return Do(_api.V1.Reward.TakeAsync, {.RewardIds = rewardIds}, payload);
}

Task<List<SignedBooster>> ProfileServer::ActivateBoosterEvent(String eventKey, String segmentKey)
{
    auto call = Send(_api.V1.Booster.ActivateEventAsync, {.EventKey = eventKey, .SegmentKey = segmentKey},
        RpcPayload(RpcPayloadType::BoosterEventActivate));
    // The conditional takes the awaited bool, as co_await binds tighter. The result is read only
    // when the call came through; otherwise the caller gets an empty list and no exception.
    co_return co_await call.Ended() ? call.Result().ActivatedBoosters : List<SignedBooster>();
}

Task<List<SignedBooster>> ProfileServer::ActivateBoosterItem(String boosterKey)
{
    auto call = Send(_api.V1.Booster.ActivateItemAsync, {.BoosterKey = boosterKey},
        RpcPayload(RpcPayloadType::BoosterEventActivate));
    co_return co_await call.Ended() ? call.Result().ActivatedBoosters : List<SignedBooster>();
}

Task<ChallengeActivateResponse> ProfileServer::ActivateChallenge(String eventKey, String segmentKey)
{
    // Unlike the boosters above, this hands the task on as it is, so a failed call throws at
    // whoever awaits it. The same holds for the thimble and exchange moves below.
    return Send(_api.V1.Challenge.ActivateAsync, {.EventKey = eventKey, .SegmentKey = segmentKey},
        RpcPayload(RpcPayloadType::ChallengeActivate));
}

Task<ThimbleActivateResponse> ProfileServer::ActivateThimble(String eventKey, String segmentKey)
{
    return Send(_api.V1.Thimble.ActivateAsync, {.EventKey = eventKey, .SegmentKey = segmentKey},
        RpcPayload(RpcPayloadType::ThimbleActivate));
}

Task<ThimblePlayResponse> ProfileServer::PlayThimble(String eventKey, int32_t multiplier, RpcPayload payload)
{
    // The multiplier goes into the request itself, while the payload comes ready from the caller
    // and is passed on unchanged.
    return Send(_api.V1.Thimble.PlayAsync, {.EventKey = eventKey, .Multiplier = multiplier}, payload);
}

Task<EventExchangeResponse> ProfileServer::ExchangeEventCurrency(List<String> resourceKeys)
{
    // IsExchanging looks in the queue for the path of this very endpoint. An exchange sent through
    // another one would escape it.
    return Send(_api.V1.Inventory.EventExchangeAsync, {.ResourceKeys = resourceKeys},
        RpcPayload(RpcPayloadType::ThimbleExchange));
}

Task<bool> ProfileServer::CollectSkin(String skinKey)
{
    // Neither skin call is announced or compared with the game's state, so a refusal changes
    // nothing here beyond the false and the log.
    return Succeeds(_api.V1.Skins.CollectAsync({.SkinKey = skinKey}));
}

Task<bool> ProfileServer::SelectSkin(SkinType type, String skinKey)
{
    return Succeeds(_api.V1.Skins.SelectAsync({.SkinType = type, .SkinKey = skinKey}));
}

Task<bool> ProfileServer::ClaimReferralCheckpointReward(String checkpointKey, String segmentKey)
{
    return Do(_api.V1.Referrals.RewardCheckpointAsync,
        {.CheckPointKey = checkpointKey, .SegmentKey = segmentKey},
        RpcPayload(RpcPayloadType::ReferralRewardCheckPoint));
}

Task<CheatInventoryCreditResponse> ProfileServer::CheatAddInventory(List<ItemDefinition> items)
{
    // An empty payload makes AsJson give an empty value, and observers hear of the request without
    // one.
    return Send(_api.V1.Cheats.InventoryCreditAsync, {.Items = items}, {});
}

Task<CheatProfileExperienceResponse> ProfileServer::CheatAddExperience(int32_t experience)
{
    // Called directly, so unlike the inventory cheat above it isn't announced or followed; only
    // the caller learns of its answer.
    return _api.V1.Cheats.ProfileExperienceAsync({.Amount = experience});
}

Task<ReferralRewardEngagementResponse> ProfileServer::ClaimReferralEngagementReward(String segmentKey)
{
    return Send(_api.V1.Referrals.RewardEngagementAsync, {.SegmentKey = segmentKey},
        RpcPayload(RpcPayloadType::ReferralRewardEngagement));
}

Task<SkinsRewardResponse> ProfileServer::ClaimSkinsReward(SkinType type, int32_t blockIndex)
{
    // Goes through Send with an empty payload, so it is followed like the other moves, and the
    // caller gets the record or the failure.
    return Send(_api.V1.Skins.RewardAsync, {.SkinType = type, .BlockIndex = blockIndex}, {});
}

}
