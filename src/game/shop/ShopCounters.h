#pragma once

#include "engine/ui/Indicators.h"

namespace Game {

class ModuleManager;

// The player's dice and money, in windows that cover the lobby's. What he gets there flies to them.
class ShopCountersView : public Component {
public:
    SLOT(Counter, dices);
    SLOT(Counter, money);
};

void AddShopCounters(ModuleManager& modules);

}
