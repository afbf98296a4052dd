#pragma once

#include "base/Event.h"
#include "base/List.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class ActionManager;
}

namespace Game {

class GameBoardManager;
class GameNotifyManager;
class GamePlayManager;
class ITutorials;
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

    // Those that can't be seen yet. Before his first attack the player wouldn't know what they are.
    void ShowShields(List<int32_t> cells);

protected:
    void Initialize() override;

private:
    Inject<ActionManager> _actions{this};
    Inject<GameBoardManager> _board{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<GamePlayManager> _play{this};
    Inject<LocalizationManager> _texts{this};
    Inject<PushNotificationsManager> _push{this};
    Inject<ITutorials> _tutorials{this};
};

}
