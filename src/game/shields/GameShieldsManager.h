#pragma once

#include "base/Event.h"
#include "base/List.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class ActionManager;
}

namespace Game {

class GameBoardManager;
class GameItemsManager;
class GameNotifyManager;
class GamePlayManager;
class ILevelRules;
class ITutorials;
class LocalizationManager;
class PushNotificationsManager;
class RpcManager;
struct RpcMove;

// The shields that protect the player's city from attacks. The rules of the board count them.
class GameShieldsManager : public Manager {
public:
    Event<> CHANGED; // shields from the board have flown to their counter by then

    int32_t ShieldsCount() const;
    int32_t ShieldsLimit() const;

    void UseShield();
    void UpdateShields() { CHANGED.Invoke(); } // call it when others have changed their number

    // Puts shields on these cells, unless they lie there already. Before the first attack they stay hidden,
    // because the player wouldn't know what they are.
    void ShowShields(List<int32_t> cells);

protected:
    void Initialize() override;

private:
    void OnAnswered(const RpcMove& move);
    Routine LoseShield();

    int32_t _replaced = 0; // how many shields were lost and replaced before the game has heard of it

    Inject<ActionManager> _actions{this};
    Inject<GameBoardManager> _board{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<GamePlayManager> _play{this};
    Inject<ILevelRules> _levels{this};
    Inject<LocalizationManager> _texts{this};
    Inject<PushNotificationsManager> _push{this};
    Inject<RpcManager> _rpc{this};
    Inject<ITutorials> _tutorials{this};
};

}
