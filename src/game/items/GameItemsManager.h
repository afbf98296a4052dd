#pragma once

#include "framework/Manager.h"
#include "game/items/Reward.h"
#include "shared/Income.h"
#include "shared/Items.h"

namespace Game {

class GameEventsManager;
class GameSegmentsManager;
class GameSettingsManager;
class IDicePool;
class InventoryManager;
class OwedItems;
class PlayerModel;

// Gives the player what was won, and knows what it is worth: an item "income" is paid as money, and the
// richer the city, the more of it.
class GameItemsManager : public Manager {
public:
    // What the player gets for these items in a city, else in the one whose income counts now. Equal ones
    // become one entry, unless `useMerge` is false.
    ItemDefinitionList Convert(
        const ItemDefinitionList& items, std::optional<int32_t> city = {}, bool useMerge = true) const;

    int64_t GetMoneyIncomeFactor() const; // how much money one "income" is in the player's city

    void AddItem(const ItemDefinition& item); // an amount below 0 is taken away

    // Card packs and chests come at once, the rest after `delay` seconds.
    void AddItems(const ItemDefinitionList& items, double delay = 0);

    // From now on the player owns these items, whatever happens. The counters show each of them when the cell
    // or the coins that bring it have arrived.
    Rewards Owe(const ItemDefinitionList& items);

    // Makes rewards for cells that only tell what there is to win. Sorts the items as all cells show them.
    Rewards ToRewards(const ItemDefinitionList& items) const;

private:
    Inject<GameSegmentsManager> _segments{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<GameEventsManager> _events{this};
    Inject<IDicePool> _dices{this};
    Inject<InventoryManager> _inventory{this};
    Inject<OwedItems> _owed{this};
    Inject<PlayerModel> _player{this};
};

}
