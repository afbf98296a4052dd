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
class ILevelRules;
class SpriteManager;

// Spies of other players on the board. When the token stops there, it drives the spy away and earns money.
class GameSpyHuntManager : public Manager {
public:
    Event<> CHANGE_STATE; // their number has changed

    ItemDefinitionList GetCellItems(int32_t stars) const; // what a spy in a shop pays

    void SpawnSpies(const List<int32_t>& cells);

protected:
    void Initialize() override;

private:
    void UpdateSpyHunt();
    void ShowFaces();
    Routine ShowFace(GameOpponentData opponent);

    Inject<ActionManager> _actions{this};
    Inject<GameBoardManager> _board{this};
    Inject<GameItemsManager> _items{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameOpponentsManager> _opponents{this};
    Inject<ILevelRules> _levels{this};
    Inject<SpriteManager> _sprites{this};
};

}
