#pragma once

#include "framework/views/BehaviourWithModel.h"
#include "server/IStateKeeper.h"
#include "server/PlayerState.h"

namespace Game {

// The player as the whole game sees him.
class PlayerModel : public Observable, public IStateKeeper<PlayerState> {
public:
    void SetState(Fetched state) override { SetCity(std::max(state->City, 1)); }

    int32_t City() const { return _city; } // the number of the one that he is building
    void SetCity(int32_t city) { Set(_city, city); }

    bool IsAuto() const { return _isAuto; } // the dice throw themselves
    void SetAuto(bool isAuto) { Set(_isAuto, isAuto); }

private:
    template <class T> void Set(T& field, T value)
    {
        field = value;
        SetChanged();
    }

    int32_t _city = 1;
    bool _isAuto = false;
};

}
