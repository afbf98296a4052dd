#pragma once

#include "engine/ui/Graphic.h"

namespace Game {

// A wheel that turns in place of the picture on its object, as long as it is enabled.
class Spinner : public MeshEffect {
public:
    void OnUpdate() override { MarkDirty(); }
    void ChangeMesh(Mesh& mesh) override;
};

}
