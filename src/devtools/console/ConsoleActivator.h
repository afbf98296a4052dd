#pragma once

#include "devtools/TapCode.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class ITimer;
class UILayers;
}

namespace Game {

class CheatManager;
class ConsoleWindow;

// Opens the log when the corners of the screen are tapped counter-clockwise from the upper left one, or the
// middles of its edges from the upper one, or when it is touched while the back key is held. The game's first
// exception opens it, too.
class ConsoleActivator final : public Manager {
public:
    bool IsOpen() const;
    void Open();
    void Close();
    void SendLogToService();

protected:
    void Initialize() override;

private:
    void OnTick();
    ConsoleWindow& Console(); // made when it is first needed
    void OnException();
    void SwitchMenus();

    TapCode _code{{{0, 1}, {0, 0}, {1, 0}, {1, 1}}};
    TapCode _otherCode{{{0.5f, 1}, {0, 0.5f}, {0.5f, 0}, {1, 0.5f}}};
    double _lastBackKey = -1;    // the time when the back key was last held
    Ref<ConsoleWindow> _console; // none until somebody opens it
    uint32_t _exceptions = 0;    // the listener for the first one
    bool _hasMenus = true;       // whether the game is shown beside the console

    Inject<CheatManager> _cheats{this};
    Inject<UILayers> _layers{this};
    Inject<ITimer> _timer{this};
};

}
