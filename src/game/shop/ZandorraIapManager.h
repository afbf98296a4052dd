#pragma once

#include "clients/profile/ItemRecords.h"
#include "framework/Manager.h"
#include "game/items/Reward.h"
#include "game/shop/OfferItemInfo.h"
#include "sdk/shop/orders/PurchaseResult.h"
#include "server/states/IStateKeeper.h"

namespace ZandorraSDK {
class BattlePassService;
class ChainOfferService;
class IapService;
class ITimer;
class OfferProgressChainService;
class OfferService;
class StoreService;
class TriggerOfferService;
}

namespace Game {

class GameItemsManager;
class GameNotifyManager;
class AdsManager;
class OfferFamilies;
class OfflineGrants;
class ProfileServer;
class ZandorraSegmentationManager;
struct EndlessOfferInfo;

// The game's way to the shop. A purchase goes through several hands: the kit orders it and has it paid, the
// profile service grants it, and whoever shows it to the player takes it:
//
//     for (const OfferItemInfo& offer : _iap->GetOffers(OfferPlacement::Shop))
//         Show(offer);
//     ...
//     _iap->Buy(offer, MakePayload(offer, from, _data->OpenId));
//     _iap->PURCHASED.Add(this, [this](const PurchaseDto& purchase, const IapPayload& payload) {
//         if (payload.OpenId == _data->OpenId)
//             _view->rewards->SetItems(_iap->CompletePurchase(purchase));
//     });
//
// What is free and taken by nobody is credited without a word. What was paid waits, if need be until the next
// start.
class ZandorraIapManager : public Manager, public IStateKeeper<List<Profile::PurchaseDto>> {
public:
    using KnownAs = Interfaces<IStateKeeper<List<Profile::PurchaseDto>>>;

    Event<const Offer&, const IapPayload&> BUY;                      // a purchase begins
    Event<const PurchaseResult&> COMPLETED;                          // the kit has answered
    Event<> TIMEOUT;                                                 // it is neither refused nor granted yet
    Event<const Profile::PurchaseDto&, const IapPayload&> PURCHASED; // it is granted
    Event<const Profile::PurchaseDto&, const IapPayload&> PURCHASED_SIGNED; // the same, for an advertisement
    Event<const Profile::PurchaseDto&, const IapPayload&> PURCHASE_TOOK; // and the service knows it as taken

    // The player sees these.
    Event<std::string_view, const std::vector<OfferItemInfo>&> OFFERS_SHOWED; // the placement first

    // What the player can have in this place, and what has come to him at its moment. Offers may be meant for
    // a situation that only the caller knows.
    std::vector<OfferItemInfo> GetOffers(
        std::string_view placement, const Map<String, FieldValue>& situation = {}) const;

    // None if he can't have it now, unless that doesn't matter.
    std::optional<OfferItemInfo> GetOffer(const String& key, bool ignoreAvailability = false) const;

    // None for one with an item that this version doesn't know: nobody should pay for what isn't shown.
    std::optional<OfferItemInfo> GetInfo(const Offer& offer) const;
    bool KnowsAll(const List<Entity>& entities) const;
    ItemDefinitionList ConvertToItems(const List<Entity>& entities) const; // those that it knows

    // What the player can choose from, if an offer leaves that to him: its variants for "offer_index" 1, 2
    // and so on.
    std::vector<OfferItemInfo> GetChoices(const Offer& offer, int64_t most) const;

    // A moment of the game has come that may bring offers with it, of whatever kind.
    void GenerateTriggerOffers(std::string_view placement);

    Task<PurchaseResult> Buy(Offer offer, IapPayload payload, AdsPayload placement = {});
    Task<PurchaseResult> BuyChainOffer(EndlessOfferInfo chain, IapPayload payload); // the next one
    Task<> NextChainOffer(const EndlessOfferInfo& chain); // after an advertisement, once it was seen
    Task<PurchaseResult> BuyBattlePass(String key, Offer offer, IapPayload payload);

    // For who has watched an advertisement: the token that came with his order is worth what he had ordered.
    Rewards CompleteSignedPurchase(const PurchaseResult& order, IapPayload payload);

    // From now on its items are the player's. Once for each order; the next time there are none.
    Rewards CompletePurchase(const Profile::PurchaseDto& purchase);

    // What an offer logic pays for a claim that was made with this `OpenId`. If it takes too long there is
    // nothing, and it comes by itself some time.
    Task<Rewards> ReceivePrize(std::string openId);

    const List<Profile::PurchaseDto>& GetPurchases() const { return _purchases; } // that nobody has taken

    void SetState(List<Profile::PurchaseDto> purchases) override; // all that were granted and not taken
    void ProcessPurchase(const Profile::PurchaseDto& purchase);   // has just been granted

    static IapPayload GetPayload(const Profile::PurchaseDto& purchase);

protected:
    void Initialize() override;

private:
    bool CanBuyOffer(const Offer& offer) const;
    Task<PurchaseResult> Follow(Offer offer, Task<PurchaseResult> purchase);
    bool Keep(const Profile::PurchaseDto& purchase);
    Task<> Tell(Task<bool> taking, Profile::PurchaseDto purchase, IapPayload payload);
    Task<> Check(Profile::PurchaseDto purchase);
    void Announce(const Profile::PurchaseDto& purchase);
    void OnSecond();

    List<Profile::PurchaseDto> _purchases;
    List<String> _completed;       // orders, since the start
    std::optional<int32_t> _ticks; // that the player waits for what he has paid

    Inject<GameItemsManager> _items{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<BattlePassService> _passes{this};
    Inject<ChainOfferService> _chains{this};
    Inject<AdsManager> _ads{this};
    Inject<IapService> _shop{this};
    Inject<OwedItems> _owed{this};
    Inject<ITimer> _timer{this};
    Inject<OfferFamilies> _families{this};
    Inject<OfferProgressChainService> _progressChains{this};
    Inject<OfferService> _offers{this};
    Inject<OfflineGrants> _offline{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<StoreService> _store{this};
    Inject<TriggerOfferService> _triggered{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
};

}
