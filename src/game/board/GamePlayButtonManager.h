#pragma once

#include "app/states/AppState.h"
#include "framework/Manager.h"
#include "game/ITutorials.h"
#include "game/board/GameState.h"

namespace Game {

class FeatureManager;
class AppStateManager;
class GameStateManager;
class PlayerModel;
class WindowsManager;

ENUM(PlayButtonState, (None), (Pressed), (Auto));
ENUM(PlayButtonMode, (Normal), (Free)); // Free: for a while throws cost no dice

// What the button that throws the dice does. When the player holds it for a second, one throw follows another
// until it is touched again.
class GamePlayButtonManager : public Manager {
public:
    Event<PlayButtonState> CHANGE_STATE;
    Event<PlayButtonMode> CHANGE_MODE;
    Event<bool> ANIMATE_START_AUTO_MODE; // true: the button is being held; false: it was released too early

    void Press(); // throws at once
    void Release();

    PlayButtonState CurrentState() const { return _state; }
    PlayButtonMode CurrentMode() const { return _mode; }
    void SetButtonMode(PlayButtonMode mode);

    void ResetAutoPlayMode();

protected:
    void Initialize() override;

private:
    void SetPlayButtonState(PlayButtonState state);
    Routine Hold();
    void BreakOff();
    void OnBoardStateChanged(GameState state);
    void OnAppStateChanged(AppState state);
    void OnRunTutorial(TutorialType tutorial);

    PlayButtonState _state = PlayButtonState::None;
    PlayButtonMode _mode = PlayButtonMode::Normal;
    RoutineHandle _hold;

    Inject<AppStateManager> _appStates{this};
    Inject<GameStateManager> _states{this};
    Inject<FeatureManager> _features{this};
    Inject<ITutorials> _tutorials{this};
    Inject<PlayerModel> _player{this};
    Inject<WindowsManager> _windows{this};
};

}
