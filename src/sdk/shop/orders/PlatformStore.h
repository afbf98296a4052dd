/*
 * Declares an object with two sides: the shop calls it as an IStore, and the engine tells it what
 * happens as its StoreListener.
 */
#pragma once

#include "framework/Manager.h"
#include "sdk/shop/orders/IStore.h"

namespace ZandorraSDK {

// The store of the phone's maker. It remembers a payment until it is confirmed.
class PlatformStore final : public Manager, public IStore, public StoreListener {
public:
    Task<StoreInitResult> Init(std::vector<ProductKey> products) override;
    bool IsInitialized() const override { return _isInitialized; }
    std::optional<ProductMeta> GetProduct(const String& productKey) const override;

    void InitiatePurchase(const PurchaseIntent& intent) override;
    void ConfirmPendingPurchase(const String& productKey) override;
    Task<bool> RestoreTransactions() override;

    void OnStoreReady() override;
    void OnStoreFailed(StoreFailure reason, const std::string& message) override;
    // Doesn't confirm the payment itself; that is left to ConfirmPendingPurchase.
    PaymentState OnPaid(const StoreProduct& product) override;
    void OnPaymentFailed(
        const StoreProduct& product, PaymentFailure reason, const std::string& message) override;
    void OnPaymentDeferred(const StoreProduct& product) override;

private:
    // Gives one result to all starts that wait.
    void Answer(const StoreInitResult& result);

    // Init may be called again before the first answer, so each call has its own entry.
    std::vector<Completion<StoreInitResult>> _starts; // that nothing was heard of yet
    bool _isInitialized = false;
};

}
