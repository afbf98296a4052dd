#pragma once

#include "engine/assets/IconTable.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Fields.h"
#include "engine/ui/WorldText.h"

namespace Engine {
class Build;
}

namespace Game {

// Somebody of the town: a toy figure with an animal's face.
class AnimalView : public Component {
public:
    SLOT(Transform, body);
    SLOT(WorldText, face);
    SLOT(WorldText, stars); // before the eyes of whoever was hit

    void SetFace(const String& hero);
    void SetDazed(bool isDazed);
    Tween Jump(float height);

    // Tumbles through the air and is gone in a puff.
    Routine FlyAway();

    static void Build(Engine::Build& b, const Color& coat);

private:
    IconTable _faces;
};

}
