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
    bool IsDamaged() const { return _isDamaged; } // something of it couldn't be read

    // The offer in the variant that the key names, as in "dice:vip", else in the player's. None where there
    // is no such offer.
    Offer Find(const String& extKey, const CheckContext* context = nullptr) const;

    // What is meant for the player, by priority: offers that wait for a trigger, or all others.
    std::vector<Offer> GetOffers(
        std::string_view placement, const CheckContext& context, bool isTriggered = false) const;

    const Map<String, ProductKey>& Products() const { return _products; } // by id
    const Map<String, EntityPack>& Packs() const { return _packs; }
    const EntityPack* FindPack(const String& key) const { return _packs.Find(key); }

    // For whoever lists all that there is, whomever it is meant for: by priority.
    const std::vector<Offer>& Offers() const { return _sorted; }
    const List<String>& Placements() const { return _placementNames; }

    // For a game that sorts its items by the tags. A catalogue that comes as a database has none.
    const EntityData* FindEntity(const String& id) const { return _entities.Find(id); }

    // All logics of a type, by key. Of a catalogue that comes as a database one can ask for those of a place
    // of the game, and for those that may be meant for a player.
    template <class Logic>
    Map<String, std::shared_ptr<const Logic>> GetLogics(
        std::string_view placement = {}, const CheckContext* player = nullptr) const
    {
        Map<String, std::shared_ptr<const Logic>> logics;
        for (const auto& [key, logic] : _logics) {
            auto concrete = logic.GetConcreteLogic<Logic>();
            if (concrete && logic.Data().IsFor(placement, player))
                logics[key] = concrete;
        }
        return logics;
    }
    int32_t CountLogics(CustomLogicType type) const // also of those that can't be read
    {
        return int32_t(std::ranges::count_if(
            _logics, [type](const auto& entry) { return entry.second.Data().type == type; }));
    }
    const CustomLogicData* FindLogic(const String& key) const
    {
        const CustomLogic* logic = _logics.Find(key);
        return logic ? &logic->Data() : nullptr;
    }

private:
    template <class T> List<T> ReadEach(const List<Json>& records);
    void Take(const List<OfferData>& offers, const List<EntityPack>& packs,
        const List<CustomLogicData>& logics, const List<EntityData>& entities);
    void AddProduct(const Nested<ProductKey>& product);

    int64_t _nonce = 0;
    bool _isDamaged = false;
    Map<String, EntityPack> _packs;
    std::map<std::string, Offer, std::less<>> _offers;
    std::vector<Offer> _sorted;
    std::map<std::string, std::vector<Offer>, std::less<>> _placements;
    List<String> _placementNames;
    Map<String, ProductKey> _products;
    Map<String, EntityData> _entities;
    Map<String, CustomLogic> _logics;
};

}
