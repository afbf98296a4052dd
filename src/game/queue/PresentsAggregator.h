#pragma once

#include "game/items/InventoryManager.h"
#include "game/queue/BaseAggregator.h"
#include "game/rewards/RewardKind.h"

namespace Game {

// Card packs or chests that the player hasn't opened yet. A pack of another season waits for that season.
template <ItemType type> class PresentsAggregator : public BaseAggregator {
    void Aggregate() override
    {
        const RewardKind& kind = *RewardKind::Of(type);
        for (const auto& item : _inventory->GetItems()) {
            if (GetItemType(item->Template) == type && kind.CanOpen(*_game, item->Template))
                AddWindow(kind.Window(item->Template)).AutoStart = true;
        }
    }

    Inject<IContext> _game{this};
    Inject<InventoryManager> _inventory{this};
};

}
