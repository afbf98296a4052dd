/*
 * Reduces inventory records to their bare templates, and debit records to a list of items with
 * amounts.
 */
#include "shared/Inventory.h"

namespace Shared {

template <class... Kind> static Item TemplateOf(const Poly<ItemDto>& item, KindList<Kind...>)
{
    // Tries the kinds in turn until one fits; if none does, the result stays empty.
    Item result;
    ((item.Is<Kind>() && (result = item.As<Kind>()->Template, true)) || ...);
    return result;
}

Item AsTemplate(const Poly<ItemDto>& item)
{
    return TemplateOf(item, decltype(KindsOf(static_cast<const ItemDto*>(nullptr)))());
}

ItemDefinitionList GetLosses(const DebitDeltaDto& delta)
{
    ItemDefinitionList losses;
    for (const InventoryDeltaRecordDto& record : delta.InventoryDelta) {
        // A missing or zero change adds no entry.
        if (int64_t amount = record.DeltaValue.value_or(0))
            losses.push_back({AsTemplate(record.Item), std::abs(amount)});
    }
    return losses;
}

}
