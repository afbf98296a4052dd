/*
 * Checks the measures of a font, given for a size of 1, and which face supplies a character that
 * the font itself lacks.
 */
#include "engine/render/Font.h"

using namespace Engine;

TEST(Font, MeasuresWithoutADisplay)
{
    const Font& font = Font::Sentence();
    EXPECT_NEAR(font.Advance('0'), 0.58f, 1e-4f); // as the file says
    EXPECT_NEAR(font.Width("Größe"), font.Width("Gr") + font.Advance(U'ö') + font.Width("ße"), 1e-6f);
    // Capitals stand in the middle of the line: the space above an H equals the space below the
    // baseline.
    EXPECT_NEAR(font.Ascent() - font.Ink('H').height, font.Descent(), 1e-6f);

    Rect ink = font.Ink('g');
    EXPECT_LT(ink.y, -0.15f);
    Glyph glyph = font.Place('g', 100, {10, 20}, {});
    // Ink is measured from the pen, so an ink.y of -0.2 at size 100 puts the lower edge at 20 - 20
    // = 0.
    EXPECT_NEAR(glyph.corners[0].y, 20 + 100 * ink.y, 1e-3f);
    EXPECT_NEAR(glyph.corners[2].x, 10 + 100 * ink.Max().x, 1e-3f);
}

TEST(Font, TakesFromOtherFacesWhatItLacks)
{
    const Font& font = Font::Title();
    auto ownerOf = [&](char32_t character) { return font.Place(character, 1, {}, {}).font; };
    EXPECT_EQ(ownerOf('a'), &font);
    EXPECT_EQ(ownerOf(U'⚅'), ownerOf(U'ж'));
    EXPECT_NE(ownerOf(U'⚅'), &font);
    for (char32_t character : std::u32string_view(U"한漢かไह"))
        EXPECT_NE(ownerOf(character), ownerOf(U'ж')) << uint32_t(character);
    EXPECT_LT(font.Width("क्ष"), font.Width("क") + font.Width("ष")) << "two letters join";
    EXPECT_NE(ownerOf(U'❤'), nullptr) << "a letter, unless its text asks for colour";
    // This and the star are emoji by default, so no face owns them, while the heart above becomes
    // one only with U+FE0F after it.
    EXPECT_EQ(ownerOf(U'😀'), nullptr);
    EXPECT_EQ(ownerOf(U'⭐'), nullptr);
}
