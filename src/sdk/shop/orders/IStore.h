#pragma once

#include "base/Event.h"
#include "base/Task.h"
#include "engine/services/Store.h"
#include "sdk/shop/offers/OfferRecords.h"

namespace ZandorraSDK {

ENUM(InitStoreFailedType, (Unknown, -1), (PurchasingUnavailable), (NoProductsAvailable), (AppNotKnown),
    (AccountDisconnected, 100), (NoProducts), (NoOffers));

struct StoreInitResult {
    bool result = false;
    InitStoreFailedType failedType = InitStoreFailedType::Unknown;
    std::string failReason;
};

struct LocalPrice {
    std::string amount = "0"; // a decimal number
    std::string currency;
    std::string text; // as the store writes it, such as "$4.90"; empty: it doesn't tell
};

struct ProductMeta {
    bool isAvailable = true;
    std::string title, description;
    std::optional<LocalPrice> price; // none: the store doesn't tell
};

struct PurchaseIntent {
    String productKey;
    String orderId; // comes back with the payment
    String pageUrl; // where it is paid, for stores that have a page
};

// The result of a payment.
struct StorePurchaseResult {
    String productKey;
    String orderId; // empty: the store has forgotten for which order it was
    Secret receipt;
    String localCurrencyCode;
    std::optional<float> localPrice;
    String rejectReason; // none: it is paid
};

// The store in which the player pays.
class IStore {
public:
    virtual ~IStore() = default;

    // Raised for payments of an earlier run of the game, too, until they are confirmed.
    Event<const StorePurchaseResult&> PURCHASE_FINISHED;
    // It is paid, but the player still looks at the store's page. Only for stores that forget payments.
    Event<const StorePurchaseResult&> RECEIPT_TAKEN;
    // A payment waits for somebody's leave. All else of it comes later.
    Event<const StorePurchaseResult&> DEFERRED_PURCHASE;

    virtual Task<StoreInitResult> Init(std::vector<ProductKey> products) = 0;
    virtual bool IsInitialized() const = 0;
    virtual std::optional<ProductMeta> GetProduct(
        const String& productKey) const = 0; // none: it is not known

    virtual void InitiatePurchase(const PurchaseIntent& intent) = 0;
    virtual void ConfirmPendingPurchase(const String& productKey) = 0;

    // Lets the store report earlier payments again; false: it can't.
    virtual Task<bool> RestoreTransactions() = 0;
};

}
