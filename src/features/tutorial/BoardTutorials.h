#pragma once

#include "features/tutorial/Tutorial.h"

namespace Game {

class BaseCellView;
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

// Moves the camera to a thing on the board, and back to the token.
class SightTutorial : public Tutorial {
protected:
    Task<> LookAt(Vec3 place, float zoom, float seconds);
    void LookBack(float seconds);

    float _zoom = 0; // the player's own zoom, for the way back

    Inject<GameBoardManager> _board{this};
    Inject<GameCameraManager> _camera{this};
};

// Begins after the first attack. Only then do shields appear on the board.
class ShieldsTutorial : public SightTutorial {
    bool IsDue() override;
    Routine Run() override;
    std::optional<int32_t> FindShield() const;

    Inject<GamePlayManager> _play{this};
    Inject<GameShieldsManager> _shields{this};
};

// Follows the stars from the city to the board.
class StarsTutorial : public SightTutorial {
protected:
    Task<bool> ShowStar(); // false if there is none on the board

private:
    Routine Run() override;
    std::optional<int32_t> FindStar() const;
    std::vector<Ref<BaseCellView>> FindShopsLike(int32_t cell) const;
    void MarkShops(bool areMarked);
    void Dispose() override;

    std::vector<Ref<BaseCellView>> _shops; // the shops that the tutorial is about

    Inject<GamePlayManager> _play{this};
};

// Shows the way to the city when the dice have run out.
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

}
