#pragma once

#include "framework/Manager.h"

namespace ZandorraSDK {
class INtpTimer;
}

namespace Game {

class GameThimblesManager;
class TutorialManager;

// Explains the cups when the player first sees them, and the floors with the first points.
class ThimblesTutorials : public Manager {
protected:
    void Initialize() override;

private:
    Inject<GameThimblesManager> _thimbles{this};
    Inject<INtpTimer> _clock{this};
    Inject<TutorialManager> _tutorials{this};
};

}
