#pragma once

#include "game/city/scene/AnimalView.h"

namespace Game {

class ModuleManager;
struct LocationLook;

// What stands on the green in the middle of the board: those who have moved in last, looking at the player.
class ParkView : public Component {
public:
    SLOTS(AnimalView, animals, 4);
    SLOTS(Transform, drops); // of the fountain, if there is one

    void OnEnable() override { Start(Hop()); }
    void OnUpdate() override;

private:
    Routine Hop();
};
void AddPark(ModuleManager& modules);

// In a board's surroundings, as their `park`.
void BuildPark(Build& b, const LocationLook& look);

}
