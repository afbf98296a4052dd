#pragma once

#include "engine/assets/IconTable.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Shape.h"
#include "engine/ui/WorldText.h"

namespace Engine {
class Views;
}

namespace Game {

// Somebody of the town: a toy figure with an animal's face.
class AnimalView : public Component {
public:
    SLOT(Transform, body);
    SLOT(SceneObject, shadow);
    SLOT(Shape, coat);
    SLOT(WorldText, face);
    SLOT(Shape, hat);       // for parties
    SLOT(WorldText, stars); // in front of the eyes of a dazed one

    void SetFace(const String& hero);
    void SetDazed(bool isDazed);
    void LieDown(); // the animal lies there and looks pale until `Appear`

    // Comes back to its place or, if it is new, grows there.
    Tween Appear(float size);
    Tween Jump(float height);
    // Tumbles through the air and vanishes in a puff.
    Routine FlyAway();

private:
    void SetColorAlpha(float alpha);

    IconTable _faces;
};

void AddAnimalView(Views& views);

}
