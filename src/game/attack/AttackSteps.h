#pragma once

#include "game/board/playback/GameBoardSubAction.h"
#include "shared/board/cells/DarkScamCell.h"

namespace Game {

class CityScene;
class GameAttackManager;
class GameCityManager;
class GameCityVisualManager;
class GameMultiplierManager;
class GameStateManager;
class PlayerInfoManager;
class TransitionManager;
class WindowsManager;

// Leads the player to an opponent's city, and to another one if the player prefers that. The smallest reward
// is owed as soon as the dice are thrown, the rest when the dynamite is.
class DarkScamShutDownOutputSubAction : public GameBoardSubAction<Board::DarkScamShutDownOutput> {
    void Prepare() override;
    Routine Process() override;
    void Dispose() override;

    Ref<CityScene> _scene;

    Inject<GameAttackManager> _attack{this};
    Inject<GameCityManager> _cities{this};
    Inject<GameCityVisualManager> _visuals{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<GameStateManager> _states{this};
    Inject<PlayerInfoManager> _players{this};
    Inject<TransitionManager> _transition{this};
    Inject<WindowsManager> _windows{this};
};

}
