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
class PlayerModel;

// Gives the player what he has won, and knows what a reward really is: income is money, and the richer the
// city, the more of it.
class GameItemsManager : public Manager {
public:
    // As the player gets them, like ones in one entry unless told otherwise. Without a city it is his own.
    ItemDefinitionList Convert(
        const ItemDefinitionList& items, std::optional<int32_t> city = {}, bool useMerge = true) const;

    void AddItem(const ItemDefinition& item); // less than 0 takes them away

    // Card packs and chests come at once, the rest after `delay` seconds.
    void AddItems(const ItemDefinitionList& items, double delay = 0);

    // From now on they are his, whatever happens. Each is counted when a cell or coins have brought it.
    Rewards Owe(const ItemDefinitionList& items);

    // Only to be shown, in the order in which cells show them.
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
