#include "base/Ease.h"

#include <cmath>
#include <numbers>

namespace Base {

static constexpr float pi = std::numbers::pi_v<float>;

// The ways to gather speed, in the order of the names.
static constexpr float (*shapes[])(float) = {
    [](float t) { return 1 - std::cos(t * pi / 2); },
    [](float t) { return t * t; },
    [](float t) { return t * t * t; },
    [](float t) { return t * t * t * t; },
    [](float t) { return t * t * t * t * t; },
    [](float t) { return (std::exp2(10 * t) - 1) / 1023; },
    [](float t) { return t * t * (2.70158f * t - 1.70158f); }, // a tenth of the way back first
    [](float t) { return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * pi / 0.3f); },
};

float Apply(Ease ease, float time)
{
    if (!(time > 0))
        return 0;
    if (time >= 1)
        return 1;
    if (ease == Ease::Linear)
        return time;

    int index = static_cast<int>(ease) - 1; // three names to a shape
    auto shape = shapes[index / 3];
    switch (index % 3) {
    case 0:
        return shape(time);
    case 1:
        return 1 - shape(1 - time);
    default:
        return time < 0.5f ? shape(2 * time) / 2 : 1 - shape(2 - 2 * time) / 2;
    }
}

}
