/*
 * Turns the records of a catalogue into lookup tables and answers the shop's queries from them.
 * The filling constructors end in the private `Take`, which stores the packs before it builds
 * offers, sorts the offers, and derives placements and products from the sorted list. After that
 * the queries only read: they return copies of an `Offer` that share its record but hold their own
 * choice of variant.
 */
#include "sdk/shop/offers/OfferCatalogue.h"

#include "base/Text.h"
#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

void CatalogueRoom::Take(int64_t records, int64_t textBytes)
{
    // The sum grows over all calls on one room. 128 << 20 is 134,217,728 bytes, so at 2,000 a
    // record at most 67,108 records fit, even without any text.
    constexpr int64_t recordBytes = 2000, mostBytes = 128 << 20;
    _bytes += records * recordBytes + textBytes;
    if (_bytes > mostBytes)
        throw std::runtime_error(
            fmt::format("it would take more than {} MB, which no catalogue needs", mostBytes >> 20));
}

template <class T> static Map<String, T> ByKey(const List<T>& records)
{
    Map<String, T> byKey;
    for (const T& record : records) {
        if (!byKey.Contains(record.key))
            byKey[record.key] = record;
    }
    return byKey;
}

// Reads the key of a record that may be damaged anywhere.
static std::string KeyOf(const Json& record)
try {
    return std::string(record["key"].Text());
} catch (const JsonError&) {
    // `ReadEach` calls this from its catch block, where a second JsonError would escape and end
    // the reading of all records.
    return "?";
}

template <class T> List<T> OfferCatalogue::ReadEach(const List<Json>& records)
{
    List<T> read;
    for (const Json& record : records) {
        try {
            read.push_back(record.As<T>());
        } catch (const JsonError& error) {
            _isDamaged = true;
            ZandorraDebug::LogError(
                "IAP", "'{}' of the catalogue is left out: {}", KeyOf(record), error.what());
        }
    }
    return read;
}

OfferCatalogue::OfferCatalogue(const OfferResponseData& data) : _nonce(data.nonce)
{
    CatalogueRoom room;
    // This has to come before `ReadEach` builds the records. Each opening brace counts as a
    // record, since nested ones take room as well: the 8 bytes of {"a":{}} count as 2 * 2000 + 8 =
    // 4008.
    for (const List<Json>* records :
        {&data.offers, &data.entityPacks, &data.entityDatas, &data.customLogicDatas}) {
        for (const Json& record : *records)
            room.Take(std::ranges::count(record.Text(), '{'), std::ssize(record.Text()));
    }
    Take(ReadEach<OfferData>(data.offers), ReadEach<EntityPack>(data.entityPacks),
        ReadEach<CustomLogicData>(data.customLogicDatas), ReadEach<EntityData>(data.entityDatas));
}

OfferCatalogue::OfferCatalogue(int64_t nonce, const List<OfferData>& offers, const List<EntityPack>& packs,
    const List<CustomLogicData>& logics)
    : _nonce(nonce)
{
    Take(offers, packs, logics, {});
}

void OfferCatalogue::Take(const List<OfferData>& offers, const List<EntityPack>& packs,
    const List<CustomLogicData>& logics, const List<EntityData>& entities)
{
    _packs = ByKey(packs);
    for (const CustomLogicData& logic : logics) {
        if (!_logics.Contains(logic.key))
            _logics[logic.key] = CustomLogic(logic);
    }
    // Here the last of several with one id stays, unlike with packs, logics and offers.
    for (const EntityData& entity : entities)
        _entities[entity.id] = entity;
    for (const OfferData& data : offers) {
        try {
            // A JsonError comes before the key is taken, so a later offer with the same key can
            // still get in.
            Offer offer(std::make_shared<const OfferRecord>(data, _packs));
            if (_offers.emplace(data.key, offer).second)
                _sorted.push_back(std::move(offer));
        } catch (const JsonError& error) {
            _isDamaged = true;
            ZandorraDebug::LogError("IAP", "nobody gets the offer '{}': {}", data.key, error.what());
        }
    }
    // Stable, so offers of equal priority keep their order: priorities 5, 1, 5 become 1, the first
    // 5, the second 5.
    std::ranges::stable_sort(_sorted, {}, [](const Offer& offer) { return offer.Data().priority; });

    for (const Offer& offer : _sorted) {
        for (const String& placement : offer.Data().placements) {
            // Filled from the sorted list, so each placement is in order of priority and
            // `GetOffers` needn't sort.
            std::vector<Offer>& there = _placements[placement];
            if (there.empty())
                _placementNames.push_back(placement);
            there.push_back(offer);
        }
        AddProduct(offer.Data().productKey);
        AddProduct(offer.Data().discountProductKey);
        for (const ConditionalData& variant : offer.Data().conditionals) {
            AddProduct(variant.productKey);
            AddProduct(variant.discountProductKey);
        }
    }
}

void OfferCatalogue::AddProduct(const Nested<ProductKey>& product)
{
    if (!product->id.IsNull() && !_products.Contains(product->id))
        _products[product->id] = *product;
}

Offer OfferCatalogue::Find(const String& extKey, const CheckContext* context) const
{
    const std::vector<std::string> parts = Split(extKey, ":");
    bool hasVariant = parts.size() == 2;
    auto found = _offers.find(hasVariant ? parts[0] : extKey);
    if (found == _offers.end())
        return {};
    Offer offer = found->second;
    if (context) {
        std::vector<Segment> segments;
        // Called for the segments alone. The result is ignored, so an offer that isn't meant for
        // the player is found too.
        offer.IsAvailable(*context, &segments);
        offer.SetEntity(*context, std::move(segments));
    }
    if (hasVariant && !parts[1].empty())
        offer.SetOverrideEntitySet(parts[1]);
    return offer;
}

std::vector<Offer> OfferCatalogue::GetOffers(
    std::string_view placement, const CheckContext& context, bool isTriggered) const
{
    auto found = _placements.find(placement);
    if (found == _placements.end()) {
        ZandorraDebug::LogWarning("IAP", "Offers for placement: {} has not been found!", placement);
        return {};
    }
    std::vector<Offer> offers;
    for (const Offer& offer : found->second) {
        std::vector<Segment> segments;
        if (offer.IsTriggered() != isTriggered || !offer.IsAvailable(context, &segments))
            continue;
        offers.push_back(offer);
        offers.back().SetEntity(context, std::move(segments));
    }
    return offers;
}

}
