/*
 * Builds sample JSON for a record from the record's own type description, reads it in, writes it
 * out again and demands the same text. Sample picks a value by kind and calls SampleRecord and
 * SampleKinds for nested types, which call it again for each field. ExpectRoundTrips applies this
 * to a list of record types and also checks that masking removes the secret values. The tests hold
 * one such list for each service, and the last one checks the names of push messages.
 */
#include "base/ValueAccess.h"
#include "base/WithoutSecrets.h"
#include "clients/board/CheatRecords.h"
#include "clients/board/GameRecords.h"
#include "clients/board/NotifyMessages.h"
#include "clients/board/SettingsScopes.h"
#include "clients/city/GameRecords.h"
#include "clients/city/SettingsScopes.h"
#include "clients/profile/CheatRecords.h"
#include "clients/profile/NotifyMessages.h"
#include "clients/profile/SettingsScopes.h"
#include "clients/profile/StateRecords.h"
#include "shared/Income.h"

#include <gtest/gtest.h>

using namespace Base;

// Declared early because SampleRecord and Sample call each other.
static std::string Sample(const ValueType& type);

// Members appear in the order of type.fields, with "$type" in front if the record is named. The
// order matters, since the round trip compares whole texts, so the writer has to use the same one.
static std::string SampleRecord(const RecordType& type, bool isNamed = false)
{
    std::vector<std::string> members;
    if (isNamed)
        members.push_back(fmt::format(R"("$type":"{}")", type.name));
    for (const Field& field : type.fields)
        members.push_back(fmt::format(R"("{}":{})", field.key, Sample(*field.type)));
    // Doubled braces stand for literal ones, so a record without fields gives "{}".
    return fmt::format("{{{}}}", fmt::join(members, ","));
}

// One record of each kind.
static std::string SampleKinds(const PolyDetails& details)
{
    std::vector<std::string> kinds;
    for (const RecordType* kind : details.kinds) {
        // The list of kinds may hold some from outside this family, which a list of the family
        // can't contain. The family's own type is written without "$type", and kinds derived from
        // it carry their name.
        if (kind->Is(*details.family))
            kinds.push_back(SampleRecord(*kind, kind != details.family));
    }
    return fmt::format("{}", fmt::join(kinds, ","));
}

static std::string SampleKey(const ValueType& type)
{
    // An enum key is written by name, here that of its last member, so the enum must have at least
    // one. Text keys are free, and other keys are numbers in quotes.
    if (type.kind == ValueKind::Enum)
        return Details<EnumDetails>(type).info().Members().back().name;
    return type.kind == ValueKind::Text ? "key" : "7";
}

// A value that differs from what a new record holds, written as the services expect it.
static std::string Sample(const ValueType& type)
{
    // Each sample must be spelled just as the writer would spell it, or the comparison fails
    // though the value is right. 1.5 is exact in both float and double, so it comes back without
    // stray digits.
    switch (type.kind) {
    case ValueKind::Bool:
        return "true";
    case ValueKind::Float:
    case ValueKind::Double:
        return "1.5";
    case ValueKind::Date:
        return R"("2024-05-01T10:20:30.5Z")";
    case ValueKind::Span:
        return R"("1.02:03:04")";
    case ValueKind::Text:
        return R"("text")";
    // The same word is searched for after masking, so no other sample value may contain it.
    case ValueKind::Secret:
        return R"("secret")";
    case ValueKind::Raw:
        // The trailing zero shows that raw JSON passes through as text: read as a number, 1.50
        // would come back as 1.5.
        return R"({"any":[1.50]})";
    case ValueKind::List: {
        // A list whose items can be of several kinds gets one item of each kind, so that all of
        // them are tried; other lists get a single item.
        const ValueType& item = *Details<ListDetails>(type).item;
        return fmt::format(
            "[{}]", item.kind == ValueKind::Poly ? SampleKinds(Details<PolyDetails>(item)) : Sample(item));
    }
    case ValueKind::Map: {
        const auto& map = Details<MapDetails>(type);
        return fmt::format(R"({{"{}":{}}})", SampleKey(*map.key), Sample(*map.value));
    }
    // A holder adds nothing of its own to the JSON and is written as its content.
    case ValueKind::Holder:
        return Sample(*Details<HolderDetails>(type).content);
    case ValueKind::Record:
        return SampleRecord(Details<RecordType>(type));
    // A single value has room for one kind only, so the first is taken, with its name. The list of
    // kinds must not be empty.
    case ValueKind::Poly:
        return SampleRecord(*Details<PolyDetails>(type).kinds[0], true);
    // Whatever has no case above is written as 5. This includes enums, which thus travel as
    // numbers when they are values but by name when they are map keys.
    default:
        return "5";
    }
}

