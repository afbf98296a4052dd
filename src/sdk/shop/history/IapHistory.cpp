#include "sdk/shop/history/IapHistory.h"

#include "base/Find.h"
#include "sdk/shop/IapLocalStorage.h"
#include "sdk/shop/offers/OfferService.h"

#include <ranges>

namespace ZandorraSDK {

static bool IsDeposit(const IapHistoryOrder& order)
{
    return order.IsCompletedOrApproved() && order.usdProduct > 0 &&
           !Has(order.flags, ProductKeyFlags::Free) && !Has(order.flags, ProductKeyFlags::RecencyIgnore);
}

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
    if (!deposits.empty()) {
        sums.average = sums.lifetime / float(deposits.size());
        sums.averageLast3 = last3 / float(std::min<size_t>(deposits.size(), 3));
    }
    return sums;
}

const List<IapHistoryOrder>& IapHistory::GetOrders() const
{
    return _storage->Data().historyOrders;
}

const IapHistoryOrder* IapHistory::Find(const String& orderId) const
{
    return FindBy(GetOrders(), &IapHistoryOrder::orderId, orderId);
}

std::optional<PurchaseResult> IapHistory::GetPurchaseResult(const String& orderId) const
{
    const IapHistoryOrder* order = Find(orderId);
    return order && order->IsCompletedOrApproved() ? std::optional(PurchaseResult::Of(*order)) : std::nullopt;
}

void IapHistory::Add(const List<IapHistoryOrder>& orders, std::optional<uint64_t> nonce)
{
    Ids ids;
    List<IapHistoryOrder> newest; // of each
    for (const IapHistoryOrder& order : orders | std::views::reverse) {
        if (ids.insert(order.orderId).second)
            newest.push_back(order);
    }
    std::ranges::reverse(newest);
    _storage->Change([&](IapLocalData& data) {
        data.nonce = nonce.value_or(data.nonce);
        data.historyOrders.RemoveWhere(
            [&](const IapHistoryOrder& older) { return ids.contains(older.orderId); });
        data.historyOrders.Append(newest);
    });
    Refresh();
}

void IapHistory::Refresh()
{
    // What a product counts for may change with the catalogue, and has to be known before that is read.
    auto flagsOf = [&](const IapHistoryOrder& order) {
        const ProductKey* product = _offers->GetCatalogue().Products().Find(order.productId);
        return product ? product->flags : ProductKeyFlags::None;
    };
    auto isOld = [&](const IapHistoryOrder& order) { return order.flags != flagsOf(order); };
    if (_offers->HasCatalogue() && std::ranges::any_of(GetOrders(), isOld)) {
        _storage->Change([&](IapLocalData& data) {
            for (IapHistoryOrder& order : data.historyOrders)
                order.flags = flagsOf(order);
        });
    }

    _deposits.clear();
    _boughtOffers.clear();
    _purchases.clear();
    for (const IapHistoryOrder& order : GetOrders()) {
        if (IsDeposit(order))
            _deposits.push_back(order);
        if (order.IsCompletedOrApproved()) {
            _boughtOffers.insert(order.offerKey);
            _purchases[order.offerKey].push_back(order.time);
        }
    }
    std::ranges::stable_sort(_deposits, {}, &IapHistoryOrder::time);

    _stats = {.depositCount = int32_t(_deposits.size()),
        .paid = SumsOf(_deposits, PaidUsd),
        .prices = SumsOf(_deposits, ProductUsd)};
    if (!_deposits.empty()) {
        _stats.firstDepositTime = _deposits.front().time;
        _stats.lastDepositTime = _deposits.back().time;
    }
}

}
