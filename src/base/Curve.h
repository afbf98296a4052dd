#pragma once

#include "base/Ease.h"

namespace Base {

// A smooth line through keys. Before the first and after the last key it keeps their values; without any key
// it is 0.
class Curve {
public:
    // Tangents are slopes; an infinite one makes a step. A weight is the part of the way to the next key over
    // which a tangent reaches.
    struct Key {
        float time = 0, value = 0;
        float inTangent = 0, outTangent = 0;
        float inWeight = 1 / 3.f, outWeight = 1 / 3.f;
    };

    Curve() = default;
    Curve(std::vector<Key> keys); // in any order
    explicit Curve(Ease ease);

    float Evaluate(float time) const;

    const std::vector<Key>& Keys() const { return _keys; }
    float Length() const { return _keys.empty() ? 0 : _keys.back().time; }

private:
    std::vector<Key> _keys; // ordered by time
};

}
