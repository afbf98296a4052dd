#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Camera.h"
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
    SLOT(SceneObject, town); // shown when the district is built
    SLOTS(Transform, houses);
    SLOT(SceneObject, hill);  // on the other side of the road
    SLOT(SceneObject, grove); // between the district and the road to it
    SLOT(Transform, flag);
    SLOT(Transform, safe);
    SLOT(Shape, metal);
    SLOT(Transform, door);
    SLOT(Shape, front); // of the door
    SLOTS(Shape, hole);
    SLOT(WorldText, shine);
    SLOT(Shape, road);
    SLOTS(Shape, dots, 3);

    void PutAround(int32_t index, int32_t count, float x, std::optional<float> nextX);
    void Show(int32_t index, MapPointState state);
    void LeadTo(const MapPointView& next);

    Tween PutUp(float delay); // its flag or safe
    Task<> OpenSafe();
    Task<> PlantFlag(int32_t index);

private:
    bool _keepsHill = false; // there is room for a town beside the hill
};

// The island of a location as the map shows it. It lies far from everything else, and its camera belongs to
// a picture on the canvas.
class MapIslandView : public Component {
public:
    SLOT(Transform, car);
    SLOT(Shape, entrance); // the road to the first district
    SLOT(Camera, eye);
    SLOTS(Transform, front); // the plants in front of the first district
    std::vector<Ref<MapPointView>> points;

    static Ref<MapIslandView> Make(const CityInfo& location);
    Vec3 PlaceOnCanvas(const Transform& thing) const { return ToUi(*eye, thing.Position()); }

    void ComeNear();
    // The other locations appear around it, all of them built, and the eye flies up until it sees them all.
    Task<> ShowWorld(std::vector<CityInfo> world);

    void PlaceCar(size_t point);
    Task<> DriveOn(size_t point); // drives from this point to the next one

private:
    static Ref<MapIslandView> Put(
        const CityInfo& location, const Ref<SceneObject>& parent, const Vec3& place);
    void PutPoints(const CityInfo& location);
    Vec3 Before(size_t point) const;
    Vec3 PlaceBefore(size_t point) const; // returns a place on the road to the point

    String _location;
};

void AddMapIsland(Views& views);

}
