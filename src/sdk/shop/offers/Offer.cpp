/*
 * Prepares an offer's record and chooses which of its entity sets applies. The record's first set
 * is the offer itself, and each conditional adds one that starts from it and changes some parts.
 * An Offer only stores indexes into these sets: SetEntity picks one by the filters, and
 * SetOverrideEntitySet picks one by its suffix.
 */
#include "sdk/shop/offers/Offer.h"

#include "sdk/log/ZandorraDebug.h"
#include "sdk/remoteconfigs/CheckContext.h"

namespace ZandorraSDK {

PurchaseType ProductKey::ProductType() const
{
    // The order decides if several flags are set: a product marked both Consumable and Free counts
    // as Consumable. With none of the four it can be bought once.
    for (auto [flag, type] : {std::pair(ProductKeyFlags::Ad, PurchaseType::Ad),
             {ProductKeyFlags::Subscription, PurchaseType::Subscription},
             {ProductKeyFlags::Consumable, PurchaseType::Consumable},
             {ProductKeyFlags::Free, PurchaseType::Free}}) {
        if (Has(flags, flag))
            return type;
    }
    return PurchaseType::NoneConsumable;
}

void EntitySet::LogUnreadable(const JsonError& error) const
{
    ZandorraDebug::LogError(
        "IAP", "Can't parse additional data for offer with key {}: {}", offerKey, error.what());
}

// Objects are merged, lists joined, and null changes nothing.
static Json Merge(const Json& data, const Json& changes)
{
    // The first letter of the text tells an object from a list and from a plain value.
    std::string_view brackets[] = {data.Text().substr(0, 1), changes.Text().substr(0, 1)};
    if (changes.IsNull())
        return data;
    if (brackets[0] == "[" && brackets[1] == "[") {
        auto joined = data.As<List<Json>>();
        joined.Append(changes.As<List<Json>>());
        return Json::Of(joined);
    }
    // Plain values, and values of different kinds, can't be combined, so the change replaces the
    // old one.
    if (brackets[0] != "{" || brackets[1] != "{")
        return changes;
    auto merged = data.As<Map<String, Json>>();
    // Goes down into nested objects: {"a":1,"b":{"c":2}} changed by {"a":null,"b":{"d":3}} gives
    // {"a":1,"b":{"c":2,"d":3}}.
    for (const auto& [key, value] : changes.As<Map<String, Json>>()) {
        if (!value.IsNull())
            merged[key] = Merge(merged.Get(key), value);
    }
    return Json::Of(merged);
}

static void AddPack(EntitySet& set, const String& key, const Map<String, EntityPack>& packs)
{
    if (key.empty())
        return;
    const EntityPack* pack = packs.Find(key);
    // The set stays usable with its own entities; only the pack's part is left out.
    if (!pack)
        return ZandorraDebug::LogError("IAP", "Entity pack with key {} has not been found", key);
    // The pack's entities come behind those of the set, while slots and version are replaced.
    set.entities.Append(pack->entities);
    set.slotsCount = pack->slotsCount;
    set.slots = pack->slots;
    set.packVersion = pack->version;
}

OfferRecord::OfferRecord(OfferData read, const Map<String, EntityPack>& packs) : data(std::move(read))
{
    if (!data.schedule.empty())
        timer.emplace(data.schedule, data.duration, data.isLocalTime);

    sets.push_back({.offerKey = data.key,
        .filters = Filters(data.filters),
        .entities = data.entities,
        .additional = data.additional,
        .productKey = data.productKey,
        .discountProductKey = data.discountProductKey,
        .discountText = data.discountText});
    AddPack(sets[0], data.packKey, packs);

    for (const ConditionalData& variant : data.conditionals) {
        // A copy, so product keys and discount text stay those of the offer unless the variant has
        // its own.
        EntitySet set = sets[0];
        set.suffix = variant.suffix;
        set.filters = Filters(variant.filters);
        set.entities = variant.entities;
        // Entities and pack aren't inherited. Without these resets, a variant with no pack would
        // show the slots of the offer's pack.
        set.slotsCount = 0;
        set.slots = {};
        set.packVersion = 0;
        set.additional = Merge(data.additional, variant.additional);
        if (variant.productKey)
            set.productKey = variant.productKey;
        if (variant.discountProductKey)
            set.discountProductKey = variant.discountProductKey;
        if (!variant.discountText.IsNull())
            set.discountText = variant.discountText;
        AddPack(set, variant.packId, packs);
        sets.push_back(std::move(set));
    }
}

const OfferRecord& Offer::Record() const
{
    // Stands in for an offer without a record. Its constructor makes the first set, so sets[0]
    // exists in this case, too.
    static const OfferRecord none({}, {});
    return _record ? *_record : none;
}

String Offer::ExtKey() const
{
    const String& suffix = CurrentEntitySet().suffix;
    return suffix.empty() ? Key() : String(Key() + ":" + suffix);
}

PurchaseType EntitySet::GetPurchaseType() const
{
    return productKey ? productKey->ProductType() : PurchaseType::Free;
}

Task<CheckResult> Offer::CheckAsync(CheckContext context) const
{
    // Only the offer's own filters decide here; those of the conditionals are left to SetEntity.
    return Record().sets[0].filters.CheckAsync(std::move(context));
}

bool Offer::IsTimerNullOrActive(DateTime now) const
{
    if (!Timer() || Timer()->GetTimerState(now).isActive)
        return true;
    ZandorraDebug::LogDebug("IAP", "Timer is not active. Offer key: {}", Key());
    return false;
}

void Offer::SetEntity(const CheckContext& context, std::vector<Segment> segments)
{
    ZandorraDebug::LogDebug("IAP_OFFER", "SetEntity for offer: {}", Key());
    // The offer's own set and the given segments hold if no set matches.
    _set = 0;
    _segments = std::move(segments);
    for (const EntitySet& set : GetEntitySets()) {
        // New for each set, so that segments from one that failed don't get into the result.
        std::vector<Segment> found;
        if (set.IsFiltersMatch(context, &found)) {
            // The first match wins, so the order of the conditionals matters. The index comes from
            // the address, which requires that GetEntitySets gives the elements of the record
            // themselves, not copies.
            _set = &set - Record().sets.data();
            _segments = std::move(found);
            break;
        }
    }
}

void Offer::SetOverrideEntitySet(const String& suffix)
{
    auto named = std::ranges::find(GetEntitySets(), suffix, &EntitySet::suffix);
    // An unknown suffix leaves an earlier override as it was.
    if (named == GetEntitySets().end())
        return ZandorraDebug::LogDebug(
            "IAP_OFFER", "SetOverrideEntitySet: can't find conditional {} for offer {}", suffix, Key());
    _override = &*named - Record().sets.data();
}

}
