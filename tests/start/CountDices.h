#pragma once

#include "sdk/shop/SampleShop.h"

namespace Game {

// Returns how many dice the shop has sold by these orders.
inline int64_t CountDices(const List<SampleOrder>& orders)
{
    int64_t sold = 0;
    for (const SampleOrder& order : orders) {
        for (const Entity& entity : order.entities)
            sold += order.IsCompletedOrApproved() && entity.id == "Dice" ? entity.count : 0;
    }
    return sold;
}

}
