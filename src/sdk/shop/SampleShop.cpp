#include "sdk/shop/SampleShop.h"

#include "base/SecureRandom.h"
#include "engine/assets/ContentFolder.h"
#include "engine/platform/Files.h"
#include "sdk/requests/ServerResponse.h"
#include "sdk/shop/offers/OfferState.h"

namespace ZandorraSDK {

static constexpr int32_t refused = 1;
static constexpr int32_t duplicateTransaction = 24;

void SampleShop::Restock(OfferResponseData catalogue)
{
    _data = std::move(catalogue);
    _catalogue = OfferCatalogue(_data);
}

OfferResponseData SampleShop::ReadCatalogue()
{
    std::string text = Files::Read(ContentFolder() + "/sdk/shop.json");
    auto catalogue = FromJson<OfferResponseData>(text);
    catalogue.nonce = int64_t(std::hash<std::string>()(text) >> 1);
    return catalogue;
}

OfferResponseData SampleShop::Answer(int64_t, const OfferRequestData& request) const
{
    return request.nonce == _data.nonce ? OfferResponseData{.nonce = _data.nonce} : _data;
}

OfferDbResponseData SampleShop::Answer(int64_t, const OfferDbRequestData&) const
{
    return {.nonce = _data.nonce, .url = DatabaseUrl};
}

IapSyncResponseData SampleShop::Answer(int64_t userId, const IapSyncRequestData& request) const
{
    IapSyncResponseData answer{.nonce = Data.Changes};
    for (const SampleOrder& order : Data.Orders) {
        if (order.userId == userId && request.nonce != answer.nonce)
            answer.orders.push_back(order);
    }
    return answer;
}

OrderResponseData SampleShop::Answer(int64_t userId, const OrderRequestData& request)
{
    Offer offer = _catalogue.Find(request.offerKey);
    if (!offer || offer.ExtKey() != request.offerKey)
        throw ErrorData{.Code = refused, .Message = "There is no such offer"};
    const List<IapHistoryOrder> orders = Answer(userId, IapSyncRequestData{.nonce = ~0ull}).orders;
    OfferState state(offer, PurchaseTimes(orders, offer.Key()), Now());
    if (!state.isCountless && state.countLeft == 0)
        throw ErrorData{.Code = refused, .Message = "The player can't have more of it now"};

    SampleOrder order;
    order.orderId = NewGuid();
    order.offerKey = offer.Key();
    order.suffix = offer.CurrentEntitySet().suffix;
    order.entities = offer.CurrentEntitySet().entities;
    order.userId = userId;
    order.metaData = request.metaData;
    if (!offer.IsFree()) {
        const ProductKey& product = *offer.CurrentEntitySet().productKey;
        order.productKey = product.key;
        order.productId = product.id;
        order.usdProduct = product.usdPrice;
    } else {
        Complete(order);
    }
    Data.Orders.push_back(order);
    ++Data.Changes;
    if (offer.IsFree())
        GRANTED.Invoke(order);
    return {.orderId = order.orderId, .entities = order.entities};
}

SampleOrder* SampleShop::FindOrder(const String& orderId)
{
    auto order = std::ranges::find(Data.Orders, orderId, &SampleOrder::orderId);
    return order == Data.Orders.end() ? nullptr : &*order;
}

// A payment that the game no longer knows belongs to the player's last order of the product.
SampleOrder& SampleShop::FindPaidOrder(int64_t userId, const String& orderId, const TestReceipt& receipt)
{
    auto paid = std::ranges::find(Data.Orders, receipt.Number, &SampleOrder::transactionId);
    SampleOrder* known = paid == Data.Orders.end() ? nullptr : &*paid;
    SampleOrder* order = orderId.IsNull() ? known : FindOrder(orderId);
    for (SampleOrder& open : Data.Orders) {
        if (orderId.IsNull() && !known && open.userId == userId && open.productKey == receipt.Product &&
            !open.IsCompletedOrApproved())
            order = &open;
    }
    if (!order || order->productKey != receipt.Product)
        throw ErrorData{.Code = refused, .Message = "The receipt is not for this order"};
    if (order != known && (known || order->IsCompletedOrApproved()))
        throw ErrorData{.Code = duplicateTransaction, .Message = "The receipt or the order has been used"};
    return *order;
}

static TestReceipt ReadReceipt(const String& text)
{
    try {
        auto receipt = FromJson<TestReceipt>(text);
        if (receipt.Store == testStore && !receipt.Number.empty())
            return receipt;
    } catch (const JsonError&) {
    }
    throw ErrorData{.Code = refused, .Message = "Only receipts of the test store are taken"};
}

TransactionResponseData SampleShop::Answer(int64_t userId, const TransactionRequestData& request)
{
    TestReceipt receipt = ReadReceipt(request.receipt);
    SampleOrder& found = FindPaidOrder(userId, request.orderId, receipt);
    bool isRepeated = found.IsCompletedOrApproved();
    if (!isRepeated) {
        found.transactionId = receipt.Number;
        found.isTestTransaction = true;
        found.localCurrency = request.localCurrency;
        found.priceInLocalCurrency = request.localPrice;
        Complete(found);
    }
    SampleOrder order = found; // who hears of it may order more
    if (!isRepeated)
        GRANTED.Invoke(order);
    return {.orderId = order.orderId,
        .transactionId = order.transactionId,
        .userId = order.userId,
        .offerKey = order.offerKey,
        .conditionalKey = order.suffix,
        .entities = order.entities,
        .usdProduct = order.usdProduct,
        .localCurrency = order.localCurrency,
        .priceInLocalCurrency = order.priceInLocalCurrency,
        .isTest = true,
        .time = order.time,
        .isRepeated = isRepeated,
        .status = order.status};
}

void SampleShop::Complete(SampleOrder& order)
{
    order.status = PurchaseHistoryStatus::Completed;
    order.time = int32_t(Now().ToUnixSeconds());
    ++Data.Changes;
}

Json SampleShop::Answer(int64_t, const RejectRequestData& request)
{
    SampleOrder* order = FindOrder(request.orderId);
    if (!order || order->IsCompletedOrApproved())
        throw ErrorData{.Code = refused, .Message = "There is no such order to be rejected"};
    order->status = PurchaseHistoryStatus::Cancelled;
    ++Data.Changes;
    return {};
}

}
