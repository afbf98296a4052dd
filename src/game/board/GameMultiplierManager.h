#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "game/board/GameState.h"
#include "game/board/ThrowBet.h"

namespace Game {

class BoardServer;
class GameBoosterManager;
class GameDiceProgressManager;
class GameStateManager;

// How many dice a throw costs, and how many times it pays.
class GameMultiplierManager : public Manager {
public:
    Event<int32_t, bool> CHANGE_STATE; // (multiplier, whether to animate it)

    int32_t CurrentMultiplier() const { return _current; }
    bool IsMaxMultiplier() const; // of those within reach
    ThrowBet CurrentBet() const { return {_current, IsMaxMultiplier()}; }
    int32_t LastPlayMultiplier() const { return _lastPlay.value_or(_current); }
    void SetMultiplier(int32_t multiplier, bool animated);

    void TryToIncreaseMultiplier(); // after the highest within reach comes the lowest
    void SetSessionMultiplier();    // to what suits the player's dice
    void ClampMultiplier();         // to what the player can pay, if that is less
    void LowerMultiplier();         // to the next one that he may choose, if there are others now

protected:
    void Initialize() override;

private:
    void Adopt(bool animated);
    void OnBoardStateChanged(GameState state);

    int32_t _current = 1;
    std::optional<int32_t> _lastPlay;

    Inject<BoardServer> _boardServer{this};
    Inject<GameBoosterManager> _boosters{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameStateManager> _states{this};
};

}
