/*
 * Keeps the player's orders in memory and in a file, and derives from them the deposits, the sums,
 * the bought offers and the purchase times. `Load` brings back the stored orders, `TakePlayer`
 * ties them to a player, `Add` merges new ones in and `Refresh` reads their flags again. The last
 * three end in `Count`, which builds the derived data anew from `_orders`. `Load` does not count,
 * so that data stays empty until one of them has run.
 */
#include "sdk/shop/history/IapHistory.h"

#include "sdk/log/ZandorraDebug.h"
#include "sdk/shop/IapLocalStorage.h"
#include "sdk/shop/offers/OfferService.h"

#include <ranges>

namespace ZandorraSDK {

static const KitFile file{"zandorra/iap-history.data", "zandorra/iap-history-test.data", &KitPasswords::Shop};

// Earlier versions kept the same in the file of `IapLocalStorage`.
struct StoredHistory : Record {
    // In `Load`, a file with any other number keeps its orders but loses its nonce.
    static constexpr int32_t newestVersion = 4;

    std::optional<int64_t> userId; // whose it is; earlier versions did not note it
    uint64_t nonce = 0;
    List<IapHistoryOrder> orders;
    int32_t version = newestVersion;

    FIELDS(Record, FIELD(userId, "uid", leftOutWhenNull), FIELD(nonce, "n"), FIELD(orders, "hord"),
        FIELD(version, "cave"))
};

// The flags are those that `TakeFlags` has set, so it has to run before the deposits are counted.
// The product's price decides, not what was paid: an order with `usdProduct` 0 is no deposit.
static bool IsDeposit(const IapHistoryOrder& order)
{
    return order.IsCompletedOrApproved() && order.usdProduct > 0 &&
           !Has(order.flags, ProductKeyFlags::Free) && !Has(order.flags, ProductKeyFlags::RecencyIgnore);
}

// Needs the deposits oldest first, since `last` is simply what the loop ends with. For 1, 2, 3, 4
// and 10, `left` is 3 at the third, so `last3` is 3 + 4 + 10 = 17 and its average 5.67, while the
// whole average is 20 / 5 = 4.
static IapHistoryStats::Sums SumsOf(const std::vector<IapHistoryOrder>& deposits, UsdOf usd)
{
    IapHistoryStats::Sums sums;
    size_t left = deposits.size();
    float last3 = 0;
    for (const IapHistoryOrder& deposit : deposits) {
        sums.last = usd(deposit);
        sums.max = std::max(sums.max, sums.last);
        sums.lifetime += sums.last;
        if (left-- <= 3)
            last3 += sums.last;
    }
    // Without deposits this would divide 0 by 0; the averages stay 0 instead.
    if (!deposits.empty()) {
        sums.average = sums.lifetime / float(deposits.size());
        sums.averageLast3 = last3 / float(std::min<size_t>(deposits.size(), 3));
    }
    return sums;
}

Task<> IapHistory::Load()
{
    auto stored = co_await _files->ReadLater<StoredHistory>(file);
    bool isElsewhere = !stored;
    if (isElsewhere)
        stored = co_await _files->ReadLater<StoredHistory>(IapLocalStorage::file);
    if (!stored)
        co_return;
    // May be empty, and then `TakePlayer` gives the orders to the first player it is told of.
    _userId = stored->userId;
    _nonce = stored->version == StoredHistory::newestVersion ? stored->nonce : 0; // else all has to come anew
    for (IapHistoryOrder& order : stored->orders)
        _orders.push_back(std::make_shared<const IapHistoryOrder>(std::move(order)));
    // Puts what came from the other file into the own one, where the next start looks first.
    if (isElsewhere)
        Save();
}

void IapHistory::TakePlayer(int64_t userId)
{
    // With no id noted, `value_or` yields the new one, so the orders are kept. Only a different id
    // clears them, and the nonce with them, else the server would take them for still being there.
    if (_userId.value_or(userId) != userId) {
        _orders.clear();
        _nonce = 0;
    }
    // An empty `_userId` differs from any id, so the first player is written down too.
    if (std::exchange(_userId, userId) != userId)
        Save();
    Refresh();
}

void IapHistory::Save()
{
    // The capture copies the list of pointers, not the orders. Later changes to `_orders` do not
    // reach the text, as an order is replaced there and never edited.
    _files->WriteText(file, [userId = _userId, nonce = _nonce, orders = _orders] {
        StoredHistory stored{.userId = userId, .nonce = nonce};
        for (const OrderRef& order : orders)
            stored.orders.push_back(*order);
        return ToJson(stored);
    });
}

// The list owns what is returned. The pointer must not be kept across `Add`, `Refresh` or
// `TakePlayer`, which may let go of the order.
const IapHistoryOrder* IapHistory::Find(const String& orderId) const
{
    auto order = std::ranges::find(
        _orders, orderId, [](const OrderRef& order) -> auto& { return order->orderId; });
    return order == _orders.end() ? nullptr : order->get();
}

std::optional<PurchaseResult> IapHistory::GetPurchaseResult(const String& orderId) const
{
    const IapHistoryOrder* order = Find(orderId);
    return order && order->IsCompletedOrApproved() ? std::optional(PurchaseResult::Of(*order)) : std::nullopt;
}

std::vector<PurchaseResult> IapHistory::GetPurchaseResults(PurchaseHistoryStatus status) const
{
    std::vector<PurchaseResult> results;
    for (const OrderRef& order : _orders) {
        if (order->status == status)
            results.push_back(PurchaseResult::Of(*order));
    }
    return results;
}

std::vector<PurchaseResult> IapHistory::GetCompletedPurchaseResults() const
{
    return GetPurchaseResults(PurchaseHistoryStatus::Completed);
}

std::vector<PurchaseResult> IapHistory::GetApprovedPurchaseResults() const
{
    return GetPurchaseResults(PurchaseHistoryStatus::Approved);
}

std::vector<IapHistoryPendingOrder> IapHistory::GetPendingPurchaseResults() const
{
    using enum PurchaseHistoryStatus;
    std::vector<IapHistoryPendingOrder> pending;
    for (const OrderRef& order : _orders) {
        if (order->status == Initialized || order->status == Pending)
            pending.push_back({order->orderId, order->productKey, order->offerKey});
    }
    return pending;
}

void IapHistory::Add(const List<IapHistoryOrder>& orders, std::optional<uint64_t> nonce)
{
    Ids ids;
    std::vector<OrderRef> newest; // of each, the last one first
    // Going backwards makes the last of several orders with one id win, and `rbegin` below
    // restores their sequence: A1, B, A2 becomes A2, B here and is appended as B, A2.
    for (const IapHistoryOrder& order : orders | std::views::reverse) {
        if (ids.insert(order.orderId).second)
            newest.push_back(std::make_shared<const IapHistoryOrder>(order));
    }
    // Has to come before the insertion, or the new orders would be erased by their own ids.
    std::erase_if(_orders, [&](const OrderRef& older) { return ids.contains(older->orderId); });
    _orders.insert(_orders.end(), newest.rbegin(), newest.rend());
    _nonce = nonce.value_or(_nonce);
    // Comes before `Save` and `Count`, since both use the flags.
    TakeFlags();
    Save();
    Count();
    if (nonce)
        ZandorraDebug::LogDebug("IAP", "IAP history has been refreshed. Items count = {}. LTV = {}",
            _orders.size(), _stats.paid.lifetime);
}

void IapHistory::Refresh()
{
    // Writes the file only if a flag has changed, but counts in any case, because `TakePlayer`
    // relies on that.
    if (TakeFlags())
        Save();
    Count();
}

// Reads what each product counts for. That may change with the catalogue, and has to be known before the
// catalogue is read. Answers whether any has changed.
bool IapHistory::TakeFlags()
{
    bool isNew = false;
    // Until there is a catalogue, the orders keep the flags they were stored or sent with.
    if (!_offers->HasCatalogue())
        return isNew;
    const auto& products = _offers->GetCatalogue().Products();
    for (OrderRef& order : _orders) {
        const ProductKey* product = products.Find(order->productId);
        ProductKeyFlags flags = product ? product->flags : ProductKeyFlags::None;
        if (order->flags == flags)
            continue;
        // Changes a copy, since a save under way may still be reading the old order.
        auto changed = std::make_shared<IapHistoryOrder>(*order);
        changed->flags = flags;
        order = changed;
        isNew = true;
    }
    return isNew;
}

void IapHistory::Count()
{
    _deposits.clear();
    _purchases.clear();
    Ids bought;
    for (const OrderRef& order : _orders) {
        if (IsDeposit(*order))
            _deposits.push_back(*order);
        if (order->IsCompletedOrApproved()) {
            bought.insert(order->offerKey);
            _purchases[order->offerKey].push_back(order->time);
        }
    }
    // A new set each time, so whoever still holds the former one sees no change in it.
    _boughtOffers = std::make_shared<const Ids>(std::move(bought));
    // `SumsOf` and the first and last times below need this order. Deposits of the same second
    // stay as they are in `_orders`.
    std::ranges::stable_sort(_deposits, {}, &IapHistoryOrder::time);

    // Assigns the whole struct, which also sets both deposit times back to 0 if no deposit is
    // left.
    _stats = {.depositCount = int32_t(_deposits.size()),
        .paid = SumsOf(_deposits, PaidUsd),
        .prices = SumsOf(_deposits, ProductUsd)};
    if (!_deposits.empty()) {
        _stats.firstDepositTime = _deposits.front().time;
        _stats.lastDepositTime = _deposits.back().time;
    }
}

}
