#pragma once

#include "features/tutorial/Tutorial.h"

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

// Leads the player's eye to a thing on the board, and back to his token.
class SightTutorial : public Tutorial {
protected:
    Task<> LookAt(Ref<Component> thing, float seconds);
    void LookBack(float seconds);

    Inject<GameBoardManager> _board{this};
    Inject<GameCameraManager> _camera{this};

private:
    float _zoom = 0; // that he had chosen
};

// They come with the first attack, and are put on the board before his eyes.
class ShieldsTutorial : public SightTutorial {
    bool IsDue() override;
    Routine Run() override;
    std::optional<int32_t> FindShield() const;

    Inject<GamePlayManager> _play{this};
    Inject<GameShieldsManager> _shields{this};
};

// From the city, which has brought them, to the board, where they wait.
class StarsTutorial : public SightTutorial {
    Routine Run() override;
    std::optional<int32_t> FindStar() const;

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

class ChestTutorial : public SightTutorial {
    bool IsDue() override;
    bool IsKnown() override;
    Routine Run() override;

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
