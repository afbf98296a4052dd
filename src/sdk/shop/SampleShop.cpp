/*
 * Plays the shop's server inside the program. The path of a request picks a typed `Answer`, whose
 * result goes back as text; paths about offer logics lead to `_logics`. Orders lie in `OrderRefs`
 * as constant objects that are replaced as a whole, and `Data.Changes` rises whenever one is
 * stored or altered here, which tells a game that its history is out of date. A free order is
 * granted at once, while a paid one waits for its receipt. Nothing can be ordered before `Restock`
 * has set a catalogue.
 */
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
    // `_data` is what the game gets as an answer, `_catalogue` is for finding offers. The
    // parameter has been moved from, so the next line has to read `_data`.
    _data = std::move(catalogue);
    _catalogue = OfferCatalogue(_data);
}

// States name the version of the logic under which they began.
static Json WithHash(const Json& record)
{
    auto logic = record.As<CustomLogicData>();
    auto data = logic.data.As<Map<String, Json>>();
    // The hash is that of the text before this field is added. So it depends on the logic's own
    // data only, and an edited logic gets another one.
    data["hash"] = Json::Of(String(fmt::to_string(std::hash<std::string_view>()(logic.data.Text()))));
    logic.data = Json::Of(data);
    return Json::Of(logic);
}

OfferResponseData SampleShop::ReadCatalogue()
{
    std::string text = Files::Read(ContentFolder() + "/sdk/shop.json");
    auto catalogue = FromJson<OfferResponseData>(text);
    // The shift clears the highest bit, so the nonce can't become negative: a hash with all 64
    // bits set gives the largest `int64_t`. The same text gives the same nonce, and then the
    // catalogue isn't sent again.
    catalogue.nonce = int64_t(std::hash<std::string>()(text) >> 1);
    std::ranges::transform(catalogue.customLogicDatas, catalogue.customLogicDatas.begin(), WithHash);
    return catalogue;
}

template <class Request> std::string SampleShop::Serve(int64_t userId, std::string_view body)
{
    return ToJson(Answer(userId, FromJson<Request>(body)));
}

std::string SampleShop::Answer(int64_t userId, std::string_view path, std::string_view body)
{
    using Method = std::string (SampleShop::*)(int64_t userId, std::string_view body);
    // A new kind of request needs a line here and an `Answer` for its type, which `Serve` finds by
    // overloading.
    static const std::map<std::string_view, Method> methods{
        {OfferRequestData::path, &SampleShop::Serve<OfferRequestData>},
        {OfferDbRequestData::path, &SampleShop::Serve<OfferDbRequestData>},
        {OrderRequestData::path, &SampleShop::Serve<OrderRequestData>},
        {RejectRequestData::path, &SampleShop::Serve<RejectRequestData>},
        {TransactionRequestData::path, &SampleShop::Serve<TransactionRequestData>},
        {IapSyncRequestData::path, &SampleShop::Serve<IapSyncRequestData>},
    };
    if (auto method = methods.find(path); method != methods.end())
        return (this->*method->second)(userId, body);
    if (path == logicStatePath)
        return ToJson(_logics.Answer(userId, FromJson<Map<String, int64_t>>(body)));
    if (path == LogicActionRequestData::path)
        return ToJson(_logics.Answer(userId, FromJson<LogicActionRequestData>(body)));
    if (path == CheatResetLogicRequestData::path) {
        _logics.Forget(userId, FromJson<CheatResetLogicRequestData>(body));
        return "{}";
    }
    if (path == CheatOfferTaskRewardsRequestData::path) {
        _logics.PayTask(userId, FromJson<CheatOfferTaskRewardsRequestData>(body));
        return "{}";
    }
    // Whatever has matched nothing above is taken for the path of a snapshot, so a new path has to
    // be handled before this line.
    return ToJson(_logics.FindSnapshot(path));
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
    // The number of changes is the nonce. A game that knows 5 gets no orders while it is 5; at 6
    // it gets all of the player's, not just the new one. The count is shared by all players, so
    // another's purchase has the same effect.
    IapSyncResponseData answer{.nonce = Data.Changes};
    if (request.nonce == answer.nonce)
        return answer;
    for (const OrderRef& order : OrderRefs) {
        if (!order->offerKey.empty() && order->userId == userId) // else it is a prize
            answer.orders.push_back(*order);
    }
    return answer;
}

