#pragma once

#include "sdk/shop/offers/OfferCatalogue.h"

namespace ZandorraSDK {

// Rules of the catalogue that the kit only hands over. No feature uses them; for chains, tasks, passes and
// stamps use the services beside this file. A game asks for the rules and does the rest:
//
//     for (const auto& [key, logic] : _offers->GetCatalogue().GetLogics<CouponLogic>())
//         Consider(logic->conditionals);
//
// Older games kept variants in records of their own, the ones called `Conditional...`. They have other rules:
// such a variant is for players who meet all of its conditions, and without any for everybody. For whoever
// still has such records, `MeetsAll` tells whether one is for the player.

// --- Premium packs

struct PremiumEntity : Record {
    String id;
    int32_t amount = 0;

    FIELDS(Record, FIELD(id), FIELD(amount, "c"))
};

struct PremiumPack : Record {
    int32_t score = 0;
    List<PremiumEntity> set;
    List<PremiumEntity> extra;

    FIELDS(Record, FIELD(score, "sco"), FIELD(set), FIELD(extra, "ext"))
};

struct PremiumLogic : ConditionalLogic<List<PremiumPack>> {
    static constexpr CustomLogicType type = CustomLogicType::Premium;
    FIELDS(ConditionalLogic<List<PremiumPack>>)

    // Games of earlier versions call these, here and below, and have to change.
    template <class... Old> void GetConditionalPremium(Old&&...) const = delete; // use GetFirstConditional
};

struct ConditionalPremium : ConditionalRecord {
    List<PremiumPack> packs;

    FIELDS(ConditionalRecord, FIELD(packs, "cfg"))
};

// --- Cards that give something each day

// The content that stands in the config itself, and that of a pack of the catalogue.
struct PeriodicContent : Record {
    String packId;
    List<Entity> entities;

    FIELDS(Record, FIELD(packId, "pac"), FIELD(entities, "ent"))

    List<Entity> GetEntities(const OfferCatalogue& catalogue) const;
};

struct DailyReward : PeriodicContent {
    int32_t day = 0; // the first one
    int32_t duration = 0;

    FIELDS(PeriodicContent, FIELD(day), FIELD(duration, "dur"))

    int32_t GetDuration() const { return std::max(duration, 1); } // in days
};

struct PeriodicCard : PeriodicContent {
    String offerId;
    int32_t days = 0;
    List<DailyReward> special;

    FIELDS(PeriodicContent, FIELD(offerId, "off"), FIELD(days, "day"), FIELD(special, "spe"))

    bool IsMonthlyCard() const { return days == -1; }
};

struct PeriodicCardLogic : ConditionalLogic<PeriodicCard> {
    static constexpr CustomLogicType type = CustomLogicType::PeriodicCard;
    FIELDS(ConditionalLogic<PeriodicCard>)

    template <class... Old>
    void GetConditionalPeriodicCard(Old&&...) const = delete; // use GetFirstConditional
};

struct ConditionalPeriodicCard : ConditionalRecord {
    PeriodicCard card;

    FIELDS(ConditionalRecord, FIELD(card, "cfg"))
};

// --- Coupons

struct Coupon : Record {
    String couponId;
    int32_t multimplier = 0; // spelled as the game knows it
    int32_t priority = 0;
    int64_t lifetimeSeconds = 0;
    int64_t expirationSeconds = 0;
    int64_t generationCooldownSeconds = 0;
    int64_t globalGenerationCooldownSeconds = 0;
    int32_t usesCount = 0;
    String filter;
    String imgName;
    String txtBundleName;

    FIELDS(Record, FIELD(couponId, "id"), FIELD(multimplier, "mul"), FIELD(priority, "pri"),
        FIELD(lifetimeSeconds, "lif"), FIELD(expirationSeconds, "exp"),
        FIELD(generationCooldownSeconds, "gcd"), FIELD(globalGenerationCooldownSeconds, "ggc"),
        FIELD(usesCount, "cha"), FIELD(filter, "fil"), FIELD(imgName, "img"), FIELD(txtBundleName, "bun"))
};

struct CouponLogic : ConditionalLogic<Coupon> {
    static constexpr CustomLogicType type = CustomLogicType::Coupon;

    List<String> placements;

    FIELDS(ConditionalLogic<Coupon>, FIELD(placements, "pla"))

    template <class... Old>
    void GetFirstConditionalCoupon(Old&&...) const = delete;                     // use GetFirstConditional
    template <class... Old> void GetConditionalCoupons(Old&&...) const = delete; // use GetConditionals
    template <class... Old>
    void GetFirstConditionalCouponAsync(Old&&...) const = delete; // use GetFirstConditionalAsync
    template <class... Old>
    void GetConditionalCouponsAsync(Old&&...) const = delete; // use GetConditionalsAsync
};

struct ConditionalCoupon : ConditionalRecord {
    Coupon coupon;

    FIELDS(ConditionalRecord, FIELD(coupon, "cfg"))
};

struct ConditionalCouponResult {
    ConditionalCoupon conditionalCoupon;
    std::optional<Segment> segment; // by which it was found
};

// --- The order of offers

struct OfferPriority : Record {
    String id;
    std::optional<int32_t> collapsedPosition;
    int32_t expandedPosition = 0;

