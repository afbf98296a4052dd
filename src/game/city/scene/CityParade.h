#pragma once

#include "game/city/scene/CityScene.h"

namespace Game {

class ModuleManager;

// Empty while its driver is missing.
class CarView : public Component {
public:
    SLOT(Shape, hull);
    SLOT(WorldText, gun);
    SLOT(WorldText, water);

    Color paint;

    void SetManned(bool isManned);
    Tween Shoot(const Vec3& target); // in the world
};

// The player's own city, from whose street its crew drives off rivals. The houses rise with it.
class CityParade : public CityScene {
public:
    SLOTS(CarView, cars, 5); // by the items' indexes

    // How far apart the cars are, in units of the canvases, and so what is shown below each.
    static float SpacingFor(size_t count);

    void PlaceCars(size_t count);

    static constexpr float height = 690; // of the cars above the lower edge, in the same units
};

void AddCityParade(ModuleManager& modules);

}
