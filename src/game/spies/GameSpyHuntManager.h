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

// Spies of other players on the board. Standing on one drives it away and pays.
class GameSpyHuntManager : public Manager {
public:
    Event<> CHANGE_STATE; // there is another number of them

    List<int32_t> GetCellIndexes() const; // none while the feature is off, though some may be left

    ItemDefinitionList GetCellItems(int32_t stars) const; // what a spy pays in a shop with so many

    void UpdateSpyHunt(); // the player's experience has brought other rules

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
