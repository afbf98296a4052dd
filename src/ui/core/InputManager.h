#pragma once

#include "base/Event.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class ITimer;
}

namespace Game {

// Takes the player's touches, or ignores them while a scene plays by itself.
class InputManager : public Manager {
public:
    Event<> ON_INPUT_TOUCH_BY_VIEW; // a single finger has come down, wherever that is

    bool IsActive() const;
    void SetActive(bool isActive);

    // Whatever else is switched on, nothing can be touched until as many unlocks have followed.
    void Lock() { SetLocks(_locks + 1); }
    void Unlock() { SetLocks(_locks - 1); }

protected:
    void Initialize() override;

private:
    void OnTick();
    void SetLocks(int32_t count);
    void Apply();

    bool _isActive = true;
    int32_t _locks = 0;

    Inject<ITimer> _timer{this};
};

}
