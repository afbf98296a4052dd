#pragma once

#include "server/PlayerState.h"
#include "server/states/StateKeeper.h"

namespace Game {

// What the whole game knows of the player.
class PlayerModel : public StateKeeper<PlayerState, StateFile::Player> {
public:
    // Takes the city at once, because others need it before they begin.
    void SetState(Nested<State> state) override { SetCity(state->City); }
    const State* GetState() const override { return &_state; }

    int32_t City() const { return _state.City; } // the number of the city that the player is building
    void SetCity(int32_t city)
    {
        _state.City = _incomeCity = std::max(city, 1);
        Changed();
    }

    // The city whose income counts for prizes. It is the next one as soon as this one is complete.
    int32_t IncomeCity() const { return _incomeCity; }
    void SetIncomeCity(int32_t city) { _incomeCity = city; }

    bool IsAuto() const { return _isAuto; } // the dice throw themselves
    void SetAuto(bool isAuto) { _isAuto = isAuto; }

private:
    void OnBegin(State) override {}

    State _state{.City = 1};
    int32_t _incomeCity = 1;
    bool _isAuto = false;
};

}
