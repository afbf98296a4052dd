#pragma once

#include "features/tutorial/Tutorial.h"

namespace Game {

class GamePlayManager;
class PlayerModel;
struct ShootingGalleryWindowData;

// These explain the games that open a window of their own, when they are played for the first time.

class HeistTutorial : public Tutorial {
    bool IsDue() override;
    Routine Run() override;
    Task<> OpenBags();
};

class AttackTutorial : public Tutorial {
    bool IsKnown() override;
    Routine Run() override;

    Inject<GamePlayManager> _play{this};
};

class PoliceTutorial : public Tutorial {
    Routine Run() override;
};

class GalleryTutorial : public Tutorial {
    Routine Run() override;
    void Dispose() override;

    std::shared_ptr<ShootingGalleryWindowData> _gallery;
};

// Only speaks if the player hesitates to spin the wheel.
class WheelTutorial : public Tutorial {
    Routine Run() override;

    Inject<PlayerModel> _player{this};
};

}