// The fold over the comma runs the lambda once for each type, in the order given. The checks are
// EXPECTs, so a failing record doesn't keep later ones from being tried, and the type name tells
// which one failed. Sample descends into nested types without a depth limit, so a record given
// here must not contain itself, not even through a list.
template <class... Records> static void ExpectRoundTrips()
{
    (
        [] {
            // A key that the reader skips or the writer spells differently shows up here, as the
            // sample has a non-default value for every field.
            std::string text = Sample(valueType<Records>);
            EXPECT_EQ(ToJson(FromJson<Records>(text)), text) << TypeName<Records>();
            // Searches the whole masked text, keys included, so a field whose key contains this
            // word would fail as well.
            EXPECT_EQ(WithoutSecrets(text).ToString().find("secret"), std::string::npos)
                << TypeName<Records>();
        }(),
        ...);
}

// Every key and value of whatever travels, nested records and kinds included.
TEST(Records, KeepBoardValuesOnTheirWay)
{
    using namespace Shared::Board;
    // The list is kept by hand: a new record is tested only once it is added here or is nested in
    // one that is.
    ExpectRoundTrips<CheatCubesStrategyRequest, CheatBankHeistReserveResponse, CheatBankHeistReserveRequest,
        CheatShutDownReserveResponse, CheatShutDownReserveRequest, CheatSpyHuntReserveResponse,
        CheatSpyHuntReserveRequest, StateResponse, RollDiceResponse, RollDiceRequest, DiceStatsResponse,
        DiceStatsRequest, MultiplierSetResponse, MultiplierSetRequest, ChestCollectResponse,
        FortuneWheelSpinResponse, SegmentUpdateRequest, BankHeistFriendsResponse, BankHeistReserveResponse,
        BankHeistReserveRandomResponse, BankHeistReserveFriendResponse, BankHeistReserveFriendRequest,
        ShutDownFriendsResponse, ShutDownFriendsRequest, ShutDownRevengesResponse, ShutDownRevengesRequest,
        ShutDownReserveResponse, ShutDownReserveRequest, ShutDownReserveRandomResponse,
        ShutDownReserveRandomRequest, ShutDownReserveFriendResponse, ShutDownReserveFriendRequest,
        ShutDownReserveRevengeResponse, ShutDownReserveRevengeRequest, SpyHuntReserveResponse,
        DicesUpdateNotifyMessage, FortuneWheelNotifyMessage, ShieldRemoveNotifyMessage, CommonSegmentScopeDto,
        EngineCellScopeDto, EngineStarScopeDto, EngineShieldScopeDto, EngineSpyHuntScopeDto,
        EnginePredefinedScopeDto, EngineEventPointsScopeDto, EngineEventPointsVisualScopeDto,
        EngineBoosterScopeDto, RuleCellScopeDto, RuleDiceScopeDto, RuleShieldScopeDto, RuleSpyHuntScopeDto,
        CommonScopeDto>();
}

TEST(Records, KeepCityValuesOnTheirWay)
{
    using namespace Shared::City;
    // Names such as StateResponse and SegmentUpdateRequest exist for several services. The using
    // line inside each test decides which is meant, so the lists can't be merged into one
    // function.
    ExpectRoundTrips<StateResponse, StateRequest, UpgradeResponse, UpgradeRequest, UpgradeBatchResponse,
        UpgradeBatchRequest, AttackRequest, AdsPlacementResponse, SegmentUpdateRequest,
        CheatCityIndexResponse, CheatCityIndexRequest, CommonSegmentScopeDto, CityDistrictScopeDto,
        CityUpgradeScopeDto, CityVisualScopeDto, CommonScopeDto>();
}

