#include "engine/render/SolidPainter.h"

#include "base/Rotation.h"
#include "engine/assets/Texture.h"

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

using namespace Engine;

namespace {

constexpr int size = 60;

class SolidPainterTest : public testing::TestWithParam<bool> {
protected:
    // Looks down at the origin at 45 degrees from 10 away, in perspective or along parallel lines.
    View Look() const
    {
        Mat4 eye =
            glm::translate(Mat4(), Vec3(0, 7.07f, -7.07f)) * glm::mat4_cast(Rotation::FromEuler({45, 0, 0}));
        Mat4 lens = GetParam() ? glm::perspectiveLH_NO(glm::radians(60.f), 1.f, 0.1f, 100.f)
                               : glm::orthoLH_NO(-6.f, 6.f, -6.f, 6.f, 0.1f, 100.f);
        return {
            .worldToClip = lens * glm::inverse(eye), .screen = {0, 0, size, size}, .shade = Colors::white};
    }

    Mat4 At(Vec3 place, Vec3 scale) const { return glm::scale(glm::translate(Mat4(), place), scale); }

    // What is seen where a point of the world is.
    Color32 Seen(Vec3 point)
    {
        View view = Look();
        painter.BeginFrame(Colors::black);
        solids.Draw(painter);
        Vec4 clip = view.worldToClip * Vec4(point, 1);
        auto x = static_cast<int>((clip.x / clip.w + 1) / 2 * size),
             y = static_cast<int>((1 - clip.y / clip.w) / 2 * size);
        return painter.TakePicture().Pixels()[y * size + x];
    }

    Painter painter{size, size};
    SolidPainter solids{Look()};
};

constexpr Color32 red{255, 0, 0, 255}, green{0, 255, 0, 255}, blue{0, 0, 255, 255};

}

// The ground reaches behind the eye, and its middle is nearer than the box.
TEST_P(SolidPainterTest, ShowsWhatStandsOnTheGround)
{
    solids.Add(SolidKind::Box, At({0, 0.5f, 2}, {1, 1, 1}), red);
    solids.Add(SolidKind::Plane, At({0, 0, -20}, {60, 1, 60}), green);
    solids.Add(SolidKind::Sphere, At({0, -3, 2}, {1, 1, 1}), blue);
    EXPECT_EQ(Seen({0, 1, 2}), red);
}

// The road ends before both walls, and runs on behind the eye.
TEST_P(SolidPainterTest, ShowsWhatStandsBeyondARoad)
{
    solids.Add(SolidKind::Box, At({0, 2.5f, -1.3f}, {4, 5, 0.6f}), red);
    solids.Add(SolidKind::Plane, At({0, 0, -17}, {4, 1, 30}), green);
    solids.Add(SolidKind::Box, At({0, 2.7f, 0.5f}, {2, 1, 1}), blue); // behind the red wall
    EXPECT_EQ(Seen({0, 2.7f, 0.5f}), red);
}

// Another scene may stand beside or behind the eye. It must not mix up what stands before it.
TEST_P(SolidPainterTest, LeavesOutWhatNobodySees)
{
    auto draw = [&](int unseen) {
        for (int i = 0; i < 10; ++i)
            solids.Add(SolidKind::Box, At({2, 1, 2.f * i - 6}, {1.5f, 2, 1.5f}), i % 2 ? red : green);
        for (int i = 0; i < unseen; ++i)
            solids.Add(SolidKind::Box, At({-100, 0, 2.f * i - 40}, {1, 1, 1}), blue);
        painter.BeginFrame(Colors::black);
        solids.Draw(painter);
        return painter.TakePicture();
    };
    Texture alone = draw(0);
    EXPECT_TRUE(std::ranges::equal(draw(40).Pixels(), alone.Pixels()));
}

