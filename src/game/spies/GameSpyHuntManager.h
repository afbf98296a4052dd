#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "server/Opponents.h"
#include "shared/Items.h"

namespace ZandorraSDK {
class ActionManager;
}

namespace Game {

class GameBoardManager;
class GameItemsManager;
class GameOpponentsManager;
class GamePlayManager;
class SpriteManager;

// Spies of other players on the board. When the token stops there, it drives the spy away and earns money.
class GameSpyHuntManager : public Manager {
public:
    Event<> CHANGE_STATE; // their number has changed

    // None while the feature is off, even if some are still on the board.
    List<int32_t> GetCellIndexes() const;

    ItemDefinitionList GetCellItems(int32_t stars) const; // what a spy pays in a shop with so many stars

    void UpdateSpyHunt(); // call it when a new level of the player has changed the rules

    void SpawnSpies(const List<int32_t>& cells);

protected:
    void Initialize() override;

private:
    void ShowFaces();
    Routine ShowFace(GameOpponentData opponent);

    Inject<ActionManager> _actions{this};
    Inject<GameBoardManager> _board{this};
    Inject<GameItemsManager> _items{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameOpponentsManager> _opponents{this};
    Inject<SpriteManager> _sprites{this};
};

}
