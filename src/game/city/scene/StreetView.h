#pragma once

#include "engine/scene/Fields.h"
#include "game/places/Locations.h"

namespace Game {

struct CityInfo;

// A place for a house, which is a building site at first.
class LotView : public Component {
public:
    SLOT(SceneObject, house);
    SLOT(SceneObject, site);

    bool IsBuilt() const { return house->IsActive(); }
    void SetBuilt(bool isBuilt, bool animated);

    static void Build(Engine::Build& b, const LocationLook& look, size_t number);
};

// A stretch of a street without end: houses on both sides, and a line between them.
class GroundTileView : public Component {
public:
    SLOTS(LotView, lots);
    SLOTS(Transform, moving);
};

// The houses of a city. The more the player has built, the more of them stand there.
class StreetView : public Component {
public:
    static constexpr int32_t tilesCount = 8;

    SLOTS(LotView, lots);

    // For a street without end: these parts come nearer, and at the near end jump back to the far one.
    SLOTS(Transform, moving);
    float speed = 0;
    float nearEnd = 0, farEnd = 0;

    void Lay(const CityInfo& city);

    void SetProgress(float progress, bool animated); // from 0 to 1

    void OnUpdate() override;
};

}
