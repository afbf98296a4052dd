/*
 * Turns orders of the shop into purchases in the form of the profile service, and picks from a
 * list those that are completed or approved, carry no token and aren't among the taken ones.
 */
#include "server/GrantedPurchases.h"

#include "framework/log/Log.h"
#include "shared/ItemText.h"

namespace Game {

ItemDefinitionList ToItems(const List<Entity>& entities)
{
    ItemDefinitionList items;
    for (const Entity& entity : entities) {
        try {
            items.push_back(CreateItemDefinition({.Id = entity.id, .Amount = entity.count}));
        } catch (const std::invalid_argument& error) {
            Log::Warning(LogChannel::Purchase, "An item of the shop is left out: {}", error.what());
        }
    }
    return items;
}

bool KnowsAll(const List<Entity>& entities)
{
    // Each entity that can't be read shortens the list: three entities with one unknown give 2
    // against 3, so false. An empty list gives true.
    return ToItems(entities).size() == entities.size();
}

Profile::PurchaseDto ToPurchase(const SampleOrder& order)
{
    return {.OrderId = order.orderId,
        .PlacementId = order.offerKey,
        .TransactionId = order.transactionId,
        .Items = ToItems(order.entities),
        .Metadata = order.metaData};
}

List<Profile::PurchaseDto> GetGranted(const List<SampleOrder>& orders, const List<String>& taken)
{
    // The views point into the strings of taken, so that list must stay unchanged while the set is
    // in use.
    std::set<std::string_view> known(taken.begin(), taken.end()); // years bring thousands
    List<Profile::PurchaseDto> granted;
    for (const SampleOrder& order : orders) {
        if (order.IsCompletedOrApproved() && order.token.empty() && !known.contains(order.orderId))
            granted.push_back(ToPurchase(order));
    }
    return granted;
}

}
