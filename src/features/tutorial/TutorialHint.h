#pragma once

#include "framework/Manager.h"
#include "ui/core/UILinkKey.h"

namespace ZandorraSDK {
class ITimer;
class UILayers;
}

namespace Game {

class GameCityManager;
class GameDiceProgressManager;
class GuideView;
class InventoryManager;
class LobbyView;
class PlayerExperienceManager;
class TutorialManager;
class UILinkStorageManager;
class WindowsManager;
class WindowsQueueManager;

// When a new player hesitates, a hand points at the dice, or in the city at an upgrade that the player can
// pay for.
class TutorialHint : public Manager {
protected:
    void Initialize() override;

private:
    void OnTick();
    UILinkKey FindTarget() const;
    void Point();

    UILinkKey _target{};
    int32_t _experience = 0; // when the player began to hesitate
    double _since = 0;
    Ref<GuideView> _guide;

    Inject<GameCityManager> _city{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<IContext> _context{this};
    Inject<InventoryManager> _inventory{this};
    Inject<ITimer> _timer{this};
    Inject<LobbyView> _lobby{this};
    Inject<PlayerExperienceManager> _player{this};
    Inject<TutorialManager> _tutorials{this};
    Inject<UILayers> _layers{this};
    Inject<UILinkStorageManager> _links{this};
    Inject<WindowsManager> _windows{this};
    Inject<WindowsQueueManager> _queue{this};
};

}
