#pragma once

#include "base/Curve.h"
#include "engine/ui/Text.h"

namespace Game {

// A line of letters that stand on a curve, which reaches from its first one at 0 to its last one at 1. No
// feature uses it; for words on a banner use `Build::Ribbon`.
class SkewText : public Text {
public:
    Curve vertexCurve{{{.outTangent = 30, .outWeight = 0.01f}, {.time = 0.5f, .value = 0.25f},
        {.time = 1, .inTangent = -30, .inWeight = 0.01f}}};
    float yCurveScaling = 100; // of the curve's values

protected:
    void OnLaidOut(std::span<Glyph> glyphs) override;
};

}
