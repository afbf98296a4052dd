#pragma once

#include "engine/assets/IconTable.h"
#include "engine/assets/Sprite.h"
#include "engine/scene/Fields.h"
#include "engine/scene/TouchCamera.h"
#include "engine/ui/WorldText.h"
#include "game/board/scene/RouteHelper.h"

namespace Engine {
class Views;
}

namespace Game {

// A bird that flies over the board with a sign, on which stands what an advertisement pays.
class MorvikAdView : public Component {
public:
    SLOT(Transform, body);
    SLOT(Transform, plumage);
    SLOTS(Transform, wings, 2);
    SLOT(WorldText, reward);

    // The name of a bird of `AddMorvikAdView`; by any other name it is yellow.
    void Wear(const std::string& plumage);
    void ShowReward(std::vector<Ref<Sprite>> pictures, std::string_view words);

    void SetState(bool isIdle); // while the board is busy, the bird is small and stays in the middle
    // Flies over the part of the board that this camera sees, and keeps clear of the player's piece.
    void StartFly(const Ref<TouchCamera>& eye, const Ref<Transform>& piece);
    void StopFly();
    void HardDespawn(); // removes the bird at once
    bool IsUp() const { return _flight.IsRunning() && !_isLeaving; }

private:
    Routine FollowPath();
    Routine Wander();
    Routine FlyAway();
    void Turn(float right); // `right` goes from -1 to 1

    Vec3 GroundBelow(const Vec2& screenPoint) const;
    Rect GroundBelow(const Rect& partOfScreen) const;
    Rect GetSky() const;
    Rect GetZone() const;
    Rect GetPiecePlace() const;
    // Returns a place so many widths of the zone to the right of its middle.
    Vec3 GetPlaceBeside(float widths) const;
    Vec3 NearestInZone(const Vec3& place) const;

    Ref<TouchCamera> _eye;
    Ref<Transform> _piece;
    RoutineHandle _flight;
    bool _isIdle = true;
    bool _isLeaving = false;
    std::optional<bool> _looksRight;
    std::string _worn; // the name of its feathers
    Ref<SceneObject> _feathers;
    IconTable _icons;
};

void AddMorvikAdView(Views& views);

}
