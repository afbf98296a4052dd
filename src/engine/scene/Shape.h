#pragma once

#include "engine/render/SolidMesh.h"
#include "engine/scene/Visual.h"

namespace Engine {

class Material;

// A simple body in the scene, drawn by the cameras.
class Shape : public Visual {
public:
    SolidKind kind = SolidKind::Box;
    Vec3 size{1, 1, 1};
    Color color;
    std::shared_ptr<Material> material; // may be none

    void AddTo(SolidPainter& painter) const override;
    const std::vector<Property>& Properties() const override;
};

}
