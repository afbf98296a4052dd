#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "game/board/ThrowBet.h"

namespace ZandorraSDK {
class ActionManager;
}

namespace Game {

class BoardServer;
class GameBoosterManager;
class GameDiceProgressManager;
class GameStateManager;
class RpcManager;

// How many dice a throw costs, and how many times it pays.
class GameMultiplierManager : public Manager {
public:
    Event<int32_t, bool> CHANGE_STATE; // (multiplier, whether to animate it)

    int32_t CurrentMultiplier() const { return _current; }
    bool IsMaxMultiplier() const; // whether the bet is the highest that the player can choose now
    ThrowBet CurrentBet() const { return {_current, IsMaxMultiplier()}; }
    // Of the last throw, also when the player can't bet that much any more.
    ThrowBet LastPlayBet() const { return _lastPlay.value_or(CurrentBet()); }
    int32_t LastPlayMultiplier() const { return LastPlayBet().Factor; }
    void Begin(int32_t multiplier); // with the bet that the service has

    void TryToIncreaseMultiplier(); // chooses the next higher bet; after the highest one comes the lowest
    void SetSessionMultiplier();    // chooses a bet that suits the number of dice
    void ClampMultiplier();         // chooses a lower bet if there are too few dice
    void LowerMultiplier();         // chooses the next lower bet if the present one can't be chosen any more

    // To be awaited before a throw, because the service refuses one with a bet that it hasn't taken. If it
    // takes too long, both go back to the last bet.
    Task<> Agree();

protected:
    void Initialize() override;

private:
    bool HasBets() const; // else the bet stays as it is, since the service would accept no other
    void SetMultiplier(int32_t multiplier, bool animated);
    Task<> Adopt(bool animated);
    void GoBack();
    bool IsAgreed() const;

    int32_t _current = 1;
    int32_t _taken = 1;       // the last one that the service has taken
    int32_t _agreed = 1;      // that one when all had been answered: both can go back to it
    int32_t _asked = 1;       // the last one that the service was asked to take
    int32_t _unanswered = 0;  // so many others it may take yet
    bool _isRefusing = false; // then the game chooses no higher one by itself
    std::optional<ThrowBet> _lastPlay;

    Inject<ActionManager> _actions{this};
    Inject<BoardServer> _boardServer{this};
    Inject<GameBoosterManager> _boosters{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameStateManager> _states{this};
    Inject<RpcManager> _rpc{this};
};

}
