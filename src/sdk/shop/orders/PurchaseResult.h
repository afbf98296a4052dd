#pragma once

#include "engine/services/Store.h"
#include "sdk/shop/history/IapHistoryOrder.h"

namespace ZandorraSDK {

ENUM(PurchaseStatus, (Success), (OfferIsNull), (NotInitializedError),
    (ProductNotFound),                // by the store
    (ProductNotAvailableForPurchase), // it doesn't sell it now
    (GetOrderIdError),                // the server refuses
    (NoConnectionError),
    (DuplicateProductError), // the last purchase of the product is not over yet
    (StoreError),            // the payment has failed
    (ValidationFailed),      // the server doesn't accept it
    (Pending),               // it is not over yet
    (OrderNotFound),         // there is none to try again
    (DuplicateTransactionId), (PurchaseCancelled), (PurchaseRefunded), (UserChanged));

struct PriceData {
    float usdProduct = 0;
    std::optional<float> usdConverted; // what was really paid
    String localCurrency;
    std::optional<float> priceInLocalCurrency;
};

// How a purchase has ended.
struct PurchaseResult {
    PurchaseStatus status = PurchaseStatus::Success;
    String productKey; // the store's name of the product
    String orderId;
    String transactionId;
    List<Entity> entities; // what the player gets
    bool isTest = false;
    bool isRepeated = false; // it was granted before
    PriceData priceData;
    Secret jsonWebToken; // proves the grant to other services
    std::optional<PaymentFailure> storeFailureReason;

    static PurchaseResult Of(const IapHistoryOrder& order)
    {
        return {.productKey = order.productKey,
            .orderId = order.orderId,
            .transactionId = order.transactionId,
            .entities = order.entities,
            .isTest = order.isTestTransaction,
            .priceData = {
                order.usdProduct, order.usdConverted, order.localCurrency, order.priceInLocalCurrency}};
    }
};

}
