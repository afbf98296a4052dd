#pragma once

#include "framework/Manager.h"

namespace ZandorraSDK {
class ITimer;
}

namespace Game {

class ITutorials;
class LobbyView;
class LocalizationManager;
class WindowsManager;
class WindowsQueueManager;
class ZandorraManager;

// Serves the phone's back key: it closes one window after another, and in the end the game.
class DeviceButtonManager final : public Manager {
protected:
    void Initialize() override;

private:
    void OnBackClick();
    Routine AskWhetherToLeave();

    Inject<ITimer> _timer{this};
    Inject<ITutorials> _tutorials{this};
    Inject<WindowsManager> _windows{this};
    Inject<LobbyView> _lobby{this};
    Inject<LocalizationManager> _texts{this};
    Inject<WindowsQueueManager> _queue{this};
    Inject<ZandorraManager> _zandorra{this};
};

}
