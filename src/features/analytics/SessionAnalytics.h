#pragma once

#include "app/states/AppState.h"
#include "features/analytics/AnalyticsEvents.h"
#include "framework/Manager.h"
#include "game/board/GameState.h"

namespace ZandorraSDK {
class CoreService;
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
class GamePlayManager;
class GameStateManager;
class GameTimerManager;
class InventoryManager;
class SettingsManager;
class WindowsManager;
class ZandorraManager;

// Reports the steps of the start, the state of the player then, and a lack of memory.
class SessionAnalytics : public Manager {
public:
    Event<SessionStartEvent&> SESSION_BEGINS; // features add what they know of the player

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

    // Reports that wait until the kit can take them.
    std::vector<GameStateEvent> _steps;
    std::vector<AttStatusResultEvent> _consents;

    std::string_view _step; // the present one
    double _stepStart = 0;  // in game time
    double _stepPause = 0;  // how long the phone was elsewhere, in real time, as is `_pausedAt`
    std::optional<double> _pausedAt;
    bool _isGameSeen = false;

    Inject<AppStateManager> _appStates{this};
    Inject<BackOffice> _backOffice{this};
    Inject<CoreService> _kitCore{this};
    Inject<CoreStorage> _core{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameDiceStats> _diceStats{this};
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