List<SampleOrder> SampleShop::Orders() const
{
    List<SampleOrder> orders;
    for (const OrderRef& order : OrderRefs)
        orders.push_back(*order);
    return orders;
}

void SampleShop::Put(SampleOrder order)
{
    // The search has to be over before the order is moved from below, since it compares with its
    // id. It starts at the end, where the newest orders are.
    auto old = std::find_if(OrderRefs.rbegin(), OrderRefs.rend(),
        [&](const OrderRef& known) { return known->orderId == order.orderId; });
    auto added = std::make_shared<const SampleOrder>(std::move(order));
    if (old == OrderRefs.rend())
        OrderRefs.push_back(std::move(added));
    else
        *old = std::move(added);
}

// Makes an order for an offer, or for none.
static SampleOrder OrderOf(int64_t userId, const Offer& offer, const Json& metaData)
{
    SampleOrder order;
    order.orderId = NewGuid();
    order.offerKey = offer.Key();
    order.suffix = offer.CurrentEntitySet().suffix;
    order.entities = offer.CurrentEntitySet().entities;
    order.userId = userId;
    order.metaData = metaData;
    return order;
}

// Only that of an advertisement can be exchanged for what was ordered.
static Secret TokenOf(const SampleOrder& order)
{
    return Secret(order.token.empty() ? order.orderId : order.token);
}

OrderResponseData SampleShop::Answer(int64_t userId, const OrderRequestData& request)
{
    Offer offer = _catalogue.Find(request.offerKey);
    // `Find` may return an offer whose full key is not the one asked for. Then the order is
    // refused, so the player doesn't get something else than was chosen.
    if (!offer || offer.ExtKey() != request.offerKey)
        throw ErrorData{.Code = refused, .Message = "There is no such offer"};
    std::vector<int64_t> purchases;
    // Only completed or approved orders use up the offer's limit. One that still waits for its
    // payment does not.
    for (const OrderRef& order : OrderRefs) {
        if (order->userId == userId && order->offerKey == offer.Key() && order->IsCompletedOrApproved())
            purchases.push_back(order->time);
    }
    OfferState state(offer, purchases, Now());
    if (!state.isCountless && state.countLeft == 0)
        throw ErrorData{.Code = refused, .Message = "The player can't have more of it now"};

    SampleOrder order = OrderOf(userId, offer, request.metaData);
    order.logicKeys = request.logicKeys;
    if (!offer.IsFree()) {
        const ProductKey& product = *offer.CurrentEntitySet().productKey;
        order.productKey = product.key;
        order.productId = product.id;
        order.usdProduct = product.usdPrice;
    }
    // Comes before anything is stored, so if this throws, no order is left behind.
    _logics.CheckOrder(order, offer);
    if (offer.IsAd()) {
        // The token has to be set before `Complete`, which tells the logics only of orders without
        // one. `GRANTED` isn't invoked here either: the order is stored as completed, and the game
        // gets the token for it.
        order.token = NewGuid();
        Complete(order);
    } else if (offer.IsFree()) {
        Grant(order);
    } else {
        Put(order);
        ++Data.Changes;
    }
    return {.orderId = order.orderId, .entities = order.entities, .jsonWebToken = TokenOf(order)};
}

void SampleShop::Grant(SampleOrder& order)
{
    // The order is stored with its status and time before anybody hears of it, so a listener finds
    // it in `OrderRefs`.
    Complete(order);
    GRANTED.Invoke(order);
}

void SampleShop::Pay(
    int64_t userId, const String& offerKey, const List<Entity>& entities, const Json& metaData)
{
    // No limit is checked here. The given entities are added to those of the offer. Without an
    // offer the key stays empty, and so the answer to a sync leaves the order out.
    SampleOrder order = OrderOf(userId, _catalogue.Find(offerKey), metaData);
    order.entities.Append(entities);
    Grant(order);
}

void SampleShop::Report(int64_t userId, int32_t action, int32_t count)
{
    // `IapService` writes the sample shop's files when it hears this event. Progress that brings
    // none is written with the next event or answer.
    for (const OfferProgressNotifyEvent& event : _logics.Report(userId, action, count))
        PROGRESSED.Invoke(userId, event);
}

