#pragma once

#include "sdk/shop/offers/OfferRecords.h"

namespace ZandorraSDK {

ENUM(PurchaseHistoryStatus, (Initialized), (Pending), (Completed), (Cancelled), (Approved));

// An order as the shop server knows it.
struct IapHistoryOrder : Record {
    String orderId;
    PurchaseHistoryStatus status = PurchaseHistoryStatus::Initialized;
    String productKey; // the store's name of what was paid for; none: it was free
    String productId;  // the catalogue's name of it
    String transactionId;
    String offerKey; // without a variant
    List<Entity> entities;
    bool isTestTransaction = false;
    float usdDeprecated = 0;           // the price as earlier versions knew it
    float usdProduct = 0;              // the product's price
    std::optional<float> usdConverted; // what was really paid
    String localCurrency;
    std::optional<float> priceInLocalCurrency;
    int32_t time = 0; // in Unix seconds
    ProductKeyFlags flags = ProductKeyFlags::None;

    FIELDS(Record, FIELD(orderId, "id"), FIELD(status, "st"), FIELD(productKey, "pk"),
        FIELD(productId, "pkid"), FIELD(transactionId, "tid"), FIELD(offerKey, "off"), FIELD(entities, "ent"),
        FIELD(isTestTransaction, "tes"), FIELD(usdDeprecated, "usd"), FIELD(usdProduct, "uss"),
        FIELD(usdConverted, "usc"), FIELD(localCurrency, "cur"), FIELD(priceInLocalCurrency, "prc"),
        FIELD(time, "at"), FIELD(flags, "flg"))

    bool IsCompletedOrApproved() const
    {
        return status == PurchaseHistoryStatus::Completed || status == PurchaseHistoryStatus::Approved;
    }
};

// What a deposit is worth in dollars: what was really paid, or what the product costs.
using UsdOf = float (*)(const IapHistoryOrder& deposit);
inline float PaidUsd(const IapHistoryOrder& deposit)
{
    return deposit.usdConverted.value_or(deposit.usdProduct);
}
inline float ProductUsd(const IapHistoryOrder& deposit)
{
    return deposit.usdProduct;
}

}
