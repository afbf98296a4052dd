#pragma once

#include "engine/scene/Fields.h"

namespace Engine {
class Build;
class Image;
class LayoutRect;
struct Place;
}

namespace Game {

// The player's car flees through the town, and the police follow.
class PoliceRaceView : public Component {
public:
    void PlayEscape();
    void PlayLose();

    void OnUpdate() override;

    SLOTS(Image, houses);
    SLOTS(Image, stripes);
    SLOT(LayoutRect, player);
    SLOT(LayoutRect, police);

private:
    float _speed = 900; // in units a second
    float _way = 0;
};

void BuildPoliceRace(Build& b, const Place& place);

}
