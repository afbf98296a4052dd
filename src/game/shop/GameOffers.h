#pragma once

#include "framework/Manager.h"
#include "game/shop/OfferItemInfo.h"

namespace ZandorraSDK {
class IapService;
class OfferService;
class StoreService;
class TriggerOfferService;
}

namespace Game {

class AdsManager;
class GameItemsManager;
class ZandorraIapManager;
class ZandorraSegmentationManager;

// Knows what the player can have in each place of the game, and what that is worth.
//
//     std::vector<OfferItemInfo> offers = _gameOffers->GetOffers(OfferPlacement::Shop);
//     Show(offers);
//     _gameOffers->TellShown(OfferPlacement::Shop, offers);
class GameOffers : public Manager {
public:
    Event<> OFFERS_CHANGED; // after a purchase, or when the catalogue or the phone's store has come

    // The player sees these offers.
    Event<std::string_view, const std::vector<OfferItemInfo>&> OFFERS_SHOWED; // with their placement

    // All that the player can have in this place, including what has appeared at a moment of the game, and
    // what is paid by watching an advertisement. Some offers depend on a `situation` that only the caller
    // knows.
    std::vector<OfferItemInfo> GetOffers(
        std::string_view placement, const Map<String, FieldValue>& situation = {}) const;

    // None if the player can't have it now, unless `ignoreAvailability` is set.
    std::optional<OfferItemInfo> GetOffer(const String& key, bool ignoreAvailability = false) const;

    // None if this version doesn't know one of its items: nobody should pay for what isn't shown.
    std::optional<OfferItemInfo> GetInfo(const Offer& offer) const;

    // Leaves out what this version doesn't know.
    ItemDefinitionList ConvertToItems(const List<Entity>& entities) const;

    // The variants among which the player can choose: those for "offer_index" 1, 2 and so on.
    std::vector<OfferItemInfo> GetChoices(const Offer& offer, int64_t most) const;

    // Whether the player can have it now. A triggered one stays until it is bought or over.
    bool IsStillSold(const Offer& offer) const;

    void TellShown(std::string_view placement, const std::vector<OfferItemInfo>& offers);

    // What an advertisement pays in this place, which the caller is about to show. None if there is none.
    std::optional<OfferItemInfo> PresentAd(
        std::string_view placement, const Map<String, FieldValue>& situation = {});

protected:
    void Initialize() override;

private:
    bool CanBuyOffer(const Offer& offer) const;

    Inject<AdsManager> _ads{this};
    Inject<GameItemsManager> _items{this};
    Inject<IapService> _shop{this};
    Inject<OfferService> _offers{this};
    Inject<StoreService> _store{this};
    Inject<TriggerOfferService> _triggered{this};
    Inject<ZandorraIapManager> _iap{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
};

}
