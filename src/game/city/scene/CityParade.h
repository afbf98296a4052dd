#pragma once

#include "game/city/scene/CityParty.h"
#include "game/city/scene/CityScene.h"

namespace Game {

class ModuleManager;

// A car of the crew. It is empty while its driver is missing.
class CarView : public Component {
public:
    SLOT(Shape, hull);
    SLOT(WorldText, gun);
    SLOT(WorldText, water);
    SLOTS(SceneObject, extras, 4); // one more with each star after the first

    Color paint;

    void SetManned(bool isManned);
    void SetExtras(int32_t count);
    Tween Shoot(const Vec3& target); // a point in the world
};

// The player's own city. Its crew drives through the street and fights off rivals, and with each upgrade
// houses rise.
class CityParade : public CityScene {
public:
    SLOTS(CarView, cars, 5); // by the items' indexes
    SLOT(CityPartyView, party);
    SLOT(Transform, landmark);
    SLOT(WorldText, star); // on the landmark

    // Where a car is seen, counted from the middle in units of the canvases, and how far it is to the next
    // one. The window shows the upgrade that belongs to a car below it.
    static float PlaceOf(size_t car, size_t count)
    {
        return (float(car) - float(count - 1) / 2) * SpacingOf(count);
    }
    static float SpacingOf(size_t count) { return std::min(1056 / float(count), 330.f); }

    void PlaceCars(size_t count);

    // Night falls, and the crew has a party in front of the landmark.
    void Celebrate();
};

void AddCityParade(ModuleManager& modules);

}
