/*
 * Moves each laid out glyph onto the curve and turns it to the curve's slope.
 */
#include "ui/widgets/SkewText.h"

namespace Game {

void SkewText::OnLaidOut(std::span<Glyph> glyphs)
{
    Vec2 min(std::numeric_limits<float>::max()), max(std::numeric_limits<float>::lowest());
    for (const Glyph& glyph : glyphs) {
        min = glm::min(min, glyph.corners[0]);
        max = glm::max(max, glyph.corners[2]);
    }
    float width = max.x - min.x;
    // Also holds without glyphs, when the bounds are still inverted.
    if (!(width > 0))
        return;

    for (Glyph& glyph : glyphs) {
        Vec2 foot((glyph.corners[0].x + glyph.corners[3].x) / 2, min.y);
        float part = (foot.x - min.x) / width;
        constexpr float step = 1e-3f;
        float height = vertexCurve.Evaluate(part) * yCurveScaling;
        // The curve runs over 0 to 1, so the step is multiplied by the width to get a slope in the
        // text's own units.
        float slope = (vertexCurve.Evaluate(part + step) * yCurveScaling - height) / (step * width);
        Vec2 along = normalize(Vec2(1, slope)), up(-along.y, along.x);
        for (Vec2& corner : glyph.corners) {
            Vec2 way = corner - foot;
            corner = foot + Vec2(0, height) + along * way.x + up * way.y;
        }
    }
}

}
