#pragma once

#include "base/Record.h"

namespace ZandorraSDK {

// How the shop's catalogue travels and is stored. Keys that stand in another language than the members are
// the servers'.

ENUM(OfferTrigger, (Undefined), (AlwaysOn), (Cron), (SpecificTime),
    (ClientTrigger)); // comes to the player when the game says that its moment is there

// Bits.
ENUM(ProductKeyFlags, (None), (Consumable), (Subscription), (RecencyIgnore, 4), (Free, 8), (Ad, 16));
constexpr bool Has(ProductKeyFlags flags, ProductKeyFlags flag)
{
    return int32_t(flags) & int32_t(flag);
}

ENUM(PurchaseType, (Free, -1), (Consumable), (NoneConsumable), (Subscription), (Ad));

struct ProductKey : Record {
    String key; // the phone's store knows the product by this
    String id;  // and the catalogue by this
    float usdPrice = 0;
    ProductKeyFlags flags = ProductKeyFlags::None;

    FIELDS(Record, FIELD(key), FIELD(id), FIELD(usdPrice, "$"), FIELD(flags, "flg"))

    PurchaseType ProductType() const;
};

// An item of the game, so many of it.
struct Entity : Record {
    String id;
    uint32_t count = 0;

    FIELDS(Record, FIELD(id), FIELD(count, "num"), FIELD(count, "amount", onlyRead))
};

// What the shop's designers say of an item.
struct EntityData : Record {
    String id;
    List<String> tags;

    FIELDS(Record, FIELD(id), FIELD(tags, "tag", leftOutWhenNull))
};

// A place in a pack whose content the buyer may choose.
struct PackSlot : Record {
    int32_t index = 0;
    String id;
    uint32_t count = 0;

    FIELDS(Record, FIELD(index, "slo"), FIELD(id), FIELD(count, "num"))
};

// What several offers have in them.
struct EntityPack : Record {
    String key;
    List<Entity> entities;
    int32_t slotsCount = 0;
    List<PackSlot> slots;
    int32_t version = 0;

    FIELDS(Record, FIELD(key), FIELD(entities, "ent"), FIELD(slotsCount, "slo", leftOutWhenZero),
        FIELD(slots, "sll", leftOutWhenNull), FIELD(version, "v"))
};

// What is different about an offer for some players. What it doesn't say is the offer's own.
struct ConditionalData : Record {
    String suffix; // its name
    Map<String, Json> filters;
    Nested<ProductKey> productKey;
    Nested<ProductKey> discountProductKey;
    String discountText;
    Json additional;
    String packId;
    List<Entity> entities; // always its own

    FIELDS(Record, FIELD(suffix, "suf"), FIELD(filters, "fil"), FIELD(productKey, "pk", leftOutWhenNull),
        FIELD(discountProductKey, "dis", leftOutWhenNull), FIELD(discountText, "dtxt", leftOutWhenNull),
        FIELD(additional, "add"), FIELD(packId, "pac", leftOutWhenNull),
        FIELD(entities, "ent", leftOutWhenNull))
};

struct OfferData : Record {
    String key;
    Nested<ProductKey> productKey; // none: free
    int32_t priority = 0;          // the lowest comes first
    int32_t throttle = 0;          // seconds in which `throttleCount` purchases are possible
    int32_t throttleCount = 0;     // without `throttle` for each window of time; 0: any number
    List<String> placements;       // where the game shows it
    String packKey;
    List<Entity> entities;
    String schedule; // see OfferTimer
    int32_t duration = 0;
    bool isLocalTime = false;
    Nested<ProductKey> discountProductKey; // the one that it would be sold as without the discount
    String discountText;
    Map<String, Json> filters;
    Json additional; // how it looks
    String nonce;
    List<ConditionalData> conditionals;
    OfferTrigger trigger = OfferTrigger::Undefined;

    FIELDS(Record, FIELD(key), FIELD(productKey, "pk", leftOutWhenNull), FIELD(priority, "pri"),
        FIELD(throttle, "thr", leftOutWhenZero), FIELD(throttleCount, "thrn", leftOutWhenZero),
        FIELD(placements, "pla"), FIELD(packKey, "pac", leftOutWhenNull), FIELD(entities, "ent"),
        FIELD(schedule, "sch", leftOutWhenNull), FIELD(duration, "dur"),
        FIELD(isLocalTime, "loc", leftOutWhenZero), FIELD(discountProductKey, "dis", leftOutWhenNull),
        FIELD(discountText, "dtxt", leftOutWhenNull), FIELD(filters, "fil"), FIELD(additional, "add"),
        FIELD(nonce, "non"), FIELD(conditionals, "con"), FIELD(trigger, "trg"))
};

// The whole catalogue. Its offers, packs and logics are read one by one, so that a wrong one spoils no other.
struct OfferResponseData : Record {
    int64_t nonce = 0; // another one with every change
    List<Json> offers;
    List<Json> entityPacks;
    List<Json> entityDatas;
    List<Json> customLogicDatas;

    FIELDS(Record, FIELD(nonce, "n"), FIELD(offers, "off"), FIELD(entityPacks, "pac"),
        FIELD(entityDatas, "ent"), FIELD(customLogicDatas, "log"))
};

}
