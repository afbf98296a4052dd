/*
 * Checks vectors, rotations, colours, rectangles, easing, curves and the random numbers used for
 * looks. Most expected values can be worked out by hand, and tolerances are used where floats
 * can't be exact. Angles are in degrees and are read back between 0 and 360.
 */
#include "base/Color.h"
#include "base/Curve.h"
#include "base/LooksRandom.h"
#include "base/Numbers.h"
#include "base/Rect.h"
#include "base/Rotation.h"

using namespace Base;

static void ExpectNear(const Vec3& actual, const Vec3& expected, float tolerance = 1e-3f)
{
    EXPECT_LT(glm::distance(actual, expected), tolerance)
        << ToString(actual) << " is not " << ToString(expected);
}

TEST(Vector, StartsAtZeroAndNormalizesNoNoise)
{
    EXPECT_EQ(Vec3(), Vec3(0, 0, 0));
    EXPECT_EQ(Quat() * Vec3(1, 2, 3), Vec3(1, 2, 3));
    // A vector this short counts as noise and becomes zero, while one twice as long is still
    // normalized.
    EXPECT_EQ(Normalized(Vec2(1e-5f, 0)), Vec2(0, 0));
    EXPECT_EQ(Normalized(Vec2(0, 2e-5f)), Vec2(0, 1));
}

TEST(Numbers, RoundHalvesToEven)
{
    EXPECT_EQ(RoundToInt(0.5f), 0);
    EXPECT_EQ(RoundToInt(2.5f), 2);
    EXPECT_EQ(RoundToInt(-1.5f), -2);
    // Lerp limits the time to 1, so 7 gives the end value.
    EXPECT_EQ(Lerp(2.f, 4.f, 7.f), 4.f);
    // NaN fails every comparison, so it needs its own care to end up as 0.
    EXPECT_EQ(Clamp01(std::nanf("")), 0.f);
}

TEST(Rotation, TurnsAboutZThenXThenY)
{
    ExpectNear(Rotation::FromEuler({0, 90, 0}) * Vec3(1, 0, 0), {0, 0, -1});
    // Shows that X turns before Y: X takes the forward axis to -Y, which Y then leaves alone. The
    // other way round the result would be (1, 0, 0). The next line does the same for Z before Y.
    ExpectNear(Rotation::FromEuler({90, 90, 0}) * Vec3(0, 0, 1), {0, -1, 0});
    ExpectNear(Rotation::FromEuler({0, 90, 90}) * Vec3(1, 0, 0), {0, 1, 0});
}

TEST(Rotation, AnglesReadBackWithinAFullTurn)
{
    // At 90 and 270 about X, the other two turns share one axis and can't be told apart, so the
    // whole turn is read back as Y.
    for (Vec3 angles :
        {Vec3(10, 200, 350), Vec3(350, 0, 0), Vec3(90, 30, 0), Vec3(270, 300, 0), Vec3(0, 0, 180)})
        ExpectNear(Rotation::ToEuler(Rotation::FromEuler(angles)), angles, 0.1f);
    // A tiny negative angle must read as 0, not as almost 360.
    ExpectNear(Rotation::ToEuler(Rotation::FromEuler({0, -1e-6f, 0})), {0, 0, 0});
}

TEST(Rotation, LooksAndFollowsTheShortWay)
{
    Quat look = Rotation::Look({1, 0, 1});
    ExpectNear(Rotation::ToEuler(look), {0, 45, 0});
    // Straight down is parallel to the usual up direction, so another one is needed to complete
    // the rotation.
    ExpectNear(Rotation::Look({0, -3, 0}) * Vec3(0, 0, 1), {0, -1, 0});
    // Opposite directions have no cross product to serve as axis, so one has to be chosen.
    ExpectNear(Rotation::Between({0, 1, 0}, {0, -1, 0}) * Vec3(0, 1, 0), {0, -1, 0});
    EXPECT_NEAR(Rotation::Angle(Quat(), look), 45, 0.01f);
    // A quaternion and its negative are the same rotation.
    EXPECT_NEAR(Rotation::Angle(Quat(), -Quat()), 0, 0.01f);
    // From 350 to 20 the short way is 30 degrees through 0, so the middle is 5 and not 185.
    ExpectNear(Rotation::ToEuler(
                   Rotation::Slerp(Rotation::FromEuler({0, 350, 0}), Rotation::FromEuler({0, 20, 0}), 0.5f)),
        {0, 5, 0});
}

TEST(Color, ReadsHexAndNames)
{
    struct Case {
        std::string_view text, expected;
    };
    // Short forms double each digit, and a missing alpha is FF. An empty expected text means that
    // parsing fails, as it does for part of a name.
    for (auto [text, expected] : {Case{"#f80", "#FF8800FF"}, {"#F808", "#FF880088"}, {"#102030", "#102030FF"},
             {"#10203040", "#10203040"}, {"Orange", "#FFA500FF"}, {"#12345", ""}, {"#-12", ""}, {"", ""},
             {"ora", ""}}) {
        auto color = Color::Parse(text);
        EXPECT_EQ(color ? ToString(*color) : "", expected) << text;
    }
    // Channels are limited to 0 and 1 first; 0.5 * 255 = 127.5 then rounds to 128.
    EXPECT_EQ(Color(2, -1, 0.5f).ToBytes(), (Color32{255, 0, 128, 255}));
}

