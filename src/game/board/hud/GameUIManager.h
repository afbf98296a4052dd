#pragma once

#include "game/board/hud/LobbyView.h"

namespace Game {

// Brings the lobby to life once the managers have their states.
class GameUIManager : public Manager {
public:
    Event<> ON_INIT;

    void InitGameUI();
    bool IsInitialized() const { return _isInitialized; }

    void Dispose() override;

private:
    bool _isInitialized = false;

    Inject<LobbyView> _lobby{this};
    Inject<ModuleManager> _modules{this};
};

}
