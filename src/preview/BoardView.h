#pragma once

#include "engine/scene/Fields.h"
#include "preview/DieView.h"

namespace Preview {

// A board that goes round in a ring, a token on it, and two dice.
class BoardView : public Component {
public:
    static constexpr int32_t cellCount = 36; // each corner begins a side

    Event<int32_t> LANDED; // on the cell of this number

    bool IsPlaying() const { return _turn.IsRunning(); }
    // Throws the dice and moves the token. Nothing happens during a turn.
    void Play();

    SLOTS(Transform, cells, cellCount);
    SLOTS(Transform, places, cellCount); // on the cells, for the token
    SLOTS(DieView, dice, 2);
    SLOT(Transform, token);

private:
    Routine Turn();

    RoutineHandle _turn;
    int32_t _cell = 0;
};

}
