#include "engine/render/Font.h"

using namespace Engine;

TEST(Font, MeasuresWithoutADisplay)
{
    const Font& font = Font::Regular();
    EXPECT_NEAR(font.Advance('0'), 1303 / 2048.f, 1e-4f); // as the file says
    EXPECT_NEAR(font.Width("Größe"), font.Width("Gr") + font.Advance(U'ö') + font.Width("ße"), 1e-6f);
    EXPECT_NEAR(font.LineHeight(), font.Ascent() + font.Descent(), 1e-3f);
    EXPECT_GT(Font::Bold().Width("Roll"), font.Width("Roll"));
    EXPECT_TRUE(font.Has(U'⚅'));
    EXPECT_FALSE(font.Has(U'漢'));

    Rect ink = font.Ink('g');
    EXPECT_LT(ink.y, -0.15f);
    Glyph glyph = font.Place('g', 100, {10, 20}, {});
    EXPECT_NEAR(glyph.corners[0].y, 20 + 100 * ink.y, 1e-3f);
    EXPECT_NEAR(glyph.corners[2].x, 10 + 100 * ink.Max().x, 1e-3f);
}
