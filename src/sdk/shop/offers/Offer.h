#pragma once

#include "sdk/remoteconfigs/Filters.h"
#include "sdk/shop/offers/OfferRecords.h"
#include "sdk/shop/offers/OfferTimer.h"

namespace ZandorraSDK {

// What an offer gives and costs: as it stands, or in one of its variants.
struct EntitySet {
    String offerKey;
    String suffix;   // the variant's name
    Filters filters; // whom it is meant for
    List<Entity> entities;
    int32_t slotsCount = 0; // of its pack, as the next two
    List<PackSlot> slots;
    int32_t packVersion = 0;
    Json additional; // how it looks
    Nested<ProductKey> productKey;
    Nested<ProductKey> discountProductKey;
    String discountText;

    bool IsFiltersMatch(const CheckContext& context, std::vector<Segment>* segments = nullptr) const
    {
        return filters.Check(context, segments);
    }

    PurchaseType GetPurchaseType() const;
    bool IsFree() const { return GetPurchaseType() == PurchaseType::Free; } // an advertisement isn't
    bool HasDiscount() const { return bool(discountProductKey); }

    template <class T> std::optional<T> TryParseAdditionalData() const
    {
        try {
            return additional.As<T>();
        } catch (const JsonError& error) {
            LogUnreadable(error);
            return {};
        }
    }

private:
    void LogUnreadable(const JsonError& error) const;
};

// An offer as it was read from the catalogue. It is shared, and never changes.
struct OfferRecord {
    // Throws a JsonError for filters that make no sense.
    OfferRecord(OfferData data, const Map<String, EntityPack>& packs);

    OfferData data;
    std::optional<OfferTimer> timer; // none: at any time
    std::vector<EntitySet> sets;     // the offer as it stands, then its variants
};

// An offer in the variant that is meant for the player. It may be none.
//
//     for (const Offer& offer : _offers->GetOffers("shop", context))
//         Show(offer.CurrentEntitySet().entities);
class Offer {
public:
    Offer() = default;
    Offer(std::shared_ptr<const OfferRecord> record) : _record(std::move(record)) {}

    explicit operator bool() const { return bool(_record); }

    const OfferData& Data() const { return Record().data; }
    const std::optional<OfferTimer>& Timer() const { return Record().timer; }
    const String& Key() const { return Data().key; }
    String ExtKey() const; // with the variant: "dice:vip"

    const EntitySet& CurrentEntitySet() const { return Record().sets[_override.value_or(_set)]; }
    std::span<const EntitySet> GetEntitySets() const { return std::span(Record().sets).subspan(1); }

    bool IsFree() const { return CurrentEntitySet().IsFree() || IsAd(); }
    bool IsAd() const { return CurrentEntitySet().GetPurchaseType() == PurchaseType::Ad; }
    bool IsTriggered() const { return Data().trigger == OfferTrigger::ClientTrigger; }

    bool IsAvailable(const CheckContext& context, std::vector<Segment>* segments = nullptr) const
    {
        return Record().sets[0].IsFiltersMatch(context, segments);
    }
    Task<CheckResult> CheckAsync(CheckContext context) const; // the same beside the main thread
    bool IsTimerNullOrActive(DateTime now) const;

    // The first variant that is meant for the player, else the offer as it stands, which was found by the
    // segments.
    void SetEntity(const CheckContext& context, std::vector<Segment> segments = {});
    // Takes this variant in place of the player's, until it is cleared.
    void SetOverrideEntitySet(const String& suffix);
    void ClearOverrideEntitySet() { _override.reset(); }

    // The segments by which the variant was found, for whoever reports why the player sees it.
    const std::vector<Segment>& Segments() const { return _segments; }

private:
    const OfferRecord& Record() const;

    std::shared_ptr<const OfferRecord> _record;
    size_t _set = 0;
    std::optional<size_t> _override;
    std::vector<Segment> _segments;
};

}
