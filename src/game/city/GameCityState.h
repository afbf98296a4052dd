#pragma once

#include "game/board/states/GameActionState.h"

namespace Game {

class CityParade;
class GameBoardAction;
class GameBoardManager;
class GameCameraManager;
class GameCityManager;
class GameCityVisualManager;
class GameMetaStateManager;
class GamePlayManager;
class GameStarsManager;
class ITutorials;
class LobbyView;
class ModuleManager;
class PlayerModel;
class WindowsManager;
class WindowsQueueManager;

// The player visits the city: the way there, the visit and the way back. With the argument `true` the visit
// begins at once.
class GameCityState : public GameActionState {
    Routine Run() override;
    Task<> GoThere();
    void ShowStreet();
    Task<> Build();
    Task<> FinishDistrict();
    Task<> GoBack();
    void LookAtToken(float seconds);
    void Dispose() override;

    Ref<CityParade> _scene;                 // none once its district is finished
    std::shared_ptr<GameBoardAction> _news; // outcomes of the board that are shown after the return
    bool _isNewLocation = false;

    Inject<GameBoardManager> _board{this};
    Inject<GameCameraManager> _camera{this};
    Inject<GameCityManager> _city{this};
    Inject<GameCityVisualManager> _visuals{this};
    Inject<GameMetaStateManager> _way{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameStarsManager> _stars{this};
    Inject<ITutorials> _tutorials{this};
    Inject<LobbyView> _lobby{this};
    Inject<ModuleManager> _modules{this};
    Inject<PlayerModel> _player{this};
    Inject<WindowsManager> _windows{this};
    Inject<WindowsQueueManager> _queue{this};
};

}
