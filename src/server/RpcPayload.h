/*
 * Defines the records that accompany requests, and unpacks them when they come back as text.
 * `RpcPayload` holds the type and an id; `PayloadOf` binds one type to a class at compile time,
 * and the records derived from it add their own fields. A type without such a record can be made
 * as a plain `RpcPayload`.
 */
#pragma once

#include "base/Record.h"
#include "base/SecureRandom.h"
#include "shared/Protocol.h"
#include "shared/board/CubesDto.h"

// What the client tells of a request. The services echo it in the messages that the request causes, so that
// the game knows its own effects again.
namespace Game {

ENUM(RpcPayloadType,
    (None),
    (BoardPlay),
    (CityAttack),
    (CollectionOpenSafe),
    (CollectionOpenPack),
    (Iap),
    (CityUpgrade),
    (CommunityChestCollect),
    (DailyTasksCollect),
    (WeeklyTasksCollect),
    (CalendarDayCollect),
    (CalendarCheckpointCollect),
    (MilestoneCheckpointCollect),
    (CollectionIntro),
    (TourneyCheckpoints),
    (TourneyFinish),
    (Gift),
    (Reward),
    (ExperienceCustomGroup),
    (CityUpgradeBatch),
    (OfferTask),
    (BoosterEventActivate),
    (BoosterItemActivate),
    (ReferralRewardCheckPoint),
    (ReferralRewardEngagement),
    (ChestOpen),
    (OfferProgress),
    (ChallengeActivate),
    (ChallengeClaimTask),
    (ChallengeClaimEvent),
    (WheelFreeSpin),
    (BattlePass),
    (ThimbleActivate),
    (ThimblePlay),
    (Stamps),
    (ThimbleExchange));

// Most types carry nothing more.
struct RpcPayload : Record {
    explicit RpcPayload(RpcPayloadType type = RpcPayloadType::None) : Type(type) {}

    // Made anew for each payload that is constructed, while a copy keeps the id of its original.
    // So a payload must be copied, not built again, where the id is to be recognized.
    String InternalTransactionId = NewGuid();
    RpcPayloadType Type;

    FIELDS(Record, FIELD(InternalTransactionId), FIELD(Type))
};

// A claim may send its payload as text, and services echo it as it came. Text that makes no sense is none.
inline Json UnpackPayload(const Json& payload)
{
    // A leading quote means that the JSON is a string with more JSON inside: "{\"A\":1}" is first
    // unescaped to {"A":1} and then parsed as an object. Only one such layer is removed; anything
    // else is returned as it is.
    if (!payload.Text().starts_with('"'))
        return payload;
    try {
        return Json::Parse(payload.As<String>());
    } catch (const JsonError&) {
        return {};
    }
}

// Gives each type a class of its own. `ownType` lets templates learn the type without an object,
// and the constructor sets `Type` to the same value, so derived records needn't name it again.
template <RpcPayloadType type> struct PayloadOf : RpcPayload {
    static constexpr RpcPayloadType ownType = type;

    PayloadOf() : RpcPayload(type) {}

    FIELDS(RpcPayload)
};

RECORD(BoardPlayPayload, PayloadOf<RpcPayloadType::BoardPlay>,
    (int32_t) Multiplier,
    (int32_t) Shields, // before the throw
    (Board::PlayStrategyType) Strategy);

RECORD(CollectionOpenSafePayload, PayloadOf<RpcPayloadType::CollectionOpenSafe>, (String) SafeKey);

RECORD(CollectionOpenPackPayload, PayloadOf<RpcPayloadType::CollectionOpenPack>,
    (String) PackRootKey,
    (std::optional<float>) BoosterMult);

ENUM(OfferType,
    (Default),
    (ChooseOne),
    (Endless),
    (Ads),
    (BattlePass),
    (Weekend),
    (NoDiceMoneyChooseOne),
    (Boss));

// `OfferType` is qualified because the field has the same name as its type and would hide it
// inside the record. An empty `SecondsRemained` is not the same as 0 seconds.
RECORD(IapPayload, PayloadOf<RpcPayloadType::Iap>,
    (String) TriggerId,
    (String) TriggerSourceId,
    (String) OfferKey,
    (String) OfferExtKey,
    (String) OfferParentKey,
    (std::optional<int32_t>) SecondsRemained,
    (String) ChainKey,
    (String) BattlePassKey,
    (String) OpenId,
    (bool) IsFree,
    (Game::OfferType) OfferType,
    (String) AdsPlacement);

// `IsNewUpgrade` has three states: unset, false and true. Tested as a condition, the optional only
// tells whether it is set, so one that holds false would pass; its value has to be read.
RECORD(CityUpgradePayload, PayloadOf<RpcPayloadType::CityUpgrade>,
    (std::optional<bool>) IsNewUpgrade,
    (bool) IsHeal,
    (std::optional<int32_t>) CompletedDistrict, // from 1, if this upgrade completed the city
    (std::optional<int32_t>) CompletedCity,
    (bool) IsAd);

RECORD(RewardPayload, PayloadOf<RpcPayloadType::Reward>, (OperationSource) Source);

RECORD(OfferTaskPayload, PayloadOf<RpcPayloadType::OfferTask>, (String) OpenId);

RECORD(ChestOpenPayload, PayloadOf<RpcPayloadType::ChestOpen>, (String) ChestKey);

RECORD(OfferProgressPayload, PayloadOf<RpcPayloadType::OfferProgress>, (String) OpenId, (String) ChainKey);

RECORD(BattlePassPayload, PayloadOf<RpcPayloadType::BattlePass>,
    (String) OpenId,
    (String) Key,
    (int64_t) Checkpoint); // from 1

// `OpenId` is declared here anew, as in the payloads for purchases, offers and the battle pass. No
// common base has it, so whoever wants it must know the concrete type first.
RECORD(StampsPayload, PayloadOf<RpcPayloadType::Stamps>, (String) OpenId, (String) StampsKey);

}
