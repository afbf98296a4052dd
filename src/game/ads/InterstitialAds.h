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

// Shows an advertisement now and then, where the board waits anyway and when nobody plays.
class InterstitialAds : public Manager {
public:
    void TryShow(std::string_view placement); // where a feature pauses

protected:
    void Initialize() override;

private:
    void OnPause(InterludeMoment moment, InterludeActions& actions);
    void OnSecond();
    bool CanShow(std::string_view placement, std::string_view chosen = {});
    const char* FindObstacle(std::string_view placement, std::string_view chosen); // null: there is none

    int32_t _idleSeconds = 0;

    Inject<ActionManager> _actions{this};
    Inject<AdsManager> _ads{this};
    Inject<AppStateManager> _appStates{this};
    Inject<GameStateManager> _states{this};
    Inject<ITimer> _timer{this};
    Inject<ITutorials> _tutorials{this};
    Inject<WindowsManager> _windows{this};
};

}
