#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {
class Image;
}

namespace Game {

// A picture that flies about and takes no touches.
Ref<Image> MakeFlyingPicture(const Ref<SceneObject>& parent, const std::string& sprite, float size);

// Sparks that fly out from a place on the canvases, each to a point of its own within the radius, and vanish.
// They lie above all else in the parent, or at this place among its children.
void ScatterSparks(const Ref<SceneObject>& parent, const Vec3& place, int32_t count, float radius,
    int32_t siblingIndex = INT32_MAX);

// Pictures that burst out of a place on the canvases, fall and vanish.
void BurstOut(
    const Ref<SceneObject>& parent, const Vec3& place, const std::string& sprite, int32_t count, float delay);

}
