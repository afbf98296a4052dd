#pragma once

#include "app/states/AppState.h"
#include "features/analytics/AnalyticsEvents.h"
#include "framework/Manager.h"
#include "game/board/GameState.h"

namespace ZandorraSDK {
class CoreStorage;
class INtpTimer;
class RfmService;
class SessionManager;
}

namespace Game {

class AppStateManager;
class BackOffice;
class GameDiceProgressManager;
class GameDiceStats;
class GameFriendsManager;
class GamePlayManager;
class GameStateManager;
class GameTimerManager;
class InventoryManager;
class SettingsManager;
class WindowsManager;
class ZandorraManager;

// Tells how the game starts, how the player is when he comes, and when there is too little memory for him.
class SessionAnalytics : public Manager {
protected:
    void Initialize() override;

private:
    void OnBoardStateChanged(GameState state);
    void OnPause(bool isPaused);

    void BeginStep(std::string_view name); // of the start; without a name nothing is measured
    void Flush();

    void ScheduleMidnight();
    void TellSession();
    void TellMemory();

    std::vector<GameStateEvent> _steps; // that the kit can't take yet
    std::string_view _step;             // that goes on
    double _stepStart = 0;              // in game time
    double _stepPause = 0;              // in real time, like the next one
    std::optional<double> _pausedAt;
    bool _isGameSeen = false;

    Inject<AppStateManager> _appStates{this};
    Inject<BackOffice> _backOffice{this};
    Inject<CoreStorage> _core{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameDiceStats> _diceStats{this};
    Inject<GameFriendsManager> _friends{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameStateManager> _states{this};
    Inject<GameTimerManager> _timers{this};
    Inject<INtpTimer> _clock{this};
    Inject<InventoryManager> _inventory{this};
    Inject<RfmService> _rfm{this};
    Inject<SessionManager> _sessions{this};
    Inject<SettingsManager> _settings{this};
    Inject<WindowsManager> _windows{this};
    Inject<ZandorraManager> _zandorra{this};
};

}
