#pragma once

#include "engine/scene/Fields.h"

namespace Game {

// Strolls around the board, stops now and then, and goes on.
class Stroller : public Component {
public:
    int32_t start = 0; // the corner of the way where it begins

    SLOT(Transform, body);

    void OnEnable() override { Start(Walk()); }

private:
    Routine Walk();
    Routine WalkTo(Vec3 target);
};

// Goes the same way again and again, from one edge of what is seen to the other.
class Shuttle : public Component {
public:
    Vec3 from, to;

    void OnEnable() override { Start(Sail()); }

private:
    Routine Sail();
};

// Drives around the board for ever.
class Car : public Component {
public:
    float way = 0; // how far it has come from the middle of the first street

    void OnUpdate() override;
};

}
