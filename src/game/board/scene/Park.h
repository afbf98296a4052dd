#pragma once

#include "game/places/AnimalView.h"

namespace Game {

struct LocationLook;

// The green in the middle of the board. The animals that have moved in last stand there and look at the
// player.
class ParkView : public Component {
public:
    SLOTS(AnimalView, animals, 4);
    SLOTS(Transform, drops); // of the fountain, if there is one

    void OnEnable() override { Start(Hop()); }
    void OnUpdate() override;

private:
    Routine Hop();
};

// Belongs into the surroundings of a board, as their `park`.
void BuildPark(Build& b, const LocationLook& look);

}
