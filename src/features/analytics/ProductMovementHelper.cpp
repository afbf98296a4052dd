/*
 * Turns the cause of a change in the player's goods into a short source name for analytics.
 * Constant tables pair a key with a name, the key being a payload type, a record type or the
 * placement of an advertisement, and Find searches them. The public overloads first settle the
 * causes that need more than their type, such as purchases, rewards and board throws, and leave
 * the rest to a table. A cause without a row ends as an empty string, so a new kind of payload,
 * request or cell stays unnamed until it gets one. Nothing is stored between calls.
 */
#include "features/analytics/ProductMovementHelper.h"

#include "clients/board/GameRecords.h"
#include "clients/city/GameRecords.h"
#include "clients/profile/CardRecords.h"
#include "clients/profile/EventRecords.h"
#include "clients/profile/ItemRecords.h"
#include "clients/profile/PlayerRecords.h"

namespace Game::ProductMovementHelper {

using namespace Board;
using namespace City;
using namespace Profile;

// Name must not be null, since Find builds a std::string from it.
template <class Key> struct Cause {
    Key Of;
    const char* Name;
};

// Iap, Reward, BoardPlay and CityUpgrade have no row, because the switch in GetTriggerSourceId
// returns for them before it gets here.
static constexpr Cause<RpcPayloadType> byPayload[] = {
    {RpcPayloadType::CityAttack, "Attack"},
    {RpcPayloadType::CollectionOpenSafe, "CollectionsSafe"},
    {RpcPayloadType::CollectionOpenPack, "Collections"},
    {RpcPayloadType::CommunityChestCollect, "CommunityChest"},
    {RpcPayloadType::DailyTasksCollect, "DailyTasks"},
    {RpcPayloadType::WeeklyTasksCollect, "WeeklyTasks"},
    {RpcPayloadType::CalendarDayCollect, "CalendarDay"},
    {RpcPayloadType::CalendarCheckpointCollect, "CalendarCheckpoint"},
    {RpcPayloadType::MilestoneCheckpointCollect, "CheckpointsEvent"},
    {RpcPayloadType::CollectionIntro, "CollectionsIntro"},
    {RpcPayloadType::TourneyCheckpoints, "TournamentCheckpoint"},
    {RpcPayloadType::TourneyFinish, "TournamentPlace"},
    {RpcPayloadType::Gift, "Gift"},
    {RpcPayloadType::ExperienceCustomGroup, "ExperienceCustomGroup"},
    {RpcPayloadType::OfferTask, "OfferTask"},
    {RpcPayloadType::ChestOpen, "ChestOpen"},
    {RpcPayloadType::OfferProgress, "EndlessOfferProgress"},
    {RpcPayloadType::ChallengeClaimTask, "ChallengeTasks"},
    {RpcPayloadType::ChallengeClaimEvent, "ChallengeTasks"},
    {RpcPayloadType::BattlePass, "PiggyPass"},
    {RpcPayloadType::ThimblePlay, "ThimblePlay"},
    {RpcPayloadType::ThimbleExchange, "ThimbleExchange"},
};

// The keys are addresses of type descriptors, so a request matches by identity of its type. Many
// names also stand in byPayload for the same action, as "Attack" does for CityAttack and
// AttackRequest; change both tables together, or one action goes by two names.
static constexpr Cause<const RecordType*> byRequest[] = {
    {&recordType<ChestCollectRequest>, "CommunityChest"},
    {&recordType<AttackRequest>, "Attack"},
    {&recordType<FortuneWheelSpinRequest>, "AdsWheel"},
    {&recordType<CardsPackOpenRequest>, "Collections"},
    {&recordType<CardsPackIntroRequest>, "CollectionsIntro"},
    {&recordType<CardsSafeOpenRequest>, "CollectionsSafe"},
    {&recordType<CardsSafeReleaseRequest>, "CollectionsSafe"},
    {&recordType<ChestOpenRequest>, "ChestOpen"},
    {&recordType<MissionsCompleteDailyRequest>, "DailyTasks"},
    {&recordType<MissionsCompleteWeeklyRequest>, "WeeklyTasks"},
    {&recordType<CalendarDailyRewardRequest>, "CalendarDay"},
    {&recordType<CalendarCheckPointRequest>, "CalendarCheckpoint"},
    {&recordType<MilestoneStepCompleteRequest>, "CheckpointsEvent"},
    {&recordType<GiftCollectRequest>, "Gift"},
    {&recordType<BoosterItemActivateRequest>, "BoosterActivation"},
    {&recordType<ChallengeRewardTaskRequest>, "ChallengeTasks"},
    {&recordType<ChallengeRewardEventRequest>, "ChallengeTasks"},
    {&recordType<ThimblePlayRequest>, "ThimblePlay"},
    {&recordType<EventExchangeRequest>, "ThimbleExchange"},
};

static constexpr Cause<const RecordType*> byCell[] = {
    {&recordType<BribeCellDto>, "BribeCell"},
    {&recordType<BusinessCellDto>, "BusinessCell"},
    {&recordType<CasinoCellDto>, "Casino"},
    {&recordType<LawCellDto>, "Law"},
    {&recordType<PoliceCellDto>, "Police"},
    {&recordType<ShootingGalleryCellDto>, "ShootingGallery"},
    {&recordType<StartCellDto>, "StartCell"},
    {&recordType<DarkScamCellDto>, "Heist"},
};

// These keys are compared by their text. A placement that keeps its name, like "AdsNoDice", still
// needs a row, since without one the purchase is named by its offer type.
static constexpr Cause<std::string_view> byAdvertisement[] = {
    {"AdsShutDown", "AdsAttack"},
    {"AdsBankHeist", "AdsHeist"},
    {"AdsNoDice", "AdsNoDice"},
    {"AdsNoMoney", "AdsNoMoney"},
};

// The type_identity_t keeps the key out of template deduction: Key comes from the table alone, and
// the argument then converts to it, for example from a string to std::string_view.
template <class Key, size_t count>
static std::string Find(const Cause<Key> (&causes)[count], const std::type_identity_t<Key>& key)
{
    // The search is linear and the first match wins, so a second row with the same key would have
    // no effect.
    auto cause = std::ranges::find(causes, key, &Cause<Key>::Of);
    return cause == std::end(causes) ? "" : cause->Name;
}

// A payload that isn't an IapPayload counts as a paid purchase and gives "IAP", just as one that
// isn't free.
static std::string GetPurchaseSourceId(const Poly<RpcPayload>& payload)
{
    const auto* purchase = payload.As<IapPayload>();
    if (!purchase || !purchase->IsFree)
        return "IAP";
    // The placement goes before the offer type: a free Endless offer with "AdsBankHeist" gives
    // "AdsHeist", and with an unlisted placement "EndlessOfferFreePart".
    if (std::string watched = Find(byAdvertisement, purchase->AdsPlacement); !watched.empty())
        return watched;
    return purchase->OfferType == OfferType::Endless ? "EndlessOfferFreePart" : "OfferFreePart";
}

static std::string GetRewardSourceId(const Poly<RpcPayload>& payload)
{
    const auto* reward = payload.As<RewardPayload>();
    if (!reward)
        return {};
    return reward->Source == OperationSource::SupportSupply ? "Support" : "Reward";
}

std::string GetTriggerSourceId(const Poly<RpcPayload>& cause, std::optional<OperationSource> source)
{
    // The cause must hold a payload, as its type is read without a check.
    switch (cause->Type) {
    case RpcPayloadType::Iap:
        return GetPurchaseSourceId(cause);
    case RpcPayloadType::Reward:
        return GetRewardSourceId(cause);
    case RpcPayloadType::BoardPlay: // BoardAnalytics reports what else a throw brings
        // A missing source compares unequal to ShutDown, so a throw without a source gets an empty
        // name. CityUpgrade below works the same way with PlayerLevelup.
        return source == OperationSource::ShutDown ? "Attack" : "";
    case RpcPayloadType::CityUpgrade:
        return source == OperationSource::PlayerLevelup ? "PlayerLevelUp" : "";
    default:
        return Find(byPayload, cause->Type);
    }
}

// The payload matters just for purchases and rewards, whose request type doesn't tell a paid offer
// from a free one or support from a reward. For other requests it is ignored.
std::string GetTriggerSourceId(const Poly<Record>& request, const Poly<RpcPayload>& payload)
{
    if (request.Is<PurchaseTakeRequest>() || request.Is<PurchaseSignedRequest>())
        return GetPurchaseSourceId(payload);
    if (request.Is<RewardTakeRequest>())
        return GetRewardSourceId(payload);
    return Find(byRequest, request.Type());
}

std::string GetTriggerSourceId(const CellItemsOutput& output, const Poly<CellDto>& cell)
{
    // What was paid goes before where it was paid: a Shield output on a CasinoCellDto gives
    // "Shields", not "Casino".
    if (output.ObjectType == CellObjectType::Shield)
        return "Shields";
    if (output.ObjectType == CellObjectType::SpyHunt)
        return "Spy";
    return Find(byCell, cell.Type());
}

std::string GetDistrictSourceId(const CityUpgradePayload& upgrade)
{
    // A missing district becomes 0, which lies outside 1 to 7 and so gives an empty name, as 8
    // would. District 3 gives "District_3".
    int32_t district = upgrade.CompletedDistrict.value_or(0);
    return district >= 1 && district <= 7 ? fmt::format("District_{}", district) : "";
}

}
