#pragma once

#include "engine/ui/Graphic.h"

namespace Engine {

// Light that turns slowly behind something splendid.
class Rays : public Graphic {
public:
    void OnUpdate() override { MarkDirty(); }

protected:
    void BuildMesh(Mesh& mesh) override;
};

}
