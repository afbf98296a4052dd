#pragma once

#include "framework/Manager.h"
#include "game/board/GameStateManager.h"

namespace ZandorraSDK {
class ITimer;
}

namespace Game {

class AdsManager;
class AppStateManager;
class ITutorials;
class WindowsManager;
class WindowsQueueManager;

// Now and then shows an advertisement that the player hasn't asked for: when the board waits anyway, and when
// the player is idle.
class InterstitialAds : public Manager {
public:
    void TryShow(std::string_view placement); // call it when a feature has a pause

protected:
    void Initialize() override;

private:
    void OnInterlude(InterludeMoment moment, InterludeActions& actions);
    void OnSecond();
    bool CanShow(std::string_view placement, bool hasJustWatched = false) const;
    // Returns why none can be shown now, for the log; null: it can be shown.
    const char* FindObstacle(std::string_view placement, bool hasJustWatched) const;

    int32_t _idleSeconds = 0;

    Inject<ActionManager> _actions{this};
    Inject<AdsManager> _ads{this};
    Inject<AppStateManager> _appStates{this};
    Inject<GameStateManager> _states{this};
    Inject<ITimer> _timer{this};
    Inject<ITutorials> _tutorials{this};
    Inject<WindowsManager> _windows{this};
    Inject<WindowsQueueManager> _queue{this};
};

}
