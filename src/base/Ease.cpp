#include "base/Ease.h"

#include <cmath>
#include <numbers>

namespace Base {

static constexpr float pi = std::numbers::pi_v<float>;

static float Sine(float t)
{
    return 1 - std::cos(t * pi / 2);
}
static float Quad(float t)
{
    return t * t;
}
static float Cubic(float t)
{
    return t * t * t;
}
static float Quart(float t)
{
    return t * t * t * t;
}
static float Quint(float t)
{
    return t * t * t * t * t;
}
static float Expo(float t)
{
    return (std::exp2(10 * t) - 1) / 1023;
}

static float Back(float t)
{
    constexpr float overshoot = 1.70158f; // goes a tenth of the way back first
    return t * t * ((overshoot + 1) * t - overshoot);
}

static float Elastic(float t)
{
    constexpr float period = 0.3f;
    return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * pi / period);
}

float Apply(Ease ease, float time)
{
    if (!(time > 0))
        return 0;
    if (time >= 1)
        return 1;
    if (ease == Ease::Linear)
        return time;

    // In the order of the names, three to a shape.
    constexpr float (*shapes[])(float) = {Sine, Quad, Cubic, Quart, Quint, Expo, Back, Elastic};
    int index = static_cast<int>(ease) - 1;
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
