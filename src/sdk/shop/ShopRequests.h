#pragma once

#include "sdk/settings/PlatformSettings.h"
#include "sdk/shop/history/IapHistoryOrder.h"

namespace ZandorraSDK {

// What the shop server is asked, each with its path and its answer. `IapService::Ask` sends them, and again
// where the answer to one that only reads is lost.

ENUM_OF(uint32_t, OfferFlags, (None), (DisableOffersRevards)); // spelled as the server knows it

struct OfferRequestData : Record {
    using Answer = OfferResponseData; // if its nonce is the same, nothing has changed
    static constexpr std::string_view path = "v1/offers";
    static constexpr int32_t timeout = 30;
    static constexpr bool isRead = true;

    int64_t nonce = 0; // of the catalogue that is there; 0: none
    String appVersion;
    PaymentProvider paymentProvider = PaymentProvider::Unknown;
    OfferFlags flags = OfferFlags::None;

    FIELDS(Record, FIELD(nonce, "n"), FIELD(appVersion, "v"), FIELD(paymentProvider, "p"), FIELD(flags, "f"))
};

// The same catalogue as a database, which lies at an address of its own.
RECORD(OfferDbResponseData, Record, (int64_t) nonce, (String) url);

struct OfferDbRequestData : OfferRequestData {
    using Answer = OfferDbResponseData;
    static constexpr std::string_view path = "v1/bundle";
    FIELDS(OfferRequestData)
};

struct OrderResponseData : Record {
    String orderId;
    List<Entity> entities;
    String url;          // of the page where it is paid, if there is one
    Secret jsonWebToken; // proves the grant to other services

    FIELDS(Record, FIELD(orderId, "id"), FIELD(entities, "ent"), FIELD(url, "url", leftOutWhenNull),
        FIELD(jsonWebToken, "jwt", leftOutWhenNull))
};

struct OrderRequestData : Record {
    using Answer = OrderResponseData;
    static constexpr std::string_view path = "v1/order";

    String offerKey; // with the variant
    Json metaData;   // for whoever gives the player what was bought
    List<int32_t> slots;
    String nonce; // the offer's
    PaymentProvider paymentProvider = PaymentProvider::Unknown;
    String language;
    List<String> logicKeys = List<String>::Empty(); // of what else the purchase counts for

    FIELDS(Record, FIELD(offerKey, "key"), FIELD(metaData, "met", leftOutWhenNull),
        FIELD(slots, "slo", leftOutWhenNull), FIELD(nonce, "non"), FIELD(paymentProvider, "pp"),
        FIELD(language, "loc"), FIELD(logicKeys, "lgc"))
};

struct RejectRequestData : Record {
    using Answer = Json;
    static constexpr std::string_view path = "v1/reject";

    String orderId;
    String reason;

    FIELDS(Record, FIELD(orderId, "id"), FIELD(reason, "rea"))
};

struct TransactionResponseData : Record {
    String orderId;
    String transactionId;
    int64_t userId = 0; // whose order it is
    String offerKey;
    String conditionalKey; // the variant
    List<Entity> entities;
    float usdProduct = 0;
    std::optional<float> usdConverted;
    String localCurrency;
    std::optional<float> priceInLocalCurrency;
    bool isTest = false;
    int32_t time = 0;
    bool isRepeated = false; // it was granted before
    PurchaseHistoryStatus status = PurchaseHistoryStatus::Initialized;
    Secret jsonWebToken;

    FIELDS(Record, FIELD(orderId, "id"), FIELD(transactionId, "tid"), FIELD(userId, "uid"),
        FIELD(offerKey, "key"), FIELD(conditionalKey, "cond"), FIELD(entities, "ent"),
        FIELD(usdProduct, "uss"), FIELD(usdConverted, "usc"), FIELD(localCurrency, "cur"),
        FIELD(priceInLocalCurrency, "prc"), FIELD(isTest, "test"), FIELD(time, "at"),
        FIELD(isRepeated, "rep"), FIELD(status, "st"), FIELD(jsonWebToken, "jwt"))
};

struct TransactionRequestData : Record {
    using Answer = TransactionResponseData;
    static constexpr std::string_view path = "v1/resolve";

    String orderId; // missing for a payment that nobody remembers
    Secret receipt;
    String localCurrency;
    std::optional<float> localPrice;
    PaymentProvider paymentProvider = PaymentProvider::Unknown;

    FIELDS(Record, FIELD(orderId, "id", leftOutWhenNull), FIELD(receipt, "rec"),
        FIELD(localCurrency, "cur", leftOutWhenNull), FIELD(localPrice, "amo", leftOutWhenNull),
        FIELD(paymentProvider, "pp"))
};

struct IapSyncResponseData : Record {
    uint64_t nonce = 0; // if it is the same, nothing has changed
    List<IapHistoryOrder> orders;

    FIELDS(Record, FIELD(nonce, "n"), FIELD(orders, "ord"))
};

struct IapSyncRequestData : Record {
    using Answer = IapSyncResponseData;
    static constexpr std::string_view path = "v1/sync";
    static constexpr bool isRead = true;

    uint64_t nonce = 0; // of the history that is there; 0: none

    FIELDS(Record, FIELD(nonce, "n"))
};

}
