#pragma once

#include "game/city/scene/CityParty.h"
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
    SLOT(CityPartyView, party);
    SLOT(Transform, landmark);
    SLOT(WorldText, star); // on it

    // Where each car is seen, from the middle and in units of the canvases, and how far it is to the next
    // one. What belongs to it is shown below.
    static float PlaceOf(size_t car, size_t count)
    {
        return (float(car) - float(count - 1) / 2) * SpacingOf(count);
    }
    static float SpacingOf(size_t count) { return std::min(1056 / float(count), 330.f); }

    void PlaceCars(size_t count);

    // Night falls, and the crew has a party before the landmark.
    void Celebrate();
};

void AddCityParade(ModuleManager& modules);

}
