#pragma once

#include "sdk/account/IAccountOverlay.h"
#include "sdk/shop/ShopRequests.h"
#include "sdk/shop/offers/Offer.h"
#include "sdk/shop/orders/IStore.h"
#include "sdk/shop/orders/PurchaseResult.h"
#include "sdk/shop/orders/StoredOrder.h"
#include "sdk/updates/UpdateManager.h"

namespace ZandorraSDK {

class IAPAnalytics;
class INtpTimer;
class IZandorraIdService;
class IapHistory;
class IapLocalStorage;
class IapService;
class KitFiles;
class Localization;
class OfferService;
class PlatformStore;
class WebViewStore;
class ZandorraSettings;

// Sells offers:
//
//     PurchaseResult result = co_await _store->Buy(offer);
//     if (result.status == PurchaseStatus::Success)
//         Show(result.entities);
//
// The server makes an order, the store takes the money, the server hears of it. What can't be told to the
// server is told again until it answers, also after a restart, so each purchase is granted once or ends with
// its reason.
class StoreService final : public Manager, public IPurchasePlugin {
public:
    // Raised before each order that has to be paid. Whoever hears it adds the keys of what else the purchase
    // counts for.
    Event<const Offer&, List<String>&> ORDERING;
    // The player gets what was bought. The keys are those that `ORDERING` has put into the order.
    Event<const IapHistoryOrder&, const List<String>&> PURCHASED;

    Event<> OPENED; // what has to be paid can be bought from now on

    // Tells how a purchase has ended that was pending, or that was begun before a restart.
    Event<const PurchaseResult&> PURCHASE_RESTORED;
    Event<const String&> DEFERRED_PURCHASE; // the offer's payment waits for somebody's leave

    Task<PurchaseResult> Buy(
        Offer offer, List<int32_t> slots = {}, Json metaData = {}, List<String> logicKeys = {});

    // For a game that gets orders elsewhere, such as from its own server: lets the player pay one.
    Task<PurchaseResult> Buy(String orderId, String productKey);

    // For a game whose player waits for a pending purchase: asks the server once more, and tells how it ends.
    Task<PurchaseResult> Retry(String orderId);
    // Asks the server about all pending purchases now, not only with the next update. Listeners hear how they
    // end.
    void ProceedOrders();

    // For a button with which the player asks for earlier payments; false: the store can't tell them.
    Task<bool> RestoreTransactions();

    // Whether it can be bought now: a success, or what is in the way.
    PurchaseStatus CheckProduct(const String& productKey) const;

    // The price as the store tells it, else in dollars. What is free has no currency.
    LocalPrice GetLocalPrice(const Offer& offer) const;
    LocalPrice GetLocalPrice(const Nested<ProductKey>& product) const;

    bool HasPendingPurchase() const override;
    bool IsPaying(const String& logicKey) const; // for something that counts for this offer logic
    bool IsInitialized() const { return Store().IsInitialized(); }

    void LogProducts() const; // for developers: all that the store sells

    // How often the server is asked again, in seconds. A game may be in a hurry while the player waits.
    void SetUpdateInterval(double seconds);

    // For a game that begins anew: it hears by `PURCHASE_RESTORED` what becomes of the last one's purchases.
    void ForgetBuyers();

    // --- For the shop itself

    void LoadOrders();
    void OnAccountChanged();

    Task<StoreInitResult> Init(); // with the products of the catalogue
    bool NeedsInit() const { return _needsInit; }

    // Ends what the history says has ended.
    void SettleOrders();

protected:
    void Initialize() override;

private:
    struct Order : StoredOrder {
        std::optional<Completion<PurchaseResult>> buyer; // until there is an answer
        bool isBeingPaid = false;                        // the store was asked in this run of the game
        bool isAsking = false;                           // the server was asked and hasn't answered yet

        // The product can't be bought again until it is over.
        bool IsUnderWay() const;
    };
    using OrderRef = std::shared_ptr<Order>;

    void StartUpdates();
    IStore& Store() const;
    PurchaseResult Refuse(PurchaseStatus status, const String& productKey = {}) const;
    Task<PurchaseResult> Pay(StoredOrder stored, String pageUrl);

    OrderRef FindOrder(const StorePurchaseResult& payment) const;
    bool IsUnderWay(const String& productKey) const;
    void TakeReceipt(const OrderRef& order, const StorePurchaseResult& payment);
    void OnReceiptTaken(const StorePurchaseResult& payment);
    void OnPurchaseFinished(const StorePurchaseResult& payment);
    void OnPaymentFailed(const OrderRef& order, const StorePurchaseResult& payment);
    void OnPurchaseDeferred(const StorePurchaseResult& payment);

    Task<> Resolve(OrderRef order);
    void Deliver(const OrderRef& order, const TransactionResponseData& data);
    Task<> Reject(OrderRef order);

    PurchaseResult Grant(IapHistoryOrder order, const List<String>& logicKeys);
    void Finish(const OrderRef& order, const PurchaseResult& result);
    void Answer(Order& order, const PurchaseResult& result);
    void AnswerPending(Order& order);
    void Forget(const OrderRef& order);
    void Save();

    Inject<ZandorraSettings> _settings{this};
    Inject<KitFiles> _files{this};
    Inject<INtpTimer> _time{this};
    Inject<IZandorraIdService> _account{this};
    Inject<Localization> _texts{this};
    Inject<UpdateManager> _updates{this};
    Inject<IapService> _iap{this};
    Inject<IapLocalStorage> _storage{this};
    Inject<IapHistory> _history{this};
    Inject<OfferService> _offers{this};
    Inject<IAPAnalytics> _analytics{this};
    Inject<PlatformStore> _platformStore{this};
    Inject<WebViewStore> _webStore{this};

    std::vector<OrderRef> _orders;
    std::optional<UpdateTaskToken> _updater;
    double _updateInterval = 60; // in seconds
    bool _needsInit = true;
};

}