    FIELDS(Record, FIELD(id), FIELD(collapsedPosition, "col"), FIELD(expandedPosition, "pos"))
};

struct OffersPriority : Record {
    int32_t layout = 0;
    List<OfferPriority> offers;

    FIELDS(Record, FIELD(layout, "l"), FIELD(offers, "off"))
};

struct OffersPriorityLogic : ConditionalLogic<OffersPriority> {
    static constexpr CustomLogicType type = CustomLogicType::OffersPriority;
    FIELDS(ConditionalLogic<OffersPriority>)
};

// --- Offers for a task

struct OfferTaskCampaignProgress : Record {
    int32_t stage = 0;
    int32_t chapter = 0;

    FIELDS(Record, FIELD(stage, "stageNum"), FIELD(chapter, "chapterNum"))
};

RECORD(CampaignRequirements, Record, (OfferTaskCampaignProgress) campaignProgress);
RECORD(DurationRequirements, Record, (int32_t) duration);

ENUM(RequirementsType, (Progress, 1), (Time));

struct OfferTask : Record {
    std::optional<int64_t> nonce;
    String offerId;
    int32_t type = 0;
    std::optional<bool> canBuy;
    String banner;
    String text;
    std::optional<int64_t> duration;
    CampaignRequirements startRequirements;
    Json rewardRequirements; // one of the above
    List<Json> rewards;

    FIELDS(Record, FIELD(nonce), FIELD(offerId, "off"), FIELD(offerId, "offer", onlyRead), FIELD(type, "typ"),
        FIELD(type, "type", onlyRead), FIELD(canBuy, "buy"), FIELD(canBuy, "canBuy", onlyRead),
        FIELD(banner, "bnr"), FIELD(banner, "banner", onlyRead), FIELD(text, "txt"),
        FIELD(text, "text", onlyRead), FIELD(duration, "dur"), FIELD(duration, "duration", onlyRead),
        FIELD(startRequirements, "sr"), FIELD(startRequirements, "startRequirements", onlyRead),
        FIELD(rewardRequirements, "rr"), FIELD(rewardRequirements, "rewardRequirements", onlyRead),
        FIELD(rewards))

    // None where the task has none.
    template <class T> std::optional<T> GetConcreteRequirements() const
    {
        return rewardRequirements.IsNull() ? std::nullopt : std::optional(rewardRequirements.As<T>());
    }
};

struct OfferTasks : Record {
    List<OfferTask> chainOfferTasks;

    FIELDS(Record, FIELD(chainOfferTasks, "c"), FIELD(chainOfferTasks, "chain", onlyRead))
};

struct OfferTaskLogic : ConditionalLogic<OfferTasks> {
    static constexpr CustomLogicType type = CustomLogicType::OfferTask;
    FIELDS(ConditionalLogic<OfferTasks>)
};

// How far the player has come with the tasks. `IapService::GetOfferTaskState` asks for it.
struct OfferTaskState : Record {
    static constexpr std::string_view type = "logic8";

    String offer;
    String key; // of the logic
    String sub; // the variant
    int32_t step = 0;
    String hash;         // the version
    int64_t started = 0; // in Unix seconds, as the next three
    std::optional<int64_t> expire;
    std::optional<int64_t> completed;
    std::optional<int64_t> collected;
    std::optional<int64_t> version; // another one with every change

    FIELDS(Record, FIELD(offer), FIELD(key), FIELD(sub), FIELD(step), FIELD(hash), FIELD(started),
        FIELD(expire), FIELD(completed), FIELD(collected), FIELD(version, "v"))
};

struct OfferTaskStateResponseData : Record {
    Nested<OfferTaskState> state; // none: nothing has changed
    List<String> deleted;         // it stands here if what is known counts no longer

    FIELDS(Record, FIELD(state, OfferTaskState::type), FIELD(deleted, "$del"))
};

struct OfferTaskStateRequestData : Record {
    using Answer = OfferTaskStateResponseData;
    static constexpr std::string_view path = "v1/state";

    int64_t version = 0; // of what is known; 0: nothing is

    FIELDS(Record, FIELD(version, OfferTaskState::type))
};

// --- Chains of offers that the game runs itself

struct Chain : Record {
    String chainKey;
    int32_t majorVersion = 0;
    int32_t cooldownType = 0;
    int64_t cooldown = 0;
    int64_t lifetime = 0;
    int32_t startRow = 0;
    int32_t endRow = 0;
    int32_t priority = 0;
    int32_t offersInRow = 0;
    String chainPlacement;
    String image;
    String bundle;
    int32_t type = 0;

    FIELDS(Record, FIELD(chainKey, "key"), FIELD(majorVersion, "v"), FIELD(cooldownType, "clt"),
        FIELD(cooldown, "cld"), FIELD(lifetime, "lt"), FIELD(startRow, "str"), FIELD(endRow, "enr"),
        FIELD(priority, "pri"), FIELD(offersInRow, "col"), FIELD(chainPlacement, "chp"), FIELD(image, "img"),
        FIELD(bundle, "bun"), FIELD(type, "typ"))
};

struct ChainLogic : ConditionalLogic<Chain> {
    static constexpr CustomLogicType type = CustomLogicType::Chain;

    List<String> placements;

    FIELDS(ConditionalLogic<Chain>, FIELD(placements, "pla"))
};

}
