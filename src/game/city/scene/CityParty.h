#pragma once

#include "engine/motion/Particles.h"
#include "engine/scene/Fields.h"
#include "engine/ui/LayoutRect.h"

namespace Engine {
class Build;
}

namespace Game {

// The decoration of a street when its district is finished, with the fireworks in the sky above.
class CityPartyView : public Component {
public:
    SLOT(Transform, street);
    SLOT(Canvas, sky);
    SLOT(Image, dusk);
    SLOTS(LayoutRect, fireworks, 3); // the last one round the landmark's star
    SLOTS(Particles, sparks, 3);
    SLOT(LayoutRect, ribbon);
    SLOT(LayoutRect, speech); // where somebody may say something without hiding the party

    void Begin(const Ref<Transform>& star);
    void OnLateUpdate() override;

    static void Build(Engine::Build& b);

private:
    Ref<Transform> _star;
};

}
