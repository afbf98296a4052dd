#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "game/board/BoardFeatures.h"
#include "shared/board/Rules.h"

namespace ZandorraSDK {
class ActionManager;
class IPrefabManager;
}

namespace Game {

class GameBoardManager;
class GamePlayManager;

// Spies of other players on the board. Standing on one drives it away and pays.
class GameSpyHuntManager : public Manager {
public:
    Event<> CHANGE_STATE; // there is another number of them

    List<int32_t> GetCellIndexes() const; // none while the feature is off, though some may be left

    void UpdateSpyHunt(); // the player's experience has brought other rules

    void SpawnSpies(const List<int32_t>& cells);
    void FetchOpponents(); // whose faces they have

protected:
    void Initialize() override;

private:
    void ShowFaces();
    Routine ShowFace(int32_t cell, GameOpponentData opponent);

    Inject<ActionManager> _actions{this};
    Inject<GameBoardManager> _board{this};
    Inject<GamePlayManager> _play{this};
    Inject<IOpponents> _opponents{this};
    Inject<IPrefabManager> _prefabs{this};
};

void InstallSpies(IContext& game);

}
