/*
 * Draws shapes, pictures and letters into a 20 by 20 picture in memory and compares its rows as
 * text. The fixture begins a black frame, Row reads the red channel back as one character per
 * pixel, and a test that needs a fresh scene calls BeginFrame again. Coordinates run upwards from
 * the lower left corner, whereas pixels are stored from the top row down, so Row has to flip them.
 */
#include "engine/render/Painter.h"

#include "engine/assets/Texture.h"

using namespace Engine;

namespace {

class PainterTest : public testing::Test {
protected:
    PainterTest() { painter.BeginFrame(Colors::black); }

    // The red of each pixel of a row, counted from below, in tenths.
    std::string Row(int32_t row, int32_t from = 0, int32_t to = 20) const
    {
        // Full red gives the index 255 * 10 / 255 = 10, the '#'. Half gives 128 * 10 / 255 = 5,
        // while 127 would already read as 4.
        Texture picture = painter.TakePicture();
        std::string text;
        for (int32_t x = from; x < to; ++x)
            text += "0123456789#"[picture.Pixels()[(19 - row) * 20 + x].r * 10 / 255];
        return text;
    }

    Painter painter{20, 20};
};

}

TEST_F(PainterTest, FillsWholePixelsSharplyAndPartsOfThemFaintly)
{
    painter.Fill({.rect = {2, 2, 5, 5}}, Colors::white);
    // This reaches from x = 10.5 to 15.5, so columns 10 and 15 are half covered and read 5, and
    // columns 11 to 14 are full.
    painter.Fill({.rect = {10.5f, 2, 5, 5}}, Colors::white);
    EXPECT_EQ(Row(2), "00#####0005####50000");
    EXPECT_EQ(Row(6), Row(2));
    EXPECT_EQ(Row(1) + Row(7), std::string(40, '0'));
}

TEST_F(PainterTest, CutsHolesAndParts)
{
    painter.Fill({.rect = {0, 0, 20, 20}, .radius = 6, .hole = {5, 5, 10, 10}}, Colors::white);
    EXPECT_EQ(Row(10), "#####0000000000#####");
    EXPECT_EQ(Row(19, 0, 2), "00");

    painter.BeginFrame(Colors::black);
    // Three quarters run clockwise from the top and leave the upper left one empty: row 5 is full,
    // row 15 only from column 10 on.
    painter.Fill({.rect = {0, 0, 20, 20}, .part = 0.75f}, Colors::white);
    EXPECT_EQ(Row(5), "####################") << "right, then down, then left";
    EXPECT_EQ(Row(15), "0000000000##########");

    painter.BeginFrame(Colors::black);
    // An odd width puts the middle at 9.5, inside column 9. The second and third quarters meet in
    // that pixel, and it must still come out full.
    painter.Fill({.rect = {0, 0, 19, 20}, .part = 0.75f}, Colors::white);
    EXPECT_EQ(Row(5), "###################0") << "without a seam below the middle";
}

TEST_F(PainterTest, RoundsAndNarrowsOneEnd)
{
    // A radius far larger than the shape must be limited to it, and the lower corners stay square,
    // so row 0 is whole.
    painter.Fill({.rect = {0, 0, 20, 20}, .radius = 100, .roundAt = Edge::Top}, Colors::white);
    EXPECT_EQ(Row(19, 0, 3), "000");
    EXPECT_EQ(Row(0), "####################");

    painter.BeginFrame(Colors::black);
    painter.Fill({.rect = {0, 0, 20, 20}, .taper = 1}, Colors::white);
    EXPECT_EQ(Row(19, 0, 8) + Row(19, 12, 20), "0000000000000000");
    EXPECT_EQ(Row(0, 2, 18), "################");
}

