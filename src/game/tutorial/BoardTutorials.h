#pragma once

#include "game/tutorial/Tutorial.h"

namespace Game {

class GameBoardManager;
class GameCameraManager;
class GameCityManager;
class GameCommunityChestManager;
class GameDiceProgressManager;
class GamePlayManager;
class GameShieldsManager;
class LobbyView;
class PlayerExperienceManager;

// What the player meets on the board and on the way to the city.

class BetTutorial : public Tutorial {
    Routine Run() override;

    Inject<LobbyView> _lobby{this};
};

// They come with the first attack, and are put on the board before his eyes.
class ShieldsTutorial : public Tutorial {
    bool IsDue() override;
    Routine Run() override;
    std::optional<int32_t> FindShield() const;

    Inject<GameBoardManager> _board{this};
    Inject<GameCameraManager> _camera{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameShieldsManager> _shields{this};
};

// From the city, which has brought them, to the board, where they wait.
class StarsTutorial : public Tutorial {
    Routine Run() override;
    std::optional<int32_t> FindStar() const;

    Inject<GameBoardManager> _board{this};
    Inject<GameCameraManager> _camera{this};
    Inject<GamePlayManager> _play{this};
};

// The way to the city, when the dice have run out.
class BuildTutorial : public Tutorial {
    bool IsDue() override;
    bool IsKnown() override;
    Routine Run() override;

    Inject<GameCityManager> _city{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<PlayerExperienceManager> _experience{this};
};

class ChestTutorial : public Tutorial {
    bool IsDue() override;
    bool IsKnown() override;
    Routine Run() override;

    Inject<GameBoardManager> _board{this};
    Inject<GameCameraManager> _camera{this};
    Inject<GameCommunityChestManager> _chest{this};
};

class DistrictTutorial : public Tutorial {
    Routine Run() override;
};

// The way to the album, after the first cards.
class CollectionTutorial : public Tutorial {
    Routine Run() override;
};

}
