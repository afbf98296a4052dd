#pragma once

#include "base/Task.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Indicators.h"
#include "framework/context/Inject.h"
#include "game/items/Reward.h"

namespace Game {

class ModuleManager;

// The player's dice and money, in windows that cover the lobby's. What he gets there flies to them.
class ShopCountersView : public Component {
public:
    SLOT(Counter, dices);
    SLOT(Counter, money);
};

// For windows without room for them, which show them while something flies there.
class PassingCountersView : public Component, public Injectable {
public:
    SLOT(CanvasGroup, counters);

    Task<> Show(Rewards coming); // until they have arrived

private:
    bool IsAwaited(const Reward& reward) const;

    Inject<OwedItems> _owed{this};
};

void AddShopCounters(ModuleManager& modules);

}