TEST(Color, GrowsDarkerWithoutShowingWhatIsBehind)
{
    // Multiplying by a number changes the colour but not its alpha.
    EXPECT_EQ(Colors::white.WithAlpha(0.5f) * 0.5f, Colors::grey.WithAlpha(0.5f));
    EXPECT_EQ(Lerp(Colors::clear, Colors::white, 0.5f), Colors::grey.WithAlpha(0.5f));
}

TEST(Rect, OwnsItsLowerLeftEdges)
{
    // Given as corner and size, so it spans 10 to 30. The upper edges are outside, which lets
    // neighbours share an edge without both holding a point.
    Rect rect{10, 10, 20, 20};
    EXPECT_TRUE(rect.Contains({10, 29.9f}));
    EXPECT_FALSE(rect.Contains({10, 30}));
    EXPECT_EQ(rect.Intersection({0, 0, 15, 100}), (Rect{10, 10, 5, 20}));
    // Without overlap the size is zero, never negative.
    EXPECT_EQ(rect.Intersection({50, 0, 5, 5}).Size(), Vec2(0, 0));
}

TEST(Ease, MeetsItsEndsAndMirrors)
{
    // The loop ends at InOutElastic, so an ease declared after it would go unchecked.
    for (int i = 0; i <= static_cast<int>(Ease::InOutElastic); ++i) {
        auto ease = static_cast<Ease>(i);
        EXPECT_EQ(Apply(ease, 0), 0);
        EXPECT_EQ(Apply(ease, 1), 1);
        EXPECT_NEAR(Apply(ease, 0.001f), 0, 0.01f) << i;
        EXPECT_NEAR(Apply(ease, 0.999f), 1, 0.01f) << i;
        for (float time = 0; time < 1; time += 0.01f)
            EXPECT_NEAR(Curve(ease).Evaluate(time), Apply(ease, time), 0.003f) << i << " at " << time;
    }
    // 1 - 0.5 * 0.5 = 0.75, and below 4 * 0.25³ = 0.0625.
    EXPECT_FLOAT_EQ(Apply(Ease::OutQuad, 0.5f), 0.75f);
    EXPECT_FLOAT_EQ(Apply(Ease::InOutCubic, 0.25f), 0.0625f);
    EXPECT_GT(Apply(Ease::OutBack, 0.7f), 1.05f);
}

TEST(Curve, FollowsKeysTangentsAndWeights)
{
    // The keys are given out of order and must be sorted. Without tangents the curve is flat at
    // both keys, so a quarter of the way gives 10 * (3 * 0.25² - 2 * 0.25³) = 1.5625.
    Curve smooth({{1, 10}, {0, 0}});
    EXPECT_EQ(smooth.Evaluate(-5), 0);
    EXPECT_EQ(smooth.Evaluate(5), 10);
    EXPECT_NEAR(smooth.Evaluate(0.25f), 1.5625f, 1e-4f);

    // After time and value come the tangents in and out, then their weights. The steep ends with
    // small weights mirror each other around 0.5. With flat, unweighted ends the value at 0.1
    // would be only 0.026.
    Curve arc({{0, 0, 0, 30, 0, 0.01f}, {0.5f, 0.25f}, {1, 0, -30, 0, 0.01f, 0}});
    EXPECT_FLOAT_EQ(arc.Evaluate(0.5f), 0.25f);
    EXPECT_NEAR(arc.Evaluate(0.1f), arc.Evaluate(0.9f), 1e-4f);
    EXPECT_GT(arc.Evaluate(0.1f), 0.13f);

    // An infinite tangent holds the value until the next key.
    Curve step({{0, 1, 0, INFINITY}, {1, 2}});
    EXPECT_EQ(step.Evaluate(0.99f), 1);
    EXPECT_EQ(step.Evaluate(1), 2);
    EXPECT_EQ(Curve().Evaluate(0.5f), 0);
}

TEST(LooksRandom, StaysWithinItsRanges)
{
    LooksRandom::Seed(1);
    std::array<int, 3> counts{};
    for (int i = 0; i < 300; ++i) {
        // The upper end is excluded: a 3 would make at() throw.
        ++counts.at(LooksRandom::Range(0, 3));
        EXPECT_LE(glm::length(LooksRandom::InSphere()), 1);
    }
    // An even share is 100 each, so 60 leaves room for chance.
    EXPECT_GT(*std::ranges::min_element(counts), 60);
    EXPECT_EQ(LooksRandom::Range(5, 5), 5);
}