TEST_P(SolidPainterTest, CoversWhatIsBehind)
{
    solids.Add(SolidKind::Plane, At({0, 0, 0}, {60, 1, 60}), green);
    solids.Add(SolidKind::Cylinder, At({0, 1, -1}, {1, 2, 1}), red);
    solids.Add(SolidKind::Box, At({0, 0.5f, 0.5f}, {6, 1, 0.5f}),
        blue); // a wide wall behind the cylinder
    EXPECT_EQ(Seen({0, 1.5f, -1.5f}), red);
    solids.Add(SolidKind::Plane, At({0, 0, 0}, {60, 1, 60}), green);
    EXPECT_EQ(Seen({0, 0, -4}), green);
}

// Of two carpets that lie on each other, the upper one ends under the box, the lower one just before it.
TEST_P(SolidPainterTest, ShowsWhatStandsOnCarpets)
{
    solids.Add(SolidKind::Box, At({0, 0.5f, 0}, {1, 1, 1}), red);
    solids.Add(SolidKind::Plane, At({0, 0.02f, 1.4f}, {4, 1, 4}), green);
    solids.Add(SolidKind::Plane, At({0, 0.01f, -1}, {1, 1, 0.99f}), blue);
    EXPECT_EQ(Seen({0, 0.3f, -0.5f}), red);
}

// The roof of the house to the right reaches a little into the near house, and a tower stands behind both.
TEST_P(SolidPainterTest, ShowsTheNearestOfThreeThoughTwoReachIntoEachOther)
{
    solids.Add(SolidKind::Box, At({0, 0.5f, -0.5f}, {3, 1, 1}), red);
    solids.Add(SolidKind::Box, At({1.55f, 1.2f, 0.5f}, {2, 0.5f, 3}), blue);
    solids.Add(SolidKind::Box, At({0, 1, 0.7f}, {1, 2, 1}), green);
    EXPECT_EQ(Seen({0, 0.99f, -0.1f}), red);
}

TEST_P(SolidPainterTest, ShowsTheLawnWhileSparksSinkIntoTheGround)
{
    solids.Add(SolidKind::Box, At({0, -0.04f, 0}, {6, 0.08f, 6}), red);
    solids.Add(SolidKind::Box, At({0, 0.02f, 0}, {4, 0.04f, 4}), green);
    constexpr std::pair<Vec3, float> sparks[] = {{{-0.03f, -0.03f, 1.98f}, 0.09f},
        {{-0.14f, -0.06f, 2.19f}, 0.07f}, {{0.01f, -0.06f, 1.85f}, 0.17f}, {{0.13f, 0.01f, 1.84f}, 0.16f},
        {{0.17f, 0.09f, 1.98f}, 0.07f}};
    for (auto [place, size] : sparks)
        solids.AddSpark(At(place, Vec3(size)), blue);
    EXPECT_EQ(Seen({1.5f, 0.04f, -1.5f}), green);
}

// Faces of a round thing meet without seams, and its shadow ends softly.
TEST_P(SolidPainterTest, ShowsRoundThingsAsOne)
{
    for (float x : {0.f, 0.3f, 0.8f}) {
        solids.Add(SolidKind::Sphere, At({}, {3, 3, 3}), Colors::white.WithAlpha(0.5f));
        EXPECT_EQ(Seen({x, 0, 0}).r, 128) << x;
    }
    solids.Add(SolidKind::Shadow, At({}, {8, 1, 8}), Colors::white);
    EXPECT_EQ(Seen({1, 0, 0}).r, 255);
    solids.Add(SolidKind::Shadow, At({}, {8, 1, 8}), Colors::white);
    EXPECT_NEAR(Seen({3, 0, 0}).r, 128, 20);
}

INSTANTIATE_TEST_SUITE_P(Lenses, SolidPainterTest, testing::Bool());

TEST(SolidMesh, OppositeSidesOfADieMakeSeven)
{
    for (int number = 1; number <= 3; ++number)
        EXPECT_EQ(DieSide(number), -DieSide(7 - number));
}
