#pragma once

#include "base/Record.h"
#include "base/Ref.h"

#include <map>

namespace Engine {

ENUM(ProductType, (Consumable), (NonConsumable), (Subscription));
ENUM(StoreFailure, (PurchasingUnavailable), (NoProductsAvailable), (AppNotKnown),
    (AccountDisconnected, 100)); // nobody is signed in to the store on this device
ENUM(PaymentFailure, (PurchasingUnavailable), (ExistingPurchasePending), (ProductUnavailable), (SignatureInvalid),
    (UserCancelled), (PaymentDeclined), (DuplicateTransaction), (Unknown));

struct StoreProduct {
    std::string id;
    ProductType type = ProductType::Consumable;
    std::string title;
    std::string description;
    std::string price = "0.99"; // a decimal number
    std::string priceText = "$0.99";
    std::string currency = "USD";
    bool isAvailable = true;
    std::string receipt; // of the payment that is being reported
    std::string payload; // and what was sent along with it
};

// What the stand-in's receipts say, as JSON. Only test servers take them.
RECORD(TestReceipt, Record, (String) Store, (String) Product, (String) Number);
inline constexpr const char* testStore = "Test";

enum class PaymentState { Pending, Complete };

class StoreListener {
public:
    virtual ~StoreListener() = default;

    virtual void OnStoreReady() = 0;
    virtual void OnStoreFailed(StoreFailure reason, const std::string& message) = 0;

    // A payment that is left pending is reported again after every start, until it is confirmed.
    virtual PaymentState OnPaid(const StoreProduct& product) = 0;
    virtual void OnPaymentFailed(
        const StoreProduct& product, PaymentFailure reason, const std::string& message) = 0;
    virtual void OnPaymentDeferred(const StoreProduct& product) = 0;
};

// The phone's shop for real money. The stand-in takes no money and sells everything, but asks the player
// first. Scripted by "store.initialize" and "store.buy", whose failures carry the reason as code, and
// "store.restore"; a scripted purchase asks nobody.
namespace Store {

// The listener hears of the result, and then of all payments that were never confirmed.
void Initialize(const std::map<std::string, ProductType>& products, Ref<StoreListener> listener);

// None before the store is ready, and for unknown ids.
const StoreProduct* Find(const std::string& id);

// The payload comes back with whatever the store says about the payment.
void Buy(const std::string& id, const std::string& payload);
void Confirm(const std::string& id);
void Restore(std::function<void(bool isSuccess)> callback);

// How the stand-in offers a product from the next `Initialize` on.
void Offer(StoreProduct product);

// What the stand-in sells under this id from now on. Phones know it from the store's own list.
void Describe(const std::string& id, const std::string& goods);

// For tests: a payment that somebody else, such as a parent, has yet to allow, and one that was allowed.
void Defer(const std::string& id, const std::string& payload);
void Approve(const std::string& id, const std::string& payload);

void Reset();

}

}
