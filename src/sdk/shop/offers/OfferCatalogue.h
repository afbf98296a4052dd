#pragma once

#include "sdk/shop/logics/CustomLogic.h"
#include "sdk/shop/offers/Offer.h"

#include <map>

namespace ZandorraSDK {

// What a catalogue takes in memory while it is read. Its texts may be short and many, and a small one swell.
class CatalogueRoom {
public:
    // Throws a std::runtime_error when no sensible catalogue is that large.
    void Take(int64_t records, int64_t textBytes);

private:
    int64_t _bytes = 0;
};

// All that the shop has, read once for each change and then shared. Of several offers or logics with
// one key the first counts; one that makes no sense is left out and logged.
class OfferCatalogue {
public:
    OfferCatalogue() = default;
    explicit OfferCatalogue(const OfferResponseData& data); // throws like `CatalogueRoom`
    OfferCatalogue(int64_t nonce, const List<OfferData>& offers, const List<EntityPack>& packs,
        const List<CustomLogicData>& logics);

    int64_t Nonce() const { return _nonce; } // another one with every change; 0: empty
    int32_t Count() const { return int32_t(_offers.size()); }

    // In the variant that the key names, as in "dice:vip", else in the player's. None where there is no such
    // offer.
    Offer Find(const String& extKey, const CheckContext* context = nullptr) const;

    // What is meant for the player, by priority: offers that wait for a trigger, or all others.
    std::vector<Offer> GetOffers(
        std::string_view placement, const CheckContext& context, bool isTriggered = false) const;

    const Map<String, ProductKey>& Products() const { return _products; } // by id
    const EntityPack* FindPack(const String& key) const { return _packs.Find(key); }

    // All of a type, by key.
    template <class Logic> Map<String, std::shared_ptr<const Logic>> GetLogics() const
    {
        Map<String, std::shared_ptr<const Logic>> logics;
        for (const auto& [key, data] : _logics) {
            if (auto logic = data.GetConcreteLogic<Logic>())
                logics[key] = logic;
        }
        return logics;
    }
    const CustomLogicData* FindLogic(const String& key) const { return _logics.Find(key); }

private:
    void AddProduct(const Nested<ProductKey>& product);

    int64_t _nonce = 0;
    Map<String, EntityPack> _packs;
    std::map<std::string, Offer, std::less<>> _offers;
    std::map<std::string, std::vector<Offer>, std::less<>> _placements;
    Map<String, ProductKey> _products;
    Map<String, CustomLogicData> _logics;
};

}
