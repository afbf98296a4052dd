#pragma once

#include "base/Event.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class ITimer;
}

namespace Game {

// Lets the player touch the game, or keeps him from it while a scene plays by itself.
class InputManager : public Manager {
public:
    Event<> ON_INPUT_TOUCH_BY_VIEW; // a single finger has come down, wherever that is

    bool IsActive() const;
    void SetActive(bool isActive);

protected:
    void Initialize() override;

private:
    void OnTick();

    Inject<ITimer> _timer{this};
};

}
