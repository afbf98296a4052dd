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

// The houses of a city. They rise with it.
class StreetView : public Component {
public:
    SLOTS(LotView, lots);

    // For a street without end: it comes nearer, and what was passed stands at its far end again.
    SLOTS(Transform, moving);
    float speed = 0;
    float nearEnd = 0, farEnd = 0;

    void SetProgress(float progress, bool animated); // from 0 to 1

    void OnUpdate() override;
};

}
