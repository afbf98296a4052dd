#pragma once

#include "base/Task.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Indicators.h"
#include "framework/context/Inject.h"
#include "game/items/Reward.h"

namespace Game {

class ModuleManager;
class OwedItems;

// Counters for dice and money, for windows that cover those of the lobby. What the player gets there flies to
// these.
class ShopCountersView : public Component {
public:
    SLOT(Counter, dices);
    SLOT(Counter, money);
};

// The same for windows without room for them: they appear only while something flies to them.
class PassingCountersView : public Component, public Injectable {
public:
    SLOT(CanvasGroup, counters);

    Task<> Show(Rewards coming); // ends when the rewards have arrived

private:
    bool IsAwaited(const Reward& reward) const;

    Inject<OwedItems> _owed{this};
};

void AddShopCounters(ModuleManager& modules);

}
