#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "game/board/BoardFeatures.h"
#include "shared/board/Rules.h"

namespace ZandorraSDK {
class ActionManager;
}

namespace Game {

class GamePlayManager;
class IPlayerExperience;
class PlayerModel;

// Spies of other players on the board. Standing on one drives it away and pays.
class GameSpyHuntManager : public Manager {
public:
    Event<> CHANGE_STATE; // there is another number of them

    List<int32_t> GetCellIndexes() const; // none while the feature is off, though some may be left

    // What a spy on a cell with so many stars pays in the player's city.
    ItemDefinitionList GetCellItems(int32_t stars) const;

    // The player's experience has brought other rules.
    void UpdateSpyHunt(const List<Board::SpyHuntRuleDto>& rules);

    void FetchOpponents();

protected:
    void Initialize() override;

private:
    Routine ReInitEngine();

    Inject<ActionManager> _actions{this};
    Inject<GamePlayManager> _play{this};
    Inject<IOpponents> _opponents{this};
    Inject<IPlayerExperience> _experience{this};
    Inject<PlayerModel> _player{this};
};

void InstallSpies(IContext& game);

}
