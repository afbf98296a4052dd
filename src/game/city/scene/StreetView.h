#pragma once

#include "engine/scene/Fields.h"
#include "game/city/scene/Locations.h"

namespace Game {

// Where a house stands, or will.
class LotView : public Component {
public:
    SLOT(SceneObject, house);
    SLOT(SceneObject, site);

    bool IsBuilt() const { return house->IsActive(); }
    void SetBuilt(bool isBuilt, bool animated);

    static void Build(Engine::Build& b, const LocationLook& look, size_t number);
};

// Both sides of a street. Its houses rise with the city.
class StreetView : public Component {
public:
    SLOTS(LotView, lots);

    void SetProgress(float progress, bool animated); // from 0 to 1
};

}
