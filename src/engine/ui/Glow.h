#pragma once

#include "engine/ui/Graphic.h"

namespace Engine {

// A soft light, strongest in the middle of its rectangle.
class Glow : public Graphic {
protected:
    void BuildMesh(Mesh& mesh) override;
};

}
