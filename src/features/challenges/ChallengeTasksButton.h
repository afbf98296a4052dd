#pragma once

#include "game/lobby/HudItems.h"

namespace Game {

class GameChallengeTasksManager;
class GamePlayManager;
class GameStateManager;
class WindowsManager;

// A button that tells how many tasks of a challenge are done, and for how long they can be.
class ChallengeTasksButton : public HudItem {
public:
    ChallengeTasksButton(const String& eventKey, const String& icon)
        : HudItem({.Picture = icon,
              .Priority = 2,
              .Feature = FeatureType::ChallengeTasks,
              .After = TutorialType::Police,
              .Key = eventKey})
    {}

private:
    void Bind() override;
    void Show();
    void OnClick() override;

    Inject<GameChallengeTasksManager> _challenges{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameStateManager> _states{this};
    Inject<HudItemsManager> _hudItems{this};
    Inject<WindowsManager> _windows{this};
};

}
