#pragma once

#include "base/Event.h"
#include "framework/Manager.h"

namespace Game {

class GameNotifyManager;
class GamePlayManager;
class LocalizationManager;
class PushNotificationsManager;

// The shields that keep others from the player's city. The rules of the board count them.
class GameShieldsManager : public Manager {
public:
    Event<> CHANGED; // by something else than a throw

    int32_t ShieldsCount() const;
    int32_t ShieldsLimit() const;

    void UseShield();
    void UpdateShields() { CHANGED.Invoke(); } // when the rules have changed

protected:
    void Initialize() override;

private:
    Inject<GameNotifyManager> _notify{this};
    Inject<GamePlayManager> _play{this};
    Inject<LocalizationManager> _texts{this};
    Inject<PushNotificationsManager> _push{this};
};

void InstallShields(IContext& game);

}
