#pragma once

#include "base/Record.h"

namespace ZandorraSDK {

ENUM(OrderStatus, (Created), // until the store says what has become of the payment
    (ResolvePending),        // paid: the server has to hear of it
    (PurchasePending, 3),    // the server waits for the payment
    (RejectPending)); // not paid: the server has to hear of it

// A purchase that is not over yet, as it outlives the game.
struct StoredOrder : Record {
    OrderStatus status = OrderStatus::Created;
    String orderId; // missing for a payment of which nothing else is known
    String offerKey;
    String rejectReason;
    String productKey; // the store's name of the product
    String productId;  // the catalogue's name of it
    Secret receipt;
    String localCurrency;
    std::optional<float> localPrice;
    List<String> logicKeys;  // of what else the purchase counts for
    bool isDeferred = false; // the payment waits for somebody's leave

    FIELDS(Record, FIELD(status, "s"), FIELD(orderId, "id"), FIELD(offerKey, "off"),
        FIELD(rejectReason, "rea", leftOutWhenNull), FIELD(productKey, "key"), FIELD(productId, "pkid"),
        FIELD(receipt, "rec", leftOutWhenNull), FIELD(localCurrency, "cur", leftOutWhenNull),
        FIELD(localPrice, "amo", leftOutWhenNull), FIELD(logicKeys, "lgc", leftOutWhenNull),
        FIELD(isDeferred, "def", leftOutWhenZero))
};

}
