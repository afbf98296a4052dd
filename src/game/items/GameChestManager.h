#pragma once

#include "game/items/Reward.h"
#include "server/states/StateKeeper.h"
#include "shared/profile/Chests.h"

namespace Game {

class GameItemsManager;
class GameSettingsManager;
class InventoryManager;
class ProfileServer;

// The content of a chest is drawn when the player opens it. The profile service draws the same.
class GameChestManager : public StateKeeper<Profile::ChestState, StateFile::Chest> {
public:
    const State* GetState() const override { return &_rules.GetState(); }

    // Takes the chest away and returns what was in it, for the caller to give to the player. Returns nothing
    // if the player has no such chest.
    ItemDefinitionList OpenChest(const Item& chest);

    // What the player can get for these rewards: in place of a chest, all that can be in it.
    Rewards Preview(const Rewards& rewards) const;

    // The chest's settings, with its picture. None for an unknown chest.
    const Profile::ChestDto* FindChest(const Item& chest) const;

private:
    void OnBegin(State newest) override;
    void AddSlot(ItemDefinitionList& certain, Rewards& drawn, const Profile::ChestSlotDto& slot) const;

    Profile::ChestManager _rules;

    Inject<GameItemsManager> _items{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<InventoryManager> _inventory{this};
    Inject<ProfileServer> _profileServer{this};
};

}