TEST(Records, KeepProfileValuesOnTheirWay)
{
    using namespace Shared::Profile;
    // Notify messages and settings scopes go through the same check as requests and responses,
    // since they too are read from JSON by key.
    ExpectRoundTrips<CardsStateResponse, CardsPackIntroResponse, CardsPackIntroRequest, CardsPackOpenResponse,
        CardsPackOpenRequest, CardsSafeOpenResponse, CardsSafeOpenRequest, CardsSafeReleaseResponse,
        CardsSafeReleaseRequest, ExchangeStateResponse, CardAskBeginRequest, CardAskCloseRequest,
        CardDonateRequest, CheatProfileExperienceResponse, CheatProfileExperienceRequest,
        CheatInventoryCreditResponse, CheatInventoryCreditRequest, CheatInventoryDebitResponse,
        CheatInventoryDebitRequest, CheatSeasonFinishResponse, CheatMilestoneFinishResponse,
        CheatCollectionFinishResponse, CheatCollectionFinishRequest, ActiveBoosterEventsResponse,
        BoosterStateResponse, BoosterEventActivateResponse, BoosterEventActivateRequest,
        BoosterItemActivateResponse, BoosterItemActivateRequest, ActiveChallengeEventsResponse,
        ChallengeStateResponse, ChallengeActivateResponse, ChallengeActivateRequest,
        ChallengeRewardEventResponse, ChallengeRewardEventRequest, ChallengeRewardTaskResponse,
        ChallengeRewardTaskRequest, ActiveThimbleEventsResponse, ThimbleStateResponse,
        ThimbleActivateResponse, ThimbleActivateRequest, ThimbleMultiplierResponse, ThimbleMultiplierRequest,
        ThimblePlayResponse, ThimblePlayRequest, MilestoneProgressStateResponse,
        MilestoneStepCompleteResponse, MilestoneStepCompleteRequest, ItemsResponse, EventExchangeResponse,
        EventExchangeRequest, ChestStateResponse, ChestOpenResponse, ChestOpenRequest, GiftHistoryResponse,
        GiftCollectResponse, GiftCollectRequest, RewardListResponse, RewardTakeResponse, RewardTakeRequest,
        PurchaseListResponse, PurchaseTakeResponse, PurchaseTakeRequest, PurchaseSignedResponse,
        PurchaseSignedRequest, JournalResponse, InventoryUpdateNotifyMessage, BankHeistNotifyMessage,
        SpyHuntNotifyMessage, ShutDownNotifyMessage, JournalUpdateNotifyMessage, CardAskNotifyMessage,
        CardDonateNotifyMessage, BoosterEventStartedNotifyMessage, ChallengeEventStartedNotifyMessage,
        ThimbleEventStartedNotifyMessage, MilestoneStartedNotifyMessage, SeasonStartedNotifyMessage,
        ChallengesUpdateNotifyMessage, CheckPointsUpdateNotifyMessage, MissionsUpdateNotifyMessage,
        OfferPurchasedNotifyMessage, RewardCreatedNotifyMessage, ProfileResponse, ProfileNameUpdateRequest,
        ProfileAvatarUpdateRequest, SegmentUpdateRequest, ExperienceStateResponse, ExperienceUnlockResponse,
        ExperienceUnlockRequest, TutorialStateResponse, TutorialProgressRequest, CalendarStateResponse,
        CalendarDailyRewardResponse, CalendarCheckPointResponse, CalendarCheckPointRequest,
        MissionsStateResponse, MissionsCompleteDailyResponse, MissionsCompleteDailyRequest,
        MissionsCompleteWeeklyResponse, MissionsCompleteWeeklyRequest, SkinsResponse, SkinsCollectResponse,
        SkinsCollectRequest, SkinsSelectResponse, SkinsSelectRequest, SkinsRewardResponse, SkinsRewardRequest,
        ReferralStateResponse, ReferralRewardCheckPointResponse, ReferralRewardCheckPointRequest,
        ReferralRewardEngagementResponse, ReferralRewardEngagementRequest, CommonSegmentScopeDto,
        ExperienceScopeDto, CardCollectionSegmentScopeDto, CardCollectionScopeDto, CardPackScopeDto,
        CardSetsScopeDto, CardChancesScopeDto, CardRepeatsSafeScopeDto, DailyMissionScopeDto,
        DailyMissionSetScopeDto, DailyMissionPoolScopeDto, WeeklyMissionScopeDto, CalendarDayScopeDto,
        CalendarRuleScopeDto, CalendarTargetScopeDto, MilestoneCheckPointSegmentScopeDto, SkinScopeDto,
        SkinRewardScopeDto, GiftScopeDto, ReferralEngagementScopeDto, ReferralCheckPointScopeDto,
        BoosterDefinitionScopeDto, BoosterEventScopeDto, ChallengeEventScopeDto, ThimbleEventScopeDto,
        ChestScopeDto, EventContainerScopeDto, EventResourceScopeDto, StateResponse, CommonScopeDto>();
}

TEST(Records, NameMessagesAsThePushChannelDoes)
{
    using namespace Shared;
    // The expected type is the struct's name without its namespace and the ending NotifyMessage,
    // so DicesUpdateNotifyMessage gives "DicesUpdate". The strings are spelled out so that
    // renaming a struct can't change the name used on the channel unnoticed.
    EXPECT_EQ(Board::BoardNotifyMessage::Scope, "tarvo-board");
    EXPECT_EQ(NotifyType<Board::DicesUpdateNotifyMessage>(), "DicesUpdate");
    EXPECT_EQ(Profile::ProfileNotifyMessage::Scope, "tarvo-profile");
    EXPECT_EQ(NotifyType<Profile::ThimbleEventStartedNotifyMessage>(), "ThimbleEventStarted");
}