SampleShop::OrderRef SampleShop::FindLast(const std::function<bool(const SampleOrder& order)>& matches) const
{
    auto found = std::find_if(
        OrderRefs.rbegin(), OrderRefs.rend(), [&](const OrderRef& order) { return matches(*order); });
    return found == OrderRefs.rend() ? nullptr : *found;
}

// A payment of which the game has lost the order belongs to the player's last one for that product.
SampleOrder SampleShop::FindPaidOrder(int64_t userId, const String& orderId, const TestReceipt& receipt) const
{
    // `known` is the order that this receipt has already paid for, if there is one. An order id
    // from the game goes first, then `known`, and only without both is the last unpaid order for
    // the product taken.
    OrderRef known =
        FindLast([&](const SampleOrder& order) { return order.transactionId == receipt.Number; });
    OrderRef order = known;
    if (!orderId.IsNull())
        order = FindLast([&](const SampleOrder& order) { return order.orderId == orderId; });
    else if (!known)
        order = FindLast([&](const SampleOrder& order) {
            return order.userId == userId && order.productKey == receipt.Product &&
                   !order.IsCompletedOrApproved();
        });

    if (!order || order->productKey != receipt.Product)
        throw ErrorData{.Code = refused, .Message = "The receipt is not for this order"};
    // Say receipt 17 has paid for order A. Sent again for A it passes, and the caller treats it as
    // a repetition. Receipt 17 for order B is refused, and so is receipt 18 for A. Comparing
    // pointers is enough, as both come from `OrderRefs`.
    if (order != known && (known || order->IsCompletedOrApproved()))
        throw ErrorData{.Code = duplicateTransaction, .Message = "The receipt or the order has been used"};
    return *order;
}

static TestReceipt ReadReceipt(const String& text)
{
    try {
        auto receipt = FromJson<TestReceipt>(text);
        // An empty number must not pass: `FindPaidOrder` looks for it among the transactions and
        // would match an order that has none.
        if (receipt.Store == testStore && !receipt.Number.empty())
            return receipt;
    } catch (const JsonError&) {
    }
    throw ErrorData{.Code = refused, .Message = "Only receipts of the test store are taken"};
}

TransactionResponseData SampleShop::Answer(int64_t userId, const TransactionRequestData& request)
{
    TestReceipt receipt = ReadReceipt(request.receipt);
    SampleOrder order = FindPaidOrder(userId, request.orderId, receipt);
    // Has to be read before `Grant` completes the order. A repeated receipt gets the stored order
    // as its answer, but nothing is granted twice.
    bool isRepeated = order.IsCompletedOrApproved();
    if (!isRepeated) {
        // `Grant` stores the order, so the number has to be in it by then. By this number the
        // receipt is recognized the next time.
        order.transactionId = receipt.Number;
        order.isTestTransaction = true;
        order.localCurrency = request.localCurrency;
        order.priceInLocalCurrency = request.localPrice;
        Grant(order);
    }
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
        .status = order.status,
        .jsonWebToken = TokenOf(order)};
}

void SampleShop::Complete(SampleOrder& order)
{
    order.status = PurchaseHistoryStatus::Completed;
    order.time = int32_t(Now().ToUnixSeconds());
    Put(order);
    ++Data.Changes;
    if (order.token.empty())
        _logics.OnGranted(order);
}

void SampleShop::SetBack()
{
    int32_t now = int32_t(Now().ToUnixSeconds());
    for (OrderRef& order : OrderRefs) {
        if (order->time <= now)
            continue;
        // Others may still hold the old object, so a changed copy takes its place. With now at
        // 900, an order from 1000 moves to 900 and one from 800 stays. Each correction counts as a
        // change, so it is written and sent to the game.
        SampleOrder mended = *order;
        mended.time = now;
        order = std::make_shared<const SampleOrder>(std::move(mended));
        ++Data.Changes;
    }
    _logics.SetBack();
}

Json SampleShop::Answer(int64_t, const RejectRequestData& request)
{
    OrderRef known = FindLast([&](const SampleOrder& order) { return order.orderId == request.orderId; });
    if (!known || known->IsCompletedOrApproved())
        throw ErrorData{.Code = refused, .Message = "There is no such order to be rejected"};
    SampleOrder order = *known;
    // The order is kept and only marked, so the next sync tells the game of its end.
    order.status = PurchaseHistoryStatus::Cancelled;
    Put(order);
    ++Data.Changes;
    return {};
}

}
