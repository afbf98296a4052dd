#pragma once

#include "clients/profile/NotifyMessages.h"
#include "framework/Manager.h"
#include "game/items/Reward.h"
#include "game/shop/OfferItemInfo.h"
#include "sdk/shop/orders/PurchaseResult.h"
#include "server/states/IStateKeeper.h"

#include <set>

namespace ZandorraSDK {
class BattlePassService;
class ChainOfferService;
class IapHistory;
class INtpTimer;
class OfferProgressChainService;
class PlayerPrefsFile;
class StoreService;
}

namespace Game {

class GameItemsManager;
class GameNotifyManager;
class GamePlayManager;
class OfflineGrants;
class OwedItems;
class ProfileServer;
struct EndlessOfferInfo;

// Buys what the shop offers, and hands over what was granted. A purchase goes through several hands: the kit
// orders it and has it paid, the profile service grants it, and whoever shows it to the player takes it:
//
//     _iap->Buy(offer, MakePayload(offer, from, _data->OpenId));
//     _iap->PURCHASED.Add(this, [this](const PurchaseDto& purchase, const IapPayload& payload) {
//         if (payload.OpenId == _data->OpenId)
//             _view->rewards->SetItems(_iap->CompletePurchase(purchase));
//     });
//
// Something free that no handler takes is credited without a window. Something paid waits until it is taken,
// if need be after the next start.
class ZandorraIapManager : public Manager, public IStateKeeper<List<Profile::PurchaseDto>> {
public:
    using KnownAs = Interfaces<IStateKeeper<List<Profile::PurchaseDto>>>;

    Event<const Offer&, const IapPayload&> BUY; // a purchase begins
    Event<const PurchaseResult&> COMPLETED;     // the kit has answered
    Event<> TIMEOUT;                            // the purchase is neither refused nor granted yet
    Event<> UNCONFIRMED;                        // money was taken, but the shop refuses its receipt
    Event<const Profile::PurchaseDto&, const IapPayload&> PURCHASED;        // it is granted
    Event<const Profile::PurchaseDto&, const IapPayload&> PURCHASED_SIGNED; // the same, for an advertisement
    // The service has confirmed that it was taken.
    Event<const Profile::PurchaseDto&, const IapPayload&> PURCHASE_TOOK;

    bool IsTimeoutDisabled = false; // as long as a caller sets it, TIMEOUT has to wait

    Task<PurchaseResult> Buy(Offer offer, IapPayload payload, AdsPayload placement = {});
    // Buys the next offer of the chain.
    Task<PurchaseResult> BuyChainOffer(EndlessOfferInfo chain, IapPayload payload);
    // Moves the chain on when the player has seen an advertisement.
    Task<> NextChainOffer(const EndlessOfferInfo& chain);
    Task<PurchaseResult> BuyBattlePass(String key, Offer offer, IapPayload payload);

    // For an order that is paid by watching an advertisement. Nobody else hears that it is granted meanwhile;
    // an empty id ends that.
    void HoldBack(String orderId) { _heldBack = std::move(orderId); }
    // Hands over what was granted for it, or what its signed token can be exchanged for. None: the player
    // gets nothing.
    std::optional<Rewards> CompleteWatched(const PurchaseResult& order, IapPayload payload, bool canClaim);

    // Returns what was bought, which is owed to the player from now on. The second call for an order returns
    // nothing.
    Rewards CompletePurchase(const Profile::PurchaseDto& purchase);
    // The same for a player who has got it already. Answers whether it was there.
    bool Take(const Profile::PurchaseDto& purchase);

    // Asks the profile service for purchases of which no message has come. False: it doesn't answer.
    Task<bool> FetchNewPurchases();

    // The player hasn't heard of an unconfirmed payment yet. It is remembered until then.
    bool IsPaymentUnconfirmed() const;
    void ForgetUnconfirmedPayment();

    bool IsGranted(const String& orderId) const;
    bool HasArrived(const String& transactionId) const { return _arrived.contains(transactionId); }

    // Granted, but not taken yet. Missing until the profile service has told them.
    const List<Profile::PurchaseDto>& GetPurchases() const { return _purchases; }

    void SetState(List<Profile::PurchaseDto> purchases) override; // all that were granted and not taken
    void ProcessPurchase(const Profile::PurchaseDto& purchase);   // one that has just been granted

    static IapPayload GetPayload(const Profile::PurchaseDto& purchase);

protected:
    void Initialize() override;

private:
    Task<PurchaseResult> Follow(Offer offer, IapPayload payload, Task<PurchaseResult> purchase);
    void OnRestored(const PurchaseResult& result);
    void CheckPayment(const PurchaseResult& result);
    Routine AwaitGrant(String orderId, bool isPlayerWaiting);
    bool Keep(Profile::PurchaseDto purchase);
    Task<> TellWhenTaken(Task<bool> taking, Profile::PurchaseDto purchase, IapPayload payload);
    Task<> FetchAndAnnounce(String orderId);
    void Announce(String orderId);
    void NoteInHistory(const String& orderId, const IapPayload& payload);
    Routine Credit(Profile::PurchaseDto purchase);

    List<Profile::PurchaseDto> _purchases;
    // What messages have told, by order: the service's list may lack the payload, or the whole purchase.
    Map<String, Profile::OfferPurchasedNotifyMessage> _told;
    String _heldBack;
    List<String> _announced, _completed; // orders since the start
    std::set<String> _arrived;           // the transactions of those that were announced

    Inject<GameItemsManager> _items{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<GamePlayManager> _play{this};
    Inject<BattlePassService> _passes{this};
    Inject<ChainOfferService> _chains{this};
    Inject<IapHistory> _history{this};
    Inject<INtpTimer> _clock{this};
    Inject<OwedItems> _owed{this};
    Inject<OfferProgressChainService> _progressChains{this};
    Inject<OfflineGrants> _offline{this};
    Inject<PlayerPrefsFile> _prefs{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<StoreService> _store{this};
};

}
