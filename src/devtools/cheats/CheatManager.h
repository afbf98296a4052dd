#pragma once

#include "devtools/TapCode.h"
#include "devtools/cheats/Cheat.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class ITimer;
}

namespace Game {

class GameCheats;
class PlayerCheats;
class RpcManager;
class TourneyCheats;
class WindowCheats;
class WindowsManager;

// Knows all cheats, and opens the panel when the four quarters of the screen are tapped clockwise.
class CheatManager final : public Manager {
public:
    std::vector<Cheat> GetCheats() const; // that work in this game

protected:
    void Initialize() override;

private:
    void OnTick();

    TapCode _code{{{0, 1}, {1, 1}, {1, 0}, {0, 0}}};

    Inject<GameCheats> _game{this};
    Inject<ITimer> _timer{this};
    Inject<PlayerCheats> _player{this};
    Inject<RpcManager> _rpc{this};
    Inject<TourneyCheats> _tourneys{this};
    Inject<WindowCheats> _windowCheats{this};
    Inject<WindowsManager> _windows{this};
};

}
