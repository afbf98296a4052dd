/*
 * Evaluates a line through keys as cubic Bezier pieces, and can build such a line from an easing
 * function. The constructors leave the keys ordered by time, which the binary search in Evaluate
 * relies on.
 */
#include "base/Curve.h"

#include "base/Numbers.h"

namespace Base {

static float Bezier(float a, float b, float c, float d, float part)
{
    float rest = 1 - part;
    return rest * rest * (rest * a + 3 * part * b) + part * part * (3 * rest * c + part * d);
}

// Both weights lie within 0 and 1, so time only ever grows along the line and halving finds the place.
static float FindPart(float outWeight, float inWeight, float time)
{
    float low = 0, high = 1;
    // Each step halves the range, so 24 of them come close to the limit of a float.
    for (int step = 0; step < 24; ++step) {
        float middle = (low + high) / 2;
        (Bezier(0, outWeight, 1 - inWeight, 1, middle) < time ? low : high) = middle;
    }
    return high;
}

static float Between(const Curve::Key& a, const Curve::Key& b, float time)
{
    if (std::isinf(a.outTangent) || std::isinf(b.inTangent))
        return a.value;

    // With both weights at a third, the time curve is the straight line x = part, so the search
    // can be skipped.
    constexpr float third = Curve::Key().outWeight;
    float length = b.time - a.time;
    float part = (time - a.time) / length;
    float outWeight = Clamp01(a.outWeight), inWeight = Clamp01(b.inWeight);
    if (outWeight != third || inWeight != third)
        part = FindPart(outWeight, inWeight, part);
    return Bezier(a.value, a.value + a.outTangent * outWeight * length,
        b.value - b.inTangent * inWeight * length, b.value, part);
}

Curve::Curve(std::vector<Key> keys) : _keys(std::move(keys))
{
    // Stable, so keys of equal time keep their given order and the last one counts from that time
    // on.
    std::ranges::stable_sort(_keys, {}, &Key::time);
}

Curve::Curve(Ease ease)
{
    int count = ease == Ease::Linear ? 1 : 32; // enough to follow the elastic ones
    float slopeStep = 1e-3f;
    for (int i = 0; i <= count; ++i) {
        float time = static_cast<float>(i) / count;
        // At both ends the range is cut to 0..1, so the slope there is taken from one side.
        float before = std::fmax(0.f, time - slopeStep), after = std::fmin(1.f, time + slopeStep);
        float slope = (Apply(ease, after) - Apply(ease, before)) / (after - before);
        _keys.push_back({time, Apply(ease, time), slope, slope});
    }
}

float Curve::Evaluate(float time) const
{
    if (_keys.empty())
        return 0;
    // Finds the first key later than the time. The piece therefore has a length above zero, and a
    // step already shows its new value at its key.
    auto next = std::ranges::upper_bound(_keys, time, {}, &Key::time);
    if (next == _keys.begin())
        return next->value;
    if (next == _keys.end())
        return _keys.back().value;
    return Between(next[-1], *next, time);
}

}
