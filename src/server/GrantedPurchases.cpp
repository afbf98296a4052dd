#include "server/GrantedPurchases.h"

#include "framework/log/Log.h"
#include "shared/ItemText.h"

namespace Game {

Profile::PurchaseDto ToPurchase(const SampleOrder& order)
{
    Profile::PurchaseDto purchase{.OrderId = order.orderId,
        .PlacementId = order.offerKey,
        .TransactionId = order.transactionId,
        .Metadata = order.metaData};
    for (const Entity& entity : order.entities) {
        try {
            purchase.Items.push_back(CreateItemDefinition({.Id = entity.id, .Amount = entity.count}));
        } catch (const std::invalid_argument& error) { // he gets the rest
            Log::Error(LogChannel::Purchase, "Order {}: {}", order.orderId, error.what());
        }
    }
    return purchase;
}

List<Profile::PurchaseDto> GetGranted(const List<SampleOrder>& orders, const List<String>& taken)
{
    List<Profile::PurchaseDto> granted;
    for (const SampleOrder& order : orders) {
        if (order.IsCompletedOrApproved() && order.token.empty() && !taken.Contains(order.orderId))
            granted.push_back(ToPurchase(order));
    }
    return granted;
}

}
