#pragma once

#include "base/Color.h"
#include "base/Vector.h"
#include "engine/scene/Component.h"

#include <optional>

namespace Engine {

class Material;

enum class ShapeKind { Box, Die, Plane, Disc, Cylinder, Sphere, Cone };

// A simple body in the scene, drawn by the cameras.
class Shape : public Component {
public:
    ShapeKind kind = ShapeKind::Box;
    Vec3 size{1, 1, 1};
    Color color;
    std::optional<Color> ownColor; // in place of `color`, for this object alone
    Ref<Material> material;
    bool castsShadow = true; // stored only

    Color ShownColor() const { return ownColor.value_or(color); }

    const std::vector<Property>& Properties() const override;
};

}
