#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {
class Image;
}

namespace Game {

// A picture that only flies about, so no finger meets it.
Ref<Image> MakeFlyingPicture(const Ref<SceneObject>& parent, const std::string& sprite, float size);

// They fly out from a place of the canvases, each to its own point within the radius, and are gone.
void ScatterSparks(const Ref<SceneObject>& parent, const Vec3& place, int32_t count, float radius);

// Pictures that burst out of a place of the canvases, fall and are gone.
void BurstOut(
    const Ref<SceneObject>& parent, const Vec3& place, const std::string& sprite, int32_t count, float delay);

}
