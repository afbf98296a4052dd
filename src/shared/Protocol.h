#pragma once

#include "base/Signed.h"
#include "shared/Inventory.h"

// Records that the board, city and profile services share.
namespace Shared {

// Base of every request, with the record that answers it. The services echo the payload in the messages that
// the request causes. Reads have a request by contract too, but it never travels.
template <class Answer> struct PayloadRequest : Record {
    using Response = Answer;

    Json DeveloperPayload;

    FIELDS(Record, FIELD(DeveloperPayload))
};

// Base of every push message.
RECORD(BaseNotifyMessage, Record, (Json) DeveloperPayload);

// Base of every answer that can change the inventory.
RECORD(InventoryDeltaResponse, Record,
    (Nested<DebitDeltaDto>) DebitDelta,
    (Nested<CreditDeltaDto>) CreditDelta);

// A settings scope with the hash that asks for its next change.
template <class T> struct SettingsResponse : Record {
    Nested<T> Settings;
    String Hash;

    FIELDS(Record, FIELD(Settings, "settings", leftOutWhenNull), FIELD(Hash, "hash", leftOutWhenNull))
};

RECORD(SettingsInfo, Record,
    (String) Scope,
    (String) Hash,
    (String) Url);

RECORD(SettingsInfoResponse, Record,
    (List<SettingsInfo>) Scopes,
    (String) Hash);

RECORD(SettingsData, Record,
    (String) Scope,
    (String) Hash,
    (Json) Data);

RECORD(SettingsDataResponse, Record,
    (List<SettingsData>) Scopes,
    (String) Hash);

// What a service signed goes back to it unchanged.
template <class T> struct SignedPayload : Record {
    Signed<T> Payload;
    Secret Signature;

    FIELDS(Record, FIELD(Payload), FIELD(Signature))
};

// A rewarded advertisement. It travels signed.
RECORD(AdsPlacement, Record,
    (String) PlacementId,
    (List<ItemDefinition>) RewardItems);

// The same placement with its signature as the services describe it themselves. None of their answers holds
// it: there it is a `SignedPayload<AdsPlacement>`.
struct AdsPlacementSignedPayload : Record {
    Nested<AdsPlacement> Payload;
    Secret Signature;

    FIELDS(Record, FIELD(Payload, "payload", leftOutWhenNull), FIELD(Signature, "signature", leftOutWhenNull))
};

// The reward of an attack for one combination of bonus and shield.
RECORD(ShutDownReward, Record,
    (bool) BonusOn,
    (bool) ShieldOn,
    (List<ItemDefinition>) Items);

// The ticket for an attack on another player's city. It travels signed.
RECORD(ShutDownPayload, Record,
    (String) TransactionId,
    (String) ReservationId,
    (DateTime) CreatedAt,
    (DateTime) ExpiresAt,
    (int64_t) UserId,                    // who attacks
    (std::optional<int64_t>) OpponentId, // who is attacked
    (bool) ShieldOn,
    (int32_t) ShieldsCount,
    (int32_t) Multiplier,
    (List<ShutDownReward>) Rewards);

RECORD(LadderKeyDto, Record,
    (String) Guid,
    (String) Type);

// A range that includes both ends.
template <class T> struct ValueRange : Record {
    T Min{};
    T Max{};

    bool Match(T value) const { return Min <= value && value <= Max; }

    FIELDS(Record, FIELD(Min), FIELD(Max))
};

// What changed a player's amounts.
ENUM(OperationSource,
    (None, -1),
    (BankHeist),
    (BankHeistPenalty),
    (SpyHunt),
    (SpyHuntPenalty),
    (ShutDown),
    (RollDice),
    (Cheat),
    (PlayerLevelup),
    (ExperienceUnlock),
    (BoosterActivate),
    (CalendarCheckPoint),
    (CalendarDailyReward),
    (CardPackOpen),
    (CardPackIntro),
    (CardSafeOpen),
    (CardSafeRelease),
    (UnitUpgrade),
    (ChestOpen),
    (BoardChest),
    (GiftCollect),
    (SkinCollection), // no longer used
    (OfferPurchase),
    (ReferralEngagement),
    (ReferralCheckPoint),
    (ExternalSupply),
    (SupportSupply),
    (CheckPointComplete),
    (DailyMissionComplete),
    (WeeklyMissionComplete),
    (FortuneWheel),
    (SkinCollect),
    (SkinReward),
    (ThimbleActivate),
    (ThimblePlay));

}
