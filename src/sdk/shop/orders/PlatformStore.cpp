/*
 * Links the shop to the engine's store, which answers through the listener methods. Init hands
 * over the products and waits until OnStoreReady or OnStoreFailed comes. A purchase passes the
 * order id to the engine as payload, and OnPaid or OnPaymentFailed gives it back in
 * PURCHASE_FINISHED. A paid product then stays pending until ConfirmPendingPurchase.
 */
#include "sdk/shop/orders/PlatformStore.h"

#include "base/Text.h"
#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

static ProductType TypeOf(const ProductKey& product)
{
    switch (product.ProductType()) {
    case PurchaseType::Consumable:
        return ProductType::Consumable;
    case PurchaseType::Subscription:
        return ProductType::Subscription;
    default:
        return ProductType::NonConsumable;
    }
}

Task<StoreInitResult> PlatformStore::Init(std::vector<ProductKey> products)
{
    std::map<std::string, ProductType> types;
    for (const ProductKey& product : products) {
        // If a key comes twice, the first one decides its type and price.
        if (!types.emplace(product.key, TypeOf(product)).second)
            continue;
        // Two decimals, so 4.9 gives "4.90" and "$4.90".
        std::string price = fmt::format("{:.2f}", product.usdPrice);
        Engine::Store::Offer({.id = product.key, .price = price, .priceText = "$" + price});
    }
    // The entry has to be there before Initialize, so that an answer from within that call finds
    // it. The task is taken first because Answer empties the list.
    _starts.emplace_back();
    auto start = _starts.back().GetTask();
    Engine::Store::Initialize(types, this);
    return start;
}

void PlatformStore::Answer(const StoreInitResult& result)
{
    // A later start that fails doesn't undo an earlier success.
    _isInitialized |= result.result;
    // The list is emptied before anybody is told, so whoever calls Init again on hearing the
    // result gets a new entry and doesn't disturb the loop.
    for (const auto& start : std::exchange(_starts, {}))
        start.Set(result);
}

void PlatformStore::OnStoreReady()
{
    Answer({.result = true});
}

void PlatformStore::OnStoreFailed(StoreFailure reason, const std::string& message)
{
    ZandorraDebug::LogError(
        "IAP", "Failed to initialize store! Failure reason: {} message: {}", NameOf(reason), message);
    // The number is taken over as it is, so both enums must give the same reason the same number.
    Answer({.failedType = InitStoreFailedType(reason), .failReason = message});
}

std::optional<ProductMeta> PlatformStore::GetProduct(const String& productKey) const
{
    const StoreProduct* product = Engine::Store::Find(productKey);
    if (!product)
        return {};
    return ProductMeta{product->isAvailable, product->title, product->description,
        LocalPrice{product->price, product->currency, product->priceText}};
}

void PlatformStore::InitiatePurchase(const PurchaseIntent& intent)
{
    if (Engine::Store::Find(intent.productKey))
        return Engine::Store::Buy(intent.productKey, intent.orderId);
    // The event is raised before this method returns, so the caller must have stored its order by
    // now.
    PURCHASE_FINISHED.Invoke({.productKey = intent.productKey,
        .orderId = intent.orderId,
        .rejectReason = NameOf(PaymentFailure::ProductUnavailable)});
}

void PlatformStore::ConfirmPendingPurchase(const String& productKey)
{
    Engine::Store::Confirm(productKey);
}

Task<bool> PlatformStore::RestoreTransactions()
{
    Completion<bool> answer;
    Engine::Store::Restore([answer](bool isSuccess) { answer.Set(isSuccess); });
    return answer.GetTask();
}

PaymentState PlatformStore::OnPaid(const StoreProduct& product)
{
    PURCHASE_FINISHED.Invoke({.productKey = product.id,
        .orderId = product.payload,
        .receipt = product.receipt,
        .localCurrencyCode = product.currency,
        .localPrice = ParseNumber<float>(product.price)});
    // Pending keeps the payment open while the server is asked about it.
    return PaymentState::Pending;
}

void PlatformStore::OnPaymentFailed(
    const StoreProduct& product, PaymentFailure reason, const std::string& message)
{
    constexpr const char* line = "Purchase failed! Product id: {}. Reason: {}";
    if (reason == PaymentFailure::UserCancelled)
        ZandorraDebug::LogWarning("IAP", line, product.id, message);
    else
        ZandorraDebug::LogError("IAP", line, product.id, message);
    // The reason marks the payment as failed, and StoreService turns its name back into the enum.
    PURCHASE_FINISHED.Invoke(
        {.productKey = product.id, .orderId = product.payload, .rejectReason = NameOf(reason)});
}

void PlatformStore::OnPaymentDeferred(const StoreProduct& product)
{
    DEFERRED_PURCHASE.Invoke({.productKey = product.id, .orderId = product.payload});
}

}
