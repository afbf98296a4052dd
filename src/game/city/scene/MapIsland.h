#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Shape.h"
#include "engine/ui/WorldText.h"

namespace Engine {
class Views;
}

namespace Game {

struct CityInfo;

ENUM(MapPointState, (Completed), (Current), (New));

// A district on the map, with the road to the next one.
class MapPointView : public Component {
public:
    SLOT(Shape, rim);
    SLOT(Shape, plate);
    SLOT(WorldText, number);
    SLOT(SceneObject, town); // that was built there
    SLOT(SceneObject, wild); // in its place until then
    SLOT(Transform, flag);
    SLOT(Transform, safe);
    SLOTS(Shape, metal);
    SLOT(Transform, door);
    SLOT(Shape, road);
    SLOTS(Shape, dots, 3);

    void Show(int32_t index, MapPointState state);
    void LeadTo(const MapPointView& next);

    Task<> OpenSafe();
    Task<> PlantFlag(int32_t index);
};

// The island of a location as the map shows it. It lies on a canvas.
class MapIslandView : public Component {
public:
    SLOT(Transform, car);
    std::vector<Ref<MapPointView>> points;

    static Ref<MapIslandView> Make(const CityInfo& location, const Ref<SceneObject>& parent);

    void PlaceCar(size_t point);
    Task<> DriveOn(size_t point); // to the next one

private:
    void PutPoints(const CityInfo& location);
    Vec3 PlaceBefore(size_t point) const;
};

void AddMapIsland(Views& views);

}