TEST_F(PainterTest, KeepsToClipAndTint)
{
    painter.SetClip({4, 0, 4, 10});
    painter.SetTint({1, 1, 1, 0.5f});
    painter.Fill({.rect = {0, 0, 20, 20}}, Colors::white);
    EXPECT_EQ(Row(9), "00005555000000000000");
    EXPECT_EQ(Row(10), "00000000000000000000");

    // An empty clip lets nothing through. Taken for no clip at all, it would change the whole row.
    painter.SetClip({4, 0, 0, 0});
    painter.Fill({.rect = {0, 0, 20, 20}}, Colors::white);
    EXPECT_EQ(Row(9), "00005555000000000000");

    // The soft edge of a shadow reaches into the picture before the rectangle itself does.
    painter.BeginFrame(Colors::black);
    // The rectangle ends at x = -2, so only its softness can reach column 0. BeginFrame must also
    // have dropped the empty clip, or nothing would show.
    painter.Fill({.rect = {-8, 0, 6, 20}, .softness = 12}, Colors::white);
    EXPECT_GT(Row(9)[0], '0');
}

TEST_F(PainterTest, ShowsPicturesUpright)
{
    Texture texture(2, 2, {0, 0, 0, 255});
    texture.EditPixels()[0] = {255, 255, 255, 255}; // the upper left one
    painter.Fill({.rect = {0, 0, 2, 2}}, Paint(texture));

    RenderTexture inner(4, 4);
    // The inner picture is painted in the middle of a frame. EndPicture has to lead back to that
    // frame with the earlier fill still in it, which the check of row 1 shows.
    painter.BeginPicture(inner, Colors::black);
    EXPECT_EQ(painter.Size(), Vec2(4, 4));
    painter.Fill({.rect = {0, 3, 1, 1}}, Colors::white);
    painter.EndPicture();
    painter.Fill({.rect = {10, 0, 4, 4}}, Paint(inner));

    EXPECT_EQ(Row(1), "#0000000000000000000");
    EXPECT_EQ(Row(3), "0000000000#000000000");
    EXPECT_EQ(Row(0), "00000000000000000000");
}

TEST_F(PainterTest, WritesWhereTheFontMeasures)
{
    Glyph block = Font::Sentence().Place(U'█', 10, {5, 6}, {}); // 7.7 wide, from 2.4 below the baseline
    EXPECT_NEAR(block.corners[0].y, 3.6f, 0.1f);
    painter.Write({&block, 1});
    // The block reaches from x = 5 to 12.7: columns 5 to 11 are full and column 12 is partly
    // covered.
    EXPECT_EQ(Row(6, 4, 14), "0#######80");
    EXPECT_EQ(Row(2), std::string(20, '0'));

    // Whoever moves the corners turns the letter.
    painter.BeginFrame(Colors::black);
    block.corners = {Vec2(2, 10), {18, 10}, {18, 6}, {2, 6}};
    painter.Write({&block, 1});
    EXPECT_EQ(Row(8, 3, 17), std::string(14, '#'));
    EXPECT_EQ(Row(8, 0, 1) + Row(8, 19, 20) + Row(4) + Row(12), std::string(42, '0'));
}

// Neither reaches beyond the memory that it is drawn into.
TEST_F(PainterTest, TakesThickOutlinesAndFarTriangles)
{
    Painter large(300, 300);
    Glyph letter = Font::Sentence().Place(U'W', 240, {20, 60}, {});
    // The pen starts at x = 20, so only the outline can colour column 5.
    large.Write({&letter, 1}, {}, {.width = 180, .color = Colors::red});
    EXPECT_EQ(large.TakePicture().Pixels()[150 * 300 + 5], Color32(255, 0, 0, 255)) << "beside the letter";

    constexpr Color32 white;
    // 1e10 is beyond the range of int32_t, about 2.1e9, so the ends of a row must be limited to
    // the picture before they become whole numbers.
    Vertex wide[] = {{{-1e10f, 1}, white, {}}, {{1e10f, 1}, white, {}}, {{0, 120}, white, {}}};
    painter.Draw(wide);
    EXPECT_EQ(Row(3), std::string(20, '#'));
}
