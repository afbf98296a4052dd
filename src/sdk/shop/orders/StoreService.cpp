/*
 * Carries a purchase from the tap to the grant. Buy asks the server for an order, Pay stores it
 * and opens the store, and the store's event marks it as paid or rejected. Resolve or Reject then
 * tells the server, and Finish forgets the order, confirms the payment and answers the buyer; a
 * free offer skips the store and is granted at once. These steps share _orders, which is saved as
 * it changes, so a purchase goes on after a restart, and ProceedOrders repeats at an interval what
 * the server hasn't answered.
 */
#include "sdk/shop/orders/StoreService.h"

#include "sdk/account/IZandorraIdService.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/shop/IAPAnalytics.h"
#include "sdk/shop/IapLocalStorage.h"
#include "sdk/shop/IapService.h"
#include "sdk/shop/history/IapHistory.h"
#include "sdk/shop/offers/OfferService.h"
#include "sdk/shop/orders/PlatformStore.h"
#include "sdk/shop/orders/WebViewStore.h"
#include "sdk/texts/Localization.h"
#include "sdk/time/INtpTimer.h"

namespace ZandorraSDK {

static constexpr int32_t duplicateTransaction = 24;
static constexpr int32_t unauthorized = 401; // says nothing about the payment

bool StoreService::Order::IsUnderWay() const
{
    // A created order counts only while isBeingPaid is set, as Pay does, so one that was cut off
    // doesn't block its product. A rejected one doesn't either, even if the server has yet to hear
    // of it.
    return status == OrderStatus::Created ? isBeingPaid : status != OrderStatus::RejectPending;
}

void StoreService::Initialize()
{
    Manager::Initialize();
    // Both stores are heard, whichever is in use. The casts give the list one common type.
    for (IStore* store : {static_cast<IStore*>(&*_platformStore), static_cast<IStore*>(&*_webStore)}) {
        store->PURCHASE_FINISHED.Add(this, &StoreService::OnPurchaseFinished);
        store->RECEIPT_TAKEN.Add(this, &StoreService::OnReceiptTaken);
        store->DEFERRED_PURCHASE.Add(this, &StoreService::OnPurchaseDeferred);
    }
}

IStore& StoreService::Store() const
{
    if (_settings->GetPlatformSettings().paymentProvider == PaymentProvider::PayProGlobal)
        return *_webStore;
    return *_platformStore;
}

Task<StoreInitResult> StoreService::Init()
{
    // This comes before the early returns, so stored orders go on even if there is nothing to
    // sell. The test keeps a second Init from adding a second task.
    if (!_updater)
        StartUpdates();

    std::vector<ProductKey> products;
    for (const auto& [id, product] : _offers->GetCatalogue().Products()) {
        if (product.ProductType() != PurchaseType::Free && product.ProductType() != PurchaseType::Ad)
            products.push_back(product);
    }
    // An empty catalogue is told apart from one with only free or ad products. Neither case
    // reaches the store or changes _needsInit.
    if (_offers->GetCatalogue().Count() == 0)
        co_return {.failedType = InitStoreFailedType::NoOffers, .failReason = "NoOffers"};
    if (products.empty())
        co_return {.failedType = InitStoreFailedType::NoProducts, .failReason = "NoProducts"};

    StoreInitResult result = co_await Store().Init(std::move(products));
    _needsInit = !result.result;
    if (result.result)
        OPENED.Invoke();
    co_return result;
}

void StoreService::StartUpdates()
{
    _updater = _updates->AddTask(this, _updateInterval, [this] { ProceedOrders(); });
}

void StoreService::SetUpdateInterval(double seconds)
{
    _updateInterval = seconds;
    // Before the first Init the number is just kept. Later the task has to be added anew, since it
    // was given the old interval.
    if (!_updater)
        return;
    _updates->RemoveTask(*_updater);
    StartUpdates();
}

Task<bool> StoreService::RestoreTransactions()
{
    return Store().RestoreTransactions();
}

// --- What can be bought, and for how much

PurchaseStatus StoreService::CheckProduct(const String& productKey) const
{
    using enum PurchaseStatus;
    if (!IsInitialized())
        return NotInitializedError;
    auto product = Store().GetProduct(productKey);
    if (!product)
        return ProductNotFound;
    // This is told before availability, and Buy uses it to push the open order on.
    if (IsUnderWay(productKey))
        return DuplicateProductError;
    return product->isAvailable ? Success : ProductNotAvailableForPurchase;
}

LocalPrice StoreService::GetLocalPrice(const Offer& offer) const
{
    return offer.IsFree() ? LocalPrice() : GetLocalPrice(offer.CurrentEntitySet().productKey);
}

LocalPrice StoreService::GetLocalPrice(const Nested<ProductKey>& product) const
{
    if (!product || product->ProductType() == PurchaseType::Free)
        return {};
    auto known = Store().GetProduct(product->key);
    // Without a price from the store the catalogue's dollars serve: 4.9 gives the amount "4.90" in
    // "USD", with no text.
    return known && known->price ? *known->price
                                 : LocalPrice{fmt::format("{:.2f}", product->usdPrice), "USD", {}};
}

bool StoreService::IsUnderWay(const String& productKey) const
{
    // The product counts, not the offer, so two offers with the same product block each other.
    return std::ranges::any_of(_orders,
        [&](const OrderRef& order) { return order->productKey == productKey && order->IsUnderWay(); });
}

void StoreService::LogProducts() const
{
    for (const auto& [id, product] : _offers->GetCatalogue().Products()) {
        auto known = Store().GetProduct(product.key);
        if (known && known->isAvailable)
            ZandorraDebug::LogDebug("IAP", "{} - {} - {} - {}", product.key, known->title, known->description,
                GetLocalPrice(product).text);
    }
}

bool StoreService::HasPendingPurchase() const
{
    return std::ranges::any_of(_orders, [](const OrderRef& order) { return order->IsUnderWay(); });
}

bool StoreService::IsPaying(const String& logicKey) const
{
    return std::ranges::any_of(_orders,
        [&](const OrderRef& order) { return order->IsUnderWay() && order->logicKeys.Contains(logicKey); });
}

// --- Buying

PurchaseResult StoreService::Refuse(PurchaseStatus status, const String& productKey) const
{
    ZandorraDebug::LogError("IAP", "the purchase of '{}' ends with {}", productKey, NameOf(status));
    return {.status = status, .productKey = productKey};
}

Task<PurchaseResult> StoreService::Buy(
    Offer offer, List<int32_t> slots, Json metaData, List<String> logicKeys)
{
    using enum PurchaseStatus;
    if (!offer)
        co_return Refuse(OfferIsNull);
    String productKey = offer.CurrentEntitySet().productKey->key;
    if (!offer.IsFree()) {
        PurchaseStatus status = CheckProduct(productKey);
        // This tap is refused all the same, but a later one may pass once the old order is over.
        if (status == DuplicateProductError)
            ProceedOrders(); // the last one may be over by now
        if (status != Success)
            co_return Refuse(status, productKey);
        ORDERING.Invoke(offer, logicKeys);
    }

    auto answer = co_await _iap->Ask(OrderRequestData{.offerKey = offer.ExtKey(),
        .metaData = metaData,
        .slots = slots,
        .nonce = offer.Data().nonce,
        .paymentProvider = _settings->GetPlatformSettings().paymentProvider,
        .language = _texts->GetLanguage(),
        .logicKeys = logicKeys});
    // An answer without an order id counts as a failure too. Just InternalServerError is taken for
    // a refusal; all else is told as a lost connection.
    if (answer.IsError() || answer.data.orderId.empty()) {
        _iap->Sync(); // the answer may be lost, but not the order
        bool isRefused = answer.errorType == ServerResponseErrorType::InternalServerError;
        co_return Refuse(isRefused ? GetOrderIdError : NoConnectionError);
    }
    // There is nothing to pay, so the order never enters _orders and is granted from this answer.
    if (offer.IsFree()) {
        IapHistoryOrder free{.orderId = answer.data.orderId,
            .status = PurchaseHistoryStatus::Completed,
            .offerKey = offer.Key(),
            .entities = answer.data.entities,
            .time = _time->GetCurrentUnixTimeInt()};
        PurchaseResult result = Grant(free, logicKeys);
        result.jsonWebToken = answer.data.jsonWebToken;
        co_return result;
    }
    // The first check was before the wait for the server, so two calls may both have passed it.
    // The first to come back puts its order into the list before Pay waits for anything, and the
    // second stops here.
    if (IsUnderWay(productKey)) // the player has tapped twice
        co_return Refuse(DuplicateProductError, productKey);
    co_return co_await Pay({.orderId = answer.data.orderId,
                               .offerKey = offer.Key(),
                               .productKey = productKey,
                               .productId = offer.CurrentEntitySet().productKey->id,
                               .logicKeys = logicKeys},
        answer.data.url);
}

Task<PurchaseResult> StoreService::Buy(String orderId, String productKey)
{
    PurchaseStatus status = CheckProduct(productKey);
    if (status != PurchaseStatus::Success)
        co_return Refuse(status, productKey);
    // The offer is not known here, so offerKey stays unset; Deliver takes it from the server's
    // answer.
    co_return co_await Pay({.orderId = orderId, .productKey = productKey}, {});
}

Task<PurchaseResult> StoreService::Retry(String orderId)
{
    auto known = std::ranges::find_if(_orders, [&](const OrderRef& order) {
        return order->orderId == orderId && order->status != OrderStatus::RejectPending;
    });
    if (known == _orders.end())
        co_return Refuse(PurchaseStatus::OrderNotFound);
    OrderRef order = *known;
    // If somebody waits already, this caller shares the answer instead of replacing the one who
    // waits.
    if (!order->buyer)
        order->buyer.emplace();
    // The task is taken before Resolve because an answer removes the buyer. An order in any other
    // state is not pushed; its answer comes with the store's word or the history.
    auto result = order->buyer->GetTask();
    if (order->status == OrderStatus::ResolvePending)
        Resolve(order);
    co_return co_await result;
}

Task<PurchaseResult> StoreService::Pay(StoredOrder stored, String pageUrl)
{
    // The order and its buyer must be in place before the store is called, because the store may
    // answer within InitiatePurchase. FindOrder then finds the order, and the answer reaches the
    // task taken here.
    auto order = std::make_shared<Order>(Order{stored});
    order->isBeingPaid = true;
    auto result = order->buyer.emplace().GetTask();
    _orders.push_back(order);
    Save();
    co_await _files->WriteOut(); // before any money moves

    Store().InitiatePurchase({order->productKey, order->orderId, pageUrl});
    co_return co_await result;
}

// --- What the store says

// Finds out whose payment the store talks about, also after a restart. Several offers may have the same
// product, and an older payment may still wait for somebody's leave. If the store has forgotten the order, it
// is the newest one.
StoreService::OrderRef StoreService::FindOrder(const StorePurchaseResult& payment) const
{
    // The search runs from the back, where the newest orders are: if A and then B were made for
    // one product, a payment without an order id goes to B. Rejected orders are passed over.
    auto order = std::find_if(_orders.rbegin(), _orders.rend(), [&](const OrderRef& order) {
        bool isMeant = payment.orderId.empty() ? order->productKey == payment.productKey
                                               : order->orderId == payment.orderId;
        return isMeant && order->status != OrderStatus::RejectPending;
    });
    return order == _orders.rend() ? nullptr : *order;
}

// Some other orders for the product may have been cut off by the end of a game. They count no more.
void StoreService::TakeReceipt(const OrderRef& order, const StorePurchaseResult& payment)
{
    order->receipt = payment.receipt;
    if (!payment.localCurrencyCode.empty()) { // the store tells no price for what it sells no more
        order->localCurrency = payment.localCurrencyCode;
        order->localPrice = payment.localPrice;
    }
    // An order that is being paid or is deferred stays, since its payment can still come. The
    // callers hold their own reference to the order, so erasing others doesn't harm it.
    std::erase_if(_orders, [&](const OrderRef& other) {
        bool isCutOff = other->status == OrderStatus::Created && !other->isBeingPaid && !other->isDeferred;
        return isCutOff && other != order && other->productKey == order->productKey;
    });
    Save();
}

// The order stays open until the player is back. If the game ends before, the next one resolves it.
void StoreService::OnReceiptTaken(const StorePurchaseResult& payment)
{
    if (OrderRef order = FindOrder(payment))
        TakeReceipt(order, payment);
}

void StoreService::OnPurchaseFinished(const StorePurchaseResult& payment)
{
    OrderRef order = FindOrder(payment);
    // Null means paid, so the test is not for an empty text.
    if (!payment.rejectReason.IsNull())
        return OnPaymentFailed(order, payment);
    // The payment may come from an earlier game whose order is gone. It gets a new one, without an
    // offer key or logic keys, so that the server can still be asked about it.
    if (!order) {
        order = std::make_shared<Order>();
        if (!payment.orderId.empty())
            order->orderId = payment.orderId;
        order->productKey = payment.productKey;
        _orders.push_back(order);
    }
    // The store may report a payment again. An order in PurchasePending then keeps its status and
    // just takes the new receipt, as the server knows of it already.
    if (order->status == OrderStatus::Created)
        order->status = OrderStatus::ResolvePending;
    TakeReceipt(order, payment);
    if (order->status == OrderStatus::ResolvePending)
        Resolve(order);
}

void StoreService::OnPaymentFailed(const OrderRef& order, const StorePurchaseResult& payment)
{
    // The store doesn't know what the catalogue sells, so both have to be brought up to date.
    if (payment.rejectReason == NameOf(PaymentFailure::ProductUnavailable)) {
        _needsInit = true;
        _iap->Fetch();
    }
    // Only a created order can fail; a late failure doesn't undo one that is paid.
    if (!order || order->status != OrderStatus::Created)
        return ZandorraDebug::LogError(
            "IAP", "The orders collection does not contain this product key: {}", payment.productKey);
    // The status is saved before the server is told, so ProceedOrders can repeat the message. The
    // buyer is answered at once and doesn't wait for the server.
    order->status = OrderStatus::RejectPending;
    order->rejectReason = payment.rejectReason;
    Save();
    Answer(*order, {.status = PurchaseStatus::StoreError,
                       .productKey = order->productKey,
                       .storeFailureReason = ParseEnum<PaymentFailure>(payment.rejectReason)});
    Reject(order);
}

void StoreService::OnPurchaseDeferred(const StorePurchaseResult& payment)
{
    OrderRef order = FindOrder(payment);
    if (!order)
        return ZandorraDebug::LogWarning("IAP", "Can't find order for product: {}", payment.productKey);
    // The status stays Created, so a later payment is taken like any other. The flag keeps
    // TakeReceipt from dropping the order in the meantime.
    order->isDeferred = true;
    Save();
    DEFERRED_PURCHASE.Invoke(order->offerKey);
    AnswerPending(*order); // it may take days
}

// --- What the server has to hear

void StoreService::ProceedOrders()
{
    bool isWaiting = false;
    // Runs over a copy, since Resolve and Reject may remove orders from the list.
    for (const OrderRef& order : std::vector(_orders)) {
        if (order->status == OrderStatus::ResolvePending)
            Resolve(order);
        else if (order->status == OrderStatus::RejectPending)
            Reject(order);
        // The server has this receipt already, so it isn't sent again. The history will tell the
        // end, and SettleOrders looks there. One Sync serves all such orders.
        isWaiting |= order->status == OrderStatus::PurchasePending;
    }
    if (isWaiting)
        _iap->Sync();
}

// Takes the order by value, so it lives through the wait even if it leaves the list.
Task<> StoreService::Resolve(OrderRef order)
{
    using enum PurchaseStatus;
    // One request at a time: if the interval comes round during the wait, that call ends here and
    // the first one answers.
    if (std::exchange(order->isAsking, true))
        co_return;
    auto answer = co_await _iap->Ask(TransactionRequestData{.orderId = order->orderId,
        .receipt = order->receipt,
        .localCurrency = order->localCurrency,
        .localPrice = order->localPrice,
        .paymentProvider = _settings->GetPlatformSettings().paymentProvider});
    // Cleared whatever the answer is, or an order that stays pending could never be asked about
    // again.
    order->isAsking = false;

    const TransactionResponseData& data = answer.data;
    auto finish = [&](PurchaseStatus status) {
        Finish(
            order, {.status = status, .productKey = order->productKey, .transactionId = data.transactionId});
    };
    bool isRefused = answer.errorType == ServerResponseErrorType::InternalServerError;
    // With 401 the order is not finished but falls through to AnswerPending and keeps its receipt.
    if (isRefused && answer.httpStatusCode != unauthorized) { // the next start brings a new token
        const ErrorData& refusal = answer.internalClientError;
        _analytics->SendError({"Resolve", refusal.Message, refusal.Code, order->orderId});
        // A refusal ends the order for good: Finish also confirms it, so the store stops reporting
        // it.
        co_return finish(refusal.Code == duplicateTransaction ? DuplicateTransactionId : ValidationFailed);
    }
    // The buyer hears Pending now and is used up by it. The real end then goes out as
    // PURCHASE_RESTORED.
    if (answer.IsError() || data.orderId.empty())
        co_return AnswerPending(*order); // it will be asked again
    // The order belongs to another account, so it ends without a grant and PURCHASED is not raised
    // for the present player.
    if (data.userId != _account->GetAccountInternalUserId()) {
        ZandorraDebug::LogError("IAP", "User has been changed!");
        co_return finish(UserChanged);
    }
    if (data.status == PurchaseHistoryStatus::Cancelled) {
        ZandorraDebug::LogError("IAP", "Purchase was canceled!");
        co_return finish(PurchaseCancelled);
    }
    // An order made from a payment without an order id gets its id here. SettleOrders needs it to
    // find the order in the history.
    order->orderId = data.orderId;
    if (data.status == PurchaseHistoryStatus::Pending) {
        // From here on ProceedOrders syncs instead of sending the receipt again.
        order->status = OrderStatus::PurchasePending;
        Save();
        co_return AnswerPending(*order);
    }
    Deliver(order, data);
}

void StoreService::Deliver(const OrderRef& order, const TransactionResponseData& data)
{
    // The offer key comes from the server, because an order opened by a payment or by its id has
    // none.
    IapHistoryOrder paid{.orderId = order->orderId,
        .status = PurchaseHistoryStatus::Completed,
        .productKey = order->productKey,
        .productId = order->productId,
        .transactionId = data.transactionId,
        .offerKey = data.offerKey,
        .entities = data.entities,
        .isTestTransaction = data.isTest,
        .usdProduct = data.usdProduct,
        .usdConverted = data.usdConverted,
        .localCurrency = data.localCurrency,
        .priceInLocalCurrency = data.priceInLocalCurrency,
        .time = data.time};
    // The grant comes before Finish. If the game ends between the two, the order is still stored
    // and is resolved again in the next game.
    PurchaseResult result = Grant(paid, order->logicKeys);
    result.isRepeated = data.isRepeated;
    result.jsonWebToken = data.jsonWebToken;
    _analytics->SendPurchase(data, order->productId);
    Finish(order, result);
}

Task<> StoreService::Reject(OrderRef order)
{
    if (std::exchange(order->isAsking, true))
        co_return;
    auto answer =
        co_await _iap->Ask(RejectRequestData{.orderId = order->orderId, .reason = order->rejectReason});
    order->isAsking = false;
    // A refusal counts as heard, since asking again would bring the same. Only without an answer
    // does the order stay for the next round. The buyer has been answered by then and nothing was
    // paid, so Forget is enough.
    bool isRefused = answer.IsRefused() || answer.errorType == ServerResponseErrorType::InternalServerError;
    if (!answer.IsError() || isRefused)
        Forget(order);
    else
        ZandorraDebug::LogError("IAP", "Reject response purchase is failed!");
}

void StoreService::SettleOrders()
{
    using enum OrderStatus;
    for (const OrderRef& order : std::vector(_orders)) {
        bool isPaid = order->status == ResolvePending || order->status == PurchasePending;
        // An order that is being asked about is left to Resolve, or it could be granted twice.
        const IapHistoryOrder* known = isPaid && !order->isAsking ? _history->Find(order->orderId) : nullptr;
        if (known && known->IsCompletedOrApproved())
            Finish(order, Grant(*known, order->logicKeys));
        else if (known && known->status == PurchaseHistoryStatus::Cancelled)
            Finish(order, {.status = PurchaseStatus::PurchaseCancelled, .productKey = order->productKey});
    }
}

// --- How a purchase ends

PurchaseResult StoreService::Grant(IapHistoryOrder order, const List<String>& logicKeys)
{
    // The history comes first, so that whoever hears PURCHASED finds the purchase there. The order
    // is a copy because SettleOrders passes an entry of the history itself, which is changed here.
    _history->Add({order});
    PURCHASED.Invoke(order, logicKeys);
    return PurchaseResult::Of(order);
}

void StoreService::Finish(const OrderRef& order, const PurchaseResult& result)
{
    Forget(order);
    // Comes after any grant, since a confirmed payment is not reported again. Failed ends are
    // confirmed too.
    Store().ConfirmPendingPurchase(order->productKey);
    Answer(*order, result);
}

void StoreService::Answer(Order& order, const PurchaseResult& result)
{
    // The buyer is taken out before being told, so each one is answered once and may call Retry
    // from there. Without a buyer the result goes out as an event, but Pending is no result and
    // stays silent.
    if (auto buyer = std::exchange(order.buyer, std::nullopt))
        buyer->Set(result);
    else if (result.status != PurchaseStatus::Pending)
        PURCHASE_RESTORED.Invoke(result);
}

void StoreService::AnswerPending(Order& order)
{
    Answer(
        order, {.status = PurchaseStatus::Pending, .productKey = order.productKey, .orderId = order.orderId});
}

// --- What outlives the game

void StoreService::ForgetBuyers()
{
    // The orders themselves go on; their results then go out as PURCHASE_RESTORED.
    for (const OrderRef& order : std::vector(_orders))
        order->buyer.reset();
}

void StoreService::LoadOrders()
{
    // Adds to _orders without clearing it, so a second call would double every order. The created
    // ones come last, and FindOrder, which starts at the back, tries them first.
    for (const List<StoredOrder>* orders :
        {&_storage->Data().pendingOrders, &_storage->Data().backupOrders}) {
        for (const StoredOrder& stored : *orders) {
            OrderRef order = _orders.emplace_back(std::make_shared<Order>(Order{stored}));
            // The receipt was taken, but the game ended before the player came back from the
            // store's page. It is paid, so the server can be asked.
            if (order->status == OrderStatus::Created && !order->receipt.empty())
                order->status = OrderStatus::ResolvePending;
        }
    }
}

void StoreService::Save()
{
    _storage->Change([&](IapLocalData& data) {
        // Both lists are built anew: created orders go to backupOrders, all others to
        // pendingOrders. Just the StoredOrder part of each is copied.
        data.pendingOrders = data.backupOrders = {};
        for (const OrderRef& order : _orders)
            (order->status == OrderStatus::Created ? data.backupOrders : data.pendingOrders)
                .push_back(*order);
    });
}

void StoreService::Forget(const OrderRef& order)
{
    // The reference must not point into _orders itself, since erasing would change it on the way;
    // the callers pass their own copy.
    std::erase(_orders, order);
    Save();
}

// The server still knows whose each order is, so all of them are resolved.
void StoreService::OnAccountChanged()
{
    // The new account's history won't tell the end of another player's order, so the receipt is
    // sent again. Resolve then ends it with UserChanged if it isn't this player's.
    for (const OrderRef& order : _orders) {
        if (order->status == OrderStatus::PurchasePending)
            order->status = OrderStatus::ResolvePending;
    }
    Save();
}

}
